#pragma once

#include <string>
#include <vector>

#include "engine/scene/Layer.h"

namespace game {

// How a frame is put together. The ids are rows of the component table.
struct FrameSpec {
  static constexpr int kStandardRoot = 502, kStandardClose = 503, kStandardBack = 504;
  // The pond's and the tavern's, which fill the screen as they are, and their buttons.
  static constexpr int kPondRoot = 950, kTavernRoot = 8083, kFullClose = 951, kFullBack = 952;

  // Frames are made for these two kinds only.
  enum Click_Type : int { kOpen = 0, kLevelUp = 2 };

  std::string title;
  Click_Type clickType = kOpen;
  bool showBack = false;
  bool hidePrevious = true;
  int priority = 0;
  // Decorations under the root.
  std::vector<int> components;
  int frameId = kStandardRoot, closeId = kStandardClose, backId = kStandardBack;
};

// One page of a building: a framed panel that takes every finger. The building fills `content()`.
class BuildCommonFrameLayer : public engine::Layer {
 public:
  static constexpr int kTextNeedsHallLevel = 1448, kTextNeedsPlayerLevel = 1449;
  static constexpr int kCostRowTag = 1;

  // `owner` gets the taps of the close and back buttons; null without one.
  static engine::Ref<BuildCommonFrameLayer> create(engine::Object* owner, const FrameSpec& spec) {
    return engine::make<BuildCommonFrameLayer>(owner, spec);
  }
  bool init(engine::Object* owner, const FrameSpec& spec);

  engine::Node& content() const { return *content_; }

  // Shows what that row of the building table costs, how long its builder rests, and the level that the
  // player lacks for it, in place of what was shown before.
  void addResourceCostUI(int tableId);
  // Lets those figures, if the frame has them, follow the player's.
  void refreshCost();

 private:
  void addCommonFrame(engine::Object* owner, const FrameSpec& spec);
  void showRequirement(int tableId);

  engine::Ref<engine::Node> content_, costRow_, requirement_;
  int costedTableId_ = -1;
};

}  // namespace game
