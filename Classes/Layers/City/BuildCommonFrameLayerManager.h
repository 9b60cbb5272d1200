#pragma once

#include <vector>

#include "Classes/Layers/City/BuildCommonFrameLayer.h"

namespace game {

// The frames that one building has open, one above the other. The scene owns them: whoever makes one adds it
// there.
class BuildCommonFrameLayerManager : public engine::Node {
 public:
  static engine::Ref<BuildCommonFrameLayerManager> create() {
    return engine::make<BuildCommonFrameLayerManager>();
  }

  // The next frame and its buttons get fingers one ahead of the top frame's.
  int getPriorityForCommonFrame() const;
  // Null while none is open.
  BuildCommonFrameLayer* topFrame() const;

  // Both put a new frame on the stack; null for an unknown click type. The first one decorates it for a
  // picture and a description.
  engine::Ref<BuildCommonFrameLayer> createBuildCommonFrameMain(FrameSpec spec);
  engine::Ref<BuildCommonFrameLayer> createBuildCommonFrameLayer(const FrameSpec& spec);

  // Closes all frames, and shows the selected building's buttons again.
  void closeCommonFrame();
  // Closes the top frame; with the last one the city looks as before it.
  void commonFrameBack();

  void ControlButtonCallBackCloseFrame();
  void ControlButtonCallBackCommonFrameBack() { commonFrameBack(); }

 private:
  void removeTopFrame();

  std::vector<engine::Weak<BuildCommonFrameLayer>> frames_;
};

}  // namespace game
