/*
 * Wraps the steps of a cast in an effect read from a script: a darkened field, a shake or a zoom
 * onto the caster. createScriptedEffect() picks the effect by the script's type and hands it the
 * inner steps, which each effect places before, within or beside its own. When an effect cannot be
 * shown, the inner steps come back unchanged, so the cast still plays. The field and its mask are
 * shared with the rest of the fight, so each effect undoes its own changes at the end.
 */
#include "Classes/Object/Unit/ScriptedEffect.h"

#include "Classes/Object/Unit/Hero.h"
#include "Classes/Util/Strings.h"
#include "engine/base/PropertyList.h"
#include "engine/draw/DrawActions.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Action;
using engine::Node;
using engine::Point;
using engine::Property;

// Scripts are files, and no number in one may stall a fight.
constexpr float kLongestSeconds = 60;
// Bounds the list of swings, whatever count a script asks for.
constexpr int kMostSwings = 100;

// A value of a million or more, or one that is not a number, fails the comparison and becomes 0.
float numberOf(const Property& value) {
  constexpr double kLimit = 1e6;
  const double number = Convert_Double(value.text());
  return std::abs(number) < kLimit ? static_cast<float>(number) : 0;
}

// Negative times become 0 and long ones stop at 60.
float secondsOf(const Property& value) { return std::clamp(numberOf(value), 0.0f, kLongestSeconds); }

// Moves the anchor of a node without moving what is seen of it.
Action shiftAnchor(Point anchor, Point shift) {
  // A new anchor alone would make the picture jump; the move of no duration makes up for it in the
  // same moment.
  return act::seq{act::call([anchor](Node& node) { node.setAnchor(anchor); }), act::moveBy(0, shift)};
}

// How far a stretch from `low` to `high` has to move so as to cover that from `coverLow` to `coverHigh`.
float shiftToCover(float low, float high, float coverLow, float coverHigh) {
  // A stretch from -150 to 1350 that must cover -500 to 500 starts too late and moves by -350.
  // Callers pass a stretch at least as long as the one to cover, so closing one side cannot open
  // the other.
  return low > coverLow ? coverLow - low : high < coverHigh ? coverHigh - high : 0;
}

// All moves are relative, so the field comes back to its place also when a shake runs at the same time.
Actions zoomIn(const Property& script, Node& field, const Hero& caster, Actions inner) {
  const engine::Size fieldSize = field.size();
  const float zoom = numberOf(script["scale"]);
  if (zoom <= 0 || fieldSize.width <= 0 || fieldSize.height <= 0) return inner;

  const float scale = field.scaleX();
  const Point centre = caster.convertRowColToPoint(caster.getRow(), caster.getCol());
  // How far the caster stands from the middle of the field, in the space of the field's parent.
  const Point offset = (centre - fieldSize.center()) * scale;
  // The caster comes to the middle, as far as the larger field still covers all that it covered before.
  Point target;
  if (zoom > 1) {
    // Both are measured from the middle. On a field 1000 wide at scale 1, with zoom 1.5 and the
    // caster at 100, the field would run from -150 to 1350, so the caster stops 350 left of the
    // middle. With a zoom of 1 or less the target stays in the middle.
    const engine::Rect before(-fieldSize.center() * scale, fieldSize * scale);
    const engine::Rect after(-centre * (scale * zoom), fieldSize * (scale * zoom));
    target = {shiftToCover(after.x, after.right(), before.x, before.right()),
              shiftToCover(after.y, after.top(), before.y, before.top())};
  }
  const auto glide = [&](const char* time, float toScale, Point way) {
    const float seconds = secondsOf(script[time]);
    return act::on(&field, act::together{act::scaleTo(seconds, toScale), act::moveBy(seconds, way)});
  };
  // The four moves add up to zero: offset, target - offset, offset - target, -offset. The anchor
  // moves to the caster first, so that the field grows around it.
  return {act::on(&field, shiftAnchor({centre.x / fieldSize.width, centre.y / fieldSize.height}, offset)),
          glide("inTime", scale * zoom, target - offset),
          act::together{act::seq(inner), act::wait(secondsOf(script["keepTime"]))},
          glide("outTime", scale, offset - target), act::on(&field, shiftAnchor({0.5f, 0.5f}, -offset))};
}

