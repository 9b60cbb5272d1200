// The short shows that follow a strengthening and an evolution. No finger gets through while they play.
#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/scene/Layer.h"

class DBItem;

namespace game {

struct heroRecord;

// The first of the four rows of the card that is being strengthened.
inline constexpr int kStrengthenedCardRow = 2034;

// A skeletal effect that waits, hidden, for its turn in a sequence. Without its files it is an empty node and
// takes no time.
struct TimedEffect {
  TimedEffect(std::string_view json, std::string_view atlas);

  // Shows the effect and starts it.
  engine::Action play() const;

  engine::Ref<engine::Node> node;
  double seconds = 0;
};

// The materials flare up and fly into the hero's card.
class QiangHua_Effect : public engine::Layer {
 public:
  // The hero may be null.
  static engine::Ref<QiangHua_Effect> create(const std::vector<int>& icons, const DBItem* hero) {
    return engine::make<QiangHua_Effect>(icons, hero);
  }
  bool init(const std::vector<int>& icons, const DBItem* hero);

  void onExit() override;

 private:
  engine::Action addMaterial(int index, int iconId);
};

// Plays on the running scene; `onEnd` runs when it has gone from there.
void playEvolutionShow(const heroRecord& before, const DBItem& evolved, std::function<void()> onEnd);

}  // namespace game
