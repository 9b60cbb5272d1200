// How a unit casts: its card, its pose, and the scripted effects that darken, shake or zoom the battlefield.
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Unit/Hero.h"
#include "Classes/Object/Unit/SkillCard.h"
#include "Classes/Object/Unit/UnitEffects.h"
#include "Classes/Util/Strings.h"
#include "engine/base/Files.h"
#include "engine/base/PropertyList.h"
#include "engine/draw/DrawActions.h"
#include "engine/draw/Label.h"
#include "engine/media/SkeletonNode.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Action;
using engine::Node;
using engine::Point;
using engine::Property;
using engine::Ref;
using engine::Sprite;

constexpr double kCastingSeconds = 0.7;
constexpr int kCardZ = 200;
constexpr int kCardEffectZ = 100;
constexpr float kCardEffectScale = 2;
constexpr engine::Size kPortraitSize{294, 350};
constexpr float kTitleFromTop = 80;
// Scripts are files, and no number in one may stall a fight.
constexpr float kLongestSeconds = 60;
constexpr int kMostSwings = 100;

float numberOf(const Property& value) {
  constexpr double kLimit = 1e6;
  const double number = Convert_Double(value.text());
  return std::abs(number) < kLimit ? static_cast<float>(number) : 0;
}

float secondsOf(const Property& value) { return std::clamp(numberOf(value), 0.0f, kLongestSeconds); }

Property cardZoom() {
  Property script = Property::emptyDictionary();
  script.set("type", Property::ofText(ToString(static_cast<int>(SkillEditorType::Zoom))));
  for (const auto& [key, value] : {std::pair{"attachTime", "0.0"},
                                   {"inTime", "0.2"},
                                   {"outTime", "0.2"},
                                   {"keepTime", "0.8"},
                                   {"scale", "1.5"}}) {
    script.set(key, Property::ofText(value));
  }
  return script;
}

Action cardAnimation(const std::string& name) {
  const std::string base = "cardEffect/" + name;
  return act::play(namedAnimation(base + ".plist", base + "_animate.plist", name + "_animate"));
}

// Moves the anchor of a node without moving what is seen of it.
Action shiftAnchor(Point anchor, Point shift) {
  return act::seq{act::call([anchor](Node& node) { node.setAnchor(anchor); }), act::moveBy(0, shift)};
}

// How far a stretch from `low` to `high` has to move so as to cover that from `coverLow` to `coverHigh`.
float shiftToCover(float low, float high, float coverLow, float coverHigh) {
  return low > coverLow ? coverLow - low : high < coverHigh ? coverHigh - high : 0;
}

}  // namespace

Actions Hero::createSkillAction(const SkillModel& model, bool withCard) {
  const skillRecord& skill = GetTable().skill.row(model.skillId);
  Actions actions{soundAction(skill.castSound)};
  if (poses_.skill) actions += {stopFigure(), onFigure(*poses_.skill)};
  if (!skill.description.empty()) {
    actions.push_back(step([this, name = skill.name.str()] { playSkillInfoAnimate(name); }));
  }
  if (poses_.skill)
    actions += {step([this] { playEffect(unit_effect::kCasting); }), act::wait(kCastingSeconds)};

  std::optional<Property> script;
  if (withCard) {
    script = cardZoom();
  } else if (namesFile(skill.castScript)) {
    script = Property::read(skill.castScript);
  }
  if (script) actions = createSkillEditorAction(*script, model, std::move(actions));
  if (poses_.skill) actions.push_back(idle(kKeepFacing));
  return actions;
}

Actions Hero::createSkillEditorAction(const Property& script, const SkillModel& model, Actions inner) {
  if (!battlefield_) return inner;
  Actions actions{act::wait(secondsOf(script["attachTime"]))};
  switch (static_cast<SkillEditorType>(Convert_Int(script.text("type")))) {
    case SkillEditorType::BackMask:
      return actions += createBackMaskAction(script, model, std::move(inner));
    case SkillEditorType::Shake:
      return createShakeAction(script, std::move(inner));
    case SkillEditorType::Zoom:
      return actions += createZoomAction(script, std::move(inner));
  }
  return actions += inner;
}

// All moves are relative, so the field comes back to its place also when a shake runs at the same time.
Actions Hero::createZoomAction(const Property& script, Actions inner) {
  Node* field = battlefield_.get();
  const engine::Size fieldSize = field->size();
  const float zoom = numberOf(script["scale"]);
  if (zoom <= 0 || fieldSize.width <= 0 || fieldSize.height <= 0) return inner;

  const float scale = field->scaleX();
  const Point caster = convertRowColToPoint(row_, col_);
  const Point offset = (caster - fieldSize.center()) * scale;
  // The caster comes to the middle, as far as the larger field still covers all that it covered before.
  Point target;
  if (zoom > 1) {
    const engine::Rect before(-fieldSize.center() * scale, fieldSize * scale);
    const engine::Rect after(-caster * (scale * zoom), fieldSize * (scale * zoom));
    target = {shiftToCover(after.x, after.right(), before.x, before.right()),
              shiftToCover(after.y, after.top(), before.y, before.top())};
  }
  const auto glide = [&](const char* time, float toScale, Point way) {
    const float seconds = secondsOf(script[time]);
    return act::on(field, act::together{act::scaleTo(seconds, toScale), act::moveBy(seconds, way)});
  };
  return {act::on(field, shiftAnchor({caster.x / fieldSize.width, caster.y / fieldSize.height}, offset)),
          glide("inTime", scale * zoom, target - offset),
          act::together{act::seq(inner), act::wait(secondsOf(script["keepTime"]))},
          glide("outTime", scale, offset - target), act::on(field, shiftAnchor({0.5f, 0.5f}, -offset))};
}

