/*
 * Runs a star fight with reinforcements from the player's bag. In each pause `showUI` either goes
 * straight on or pays points and offers heroes; once `AutoFight` has set `autoFight_`, later
 * pauses go straight on. After the last round `runClosingChain` queues the closing steps, each of
 * which starts the following one through `next`. They share `starFight_`, whose reply state
 * decides how long `awaitReport` waits and what the result shows.
 */
#include "Classes/Scene/Fight/StarFightLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Dialogs/MessageBoxLayer.h"
#include "Classes/Layers/Common/Items/HeroItemNode.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Object/Fight/HeroTraining.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/PlayerFights.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/GuideSteps.h"
#include "Classes/Rules/Levels.h"
#include "Classes/Rules/Stages.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "Classes/Scene/Fight/FightScenes.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

namespace act = engine::act;

constexpr int kAutoZ = 1000, kAutoTag = 1;
constexpr char kBanner[] = "ui/layers/FightLayer/zengyuan_round.png";
constexpr int kBannerZ = 200;

// The guide explains reinforcements in the first pause of the first stage.
constexpr int kGuidedStage = 0;
constexpr int kLentHero = 10005, kLentHeroLevel = 5;
constexpr char kLentGlow[] = "itemeffect/effect_tubiao_01.json";
constexpr char kLentGlowAtlas[] = "itemeffect/effect_tubiao_01.atlas";
constexpr engine::Point kLentGlowPlace{50, 68};

// The try for this star gets its points twice as fast.
constexpr int kEasierStarMode = 2;

constexpr char kAwaitReport[] = "awaitReport";
constexpr std::chrono::seconds kReportPatience{5};
constexpr float kRefusalSeconds = 6;

int64_t scoreOf(const DBItem& card) {
  // Quality 4, level 12 and bag index 7 give 4000 + 120000 + 7 = 124007. One level outweighs up to
  // nine steps of quality, and the index gives otherwise equal cards a fixed order.
  return GetTable().item.row(tableIdOf(card)).quality * int64_t{1000} + levelOf(card) * int64_t{10000} +
         card.bagindex();
}

std::string refusalText(ErrorCodes error) {
  const char* reason = TableHelper::GetErrorString(error);
  // An error without a text of its own is shown by its number.
  return formatText(localText("star_report_refused"), reason ? reason : std::to_string(error));
}

// A victory that the server does not accept is none to celebrate.
void showResult(const std::shared_ptr<Fight_Star>& fight, const NextFightStep& next) {
  if (fight->refusal() != ERR_OK) {
    const auto box = ShowErrMsgBox(refusalText(fight->refusal()), nullptr, ConfirmDialog::kLatestPriority);
    box->lifeSeconds = kRefusalSeconds;
    // The chain goes on when the box closes; without this the steps after the result would not
    // run.
    box->closeCallback = next;
    return;
  }
  const fubenRecord& stage = GetTable().stage.row(fight->stageId);
  const auto result =
      FightResultLayer::create(fight->won(), &fight->award(), stageName(stage).c_str(), starsOf(stage));
  using Outcome = FightResultLayer::Outcome;
  // Matters when `awaitReport` gave up before the reply came; an empty answer means that nothing
  // is known yet. Loss and refusal are asked first, so that a refusal is not shown as an award
  // even if it counts as a reply.
  result->awaitAwards([fight]() -> std::optional<Outcome> {
    if (fight->replyLost()) return Outcome{.note = localText("star_report_lost")};
    if (fight->refusal() != ERR_OK) return Outcome{.note = refusalText(fight->refusal())};
    if (fight->replyReceived()) return Outcome{&fight->award()};
    return {};
  });
  fight_step::show(result, next);
}

const Handlers<StarFightLayer> handlers{{"StarFightLayer::AutoFight", &StarFightLayer::AutoFight}};

}  // namespace

bool StarFightLayer::init(int stageId, std::shared_ptr<Fight_Star> fight, FightStep levelUp) {
  starFight_ = fight;
  levelUp_ = std::move(levelUp);
  initWithFight(stageId, std::move(fight), [this] { runClosingChain(); });
  initUI();
  return true;
}

void StarFightLayer::initUI() {
  // In the guided fight `autoButton_` stays null to the end, which turns `AutoFight` off.
  if (!IsNeedYindao()) autoButton_ = rows_.add(kAutoButton, {.z = kAutoZ, .tag = kAutoTag});
}

bool StarFightLayer::IsNeedYindao() const {
  // The answer changes during the fight, with the round and the flag, so it is asked anew each
  // time and not stored.
  return starFight_->stageId == kGuidedStage && playedRound() == 0 &&
         !GetPlayer()->hasExFlag(ex_flag::kReinforcementsTaught);
}

std::vector<StarFightLayer::Candidate> StarFightLayer::initAddHero() const {
  if (IsNeedYindao()) {
    DBItem lent;
    lent.set_tableid(kLentHero);
    // The lent hero is in no bag, so he gets the reserved slot and comes without skills and
    // equipment of a card.
    return {{kSpecialSlot, lent, kLentHeroLevel, false}};
  }
  std::map<int, const DBItem*> bestByHero;
  for (int i = 0; i < GetPlayer()->GetBagItemsCount(HERO); ++i) {
    const DBItem* card = GetPlayer()->GetBagItem(HERO, i);
    const int id = tableIdOf(*card);
    // Skips cards that are no heroes, those whose bag index would reach into the reserved slot,
    // and heroes whose class the fight already has.
    if (id < kFirstHeroCard || card->bagindex() >= kSpecialSlot || starFight_->IsHaveHeroClass(linkedId(id)))
      continue;
    // A reference into the map: a hero met for the first time gets a null entry, which the next
    // line fills. All forms of a hero share one entry, so only his best card is offered.
    const DBItem*& best = bestByHero[idInAllForms(id)];
    if (!best || scoreOf(*card) > scoreOf(*best)) best = card;
  }
  std::vector<Candidate> heroes;
  for (const auto& [hero, card] : bestByHero) {
    heroes.push_back({static_cast<int>(card->bagindex()), *card, levelOf(*card)});
  }
  // The map is ordered by hero id; the panel gets the highest score first.
  std::ranges::sort(heroes, std::greater(), [](const Candidate& hero) { return scoreOf(hero.card); });
  return heroes;
}

