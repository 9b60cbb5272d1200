/*
 * Plays the show for drawn awards: a toast is poured picture by picture, then the awards appear as
 * cards. Each stage is started by the actions of the one before: playanimation leads to
 * revealLotteryAward, which uses revealOne for a single award and dealCard for several, and both
 * ways end in finish. The blocker holds back fingers from init until finish drops it, and isOver
 * reads that same pointer. Every card is a back and a face, two separate nodes that trade
 * visibility when the back stands edge-on.
 */
#include "Classes/Layers/City/DrinkAnimation.h"

#include "Classes/Core/SoundSystem.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/HeroCard.h"
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

enum Row { kLight = 8085, kCardBack = 8086, kCloseHint = 62201 };
// Lower numbers get fingers earlier, so the blocker comes before this layer and keeps its
// onTouchBegan from closing the show too soon.
constexpr int kPriority = -7502, kBlockerPriority = -100000;
constexpr int kTextGuestsArrive = 1445, kSoundGuestsArrive = 172;
constexpr int kTableTag = 1;
constexpr float kTableScale = 0.5f;

constexpr char kToastFrames[] = "jiuguaneffect/choujiang_%05d.png";
constexpr int kToastFrameCount = 10;
constexpr float kToastFrameSeconds = 0.15f, kToastScale = 0.7f;
constexpr Point kToastPlace{150, 165};

constexpr char kCountFont[] = "Number/shuzi.fnt";
constexpr float kCountScale = 3;
// In parts of the card's size.
constexpr Point kCountPlace{0.94, 0.3};

constexpr int kCardsInRow = 5, kFirstBackZ = 20;
constexpr float kCardPitch = 300;
// Long enough for ten cards: the last one sets off at 2.65 + 0.4 * 9 = 6.25 seconds and has turned
// over 2 seconds later, at 8.25. A smaller hand waits just as long. Change it together with the
// times in dealCard.
constexpr double kDealSeconds = 8.3;

Action turnSound() {
  return act::call([] { playSound(sound_id::kCardTurns); });
}

}  // namespace

bool DrinkAnimation::init(const AwardList& awards) {
  Layer::init();
  // Copied because the cards are made only after the toast, when the caller's list may be gone.
  awards_ = awards;
  setTouchPriority(kPriority);
  setTouch(TouchMode::Single);
  addShade(*this);
  blocker_ = BlockLayer::create(kBlockerPriority);
  add(blocker_);
  playanimation();
  return true;
}

// The finger is kept from the tavern's buttons, which lie unseen beneath the cards.
bool DrinkAnimation::onTouchBegan(Touch&) {
  remove();
  return true;
}

void DrinkAnimation::playanimation() {
  const auto toast = Sprite::create();
  toast->setScale(kToastScale);
  addAt(*this, toast, kToastPlace, {0, 0});
  // The frames are large, so each is read only when its turn comes.
  std::vector<Action> steps;
  // Ten pictures of 0.15 seconds each make a pour of 1.5 seconds. The index is captured by value,
  // as the calls run long after the loop.
  for (int index = 0; index < kToastFrameCount; ++index) {
    steps.push_back(
        act::call([toast, index] { toast->setPicture(pictures().get(formatText(kToastFrames, index))); }));
    steps.push_back(act::wait(kToastFrameSeconds));
  }
  run(act::seq{act::seq(steps), act::call([this, toast] {
                 toast->remove();
                 toastSuccess(kTextGuestsArrive);
                 playSound(kSoundGuestsArrive);
                 revealLotteryAward();
               })});
}

void DrinkAnimation::revealLotteryAward() {
  // The room darkens further for the cards.
  addShade(*this);
  const auto table = Layer::create();
  table->setScale(kTableScale);
  add(table, 0, kTableTag);
  // An empty list also takes the path below: no card is dealt, and finish comes after the usual
  // wait.
  if (awards_.itemlist_size() == 1) return revealOne(*table);
  for (int index = 0; index < awards_.itemlist_size(); ++index) dealCard(*table, index);
  table->run(act::seq{act::wait(kDealSeconds), act::call([this] { finish(); })});
}

// Makes the face of a card, hidden until its back has turned. The scale multiplies the one that
// the card already has. Only an ITEMPIECE award of two or more gets a count, such as "*3"; if that
// label cannot be made, the card goes without it.
Ref<Node> DrinkAnimation::addFace(Node& table, const ItemPair& award, float scale) {
  Ref<Node> card = create_hero_card(kHeroCardRow, award.type(), 0, 1);
  card->setScale(card->scaleX() * scale);
  card->setVisible(false);
  table.add(card);
  if (GetTable().item.row(award.type()).type != ITEMPIECE || award.count() < 2) return card;
  if (const auto count = GlyphLabel::create("*" + std::to_string(award.count()), kCountFont)) {
    count->setScale(kCountScale);
    addAt(*card, count, {card->size().width * kCountPlace.x, card->size().height * kCountPlace.y}, {1, 0.5},
          kFirstBackZ);
  }
  return card;
}

