/*
 * Lays up to ten hero cards face down and lets two equal ones be found, by hand or automatically.
 * By hand, a touch goes from onTouchEnded to open_one, which holds the first card in open_ and, at
 * the second, reports both positions to the server and uses up a try. The automatic way,
 * chooseone, plans the whole turning in one pass over the cards. Both ways end in showEndAfter,
 * and their animations run on a card's back or on the board, reaching the faces through act::on.
 */
#include "Classes/Layers/Activity/ActivityHeroDoubleLayer.h"

#include <algorithm>

#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Layers/Common/Items/HeroCard.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Rules/Limits.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

// Each of the first five is also its z.
enum Tag {
  kBoardTag = 1,
  kCounterTag,
  kEndTag,
  kFirstStartTag,
  kSecondStartTag,
  kStartPictureTag,
  kFirstFaceTag = 100
};
constexpr int kStartPictureIcon = 2376, kStartPictureZ = 3;
constexpr Point kStartPicturePlace{180, 91};
constexpr int kButtonPriority = MiniGame::kPriority - 1;

constexpr int kColumns = 5, kMostCards = 10;
constexpr Point kFirstPlace{140, 390}, kCardStep{150, -210};
constexpr float kFaceScale = 0.25f;

constexpr double kHalfTurnSeconds = 0.5, kFaceTurnSeconds = 1;
constexpr double kRevealSeconds = kHalfTurnSeconds + kFaceTurnSeconds;
constexpr double kLookSeconds = 1;
constexpr double kPairBlinkSeconds = 0.5, kAutomaticBlinkSeconds = 0.7, kAutomaticPairSeconds = 3;
constexpr double kLastRevealDelay = 2, kEndDelay = 2.5, kEndDelayAfterReveal = 4, kEndBlinkSeconds = 0.8;

const Handlers<ActivityHeroDoubleLayer> handlers{
    {"ActivityHeroDoubleLayer::close", &ActivityHeroDoubleLayer::close},
    {"ActivityHeroDoubleLayer::chooseone", &ActivityHeroDoubleLayer::chooseone},
    {"ActivityHeroDoubleLayer::selefchoose", &ActivityHeroDoubleLayer::selefchoose}};

const FillHooks fill([] {
  // An empty hero list opens nothing.
  hook::startHeroDouble = [](int tries, const std::vector<int>& heroIds) {
    if (!heroIds.empty()) showOnScene(ActivityHeroDoubleLayer::create(heroIds, tries), MiniGame::kZ);
  };
});

Action turnIn() { return act::sineIn(act::turnOver(kHalfTurnSeconds, 0, 90)); }
// Starts at 270 and adds 90, so it ends flat at 360. Together with turnIn it looks like one full
// turn, with the picture exchanged while the card stands on edge.
Action turnOut(double seconds) { return act::sineOut(act::turnOver(seconds, 270, 90)); }

}  // namespace

bool ActivityHeroDoubleLayer::init(const std::vector<int>& heroIds, int tries) {
  MiniGame::init();
  // A negative number of tries counts as none, which the tests for zero further down rely on.
  tries_ = std::max(tries, 0);
  rows_.add(kFrame);
  board_ = Node::create();
  add(board_, kBoardTag, kBoardTag);
  for (int i = 0; i < std::min<int>(std::ssize(heroIds), kMostCards); ++i) {
    // Card 7 falls in column 2 of row 1, at x = 140 + 2 * 150 = 440 and y = 390 - 210 = 180.
    const Point place = kFirstPlace + Point(kCardStep.x * (i % kColumns), kCardStep.y * (i / kColumns));
    const Card card{heroIds[i], rows_.make(kBack, nullptr, {.position = place}),
                    create_hero_card(kHeroCardRow, heroIds[i], 0, 1)};
    board_->add(card.back, 0, i);
    card.back->run(act::seq{turnIn(), turnOut(kHalfTurnSeconds)});
    card.face->setScale(kFaceScale);
    card.face->setVisible(false);
    // The face is a sibling of the back at the same place. Backs have the tags 0 to 9 and faces
    // 100 to 109, so the two never clash.
    addAt(*board_, card.face, place, {0.5, 0.5}, 0, kFirstFaceTag + i);
    cards_.push_back(card);
  }
  addIcon(kStartPictureIcon, kStartPicturePlace, {}, kStartPictureZ, kStartPictureTag);
  rows_.add(kFirstStartButton, {.z = kFirstStartTag, .tag = kFirstStartTag, .priority = kButtonPriority});
  rows_.add(kSecondStartButton, {.z = kSecondStartTag, .tag = kSecondStartTag, .priority = kButtonPriority});
  return true;
}

// Must run on the card's back: turnIn acts on whatever runs it, and the face takes over after that
// half turn. It lasts 0.5 + 1 = 1.5 seconds, which is kRevealSeconds.
Action ActivityHeroDoubleLayer::reveal(const Card& card) {
  return act::seq{turnIn(), act::call([] { playSound(sound_id::kCardTurns); }),
                  act::on(card.face, act::seq{act::show(), turnOut(kFaceTurnSeconds)})};
}

Action ActivityHeroDoubleLayer::blinkTogether(const Card& one, const Card& other, double seconds) {
  return act::together{act::on(one.face, blink(seconds)), act::on(other.face, blink(seconds))};
}

