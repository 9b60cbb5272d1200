// How a unit shows the steps of a record: moves, strikes, missiles, hits, buffs and revivals.
#include <numbers>

#include "Classes/Core/Global.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Unit/Hero.h"
#include "Classes/Object/Unit/UnitEffects.h"
#include "DataContract.pb.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Action;
using engine::Point;
using engine::Ref;
using engine::Sprite;

// A move of n cells lasts n times this, so a long walk keeps the same pace as a short one.
constexpr double kSecondsPerCell = 0.2;
constexpr double kCriticalFlashSeconds = 0.6;
constexpr double kCriticalWindUpSeconds = 0.3;
constexpr double kFlightSeconds = 0.25;
constexpr double kBeamSeconds = 0.3;
// Height of one beam frame at scale 1. It has to match the size that frameSizeOf() gives for kind
// 11, because the stretch of the beam is worked out from it.
constexpr float kBeamLength = 128;
constexpr double kTowerArrowGrowSeconds = 0.1;
constexpr double kDeathSeconds = 0.2;
constexpr double kBuffEffectSeconds = 0.7;
constexpr double kHealSeconds = 0.3;
constexpr int kMissSound = 13;
// An entry with this buff says that the unit was immune, or that it died.
constexpr int kNoBuff = 0;

constexpr char kArrowPicture[] = "buffEffect/gongjian_01.png";
struct MissileSheet {
  AttackKind kind;
  const char* picture;
  // Handed to frameSizeOf(), where 0 falls through to the default of 48 by 48.
  int frameSizeKind;
};
// Only kinds with a moving picture are listed. Arrow is a still picture and is handled apart in
// getAttackMoveNode().
constexpr MissileSheet kMissileSheets[] = {{AttackKind::Stone, "buffEffect/ShiKuai_fly_01.png", 10},
                                           {AttackKind::LightBall, "buffEffect/pugong_guangqiu.png", 0},
                                           {AttackKind::FireBall, "buffEffect/pugong_huoqiu.png", 0},
                                           {AttackKind::Beam, "buffEffect/jianta_02.png", 11},
                                           {AttackKind::TowerArrow, "buffEffect/JianTaJianShi.png", 11}};

// Death is not counted here; createBuffAction() tests for HT_DIE separately.
bool isBlow(int hitType) {
  return hitType == HT_NORMAL || hitType == HT_CRITICAL || hitType == HT_MISS || hitType == HT_NODAMAGE;
}

}  // namespace

Action Hero::step(std::function<void()> function) {
  return act::call(engine::guard(this, std::move(function)));
}

Action Hero::idle(int direction) {
  return step([this, direction] { playDefaultAnimate(direction); });
}

Action Hero::stopFigure() {
  return step([this] { figure_->stopActions(); });
}

Action Hero::onFigure(const Action& action) const { return act::on(figure_, action); }

// A negative id stands for silence and gives an empty action, so callers can put the result into a
// list without testing it.
Action Hero::soundAction(int soundId) {
  return soundId < 0 ? Action() : act::call([soundId] { playSound(soundId); });
}

// The unit takes its new cell while the list is being built, not when it is played. Actions built
// afterwards therefore start from the new cell, although the picture has yet to walk there.
Actions Hero::createMoveToAction(const MoveModel& model) {
  const int direction = getDirection(model.row, model.col);
  // Measured before row_ and col_ change. From row 2, column 3 to row 4, column 6 it is 2 + 3 = 5
  // cells, so the walk takes 1 second. Subtracting as doubles keeps far-apart values from
  // overflowing.
  const double cells = std::abs(double{1} * model.row - row_) + std::abs(double{1} * model.col - col_);
  row_ = model.row;
  col_ = model.col;
  const int soundType = getAreaConfig().moveSoundType;
  // Sound types 2 and 3 pick entries 1 and 2; every other type uses entry 0.
  const int sound = moveSounds_[soundType == 2 || soundType == 3 ? soundType - 1 : 0];

  return {step([this, sound, direction] {
            // The id is stored as the sound starts, and the last step of the move calls
            // stopMarching().
            if (sound != kNoSound) global().sound().playSound(marchingSound_ = sound, true);
            figure_->stopActions();
            playMoveAnimate(direction);
          }),
          act::on(this, act::moveTo(kSecondsPerCell * cells, standingPoint(model.row, model.col))),
          step([this, model, direction] {
            standAt(model.row, model.col);
            // The row serves as the drawing order, so units in higher rows cover those in lower
            // ones.
            setZ(model.row);
            figure_->stopActions();
            playDefaultAnimate(direction);
            stopMarching();
          })};
}