void DrinkAnimation::revealOne(Node& table) {
  const auto light = rows_.add(kLight, &table);
  light->setScale(0.3f);
  light->run(act::forever(act::rotateBy(3, 180)));
  light->run(act::sineIn(act::scaleTo(1.2, 1.2f)));

  const auto card = addFace(table, awards_.itemlist(0), 1.8f);
  card->setAnchor({0.5, 0.5});
  card->setPosition(table.size().center());

  const auto back = rows_.add(kCardBack, &table);
  back->setScale(0.2f);
  back->run(act::expOut(act::rotateBy(1.2, 360)));
  // Lets the back's sequence drive the light as well, so that the light grows in step with the
  // card.
  const auto swellLight = [&light](float scale) {
    return act::on(light, act::sineIn(act::scaleTo(0.5, scale)));
  };
  // The back grows for 1.2 seconds and turns for 0.5 until it is edge-on at 90 degrees. There it
  // is hidden and the face takes over at 270, turning another 90 to lie flat. After one more swell
  // of 0.5 seconds, finish runs at 2.7 seconds.
  back->run(
      act::seq{act::expOut(act::scaleTo(1.2, 1.4f)), act::sineIn(act::turnOver(0.5, 0, 90)), act::hide(),
               turnSound(), act::on(card, act::show()),
               act::together{act::on(card, act::sineOut(act::turnOver(0.5, 270, 90))), swellLight(1.7f)},
               act::together{act::on(card, act::backOut(act::scaleBy(0.5, 1.5f))), swellLight(2.2f)},
               act::call([this] { finish(); })});
}

Point DrinkAnimation::placeOfCard(int index, int count) {
  const auto column = static_cast<float>(index % kCardsInRow);
  // Centres a short row on x = 500: three cards lie at 200, 500 and 800, two at 350 and 650.
  if (count < kCardsInRow)
    return {650 - kCardPitch / 2 * static_cast<float>(count) + kCardPitch * column, 300};
  // From five cards on, the columns are fixed at -200, 100, 400, 700 and 1000. Exactly five lie at
  // height 300; with more, the first five move up to 500 and the rest go to 100. So index 6 of 7
  // lies at (100, 100).
  const float upperRow = count > kCardsInRow ? 500 : 300;
  return {kCardPitch * column - 200, index < kCardsInRow ? upperRow : 100};
}

void DrinkAnimation::dealCard(Node& table, int index) {
  const auto step = static_cast<float>(index);
  // Earlier cards lie above later ones, as z falls from 20 with the index.
  const auto back = rows_.add(kCardBack, &table, {.anchor = Point(0.5, 0), .z = kFirstBackZ - index});
  const auto face = addFace(table, awards_.itemlist(index), 1.35f);
  face->setAnchor({0.5, 0});

  // Shapes an arc for ten cards: x runs from -180 to 180 in steps of 40, y rises from -40 to 0 at
  // the two middle cards and falls back to -40, and the turn goes from -45 to 45 degrees.
  const Point inFan(-180 + 40 * step, index < kCardsInRow ? -40 + 10 * step : 50 - 10 * step);
  const Action fanTurn = act::rotateBy(1, -45 + 10 * step);
  const Point place = placeOfCard(index, awards_.itemlist_size());
  // The face travels unseen with its back, so that it ends exactly on its place.
  const Action travel = act::expOut(act::moveTo(2.2, place));
  const Action flip = act::seq{act::turnOver(1, 0, 90), act::hide(), turnSound(),
                               act::on(face, act::seq{act::show(), act::turnOver(1, 270, 90)})};
  // The first two waits add up to 1.05 seconds for any index, so the cards drop away 0.1 seconds
  // apart but are level again before the deal. The next wait then spaces the deal by 0.4 seconds a
  // card. The second wait shrinks with the index and is down to 0.1 at the tenth card.
  back->run(act::seq{act::together{act::moveBy(1, inFan), fanTurn}, act::wait(0.05 + 0.1 * index),
                     act::expOut(act::moveBy(0.5, {0, -500})), act::wait(1 - 0.1 * index),
                     act::wait(0.1 + 0.4 * index),
                     act::call([face](Node& node) { face->setPosition(node.position()); }),
                     act::together{travel, act::on(face, travel), act::reverse(fanTurn), flip}});
}

void DrinkAnimation::finish() {
  // Must run only once, since the pointer is null afterwards; that null is what makes isOver true.
  std::exchange(blocker_, nullptr)->remove();
  rows_.add(kCloseHint);
  for (const ItemPair& award : awards_.itemlist()) ShareToFriendLayer::shareItem(award.type(), kPriority);
}

}  // namespace game
