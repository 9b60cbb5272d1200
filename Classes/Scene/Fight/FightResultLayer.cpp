/*
 * Shows how a fight ended and then closes itself. The stages are chained as Step functions: a
 * victory plays its banner, opens the award panel and closes when that is dismissed, while a
 * defeat waits for a touch. Since the stages are virtual and start from init, the ladder variant
 * can replace them and lead both outcomes to the award. The variant for swept stages goes straight
 * to the panel. Awards are copied into awards_, and late ones are polled for until an answer
 * comes.
 */
#include "Classes/Scene/Fight/FightResultLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Scene/Fight/FightFailGuideLayer.h"
#include "Classes/Scene/Fight/LevelUpLayer.h"
#include "Classes/Scene/Fight/ResultEffects.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;
namespace effects = result_effects;

constexpr char kBanner[] = "effect_hit/effect_shengli_02_hit.json";
constexpr char kDefeat[] = "effect_hit/effect_shibai.json";
constexpr char kLadderTitle[] = "ui/layers/FightResultLayer/awardtitle2.png";
constexpr int kVictorySound = 14, kDefeatSound = 15;
constexpr char kAwaitAwards[] = "awaitAwards", kAwardsUnderWay[] = "awards_under_way";
constexpr double kGlowDelay = 1.7, kPanelSeconds = 1;

Action sound(int id) {
  return act::call([id] { playSound(id); });
}

}  // namespace

bool FightResultLayer::init(bool win, const AwardList* awards, const char* title, int stars) {
  win_ = win;
  if (title) title_ = title;
  stars_ = stars;
  keepAwards(awards);
  effects::addCover(*this);
  effects::addFigure(*this, win, kFigureTag);
  if (win)
    showWinIcon(awardStep());
  else
    showFailIcon([this] { close(); });
  global().sound().playMusic(sound_id::kPeace, true, false);
  return true;
}

void FightResultLayer::keepAwards(const AwardList* awards) {
  if (awards) awards_ = *awards;
}

// The lambda calls the virtual showAwardLayer, so a subclass gets its own panel.
FightResultLayer::Step FightResultLayer::awardStep() {
  return [this] { showAwardLayer([this] { close(); }); };
}

void FightResultLayer::close() {
  // The callback or the removal may drop the last other reference, so one is held until the method
  // is done.
  const Ref<Node> held = this;
  // Emptied before it runs, so a second close from inside the callback cannot run it again.
  if (const Step run = std::exchange(onClose_, nullptr)) run();
  remove();
}

void FightResultLayer::showWinIcon(Step next) {
  Node& glow = effects::add(*this, effects::kGlow);
  glow.setVisible(false);
  Node& banner = effects::add(*this, kBanner);
  effects::play(banner, true);
  const Action shine = act::call([&glow] {
    glow.setVisible(true);
    effects::play(glow, true);
  });
  // The middle part lasts as long as the longer branch: with a banner of 1 second it takes 1.7,
  // with one of 3 seconds it takes 3. The glow stays when the banner removes itself.
  banner.run(
      act::seq{sound(kVictorySound),
               act::together{act::wait(effects::lengthOf(banner)), act::seq{act::wait(kGlowDelay), shine}},
               act::call(std::move(next)), act::removeSelf()});
}

void FightResultLayer::showFailIcon(Step next) {
  effects::play(effects::add(*this, kDefeat, kDefeatTag), false);
  add(FightFailGuideLayer::create(), 0, kGuideTag);
  // Nothing here is timed; the step is kept until onTouchEnded runs it.
  onDefeatDismissed_ = std::move(next);
  setTouch(TouchMode::Single);
  playSound(kDefeatSound);
}

bool FightResultLayer::onTouchBegan(Touch& touch) {
  const auto* guide = child<FightFailGuideLayer>(kGuideTag);
  // Touches on the advice panel are declined, so they do not dismiss the defeat.
  return !guide || !guide->panelRect().contains(touch.in(this));
}

