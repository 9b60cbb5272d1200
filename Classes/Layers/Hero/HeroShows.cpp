/*
 * Plays two timed shows made of skeletal effects and action sequences. For a strengthening, a
 * modal layer lets up to four material icons flare and fly, one shortly after another, then plays
 * a burst and removes itself. For an evolution, a skeleton plays on the running scene, and a hero
 * who reaches the celebrated grade also gets a dimmed ground, a turning glow and his new card.
 * Later parts are added at once but hidden, and wait for their turn in a sequence, so the lengths
 * of the effects set the timing.
 */
#include "Classes/Layers/Hero/HeroShows.h"

#include "Classes/Core/SceneTags.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "engine/base/Files.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/DrawActions.h"
#include "engine/draw/Gauge.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

constexpr Color kBlack{0, 0, 0};
constexpr int kDimOpacity = 192;

namespace feeding {
constexpr char kAtlas[] = "qinghuaeffect/effect_kapai.atlas";
constexpr char kFlare[] = "qinghuaeffect/effect_xiaokuangkapai_start.json";
constexpr char kFlight[] = "qinghuaeffect/effect_xiaokuangkapai_fly.json";
constexpr char kBurst[] = "qinghuaeffect/effect_kapai_start.json";
constexpr int kFirstSound = 81, kBurstSound = 85;
constexpr int kPriority = -7501;
constexpr int kDimZ = -10, kIconZ = 1000, kFlightZ = 1001;
constexpr Point kDimPlace{0, 65}, kCardShift{7, 81};
// Their number limits how many materials are shown. The icon at index i sounds kFirstSound + i, so
// four places use 81 to 84, and a fifth would run into kBurstSound, 85.
constexpr Point kIconPlaces[] = {{350, 380}, {350, 280}, {450, 380}, {450, 280}};
constexpr Point kFlareOnIcon{40, 40}, kFlightEnd{200, 320}, kBurstPlace{194, 323};
constexpr float kFlightTurn = 30;
constexpr double kSecondsBetweenIcons = 0.175, kFlightLead = 0.1, kFlightSeconds = 0.3;
}  // namespace feeding

namespace evolving {
constexpr char kSkeleton[] = "jinjieeffect/effect_kapaijinjie.json";
constexpr char kAtlas[] = "jinjieeffect/effect_kapaijinjie.atlas";
constexpr char kVerseFolder[] = "ui/layers/SelectFirstHeroLayer/";
constexpr int kRowGlow = 8085;
// Reaching this growth grade is celebrated at length.
constexpr int kCelebratedGrowth = 6;
constexpr int kPriority = -100000;
constexpr int kShowZ = 500, kBehindZ = 499;
constexpr Point kPlace{317, 280};
constexpr Point kFirstVerseShift{70, -50}, kSecondVerseShift{120, -100};
constexpr float kSmallCard = 0.3f, kLargeCard = 0.5f, kSmallGlow = 0.5f, kVerseScale = 2;
constexpr double kGrowSeconds = 1, kHalfTurnSeconds = 3, kVerseSeconds = 0.5;
constexpr double kStayWithVerse = 3, kStayWithoutVerse = 2.5;

// False when this hero has no such picture.
bool addVerse(Node& card, int itemId, const char* ending, Point shift, double delay) {
  const std::string path = kVerseFolder + std::to_string(itemId) + ending;
  const auto verse = files().exists(path) ? Gauge::create(path) : nullptr;
  if (!verse) return false;
  verse->setMidpoint({0, 1});
  verse->setRate({0, 1});
  // The verse is a child of the card, which ends at scale 0.5, so it is finally drawn at its own
  // size: 0.5 * 2 = 1.
  verse->setScale(kVerseScale);
  addAt(card, verse, card.position() + shift, {});
  // Filling starts when the card has finished growing: with a delay of 2 seconds it runs from 3 to
  // 3.5.
  verse->run(act::seq{act::wait(delay + kGrowSeconds), act::fill(kVerseSeconds, 0, 100)});
  return true;
}

// After the delay, the new card grows in a turning light. Gives the time for which it should stay.
double addPresentation(const DBItem& hero, double delay) {
  const int itemId = tableIdOf(hero);
  const auto glow = Rows().make(kRowGlow);
  glow->setVisible(false);
  glow->setScale(kSmallGlow);
  // The endless turn is an action of its own, because nothing that follows it in a sequence would
  // ever start.
  glow->run(act::forever(act::rotateBy(kHalfTurnSeconds, 180)));
  glow->run(act::seq{act::wait(delay), act::show(), act::scaleTo(kGrowSeconds, 1)});

  const auto dim = ColorLayer::create(kBlack, kDimOpacity);
  dim->setVisible(false);
  dim->run(act::seq{act::wait(delay), act::show()});

  const auto card = createCardOf(hero);
  centerOnScreen(*card);
  card->setScale(kSmallCard);
  card->setVisible(false);
  card->run(act::seq{act::wait(delay), act::show(), act::call([itemId] { playHeroSound(itemId); }),
                     act::scaleTo(kGrowSeconds, kLargeCard)});

  // No reference to these three is kept. playEvolutionShow finds them again by their tags.
  showOnScene(dim, kBehindZ, scene_tag::kEvolutionShade);
  showOnScene(glow, kBehindZ, scene_tag::kEvolutionGlow);
  showOnScene(card, kShowZ, scene_tag::kEvolvedCard);
  const bool hasVerse = addVerse(*card, itemId, "_1.png", kFirstVerseShift, delay);
  addVerse(*card, itemId, "_2.png", kSecondVerseShift, delay);
  // The stay counts from the end of the delay. With a verse, 1 second of growing and 0.5 of
  // filling leave 1.5 of the 3; without one, the card stands at full size for 1.5 of the 2.5. Only
  // the first verse decides this.
  return hasVerse ? kStayWithVerse : kStayWithoutVerse;
}
}  // namespace evolving

}  // namespace

