// What the head-up displays of the main scene and the campaign map share.
#pragma once

#include "engine/scene/Scene.h"

namespace game {

// Shows or hides the function buttons of the display on that scene; null is the running one. A screen that
// covers everything hides them while it is open.
void SetVisible(bool visible, engine::Scene* scene = nullptr);

// How many percent of a circle the stamina ring covers at a fill from 0 to 1.
float Get_Xingdongli(float ratio);

// The part that fills, in the ring.
inline constexpr int kStaminaArcTag = 3;
enum StaminaRow {
  kStaminaFigures = 313,
  kStaminaFrame = 314,
  kStaminaArc = 315,
  kBuyStamina = 316,
  kStaminaFiguresGround = 5065,
};

// Builds the stamina ring into `parent`, or brings it up to date. Its figures and its buy button lie in a
// holder of their own, so that a button can stand between them and the ring.
void refreshStaminaRing(engine::Node& parent, int frameZ, int holderTag, int holderZ);

}  // namespace game
