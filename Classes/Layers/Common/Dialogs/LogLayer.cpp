#include "Classes/Layers/Common/Dialogs/LogLayer.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Success.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Util/Charset.h"
#include "Classes/Util/Strings.h"
#include "engine/draw/Label.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr int kPanelRow = 478, kTickRow = 62320;
constexpr double kLifeSeconds = 2, kFiguresLifeSeconds = 6;
constexpr char kEnd[] = "destroy";
constexpr double kGrowSeconds = 0.3;
constexpr float kStartScale = 0.2f;
constexpr float kFontSize = 24;
constexpr float kSideMargin = 24, kTickGap = 8;
constexpr Color kTextColor{255, 0, 0};

const FillHooks fill([] {
  hook::showToast = [](std::string_view text) { LogLayer::create_txt(text); };
  hook::showError = &LogLayer::ShowMessage;
  hook::tickToast = &LogLayer::tickNewest;
  hook::keepToast = &LogLayer::keepNewest;
  hook::isToast = [](const Node& node) { return as<LogLayer>(&node) != nullptr; };
});

Weak<LogLayer> newest;

// The z and tag of a new toast, which lies above the older ones.
int nextPlace() {
  static int last = scene_z::kFirstToast;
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
  scene->add(toast, place, place);
  toast->setStr(convert ? GBK2Utf8(text) : text);
  toast->showPanel();
  toast->makeRoom(*scene);
  newest = toast;
  toast->once(kEnd, kLifeSeconds, [layer = toast.get()] { layer->remove(); });
}

void LogLayer::ShowMessage(int code) {
  const char* text = TableHelper::GetErrorString(code);
  create_txt(IsEmptyString(text) ? "Error Code:" + std::to_string(code) : text);
}

void LogLayer::tickNewest() {
  if (!newest || !newest->label_) return;
  const auto tick = Rows(newest.get()).add(kTickRow, newest->panel_);
  Node& label = *newest->label_;
  const float room = tick->boundingBox().width + kTickGap;
  shrinkToFit(label, newest->panel_->size().width - 2 * kSideMargin - room);
  label.setX(label.position().x + room / 2);
  tick->setX(label.boundingBox().x - room / 2);
}

void LogLayer::keepNewest() {
  if (newest) newest->once(kEnd, kFiguresLifeSeconds, [layer = newest.get()] { layer->remove(); });
}

void LogLayer::showPanel() {
  panel_ = UIComponent::CreateNodeByUIComponentConfig(kPanelRow, this, this);
  if (!panel_) return;
  const auto label = Label::create(
      text_, {.font = getDefaultFont(), .size = kFontSize, .color = kTextColor, .hAlign = HAlign::Center});
  label_ = label;
  shrinkToFit(*label, panel_->size().width - 2 * kSideMargin);
  // Further lines make the panel longer downwards.
  const float furtherLines = static_cast<float>(label->lineCount() - 1) * label->lineHeight();
  panel_->setSize({panel_->size().width, panel_->size().height + furtherLines});
  panel_->setY(panel_->position().y - furtherLines / 2);
  label_->setPosition(panel_->size().center());
  panel_->add(label_, scene_z::kTop, tag());
  panel_->setScale(kStartScale);
  panel_->run(act::scaleTo(kGrowSeconds, 1));
}

void LogLayer::makeRoom(const Scene& scene) const {
  if (!panel_ || (newest && newest->isOnStage() && newest->text_ == text_)) return;
  for (const Ref<Node>& child : scene.children()) {
    if (child != this && as<LogLayer>(child.get())) child->setY(child->position().y - panel_->size().height);
  }
}

}  // namespace game
