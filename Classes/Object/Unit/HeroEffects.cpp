// What is seen on and over a unit: numbers, rising labels, effect pictures and the loops of its buffs.
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Toolkit/ResourceLoadingLayer.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "Classes/Object/Unit/Hero.h"
#include "Classes/Object/Unit/UnitEffects.h"
#include "Classes/Util/Charset.h"
#include "Classes/Util/Strings.h"
#include "engine/base/Clock.h"
#include "engine/draw/DrawActions.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/draw/Label.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Action;
using engine::Label;
using engine::Point;
using engine::Ref;
using engine::Size;
using engine::Sprite;

enum Text { kTextMiss = 1733, kTextImmune = 1774 };
// The first three values are used in arithmetic by getEffectNode(), so their order matters.
enum Placement { kOverHead = 0, kOnBody = 1, kAtFeet = 2, kMidField = 3 };

// By Facing: a number flies away from where the unit looks. The opposite of a way is 3 minus it.
constexpr Point kNumberWays[] = {{0, 50}, {50, 0}, {-50, 0}, {0, -50}};
constexpr double kNumberSeconds = 0.8;
constexpr double kRiseSeconds = 0.5;
constexpr double kFadeSeconds = 1;
constexpr double kNameReturnSeconds = 0.1;
// In parts of the unit's height.
constexpr float kRise = 0.3f;
constexpr engine::Color kSkillGreen{0, 255, 18}, kYellow{255, 255, 0}, kGood{0, 255, 0}, kBad{255, 0, 0};

// The kind comes from the effect table or a missile sheet. An unlisted kind is cut into cells of
// 48 by 48.
Size frameSizeOf(int kind) {
  switch (kind) {
    case 1:
      return {192, 192};
    case 2:
      return {256, 256};
    case 3:
      return {1024, 1024};
    case 4:
      return {96, 96};
    case 10:
      return {32, 32};
    case 11:
      return {64, 128};
    default:
      return {48, 48};
  }
}

// The sign is tested first, so a critical gain still gets the healing font.
const char* numberFont(const LostHpModel& model) {
  if (model.change > 0) return "ui/layers/FightLayer/health.fnt";
  return model.critical ? "ui/layers/FightLayer/critical.fnt" : "ui/layers/FightLayer/normal.fnt";
}

// How large the node's space is seen on the screen.
float seenScale(const engine::Node& node) {
  // Measures a vector of length 1 after all scales above the node have been applied. The floor is
  // there because callers divide by the result.
  return std::max(node.toWorld({1, 0}).distanceTo(node.toWorld({})), 0.01f);
}

// The rim keeps the bright letters readable on grass.
Ref<Label> floatingLabel(std::string_view text, float size, engine::Color color) {
  return Label::create(text,
                       {.font = getDefaultFont(), .size = size, .color = color, .outline = {.width = 2}});
}

// How long something has to wait so as to set off `gap` seconds after the one before it. `last` becomes the
// moment at which it sets off.
double stagger(std::optional<std::chrono::microseconds>& last, double gap) {
  using Seconds = std::chrono::duration<double>;
  // With a gap of 0.5 and the last start 0.2 seconds ago, the pause is 0.3 and `last` moves 0.3
  // into the future. Another call at the same moment finds -0.3 seconds gone by and waits 0.8, so
  // a burst queues up in order.
  const auto now = engine::clock().steady();
  const double pause = last ? std::max(gap - Seconds(now - *last).count(), 0.0) : 0;
  last = now + std::chrono::duration_cast<std::chrono::microseconds>(Seconds(pause));
  return pause;
}

// Null for a buff without an effect.
const effectRecord* effectOfBuff(int buffId) {
  return GetTable().effect[GetTable().buff.row(buffId).effectAnim];
}

}  // namespace

// The hit points change even when the unit is off the field; only the number is left out then.
void Hero::playChangeHp(const LostHpModel& model) {
  if (model.change == 0) return;
  if (parent()) floatNumber(model);
  // A loss greater than what is left stops at 0: 50 points and a change of -80 give 0, while the
  // number still reads -80.
  hp_ = std::max<int64_t>(hp_ + model.change, 0);
  showHp();
}

