/*
 * Shows hit points as a coloured strip inside a frame and shrinks the strip sideways as they fall.
 * init() builds both pictures and has to run first, because the other methods work on the strip it
 * stores.
 */
#include "Classes/Object/Unit/HpNode.h"

#include "DataContract.pb.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

constexpr char kFramePicture[] = "ui/layers/FightLayer/hp_frame.png";
constexpr double kGlideSeconds = 0.4;

const char* barPicture(OwnerType owner) {
  if (owner == Enemy) return "ui/layers/FightLayer/hp_enemy.png";
  return owner == Friend ? "ui/layers/FightLayer/hp_friend.png" : "ui/layers/FightLayer/hp_player.png";
}

// Anchored at the lower left corner, so scaling the strip leaves its left end in place.
engine::Ref<engine::Sprite> cornerSprite(const char* file) {
  const auto sprite = engine::Sprite::create();
  sprite->setPicture(engine::pictures().get(file));
  sprite->setAnchor({0, 0});
  return sprite;
}

}  // namespace

bool HpNode::init(OwnerType owner) {
  const auto frame = cornerSprite(kFramePicture);
  bar_ = cornerSprite(barPicture(owner));
  // Centres the strip: in a frame of 60 by 10, one of 56 by 6 sits at 2, 2.
  bar_->setPosition(frame->size().center() - bar_->size().center());
  frame->add(bar_);
  add(frame);
  setSize(frame->size());
  return true;
}

void HpNode::setOwner(OwnerType owner) { bar_->setPicture(engine::pictures().get(barPicture(owner))); }

void HpNode::setPercentage(float percent) {
  // Ends a glide still under way, so that two do not pull at the same scale.
  stopActions();
  // Holds the goal at once, while the strip is still gliding towards it.
  percentage_ = std::clamp(percent, 0.0f, 100.0f);
  run(engine::act::on(bar_, engine::act::scaleTo(kGlideSeconds, percentage_ / 100, 1)));
}

}  // namespace game
