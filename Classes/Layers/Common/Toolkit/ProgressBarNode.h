#pragma once

#include <string_view>

#include "engine/draw/Sprite.h"

namespace game {

// The bar of experience, strength and health. Its round ends keep their shape at any fill.
class ProgressBarNode : public engine::Node {
 public:
  enum SliceTag { kLeftCap = 0, kMiddle = 1, kRightCap = 2 };

  // `cap` is the width of each end of `image`. A full bar is as wide as the picture, or `width`. Never null;
  // the background may be empty.
  static engine::Ref<ProgressBarNode> create(std::string_view image, int cap,
                                             std::string_view background = {});
  static engine::Ref<ProgressBarNode> create(std::string_view image, int cap, float width,
                                             std::string_view background = {});
  bool init(std::string_view image, int cap, float width, std::string_view background);

  // From 0 to 1.
  void updatePercent(float percent);
  // Goes from one fill to another in equal steps.
  void runChg(float from, float to, float duration, int steps);
  // The background keeps its own.
  void setOpacity(int opacity) override;

 private:
  struct Change {
    float from = 0, to = 0;
    int steps = 0, stepsDone = 0;
  };

  void addBackground(std::string_view file);
  void showSlice(SliceTag tag, float pictureX, float width, float x);
  void updateChg();

  engine::Ref<engine::Picture> picture_;
  float capWidth_ = 0;
  float lastPercent_ = -1;
  Change change_;
};

}  // namespace game