void Hero::floatNumber(const LostHpModel& model) {
  // to_string() writes the minus itself, so only a gain needs its sign added.
  const auto number = engine::GlyphLabel::create((model.change > 0 ? "+" : "") + std::to_string(model.change),
                                                 numberFont(model));
  Node& field = *parent();
  if (!number || field.scaleX() <= 0) return;
  // All numbers fly equally far, whatever the size of their unit.
  static const float reach = std::max(sizeFactor(), 0.1f);

  // The number belongs to the field and not to the unit, so it does not move or vanish with the
  // unit.
  const Point start = boundingBox().center();
  const Point margin = number->size().center();
  // The screen less half a number on each side. While the centre lies in this room, the whole
  // number can be seen: one of 40 by 20 keeps 20 from the sides and 10 from top and bottom.
  const engine::Rect room(
      margin, Size(engine::kDesignSize.width - 2 * margin.x, engine::kDesignSize.height - 2 * margin.y));
  // A direction outside the table, which would read past its end, counts as kFront.
  int way = model.direction >= kFront && model.direction <= kBack ? model.direction : kFront;
  // A number that would end off the screen flies the opposite way, so way 1, to the right, becomes
  // 3 - 1 = 2, to the left.
  if (!room.contains(field.toWorld(start + kNumberWays[way] * reach))) way = kBack - way;
  const Point offset = kNumberWays[way] * reach;

  // The number's size along its line of flight: its height when it flies up or down, otherwise its
  // width.
  const float extent = offset.x == 0 ? number->size().height : number->size().width;
  const double pause = stagger(lastNumberTime_, field.scaleY() * kNumberSeconds * extent / offset.length());
  Action flight = act::moveTo(kNumberSeconds, start + offset);
  // The swelling is relative, so it builds on the scale set below: up to 1.8 times in 0.24
  // seconds, then back to 1.8 * 0.65 = 1.17 times, all within the 0.8 seconds of flight.
  if (model.critical)
    flight = act::together{flight, act::seq{act::scaleBy(0.24, 1.8f), act::scaleBy(0.4, 0.65f)}};

  keepPace(*number);
  number->setScale(1 / seenScale(field));
  number->setPosition(start);
  // A number that has to wait stays hidden, or it would stand at its start until its turn. After
  // the flight it rests for another 0.8 seconds before it goes.
  number->setVisible(pause == 0);
  number->run(act::seq{act::wait(pause), act::show(), flight, act::wait(kNumberSeconds), act::removeSelf()});
  field.add(number, unit_effect::kFloatingZ);
}

// Takes any node, be it a plain text or the picture with caption from playBuffInfoAnimate(). The
// label becomes a child of the unit and so moves with it.
void Hero::playInfoAnimate(Node* label) {
  if (!parent()) return;
  const Point start(size().width / 2, size().height);
  // Kept at 1 or more because the pause below divides by it.
  const float rise = std::max(kRise * size().height, 1.0f);
  const double pause =
      stagger(lastInfoTime_, kRiseSeconds * label->size().height * parent()->scaleY() / rise);
  keepPace(*label);
  // Its letters keep their size on a field that is shrunken or zoomed.
  label->setScale(1 / seenScale(*this));
  // The label of a buff is an empty node with two children, which would not fade with it
  // otherwise.
  label->setFadeChildren(true);
  label->setVisible(pause == 0);
  addAt(*this, label, start, {0.5f, 0.5f}, unit_effect::kFloatingZ);
  // Rise and rest take 1.5 seconds together, and the fade is over after 1. The easing keeps the
  // label clear at first and drops it quickly towards the end.
  label->run(act::seq{act::wait(pause), act::show(),
                      act::together{act::seq{act::moveBy(kRiseSeconds, {0, rise}), act::wait(kFadeSeconds)},
                                    act::expIn(act::fadeOut(kFadeSeconds))},
                      act::removeSelf()});

  // The label starts where the unit's name is, so the name steps aside until the label has risen over it.
  if (Node* name = child(kNameTag)) {
    // An earlier label may still have the name's return pending, which would bring it back too
    // soon.
    name->stopActions();
    name->setOpacity(0);
    name->run(act::seq{act::wait(pause + kRiseSeconds), act::fadeIn(kNameReturnSeconds)});
  }
}

