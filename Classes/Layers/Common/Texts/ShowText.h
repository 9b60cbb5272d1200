#pragma once

#include <string>
#include <string_view>

#include "engine/draw/Label.h"

namespace game {

// A text that types itself out. It is hidden until it starts, but has the size of the whole text at once; the
// text hangs from the node's origin.
class ShowText : public engine::Node {
 public:
  // `interval` is the seconds a character for `startShowByTime`; the text wraps in `box`.
  static engine::Ref<ShowText> create(std::string_view text, float interval, engine::Size box) {
    return engine::make<ShowText>(text, interval, box);
  }
  bool init(std::string_view text, float interval, engine::Size box);
  // How scripted scenes write over the battlefield.
  static engine::TextStyle sceneStyle();

  void startShowByTime();
  // Types a character every three frames.
  void startShow();
  // The seconds that `startShowByTime` takes.
  float getNeedTime() const;

 private:
  static constexpr int kHeadStart = 2;

  void start(double interval, float charactersPerStep);

  float shown_ = kHeadStart;
  float interval_ = 0;
  engine::Ref<engine::Label> label_;
  std::string text_;
  int length_ = 0;
};

}  // namespace game
