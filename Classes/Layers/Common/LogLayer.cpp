/*
 * Shows short messages in red on a panel that pops up over the running scene and goes away by
 * itself. Other code reaches it through the hooks filled in here; error codes are first turned
 * into text by `ShowMessage`, and both ways end in `create_txt`. Each toast is a node of its own,
 * so several can be on screen at once.
 */
#include "Classes/Layers/Common/LogLayer.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Rows.h"
#include "Classes/Util/Charset.h"
#include "Classes/Util/Strings.h"
#include "engine/draw/Label.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr int kPanelRow = 478;
constexpr double kLifeSeconds = 2;
constexpr double kGrowSeconds = 0.3;
constexpr float kStartScale = 0.2f;
constexpr float kFontSize = 24;
constexpr float kSideMargin = 24;
constexpr Color kTextColor{255, 0, 0};

const FillHooks fill([] {
  hook::showToast = [](std::string_view text) { LogLayer::create_txt(text); };
  hook::showError = &LogLayer::ShowMessage;
  hook::isToast = [](const Node& node) { return as<LogLayer>(&node) != nullptr; };
});

// The z and tag of a new toast, which lies above the older ones.
int nextPlace() {
  static int last = scene_z::kFirstToast;
  // The places run in a ring: after the last one the count starts again at the first, which keeps
  // toasts inside their own range of z values.
  last = last == scene_z::kLastToast ? scene_z::kFirstToast : last + 1;
  return last;
}

}  // namespace

void LogLayer::create_txt(std::string_view text, bool convert) {
  Scene* scene = director().running();
  if (!scene) return;
  // Without `init` it has no size, so the row's offsets alone place the panel.
  const auto toast = construct<LogLayer>();
  const int place = nextPlace();
  // The order matters: adding the toast gives it the tag that `showPanel` passes on to the label,
  // and `setStr` must come before the label is made from the text.
  scene->add(toast, place, place);
  toast->setStr(convert ? GBK2Utf8(text) : text);
  toast->showPanel();
  // The timer is set even if the panel could not be made, so an empty toast is removed after two
  // seconds as well.
  toast->once("destroy", kLifeSeconds, [layer = toast.get()] { layer->remove(); });
}

void LogLayer::ShowMessage(int code) {
  const char* text = TableHelper::GetErrorString(code);
  // A code without a text is shown as its number: 7 gives "Error Code:7".
  create_txt(IsEmptyString(text) ? "Error Code:" + std::to_string(code) : text);
}

void LogLayer::showPanel() {
  const Ref<Node> panel = UIComponent::CreateNodeByUIComponentConfig(kPanelRow, this, this);
  if (!panel) return;
  const auto label = Label::create(text_, {.font = getDefaultFont(), .size = kFontSize, .color = kTextColor});
  shrinkToFit(*label, panel->size().width - 2 * kSideMargin);
  label->setPosition(panel->size().center());
  panel->add(label, scene_z::kTop, tag());
  // The label is a child of the panel and grows with it, from a fifth to full size within the
  // first 0.3 seconds.
  panel->setScale(kStartScale);
  panel->run(act::scaleTo(kGrowSeconds, 1));
}

}  // namespace game
