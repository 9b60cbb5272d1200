/*
 * Keeps the stack of frames that one building has open, and moves between them. The stack holds
 * weak references, so a frame that is gone leaves an empty entry, which topFrame skips and
 * removeTopFrame sweeps out. New frames get the manager as their owner, and the two button
 * callbacks, listed by name, lead to closing everything or going back one step.
 */
#include "Classes/Layers/City/BuildCommonFrameLayerManager.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;
using Manager = BuildCommonFrameLayerManager;

enum Row { kPictureGround = 800, kTextGround = 802 };
constexpr int kFirstPriority = 5000;

const Handlers<Manager> handlers{{"BuildCommonFrameLayerManager::ControlButtonCallBackCloseFrame",
                                  &Manager::ControlButtonCallBackCloseFrame},
                                 {"BuildCommonFrameLayerManager::ControlButtonCallBackCommonFrameBack",
                                  &Manager::ControlButtonCallBackCommonFrameBack}};

}  // namespace

// Counts down from the frame below: the first gets 5000, one opened above it 4999. Creating a
// frame does not call this, so the caller has to put the number into the spec beforehand.
int Manager::getPriorityForCommonFrame() const {
  const BuildCommonFrameLayer* top = topFrame();
  return top ? top->touchPriority() - 1 : kFirstPriority;
}

BuildCommonFrameLayer* Manager::topFrame() const {
  for (auto frame = frames_.rbegin(); frame != frames_.rend(); ++frame) {
    if (*frame) return frame->get();
  }
  return nullptr;
}

Ref<BuildCommonFrameLayer> Manager::createBuildCommonFrameMain(FrameSpec spec) {
  // Replaces whatever decorations the caller had listed; the spec is a copy, so the caller's own
  // stays as it was.
  spec.components = {kPictureGround, kTextGround};
  return createBuildCommonFrameLayer(spec);
}

Ref<BuildCommonFrameLayer> Manager::createBuildCommonFrameLayer(const FrameSpec& spec) {
  if (spec.clickType != FrameSpec::kOpen && spec.clickType != FrameSpec::kLevelUp) return nullptr;
  Ref<BuildCommonFrameLayer> frame = BuildCommonFrameLayer::create(this, spec);
  // Has to run before the new frame is stored, or topFrame would return the new frame and hide
  // that one.
  if (spec.hidePrevious && topFrame()) topFrame()->setVisible(false);
  frames_.emplace_back(frame);
  return frame;
}

void Manager::closeCommonFrame() {
  if (!topFrame()) return;
  // Posted once for the whole stack, while the frames are still there.
  notices().post(notice::kGuideClose);
  while (topFrame()) removeTopFrame();
  hook::showBuildingPanel();
}

void Manager::commonFrameBack() {
  if (!topFrame()) return toast(localText("homelayer_error_delete_common_frame"));
  removeTopFrame();
  if (!topFrame()) {
    global().SetFunBtnVisible(true);
    return hook::showBuildingPanel();
  }
  // Undoes the hiding done when the frame above was created; for a frame that was never hidden it
  // changes nothing.
  topFrame()->setVisible(true);
  hook::refreshBuildingFrame();
  notices().post(notice::kGuideClose);
}

void Manager::ControlButtonCallBackCloseFrame() {
  global().SetFunBtnVisible(true);
  closeCommonFrame();
}

void Manager::removeTopFrame() {
  // A strong reference, because the stack's own is weak and the frame is still needed after its
  // entry is erased. Callers must make sure that a top frame exists.
  const Ref<BuildCommonFrameLayer> top = topFrame();
  std::erase_if(frames_, [&](const auto& frame) { return !frame || frame == top.get(); });
  top->remove();
}

}  // namespace game