Actions shake(const Property& script, Node& field, const Hero& caster, Actions inner) {
  // One swing goes out and back, each way taking half of the time.
  const float half = secondsOf(script["time"]) / 2;
  float amplitude = numberOf(script["xlength"]);
  // The delay belongs to the swings and does not hold up the inner steps, which is why
  // createScriptedEffect() adds no wait of its own for a shake.
  Actions swings{act::wait(secondsOf(script["attachTime"]))};
  for (int i = 0; i < std::min(Convert_Int(script.text("count")), kMostSwings); ++i) {
    // The factor applies before the first swing as well: a length of 20 and a factor of 0.5 give
    // 10, 5, 2.5. The clamp keeps a factor above 1 from throwing the field ever further.
    amplitude = std::clamp(amplitude * numberOf(script["pre"]), -engine::kDesignSize.height,
                           engine::kDesignSize.height);
    swings += {act::moveBy(half, {0, amplitude}), act::moveBy(half, {0, -amplitude})};
  }
  const Action swinging = act::seq(swings);
  // On its own the shake is part of the list and is waited for. After inner steps it is only
  // started, and the list goes on without it.
  if (inner.empty()) return {act::on(&field, swinging)};
  return inner += {act::call(engine::guard(&caster, [field = engine::Weak<Node>(&field), swinging] {
           if (field) field->run(swinging);
         }))};
}

Actions darken(const Property& script, const Node& field, Hero& caster, const std::vector<Hero*>& targets,
               Actions inner) {
  Node* mask = field.child(Hero::kMaskTag);
  if (!mask) return inner;
  // Remembers each unit's z to put it back later. The references are weak because a unit may be
  // gone by then. A caster among its own targets is listed twice with the same z, which does no
  // harm.
  std::vector<std::pair<engine::Weak<Node>, int>> raised;
  for (Hero* target : targets) raised.emplace_back(target, target->z());
  raised.emplace_back(&caster, caster.z());
  const auto& parts = script["color"].items();
  // Missing parts of the colour count as 0.
  const auto part = [&](size_t i) { return i < parts.size() ? Convert_Int(parts[i].text()) : 0; };

  // Lifts the caster and the targets above the mask, so that they stay bright while the field
  // darkens.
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
  // Only the low byte counts, so 300 becomes 44.
  const int opacity = Convert_Int(script.text("opacity")) & 0xff;
  // The mask is made visible before it fades in and hidden only after it has faded out, so neither
  // change shows as a jump.
  const Action dusk =
      act::seq{raise, act::fadeTo(secondsOf(script["inTime"]), opacity),
               act::wait(secondsOf(script["keepTime"])), act::fadeTo(secondsOf(script["outTime"]), 0), lower};
  return {act::together{act::seq(inner), act::on(mask, dusk)}};
}

}  // namespace

// An unknown type plays the inner steps after the delay alone.
Actions createScriptedEffect(const Property& script, Node& battlefield, Hero& caster,
                             const std::vector<Hero*>& targets, Actions inner) {
  Actions actions{act::wait(secondsOf(script["attachTime"]))};
  switch (static_cast<SkillEditorType>(Convert_Int(script.text("type")))) {
    case SkillEditorType::BackMask:
      return actions += darken(script, battlefield, caster, targets, std::move(inner));
    case SkillEditorType::Shake:
      return shake(script, battlefield, caster, std::move(inner));
    case SkillEditorType::Zoom:
      return actions += zoomIn(script, battlefield, caster, std::move(inner));
  }
  return actions += inner;
}

// Built in the same form as a script file, so that createSkillAction() can treat both alike. The
// zoom lasts 0.2 + 0.8 + 0.2 = 1.2 seconds, or longer if the inner steps outlast the 0.8.
Property cardZoomScript() {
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

}  // namespace game