void Hero::playText(std::string_view text, float size, engine::Color color) {
  playInfoAnimate(floatingLabel(text, size, color));
}

void Hero::playSkillInfoAnimate(std::string_view name) { playText(GBK2Utf8(name), 24, kSkillGreen); }
void Hero::playMissInfoAnimate() { playText(localText(kTextMiss), 20, kYellow); }
void Hero::playImmuneInfoAnimate() { playText(localText(kTextImmune), 20, kYellow); }

void Hero::playBuffInfoAnimate(std::string_view change) {
  // The second byte of a GBK character may be a bar, so the text is converted before it is cut.
  std::vector<std::string> fields;
  // The fields are a picture name, a caption and a word that picks the colour. "a|b|sheng" shows
  // showEffect/a.png beside a green b; any other third word makes the caption red. With fewer than
  // three fields nothing is shown.
  split(fields, GBK2Utf8(change), "|");
  if (fields.size() < 3) return;
  const std::string file = "showEffect/" + fields[0] + ".png";
  // Without its picture the whole label is dropped, caption included.
  const auto sign = ResourceLoadingLayer::isPngExist(file) ? Sprite::create(file) : nullptr;
  if (!sign) return;
  const auto caption = floatingLabel(fields[1], 16, fields[2] == "sheng" ? kGood : kBad);

  const auto label = Node::create();
  // The size is set by hand since the pieces are placed by it: a sign of 32 by 32 and a caption of
  // 60 by 20 give 92 by 32.
  label->setSize(
      {sign->size().width + caption->size().width, std::max(sign->size().height, caption->size().height)});
  addAt(*label, sign, {0, label->size().height / 2}, {0, 0.5f});
  addAt(*label, caption, {sign->size().width, label->size().height / 2}, {0, 0.5f});
  playInfoAnimate(label);
}

Action Hero::sheetAction(std::string_view picture, int frameSizeKind, float seconds) {
  const auto sheet = engine::pictures().get(picture);
  const Size frame = frameSizeOf(frameSizeKind);
  const int count = sheet ? sheet->cellCount(frame) : 0;
  if (count == 0) return {};
  return act::play(engine::Animation::fromCells(sheet, frame, 0, count - 1, seconds / count));
}

// Makes the node and puts it in place, but leaves starting and ending it to the caller. Gives null
// for an unknown effect, an unknown placement or a unit without a parent.
Ref<Sprite> Hero::getEffectNode(int effectId) {
  const effectRecord* effect = GetTable().effect[effectId];
  if (!effect || !parent() || effect->placement < kOverHead || effect->placement > kMidField) return nullptr;
  const auto sprite = Sprite::create();
  keepPace(*sprite);
  // removeEffect() finds the node again by this value.
  sprite->setValue(effectId);
  if (effectId == unit_effect::kHit) sprite->setTag(effectId);
  const float scale = unit_effect::scale(*effect) * sizeFactor();
  if (effect->placement == kMidField) {
    // Dividing by the field's scale cancels it out, so the effect looks equally large at any zoom.
    sprite->setScale(scale / std::max(parent()->scaleX(), 0.01f));
    sprite->setPosition(parent()->size().center());
    parent()->add(sprite, unit_effect::kFloatingZ);
  } else {
    sprite->setScale(scale);
    // The height falls with the placement: kOverHead gives 2 / 2, the full height, kOnBody gives
    // half of it and kAtFeet gives 0.
    sprite->setPosition({size().width / 2, size().height * (kAtFeet - effect->placement) / 2});
    add(sprite);
  }
  return sprite;
}