Actions Hero::createShakeAction(const Property& script, Actions inner) {
  const float half = secondsOf(script["time"]) / 2;
  float amplitude = numberOf(script["xlength"]);
  Actions swings{act::wait(secondsOf(script["attachTime"]))};
  for (int i = 0; i < std::min(Convert_Int(script.text("count")), kMostSwings); ++i) {
    amplitude = std::clamp(amplitude * numberOf(script["pre"]), -engine::kDesignSize.height,
                           engine::kDesignSize.height);
    swings += {act::moveBy(half, {0, amplitude}), act::moveBy(half, {0, -amplitude})};
  }
  const Action shake = act::seq(swings);
  if (inner.empty()) return {act::on(battlefield_.get(), shake)};
  return inner += {step([this, shake] {
           if (battlefield_) battlefield_->run(shake);
         })};
}

Actions Hero::createBackMaskAction(const Property& script, const SkillModel& model, Actions inner) {
  Node* mask = battlefield_->child(kMaskTag);
  if (!mask) return inner;
  std::vector<std::pair<engine::Weak<Node>, int>> raised;
  for (Hero* target : model.targets) raised.emplace_back(target, target->z());
  raised.emplace_back(this, z());
  const auto& parts = script["color"].items();
  const auto part = [&](size_t i) { return i < parts.size() ? Convert_Int(parts[i].text()) : 0; };

  const Action raise = act::call([raised, color = engine::Color(part(0), part(1), part(2))](Node& mask) {
    mask.setColor(color);
    mask.setVisible(true);
    for (const auto& [unit, z] : raised) {
      if (unit) unit->setZ(mask.z() + 1);
    }
  });
  const Action lower = act::call([raised](Node& mask) {
    mask.setVisible(false);
    for (const auto& [unit, z] : raised) {
      if (unit) unit->setZ(z);
    }
  });
  const int opacity = Convert_Int(script.text("opacity")) & 0xff;
  const Action darken =
      act::seq{raise, act::fadeTo(secondsOf(script["inTime"]), opacity),
               act::wait(secondsOf(script["keepTime"])), act::fadeTo(secondsOf(script["outTime"]), 0), lower};
  return {act::together{act::seq(inner), act::on(mask, darken)}};
}

Ref<Sprite> Hero::getCardEffectNode() const {
  const auto sprite = Sprite::create();
  keepPace(*sprite);
  sprite->setZ(kCardEffectZ);
  sprite->setPosition(engine::kDesignSize.center());
  sprite->setScale(kCardEffectScale);
  return sprite;
}

Actions Hero::createCardAction(const SkillModel& model) {
  const auto files = SkillCard::of(model.skillId, heroDataId_);
  if (!files || files->animation.empty() || !fightLayer_ || !engine::files().exists(files->armature))
    return {};
  const Action flashing = cardAnimation(SkillCard::kFlash), glinting = cardAnimation(files->animation);

  // Both nodes remove themselves, so they also go when the fight is skipped meanwhile.
  const Action showFlash = step([this, flashing, stay = glinting.duration()] {
    if (!fightLayer_) return;
    const auto flash = getCardEffectNode();
    flash->run(act::seq{flashing, act::wait(stay), act::removeSelf()});
    fightLayer_->add(flash, kCardZ - 1);
  });
  const Action showCard = step([this, files = *files, glinting, skillId = model.skillId] {
    if (!fightLayer_) return;
    const auto card = Node::create();
    card->setSize(fightLayer_->size());
    const Point centre = card->size().center();
    if (const auto skeleton = engine::SkeletonNode::create(engine::armatures().get(files.armature))) {
      skeleton->setTimeScale(timeline().scale());
      skeleton->playFirst();
      card->add(skeleton, -1);
    }
    addAt(*card, Sprite::create(SkillCard::picture(files.background)), centre);
    if (const auto portrait = Sprite::create(TableHelper::IconPath(heroRow().cardIcon))) {
      stretchTo(*portrait, kPortraitSize);
      addAt(*card, portrait, centre);
    }
    const engine::TextStyle style{
        .font = getDefaultFont(), .size = 46, .color = {0, 255, 18}, .outline = {.width = 3}};
    addAt(*card, engine::Label::create(GetTable().skill.row(skillId).name.utf8(), style),
          {centre.x, card->size().height - kTitleFromTop}, {0.5f, 0.5f}, 1);
    const auto glints = getCardEffectNode();
    card->add(glints);
    keepPace(*card);
    card->run(act::seq{act::on(glints, glinting), act::removeSelf()});
    fightLayer_->add(card, kCardZ);
  });
  return {showFlash, act::wait(flashing.duration()), showCard, act::wait(glinting.duration())};
}

}  // namespace game