// Names the node for both halves, so any node can run it. The back still stands on edge from
// reveal and comes round again once the face is hidden.
Action ActivityHeroDoubleLayer::turnBack(const Card& card) {
  return act::seq{act::on(card.face, act::seq{turnIn(), act::hide()}),
                  act::on(card.back, turnOut(kHalfTurnSeconds))};
}

void ActivityHeroDoubleLayer::removeStartPanel() {
  for (const int tag : {kFirstStartTag, kSecondStartTag, kStartPictureTag}) removeChild(tag);
}

void ActivityHeroDoubleLayer::selefchoose() {
  removeStartPanel();
  byHand_ = true;
  // With no tries left this turns up the whole board at once.
  refreshcount();
}

void ActivityHeroDoubleLayer::chooseone() {
  // The panel stays, so that the player can still turn the cards himself.
  if (tries_ < kPairsGameTries) return;
  removeStartPanel();
  double delay = 0;
  bool paired = false;
  // Cards turn one after another up to the first pair, and the rest follow all together. For the
  // heroes A, B, A, C the delays are 0, 1.5, 3 and 3 + 3 = 6 seconds, and the end message comes at
  // 7.5.
  for (auto card = cards_.begin(); card != cards_.end(); ++card) {
    std::vector<Action> steps{act::wait(delay), reveal(*card)};
    // Searches only the cards before this one, so finding nothing gives `card` itself.
    const auto twin = std::ranges::find(cards_.begin(), card, card->heroId, &Card::heroId);
    if (!paired && twin != card) {
      server().DuiduiPengResult(card - cards_.begin(), twin - cards_.begin());
      steps.push_back(blinkTogether(*card, *twin, kAutomaticBlinkSeconds));
      steps.push_back(flyHero(card->heroId, card->back));
      delay += kAutomaticPairSeconds;
      paired = true;
    } else if (!paired) {
      delay += kRevealSeconds;
    }
    // The opening turn from init may still be under way, so the card is laid flat before it waits.
    card->back->stopActions();
    card->back->setTurn(0);
    card->back->run(act::seq(steps));
  }
  showEndAfter(delay + kRevealSeconds);
}

// Touches count only after the start by hand, between animations and while tries remain. When
// fewer than two cards are still down, the next touch closes the game.
void ActivityHeroDoubleLayer::onTouchEnded(Touch& touch) {
  if (!byHand_ || busy_ || tries_ == 0) return;
  // The last card of an odd board has no partner to be turned with.
  if (std::ranges::count(cards_, false, &Card::staysUp) < 2) return close();
  const auto card = std::ranges::find_if(
      cards_, [&](const Card& each) { return each.back->worldBox().contains(touch.location); });
  if (card != cards_.end()) open_one(card - cards_.begin());
}

void ActivityHeroDoubleLayer::open_one(int position) {
  Card& card = cards_[position];
  // A second tap on the open card must not pair it with itself.
  if (card.staysUp || position == open_) return;
  card.back->stopActions();
  if (open_ == kNone) {
    open_ = position;
    refreshcount();
    return card.back->run(reveal(card));
  }

  Card& first = cards_[open_];
  // `first` is taken before this line because the exchange empties open_.
  server().DuiduiPengResult(std::exchange(open_, kNone), position);
  --tries_;
  busy_ = true;
  const Action release = act::call(guard(this, [this] { busy_ = false; }));
  const bool isPair = card.heroId == first.heroId;
  // After the last try both cards stay up even if they differ, so that refreshcount does not turn
  // them a second time.
  card.staysUp = first.staysUp = isPair || tries_ == 0;
  if (isPair) {
    card.back->run(act::seq{reveal(card), blinkTogether(card, first, kPairBlinkSeconds), release,
                            flyHero(card.heroId, card.back)});
  } else if (tries_ > 0) {
    card.back->run(reveal(card));
    // Both cards stay in view until 1.5 + 1 = 2.5 seconds, then turn back within one more. Touches
    // are let in again after that.
    board_->run(act::seq{act::wait(kRevealSeconds + kLookSeconds),
                         act::together{turnBack(card), turnBack(first)}, release});
  } else {
    card.back->run(reveal(card));
  }
  refreshcount();
}

void ActivityHeroDoubleLayer::refreshcount() {
  removeChild(kCounterTag);
  // Counts single cards: 3 tries with one card open leave 2 * 3 - 1 = 5 turns. The wide type keeps
  // the doubling from overflowing.
  const int64_t turnsLeft = int64_t{2} * tries_ - (open_ == kNone ? 0 : 1);
  const auto frame = rows_.add(kCounterFrame, {.z = kCounterTag, .tag = kCounterTag});
  rows_.add(kCounter, frame, {.text = std::to_string(turnsLeft)});
  if (turnsLeft > 0) return;
  bool revealed = false;
  for (const Card& card : cards_) {
    if (card.staysUp) continue;
    // The two seconds let the last pair finish its own turn of 1.5 first.
    card.back->run(act::seq{act::wait(kLastRevealDelay), reveal(card)});
    revealed = true;
  }
  showEndAfter(revealed ? kEndDelayAfterReveal : kEndDelay);
}

void ActivityHeroDoubleLayer::showEndAfter(double seconds) {
  const auto message = rows_.add(kEndMessage, {.z = kEndTag, .tag = kEndTag, .priority = kButtonPriority});
  message->setVisible(false);
  message->run(act::seq{act::wait(seconds), act::show(), blink(kEndBlinkSeconds)});
}

}  // namespace game