void FightResultLayer::onTouchEnded(Touch&) {
  // Taking the step out makes the dismissal happen once; further touches find nothing.
  const Step next = std::exchange(onDefeatDismissed_, nullptr);
  if (!next) return;
  setTouch(TouchMode::Off);
  removeChild(kDefeatTag);
  removeChild(kGuideTag);
  next();
}

bool FightResultLayer::haveAwardsCome() {
  if (!lateAwards_) return true;
  const std::optional<Outcome> outcome = lateAwards_();
  // Until there is an answer the panel carries the text for awards under way, afterwards the words
  // of the outcome.
  note_ = outcome ? outcome->note : localText(kAwardsUnderWay);
  if (!outcome) return false;
  // Marks the question as settled, so later calls return true at once.
  lateAwards_ = nullptr;
  keepAwards(outcome->awards);
  // Nobody has confirmed the stars either.
  if (!outcome->awards) stars_ = 0;
  return true;
}

void FightResultLayer::showAwardLayer(Step next) {
  if (!haveAwardsCome()) {
    // Asks again on every frame while the panel below already shows the note. Once the answer is
    // there, that panel is replaced through a second call, which is virtual and therefore repeats
    // what a subclass adds.
    schedule(kAwaitAwards, 0, [this, next] {
      if (!haveAwardsCome()) return;
      unschedule(kAwaitAwards);
      awardPanel_->remove();
      showAwardLayer(next);
    });
  }
  awardPanel_ = FightAwardLayer::create(title_ ? title_->c_str() : nullptr, stars_, awards_,
                                        touchPriority() - 1, note_);
  add(awardPanel_);
  awardPanel_->setScale(0);
  awardPanel_->run(act::expOut(act::scaleTo(kPanelSeconds, 1)));
  awardPanel_->setCallback(std::move(next));
}

bool PkFightResultLayer::init(bool win, const AwardList* awards) {
  // Title and stars are not set, so stars_ stays at -1 and there is no row of stars.
  win_ = win;
  effects::addCover(*this);
  keepAwards(awards);
  if (win)
    showWinIcon(awardStep());
  else
    showFailIcon(awardStep());
  return true;
}

void PkFightResultLayer::showFailIcon(Step next) {
  Node& defeat = effects::add(*this, kDefeat);
  effects::play(defeat, false);
  // Moves on by itself after the effect's length, unlike the base class, which waits for a touch.
  defeat.run(act::seq{sound(kDefeatSound), act::wait(effects::lengthOf(defeat)), act::call(std::move(next)),
                      act::removeSelf()});
}

void PkFightResultLayer::showAwardLayer(Step next) {
  FightResultLayer::showAwardLayer(std::move(next));
  // Possible only now, because the base method creates the panel.
  awardPanel_->setTitleImage(kLadderTitle);
}

bool PassFightResultLayer::init(const AwardList* awards, bool levelUp) {
  win_ = true;
  keepAwards(awards);
  if (const Scene* scene = director().running()) {
    // Walks over a copy, since removing a node changes the scene's own list. This layer is not in
    // the scene yet, so it does not meet itself.
    for (const Ref<Node>& other : std::vector(scene->children()))
      if (as<PassFightResultLayer>(other.get())) other->remove();
  }
  setZ(getSceneMaxZorder() + 1);
  makeModal(*this, touch_priority::kAward);
  setTouch(TouchMode::Single);
  // Run at once instead of after a banner, so awardPanel_ exists for the lines below. It follows
  // makeModal because the panel's priority is worked out from this layer's.
  awardStep()();
  if (!levelUp) return true;
  // The celebration is translucent, so the award stays hidden behind it.
  awardPanel_->setVisible(false);
  const auto celebration = LevelUpLayer::create(touchPriority() - 1);
  celebration->setCallback([this] { awardPanel_->setVisible(true); });
  add(celebration);
  return true;
}

}  // namespace game
