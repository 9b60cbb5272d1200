#pragma once

#include "engine/scene/Layer.h"

namespace game {

// The waiting overlay: a spinner that swallows every finger. The global state shows it while requests are
// pending.
class NoTouchLayer_Image : public engine::Layer {
 public:
  bool init() override;
  void onEnter() override;

 private:
  engine::Ref<engine::Node> addPicture(std::string_view file);

  engine::Ref<engine::Node> spinner_;
};

}  // namespace game
