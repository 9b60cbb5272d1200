#pragma once

#include <gmock/gmock.h>

#include "Classes/Core/SceneTags.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "tests/Classes/Layers/Common/TapCounter.h"
#include "tests/support/PlayerGame.h"

namespace game {

// The scenario's player, looking at a screen that counts the fingers that reach it.
class WidgetGame : public PlayerGame {
 public:
  static constexpr int kBeneathPriority = 100;
  static constexpr engine::Point kCorner{20, 20};

  explicit WidgetGame(std::initializer_list<std::string_view> commands = {}) : PlayerGame(commands) {
    show(beneath_);
  }

  bool getsThrough(engine::Point at) {
    const int before = beneath_->taps;
    // Not the second of two quick taps.
    engine::clock().advance(0.3);
    tap(at);
    return beneath_->taps > before;
  }
  // Lets a window's opening swell end.
  void waitForOpening() { advance(0.2); }
  bool shows(std::string_view text) const { return withText(text) != nullptr; }
  size_t sent(std::string_view method) {
    settle();
    return peer().requests(method).size();
  }

 private:
  const engine::Ref<TapCounter> beneath_ = TapCounter::create(kBeneathPriority);
};

template <class... Arguments>
std::string dictionary(int id, const Arguments&... arguments) {
  return TableHelper::GetLocalDictUtf8Content(id, arguments...);
}

}  // namespace game
