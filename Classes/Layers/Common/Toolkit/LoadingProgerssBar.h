#pragma once

#include <array>
#include <string_view>

#include "engine/scene/Node.h"

namespace game {

// The framed bar of the loading screens, with two figures that run along as it fills.
class LoadingProgerssBar : public engine::Node {
 public:
  static engine::Ref<LoadingProgerssBar> create() { return engine::make<LoadingProgerssBar>(); }
  bool init() override;

  // Glides to a fill from 0 to 1.
  virtual void updatePercent(float percent);
  float getPercent() const { return percent_; }

 private:
  engine::Ref<engine::Node> background_, bar_;
  std::array<engine::Ref<engine::Node>, 2> runners_;
  float percent_ = 0;
};

}  // namespace game