Action Hero::getEffectAnimate(int effectId) const {
  const effectRecord& effect = GetTable().effect.row(effectId);
  return sheetAction(effect.file, effect.frameSize, unit_effect::seconds(effect));
}

// Plays an effect once and lets it clear itself away. A file name with .json means a skeleton,
// anything else a sheet of cells.
void Hero::playEffect(int effectId) {
  const effectRecord& effect = GetTable().effect.row(effectId);
  if (effect.file.find(".json") != std::string_view::npos) {
    playSkeletonEffect(effect.file, unit_effect::scale(effect));
  } else if (const auto sprite = getEffectNode(effectId)) {
    sprite->run(act::seq{getEffectAnimate(effectId), act::call(&recycleEffectNode)});
  }
}

void Hero::playSkeletonEffect(std::string_view file, float scale) {
  // The atlas lies beside the skeleton under the same name: "a.json" leads to "a.atlas".
  const std::string atlas = std::string(file.substr(0, file.find(".json"))) + ".atlas";
  const auto skeleton = parent() ? SkeletonAnimation::createPlaying(file, atlas, false) : nullptr;
  if (!skeleton) return;
  keepPace(*skeleton);
  skeleton->setScale(scale);
  skeleton->setPosition(size().center());
  // The skeleton needs the same pace as the wait below, or it would be removed before or after its
  // end.
  skeleton->setTimeScale(timeline().scale());
  skeleton->run(act::seq{act::wait(skeleton->length(SkeletonAnimation::kEffect)), act::removeSelf()});
  add(skeleton);
}

// Unlike playEffect(), this keeps the node in activeEffects_ and does not remove it when the
// animation ends. Each call needs a matching removeEffect().
void Hero::playCriticalAnimate() {
  const auto flash = getEffectNode(unit_effect::kCritical);
  if (!flash) return;
  flash->run(getEffectAnimate(unit_effect::kCritical));
  activeEffects_.push_back(flash);
}

// Takes away the first node with this id only, and does nothing when there is none.
void Hero::removeEffect(int effectId) {
  const auto found = std::ranges::find_if(
      activeEffects_, [&](const Ref<Node>& effect) { return effect->value<int>() == effectId; });
  if (found == activeEffects_.end()) return;
  recycleEffectNode(**found);
  activeEffects_.erase(found);
}

// Asks the listed buffs and not the nodes, so that several buffs with one effect can share a
// single loop.
bool Hero::showsEffect(int effectId) const {
  return std::ranges::any_of(buffIds_,
                             [&](int id) { return GetTable().buff.row(id).effectAnim == effectId; });
}

// A buff without an effect is not listed, and removeBuff() then passes over it. The same buff may
// be listed more than once.
void Hero::addBuff(int buffId) {
  const effectRecord* effect = effectOfBuff(buffId);
  if (!effect) return;
  if (unit_effect::loops(*effect)) {
    // Asked before the buff joins buffIds_, since it would otherwise find itself and no loop would
    // start. Off the field there is no node, but the buff is listed all the same.
    if (const auto sprite = showsEffect(effect->id) ? nullptr : getEffectNode(effect->id)) {
      sprite->run(act::forever(getEffectAnimate(effect->id)));
      activeEffects_.push_back(sprite);
    }
    playSound(effect->sound);
  }
  buffIds_.push_back(buffId);
}

void Hero::removeBuff(int buffId) {
  const auto listed = std::ranges::find(buffIds_, buffId);
  if (listed == buffIds_.end()) return;
  // Must come before showsEffect(), which would still count this buff. If buffs 5 and 8 share an
  // effect, removing 5 keeps the loop and removing 8 then ends it.
  buffIds_.erase(listed);
  const effectRecord* effect = effectOfBuff(buffId);
  if (effect && unit_effect::loops(*effect) && !showsEffect(effect->id)) removeEffect(effect->id);
}

// Each pass erases the entry it names, so the loop comes to an end even when a buff is listed
// twice.
void Hero::removeAllBuff() {
  while (!buffIds_.empty()) removeBuff(buffIds_.front());
}

}  // namespace game