// Needs a target, whose place decides the facing. A deadly hit type or a missing strike pose gives
// an empty list. A critical strike shows the skill pose first, then begins the blow 0.3 seconds
// into the flash.
Actions Hero::createAttackAction(const AttackModel& model, bool critical) {
  const int direction = facing(*model.target);
  const Pose& strike = poses_.attack[direction];
  if (model.hitType == HT_DIE || !strike) return {};
  if (!critical) return {stopFigure(), soundAction(attackSound_), onFigure(*strike), idle(direction)};

  // The flash has no end of its own: playCriticalAnimate() leaves it in activeEffects_ and
  // removeEffect() must take it out again.
  const Action flash = act::seq{step([this] { playCriticalAnimate(); }), act::wait(kCriticalFlashSeconds),
                                step([this] { removeEffect(unit_effect::kCritical); })};
  return {stopFigure(), onFigure(poses_.skill.value_or(Action())),
          act::together{flash, act::seq{act::wait(kCriticalWindUpSeconds), soundAction(attackSound_),
                                        onFigure(*strike)}},
          idle(direction)};
}

Actions Hero::createMissileAction(const AttackModel& model) {
  if (!battlefield_) return {};
  return getAttackMoveAnimate(*getAttackMoveNode(model), model);
}

// Builds the missile without adding it to any node. A kind that is neither Arrow nor in the table
// yields a sprite without a picture. Needs battlefield_, which createMissileAction() has tested.
Ref<Sprite> Hero::getAttackMoveNode(const AttackModel& model) const {
  const auto missile = Sprite::create();
  keepPace(*missile);
  missile->setZ(unit_effect::kFloatingZ);
  missile->setScale(battlefield_->scaleX());
  if (model.kind == AttackKind::Arrow) missile->setPicture(engine::pictures().get(kArrowPicture));
  for (const MissileSheet& sheet : kMissileSheets) {
    if (sheet.kind != model.kind) continue;
    missile->setScale(sizeFactor());
    missile->run(act::forever(sheetAction(sheet.picture, sheet.frameSizeKind, 1)));
  }
  return missile;
}

// The missile joins the battlefield only when it is loosed, so a fight that is skipped leaves none behind.
Actions Hero::getAttackMoveAnimate(Sprite& missile, const AttackModel& model) {
  const Hero& target = *model.target;
  const Point from = convertRowColToPoint(row_, col_);
  const Point to = target.convertRowColToPoint(target.row_, target.col_);
  missile.setPosition(from);
  // With the arguments as x, y the angle counts from straight up, which suits pictures that point
  // upwards: a target directly above gives 0 degrees, one directly to the right gives 90.
  missile.setRotation(std::atan2(to.x - from.x, to.y - from.y) * 180 / std::numbers::pi_v<float>);

  Action flight = act::moveTo(kFlightSeconds, to);
  // A beam does not travel. It is anchored at its lower end and stretched from nothing until it
  // reaches the target: over a distance of 320 the scale becomes 320 / 128 = 2.5.
  if (model.kind == AttackKind::Beam) {
    missile.setAnchor({0.5f, 0});
    missile.setScale(1, 0);
    flight = act::scaleTo(kBeamSeconds, 1, from.distanceTo(to) / kBeamLength);
  } else if (model.kind == AttackKind::TowerArrow) {
    // The bolt comes out from behind its tower.
    missile.setAnchor({0.5f, 1});
    missile.setScale(0.1f);
    // The tower is lifted just above the missile for the length of the flight. Its former z is
    // read while the list is built, before the first step changes it.
    flight = act::seq{step([this, above = missile.z() + 1] { setZ(above); }),
                      act::together{flight, act::scaleTo(kTowerArrowGrowSeconds, 1)},
                      step([this, former = z()] { setZ(former); })};
  }
  // The reference keeps the missile alive until it is loosed. The battlefield is tested again
  // because it may have gone between building and playing.
  return {step([this, missile = Ref<Sprite>(&missile), flight] {
            if (!battlefield_) return;
            battlefield_->add(missile);
            missile->run(act::seq{flight, act::call(&recycleEffectNode)});
          }),
          act::wait(flight.duration())};
}

