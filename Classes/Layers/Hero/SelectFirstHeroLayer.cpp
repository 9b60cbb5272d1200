/*
 * Offers the starting heroes as cards, shows off the one tapped and sends the confirmed choice to
 * the server. A tap puts the earlier card back, slides the new one with fading after-images and
 * then unrolls two verses; `trail_` holds these pictures so that the next tap can clear them.
 * Confirming closes the page before the answer is there, and a refusal may open a fresh one.
 * Meanwhile a timer removes the page once the player's flag shows a hero.
 */
#include "Classes/Layers/Hero/SelectFirstHeroLayer.h"

#include <cstdlib>

#include "Classes/Core/Global.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "Classes/Layers/Guide/StoryLayer.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Rules/Constants.h"
#include "analytics/Analytics.h"
#include "engine/draw/DrawActions.h"
#include "engine/draw/Gauge.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kPlace = 1004,
  kBackdrop = 1010,
  kGround = 1000,
  kTitle = 1003,
  kFirstCardPlace = 1005,
  kExplanation = 1008,
  kAdvice = 1009,
  kConfirm = 1001,
  kFirstVerse = 10025,
  kSlide = 10031,
  kCardShadow = 10032,
  kHighlight = 10033,
};
// Dictionary entries that hold numbers. Those for a changed choice follow in the same order.
enum Tuning { kSteps = 1511, kSlideSeconds = 1512, kFadeSeconds = 1513, kVerseSeconds = 1514 };
constexpr int kTunings = 4;
constexpr double kMostSteps = 100;

constexpr int kVersesPerHero = 2;
constexpr int kIntroductionStory = 160;
constexpr int kMenuZ = 100, kCardZ = 100, kHighlightZ = 100, kFirstTailZ = 50;
constexpr int kHighlightTag = 100;
constexpr double kFlagCheckSeconds = 0.5;

// Stands outside the class because the page is already removed when the answer comes; hence
// priority and z are passed in for the page that may follow.
void onHeroSelectResult(int itemId, int error, int priority, int z) {
  analytics::AnalyticsSdk::onEvent("hero-first-select",
                                   {{"item", std::to_string(itemId)}, {"result", std::to_string(error)}});
  if (acceptedOrToast(error)) {
    global().statBehavior(kStepFirstHeroChosen);
    GetPlayer()->SetExFlag(FirstAddHero, true);
    // The server makes him the default hero too, and no push says so.
    GetPlayer()->stateReader.doubt(kFetchUserInfo);
    create_story(kIntroductionStory);
    return;
  }
  // He must not go on without a hero. Where an earlier choice has counted, the page finds that out.
  if (sceneChild(scene_tag::kMainLayer)) showOnScene(SelectFirstHeroLayer::create(priority), z);
}

}  // namespace

bool SelectFirstHeroLayer::init(int priority) {
  Layer::init();
  for (const int row : {kBackdrop, kGround, kTitle}) {
    if (!GetTable().component[row]) return false;
  }
  makeModal(*this, priority);
  setPosition(UIComponent::GetUIPoint(kPlace));
  menu_ = addMenu(this, priority - 1, kMenuZ);

  const auto backdrop = rows_.add(kBackdrop);
  // The page has moved to its own place by now, so the backdrop's row position has to be turned
  // into page space.
  backdrop->setPosition(toLocal(backdrop->position()));
  rows_.addAll({kGround, kTitle}, this);
  // The third hero, offer 2, gets place row 1007 and the verse rows 10029 and 10030.
  for (int offer = 0; offer < kStartingHeroes; ++offer)
    createBtn(constant(kFirstStartingHero + offer), kFirstCardPlace + offer,
              kFirstVerse + kVersesPerHero * offer);
  rows_.addAll({kExplanation, kAdvice}, this);
  rows_.add(kConfirm, menu_, {.onTap = [this] { touchOk(); }});

  schedule("has a hero", kFlagCheckSeconds, [this] {
    if (GetPlayer()->hasExFlag(FirstAddHero)) remove();
  });
  return true;
}

