// How a unit casts: its card and its pose, with the skill's scripted effect.
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Unit/Hero.h"
#include "Classes/Object/Unit/ScriptedEffect.h"
#include "Classes/Object/Unit/SkillCard.h"
#include "Classes/Object/Unit/UnitEffects.h"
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

// One name leads to both files and the animation: "x" reads cardEffect/x.plist and
// cardEffect/x_animate.plist and plays x_animate.
Action cardAnimation(const std::string& name) {
  const std::string base = "cardEffect/" + name;
  return act::play(namedAnimation(base + ".plist", base + "_animate.plist", name + "_animate"));
}

}  // namespace

// Builds the plain cast first, then wraps it in a scripted effect if there is one. Without a skill
// pose the cast has no casting effect, no wait and no return to idle.
Actions Hero::createSkillAction(const SkillModel& model, bool withCard) {
  const skillRecord& skill = GetTable().skill.row(model.skillId);
  Actions actions{soundAction(skill.castSound)};
  if (poses_.skill) actions += {stopFigure(), onFigure(*poses_.skill)};
  // The description only decides whether a label appears; what it shows is the name.
  if (!skill.description.empty()) {
    actions.push_back(step([this, name = skill.name.str()] { playSkillInfoAnimate(name); }));
  }
  if (poses_.skill)
    actions += {step([this] { playEffect(unit_effect::kCasting); }), act::wait(kCastingSeconds)};

  std::optional<Property> script;
  if (withCard) {
    // The zoom for the card takes the place of the skill's own cast script, so the two do not run
    // together.
    script = cardZoomScript();
  } else if (namesFile(skill.castScript)) {
    script = Property::read(skill.castScript);
  }
  if (script) actions = createSkillEditorAction(*script, model, std::move(actions));
  // Added after the wrapping, so the unit goes back to idle only when the steps of the script are
  // through.
  if (poses_.skill) actions.push_back(idle(kKeepFacing));
  return actions;
}

Actions Hero::createSkillEditorAction(const Property& script, const SkillModel& model, Actions inner) {
  // Without a field to zoom, shake or darken, the cast itself still plays.
  if (!battlefield_) return inner;
  return createScriptedEffect(script, *battlefield_.get(), *this, model.targets, std::move(inner));
}

// Serves both the flash on the fight layer and the glints on the card. The caller has to add it
// and run its animation.
Ref<Sprite> Hero::getCardEffectNode() const {
  const auto sprite = Sprite::create();
  keepPace(*sprite);
  sprite->setZ(kCardEffectZ);
  sprite->setPosition(engine::kDesignSize.center());
  sprite->setScale(kCardEffectScale);
  return sprite;
}

// Gives an empty list when the card is unknown, has no animation or armature file, or there is no
// fight layer. Both animations are loaded here because their lengths set the waits between the
// steps.
Actions Hero::createCardAction(const SkillModel& model) {
  const auto files = SkillCard::of(model.skillId, heroDataId_);
  if (!files || files->animation.empty() || !fightLayer_ || !engine::files().exists(files->armature))
    return {};
  const Action flashing = cardAnimation(SkillCard::kFlash), glinting = cardAnimation(files->animation);

  // Both nodes remove themselves, so they also go when the fight is skipped meanwhile.
  const Action showFlash = step([this, flashing, stay = glinting.duration()] {
    if (!fightLayer_) return;
    const auto flash = getCardEffectNode();
    // After its own animation the flash stays for as long as the card does, one level below it.
    flash->run(act::seq{flashing, act::wait(stay), act::removeSelf()});
    fightLayer_->add(flash, kCardZ - 1);
  });
  // Runs later than it is built, so it holds its own copies of the file names and tests the layer
  // again.
  const Action showCard = step([this, files = *files, glinting, skillId = model.skillId] {
    if (!fightLayer_) return;
    const auto card = Node::create();
    card->setSize(fightLayer_->size());
    const Point centre = card->size().center();
    if (const auto skeleton = engine::SkeletonNode::create(engine::armatures().get(files.armature))) {
      skeleton->setTimeScale(timeline().scale());
      skeleton->playFirst();
      // Placed at -1 to lie behind the background and the portrait; the title goes to 1, in front
      // of them.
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
    // The glints set the life of the card: when they end it removes itself, with all its children.
    card->run(act::seq{act::on(glints, glinting), act::removeSelf()});
    fightLayer_->add(card, kCardZ);
  });
  // The waits match the two animations, so whatever follows begins when the card is finished.
  return {showFlash, act::wait(flashing.duration()), showCard, act::wait(glinting.duration())};
}

}  // namespace game