// The length is read at once, so that a whole sequence can be timed before anything plays. The
// object itself may be short-lived: the parent keeps the node, and the seconds are copied into the
// actions.
TimedEffect::TimedEffect(std::string_view json, std::string_view atlas) {
  const auto skeleton = SkeletonAnimation::create(json, atlas);
  node = skeleton ? Ref<Node>(skeleton) : Node::create();
  node->setVisible(false);
  if (skeleton) seconds = skeleton->length(SkeletonAnimation::kEffect);
}

Action TimedEffect::play() const {
  // Weak, because the action may run on this very node, as in playEvolutionShow, and a strong
  // reference would make the node hold itself.
  return act::call([effect = Weak<Node>(node)] {
    if (effect) effect->setVisible(true);
    if (auto* skeleton = as<SkeletonAnimation>(effect.get()))
      skeleton->PlayAnimation(SkeletonAnimation::kEffect, false);
  });
}

bool QiangHua_Effect::init(const std::vector<int>& icons, const DBItem* hero) {
  using namespace feeding;
  Layer::init();
  GroupLayer::placeLikeScreen(*this);
  makeModal(*this, kPriority);
  addAt(*this, ColorLayer::create(kBlack, kDimOpacity), kDimPlace, {}, kDimZ);
  if (hero) {
    const auto card = createCardOf(*hero, kStrengthenedCardRow);
    card->setPosition(card->position() + kCardShift);
    add(card);
  }

  std::vector<Action> materials;
  for (int index = 0; index < std::min(std::ssize(icons), std::ssize(kIconPlaces)); ++index)
    materials.push_back(addMaterial(index, icons[index]));
  const TimedEffect burst(kBurst, kAtlas);
  addAt(*this, burst.node, kBurstPlace);
  run(act::seq{act::together(materials), burst.play(), act::call([] { playSound(kBurstSound); }),
               act::wait(burst.seconds), act::removeSelf()});
  return true;
}

// Adds the hidden nodes of one material and returns its actions without running them; init joins
// them, so that the burst waits for the last one. A material without an icon gives an empty
// action.
Action QiangHua_Effect::addMaterial(int index, int iconId) {
  using namespace feeding;
  const Ref<Node> icon = createIconSprite(iconId);
  if (!icon) return {};
  const Point place = kIconPlaces[index];
  icon->setVisible(false);
  addAt(*this, icon, place, {0.5, 0.5}, kIconZ);

  const TimedEffect flare(kFlare, kAtlas), flight(kFlight, kAtlas);
  // As a child of the icon, the flare goes when the icon is removed. The flight hangs from the
  // layer and plays on.
  addAt(*icon, flare.node, kFlareOnIcon);
  flight.node->setRotation(index % 2 ? kFlightTurn : -kFlightTurn);
  addAt(*this, flight.node, {place.y, place.y}, {0.5, 0.5}, kFlightZ);

  const act::seq flaring{flare.play(), act::wait(flare.seconds), act::on(icon, act::removeSelf())};
  // The flight starts 0.1 before the flare ends and moves for 0.3. With a flare of 1 second, the
  // icon goes at 1.0 and the flight arrives at 1.2. The fourth material starts 3 * 0.175 = 0.525
  // later and arrives at 1.725, which is when the burst begins.
  const act::seq flying{
      act::wait(flare.seconds - kFlightLead), flight.play(),
      act::on(flight.node, act::seq{act::moveTo(kFlightSeconds, kFlightEnd), act::removeSelf()})};
  return act::seq{act::wait(index * kSecondsBetweenIcons), act::on(icon, act::show()),
                  act::call([index] { playSound(kFirstSound + index); }), act::together{flaring, flying}};
}

void QiangHua_Effect::onExit() {
  SkeletonAnimation::Dispose();
  Layer::onExit();
}

void playEvolutionShow(const heroRecord& before, const DBItem& evolved, std::function<void()> onEnd) {
  using namespace evolving;
  const TimedEffect effect(kSkeleton, kAtlas);
  effect.node->setPosition(kPlace);
  effect.node->add(BlockLayer::create(kPriority));
  showOnScene(effect.node, kShowZ);

  // The grade number falls as a hero evolves: going from 7 to 6 is celebrated, from 8 to 7 or from
  // 6 to 5 is not.
  const bool celebrated =
      heroRowOf(evolved).growthGrade == kCelebratedGrowth && before.growthGrade > kCelebratedGrowth;
  const double stay = celebrated ? addPresentation(evolved, effect.seconds) : 0;
  const auto clearStage = [onEnd = std::move(onEnd)](Node& skeleton) {
    // The scene is reached through the skeleton's parent, so the other three must go before the
    // skeleton is removed.
    for (const int tag : {scene_tag::kEvolvedCard, scene_tag::kEvolutionShade, scene_tag::kEvolutionGlow})
      skeleton.parent()->removeChild(tag);
    skeleton.remove();
    onEnd();
  };
  effect.node->run(act::seq{effect.play(), act::wait(effect.seconds + stay), act::call(clearStage)});
}

}  // namespace game