void SelectFirstHeroLayer::createBtn(int itemId, int placeRow, int verseRow) {
  const Size size = UIComponent::GetUISize(placeRow);
  const auto container = Node::create();
  container->setSize(size);
  addAtRow(placeRow, this, container, kCardZ);

  const auto card = create_hero_card(kHeroCardRow, itemId, 0, 1);
  stretchTo(*card, size);
  addAt(*container, card, {}, {});
  rows_.add(kCardShadow, container, {.z = -1});
  rows_.add(kHighlight, container, {.z = kHighlightZ, .tag = kHighlightTag})->setVisible(false);
  // The start is noted for the way back after a slide. Item ids key the map, so the offers must
  // differ.
  heroes_[itemId] = {container->position(), container, verseRow};

  const auto button = PictureItem::create([this, itemId] { touchHero(itemId); });
  // The hero himself answers.
  button->setSoundId(SoundSystem::kSilent);
  button->setSize(size);
  addAt(*menu_, button, container->position(), container->anchor(), 0, itemId);
}

void SelectFirstHeroLayer::touchHero(int itemId) {
  // A second tap on the same card would otherwise start another slide from where the card stands.
  if (itemId == chosen_) return;
  if (const auto before = heroes_.find(chosen_); before != heroes_.end()) {
    Node& container = *before->second.container;
    // Stopped before the card is moved back, or the slide would go on from the start. This also
    // drops the verses still due at its end.
    container.stopActions();
    container.child(kHighlightTag)->setVisible(false);
    container.setPosition(before->second.start);
    // Every later choice uses the second set of tunings, so this must come before createMoveEffect
    // reads them.
    firstChoice_ = false;
  }
  chosen_ = itemId;
  heroes_[itemId].container->child(kHighlightTag)->setVisible(true);
  createMoveEffect(heroes_[itemId]);
  global().sound().playHeroSound(heroRowOf(itemId).voiceSound);
}

// After the first change of choice the ids move on by four, 1511 to 1515. Text that is no number
// reads as 0, and so does an infinite value.
double SelectFirstHeroLayer::tuning(int textId) const {
  const double value =
      std::strtod(TableHelper::GetDictionaryContent(textId + (firstChoice_ ? 0 : kTunings)).c_str(), nullptr);
  return std::isfinite(value) ? value : 0;
}

void SelectFirstHeroLayer::createMoveEffect(const SHeroNode& hero) {
  // After-images may have removed themselves already, which the weak references show. Emptying the
  // list also lets the new tails start again at the lowest z.
  for (const Weak<Node>& old : std::exchange(trail_, {})) {
    if (old) old->remove();
  }
  // At least 1, as both the time and the way are divided by it.
  const int steps = static_cast<int>(std::clamp(tuning(kSteps), 1.0, kMostSteps));
  const Action move =
      act::moveBy(tuning(kSlideSeconds) / steps, UIComponent::GetUIPoint(kSlide) / static_cast<float>(steps));
  const Action tail = act::call([this](Node& container) { onTail(container); });
  // With 5 steps the card makes 8 moves that each leave a tail and a ninth without one, so it
  // travels 9/5 of the slide. One step gives a single move and no tail.
  hero.container->run(act::seq{act::times(2 * steps - 2, act::seq{move, tail}), move,
                               act::call([this, row = hero.verseRow] { createProgress(row, row + 1); })});
}

void SelectFirstHeroLayer::onTail(Node& container) {
  const auto image = createSpriteByNode(&container);
  if (!image) return;
  addAt(*this, image, container.position(), container.anchor(),
        kFirstTailZ + static_cast<int>(trail_.size()));
  image->run(act::seq{act::fadeOut(tuning(kFadeSeconds)), act::removeSelf()});
  trail_.emplace_back(image);
}

void SelectFirstHeroLayer::createProgress(int row, int nextRow) {
  const auto sprite = rows_.make<Sprite>(row, this);
  const auto verse = Gauge::create(sprite->picture());
  if (!verse) return;
  verse->setMidpoint({0, 1});
  verse->setRate({0, 1});
  addAt(*this, verse, sprite->position(), sprite->anchor());
  // The first verse starts the second through nextRow; the second carries kNone and ends the
  // chain.
  verse->run(act::seq{act::fill(tuning(kVerseSeconds), 0, 100), act::call([this, nextRow] {
                        if (nextRow != kNone) createProgress(nextRow, kNone);
                      })});
  trail_.emplace_back(verse);
}

void SelectFirstHeroLayer::touchOk() {
  if (chosen_ == kNone) return;
  global().sound().stopSound(heroRowOf(chosen_).voiceSound);
  server().HeroSelect(
      chosen_, [itemId = chosen_, priority = touchPriority(), z = z()](const HeroOperateResult& reply) {
        onHeroSelectResult(itemId, reply.error(), priority, z);
      });
  remove();
}

}  // namespace game
