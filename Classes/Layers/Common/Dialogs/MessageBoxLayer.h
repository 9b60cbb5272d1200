#pragma once

#include <functional>
#include <string_view>

#include "engine/scene/Layer.h"

namespace game {

// A text in the middle of the screen that takes every finger, and goes at the first tap or after two seconds.
class MessageBoxLayer : public engine::Layer {
 public:
  // The caller adds it.
  static engine::Ref<MessageBoxLayer> create(std::string_view text, int priority);
  bool init(std::string_view text, int priority);

  void update(float seconds) override;
  bool onTouchBegan(engine::Touch&) override { return true; }
  void onTouchEnded(engine::Touch&) override { close(); }

  // Runs once the box has closed; not when it goes with its scene.
  std::function<void()> closeCallback;
  float lifeSeconds = 2;

 private:
  void close();

  float elapsed_ = 0;
};

// These put a box on the running scene: a plain one, one with the sign of failure, one with that of success.
// `target` gets the taps that the rows of the last two name, and may be null.
engine::Ref<MessageBoxLayer> ShowMsgBox(std::string_view text, int priority);
engine::Ref<MessageBoxLayer> ShowErrMsgBox(std::string_view text, engine::Object* target, int priority);
engine::Ref<MessageBoxLayer> ShowOKMsgBox(std::string_view text, engine::Object* target, int priority);

}  // namespace game
