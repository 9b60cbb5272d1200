/*
 * Draws the stamina ring: a frame, a radial arc, figures and a buy button. `refreshStaminaRing`
 * looks for its parts by tag and builds those that are missing, then updates the figures and the
 * button and has `showArc` replace the arc. The player's `prevPhysical` holds the value shown
 * last, which lets the new arc run from there to the present one.
 */
#include "Classes/Layers/Common/ResourceBar/HeadUp.h"

#include <algorithm>

#include "Classes/Core/Global.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/draw/DrawActions.h"
#include "engine/draw/Gauge.h"

namespace game {
namespace {

using namespace engine;

enum Tag { kFiguresTag = 1, kBuyTag = 2 };
constexpr int kArcZ = 1, kFiguresZ = 10000, kBuyZ = 10001;
constexpr int kTextFraction = 1450;
// The arc leaves a gap at the bottom for the figures.
constexpr float kFullArcPercent = 82.77778f, kArcStartDegrees = 211.5f;
constexpr double kArcSeconds = 0.2;

float arcPercent(int stamina, int most) {
  // The casts keep the division from dropping its fraction, and a maximum of 0 gives an empty arc.
  // 60 of 120 is 0.5, so about 41.39 percent of the circle.
  return most > 0 ? Get_Xingdongli(static_cast<float>(stamina) / static_cast<float>(most)) : 0;
}

void showArc(Node& frame, int stamina, int most) {
  // Stored before the early return, so the value counts as shown even when no arc can be made.
  const int shownLast = std::exchange(GetPlayer()->prevPhysical, stamina);
  frame.removeChild(kStaminaArcTag);
  const UIComponentRecord* row = GetTable().component[kStaminaArc];
  const Ref<Gauge> arc = row ? Gauge::create(row->image, Gauge::Kind::Radial) : nullptr;
  if (!arc) return;
  arc->setScale(row->scale);
  arc->setMidpoint({row->anchorX, row->anchorY});
  arc->setRotation(kArcStartDegrees);
  UIComponent::SetNodePostion(*row, &frame, arc);
  arc->setPercent(arcPercent(shownLast, most));
  if (shownLast != stamina) arc->run(act::fill(kArcSeconds, arc->percent(), arcPercent(stamina, most)));
  frame.add(arc, kArcZ, kStaminaArcTag);
}

}  // namespace

void SetVisible(bool visible, Scene* scene) { global().SetFunBtnVisible(visible, scene); }

// Stamina above its maximum is held at a fill of 1, so the arc does not run into the gap.
float Get_Xingdongli(float ratio) { return std::clamp(ratio, 0.0f, 1.0f) * kFullArcPercent; }

void refreshStaminaRing(Node& parent, int frameZ, int holderTag, int holderZ) {
  const Rows rows(&parent);
  Ref<Node> frame = parent.child(head_up_tag::kStaminaRing);
  if (!frame) frame = rows.add(kStaminaFrame, {.z = frameZ, .tag = head_up_tag::kStaminaRing});
  Ref<Node> holder = parent.child(holderTag);
  if (!holder) {
    holder = Node::create();
    // With the frame's size, place and anchor, rows in the holder land as they would in the frame,
    // while the holder keeps its own z.
    holder->setSize(frame->size());
    addAt(parent, holder, frame->position(), frame->anchor(), holderZ, holderTag);
    rows.add(kStaminaFiguresGround, holder);
    rows.add<Label>(kStaminaFigures, holder, {.z = kFiguresZ, .tag = kFiguresTag});
    rows.add(kBuyStamina, holder, {.z = kBuyZ, .tag = kBuyTag, .priority = touch_priority::kHeadUp});
  }

  const int stamina = GetPlayer()->GetAttribute(PDT_PHYSICAL);
  const int most = GetPlayer()->GetMaxAttribute(PDT_PHYSICAL);
  if (auto* figures = holder->child<Label>(kFiguresTag))
    figures->setText(localText(kTextFraction, stamina, most));
  if (Node* buy = holder->child(kBuyTag)) buy->setVisible(stamina < most);
  showArc(*frame, stamina, most);
}

}  // namespace game