// Needs an attacker, since the unit turns towards it. Each outcome begins with the hit effect, and
// only the hit type decides what follows.
Actions Hero::createDamageAction(const AttackModel& model) {
  const int direction = facing(*model.attacker);
  const int effect = model.kind == AttackKind::Stone ? unit_effect::kStoneHit : unit_effect::kHit;
  Actions actions{stopFigure(), step([this, effect] { playEffect(effect); })};
  switch (model.hitType) {
    case HT_NORMAL:
    case HT_CRITICAL: {
      // Damage is a positive count and a change is signed, so 120 becomes -120. Widening to 64
      // bits first keeps the negation from overflowing.
      const LostHpModel loss{-int64_t{model.damage}, direction, model.hitType == HT_CRITICAL};
      return actions += {step([this, loss] { playChangeHp(loss); }),
                         onFigure(poses_.hit[direction].value_or(Action())), idle(direction)};
    }
    case HT_MISS:
      return actions += {soundAction(kMissSound), step([this] { playMissInfoAnimate(); }),
                         onFigure(poses_.miss[direction].value_or(Action())), idle(direction)};
    case HT_DIE:
      return actions += createDeathAction();
    case HT_NODAMAGE:
      return actions += {step([this] { playImmuneInfoAnimate(); }), idle(kKeepFacing)};
    default:
      return actions += {idle(kKeepFacing)};
  }
}

// Buffs go first, so that removeBuff() takes their loops out of activeEffects_; leaveField()
// removes nodes but does not touch that list.
Actions Hero::createDeathAction() {
  return {step([this] { removeAllBuff(); }), onFigure(act::blink(kDeathSeconds, 2)),
          step([this] { leaveField(); }), act::wait(kDeathSeconds)};
}

// Leaving ends all actions, so the labels and effects that would have removed themselves go now.
void Hero::leaveField() {
  // Works on a copy, because remove() changes the list of children during the loop.
  for (const Ref<Node>& part : std::vector(children())) {
    if (part->tag() != kFigureTag && part->tag() != kBarTag && part->tag() != kNameTag) part->remove();
  }
  // A label may have hidden the name, and the action that would fade it in again ends with the
  // others.
  if (Node* name = child(kNameTag)) name->setOpacity(255);
  remove();
}

// Puts the buff's label and effect first, then the outcome. Blows and deaths are passed to
// createDamageAction(), so such a record must carry an attacker.
Actions Hero::createBuffAction(const BuffModel& model) {
  Actions actions;
  // A death without a buff has no table row to look up.
  const bool plainDeath = model.hitType == HT_DIE && model.buffId <= kNoBuff;
  if (const buffRecord* buff = plainDeath ? nullptr : GetTable().buff[model.buffId]) {
    if (!buff->description.empty() && model.hitType != HT_ADDBUFF) {
      actions.push_back(step([this, change = buff->description.str()] { playBuffInfoAnimate(change); }));
    }
    // Looping effects are left out here, since addBuff() starts them and they last as long as the
    // buff.
    if (const effectRecord* effect = GetTable().effect[buff->effectAnim];
        effect && !unit_effect::loops(*effect)) {
      // The wait is 0.7 of the effect's length, so the next step overlaps its end: an effect of 1
      // second holds the list for 0.7.
      actions += {soundAction(effect->sound), step([this, id = effect->id] { playEffect(id); }),
                  act::wait(kBuffEffectSeconds * unit_effect::seconds(*effect))};
    }
  }
  if (model.hitType == HT_DIE || isBlow(model.hitType)) return actions += createDamageAction(model);

  // Deaths have returned above, so at this point the id can only mean immunity.
  if (model.buffId == kNoBuff) actions.push_back(step([this] { playImmuneInfoAnimate(); }));
  if (model.hitType == HT_HEALTH && model.damage >= 1) {
    actions += {step([this, gain = model.damage] { playChangeHp({.change = gain}); }), idle(kKeepFacing),
                act::wait(kHealSeconds)};
  }
  return actions;
}

// The cell is taken over at once, as in createMoveToAction(), while the unit is put back on the
// field only when the step plays. The field is held weakly because it may be gone by then.
Actions Hero::createReviveAction(const BuffModel& model, Node* battlefield) {
  const GridPos cell = cellOfKey(model.param);
  row_ = cell.row;
  col_ = cell.col;
  Actions actions{step([this, cell, hp = model.damage, field = engine::Weak<Node>(battlefield)] {
                    standAt(cell.row, cell.col);
                    // Copied because removeAllBuff() empties the list. The buffs are added again
                    // only after the unit has joined the field, since getEffectNode() makes no
                    // picture for a unit without a parent.
                    const std::vector<int> buffs = buffIds_;
                    removeAllBuff();
                    leaveField();
                    if (field) field->add(this, cell.row);
                    for (int buffId : buffs) addBuff(buffId);
                    // Set outright and not through playChangeHp(), which would add to the old
                    // value and float a number.
                    hp_ = std::max(hp, 0);
                    showHp();
                  }),
                  idle(kKeepFacing)};
  if (reviveHook) actions += reviveHook();
  return actions;
}

}  // namespace game