int StarFightLayer::GetNowCanAddHeroMax(int candidates) const {
  if (IsNeedYindao()) return 1;
  const auto joined = static_cast<int>(std::ranges::count(fight().heroes, Player, &HeroFight::owner));
  // With 3 allowed, 5 in the lineup and 6 joined, 3 + 5 - 6 = 2 more may come, or fewer if there
  // are fewer candidates. The result can be negative, which `showUI` treats like zero.
  return std::min(
      reinforcementsAllowed(GetPlayer()->level()) + GetPlayer()->GetBagItemsCount(HEROUSED) - joined,
      candidates);
}

void StarFightLayer::showUI() {
  std::vector<Candidate> heroes = initAddHero();
  const int most = GetNowCanAddHeroMax(static_cast<int>(heroes.size()));
  if (most <= 0 || autoFight_) {
    Cancelprogerss();
    return NextRound();
  }
  // Unspent points carry over. If nothing is spent and `most` stays at 3, the pauses show 1, 2, 3,
  // 3, or 2, 3, 3 in the easier mode.
  SetResCount(resource() + (starFight_->starMode == kEasierStarMode ? 2 : 1), most);
  openPanel(std::move(heroes));
  // Null unless the lent hero is on offer, so other pauses show no glow.
  if (HeroItemNode* lent = slotNode(kSpecialSlot)) {
    addAt(*lent, SkeletonAnimation::createPlaying(kLentGlow, kLentGlowAtlas, true), kLentGlowPlace);
  }
  showBanner();
}

void StarFightLayer::showBanner() {
  const auto banner = engine::Sprite::create();
  banner->setPicture(engine::pictures().get(kBanner));
  banner->setScale(0);
  // A player who has gone on meanwhile needs no guide, and would be caught in it.
  const auto guide = engine::guard(this, [this, round = playedRound()] {
    if (!isPlacing() || playedRound() != round || !IsNeedYindao()) return;
    // Under the guide the field cannot be moved, and the free cells must be in sight.
    resetCamera();
    Create_yindao(kFirstReinforcementStep);
  });
  // The guide comes 0.5 + 0.5 + 0.8 = 1.8 seconds after the panel, long enough for the player to
  // have moved on, hence the checks in the callback.
  banner->run(
      act::seq{act::wait(0.5), act::scaleTo(0.5, 1), act::wait(0.8), act::call(guide), act::removeSelf()});
  addAt(*this, banner, size().center(), {0.5f, 0.5f}, kBannerZ);
}

void StarFightLayer::AutoFight() {
  if (!autoButton_) return;
  autoFight_ = true;
  // The member is cleared along with the removal, so a second call ends at the check above.
  std::exchange(autoButton_, nullptr)->remove();
  engine::notices().post(notice::kFightContinue);
  // The mark takes over the button's tag, so `runClosingChain` removes whichever of the two is
  // there.
  rows_.add(kAutoMark, {.z = kAutoZ, .tag = kAutoTag});
  // With the panel up the next round must be started here. Otherwise a round is still playing, and
  // the `showUI` after it finds `autoFight_` set.
  if (isPlacing()) {
    CancelUI();
    NextRound();
  }
  Cancelprogerss();
}

void StarFightLayer::runClosingChain() {
  removeChild(kAutoTag);
  clearPendingFightCallbacks();
  // Comes before the result, because `showResult` chooses between refusal and result by what is
  // known at that moment.
  addPendingFightCallback([this](const NextFightStep& next) { awaitReport(next); });
  addPendingFightCallback([fight = starFight_](const NextFightStep& next) { showResult(fight, next); });
  addPendingFightCallback(fight_step::offerFriendship(starFight_->fightFriend.get()));
  // The steps after the return to the map hold no pointer to this layer.
  addPendingFightCallback([](const NextFightStep& next) {
    returnToMap();
    next();
  });
  addPendingFightCallback(levelUp_);
  addPendingFightCallback(fight_step::queuedPopUps(std::make_shared<PopUpHold>()));
  addPendingFightCallback(fight_step::releaseResources);
  runPendingFightCallbacks();
}

// The award of a won fight comes with the server's reply.
void StarFightLayer::awaitReport(const NextFightStep& next) {
  const auto isSettled = [fight = starFight_] {
    return !fight->won() || fight->replyReceived() || fight->replyLost();
  };
  // A lost fight has no award to wait for and goes on without the loading layer.
  if (isSettled()) return next();
  global().showLoadingLayer();
  // The capture fixes the deadline once, five seconds from now, and the interval of 0 has the
  // check run every frame. When time runs out the chain goes on unsettled, and the result layer
  // asks on through `awaitAwards`.
  schedule(kAwaitReport, 0, [this, next, isSettled, deadline = engine::clock().steady() + kReportPatience] {
    if (!isSettled() && engine::clock().steady() < deadline) return;
    // Stops the check before `next` runs, so that the following step is started once.
    unschedule(kAwaitReport);
    global().hideLoadingLayer();
    next();
  });
}

}  // namespace game
