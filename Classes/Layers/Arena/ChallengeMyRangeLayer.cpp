/*
 * Shows the ladder as the server last told it and sells what a challenge may lack. A reply to
 * loadData first books the cool-down in the player's data, then fills the rank and the opponents,
 * redraws the page and posts the ranks. The lock and the end of the cool-down live in the arena
 * building's data, not in the page, and a countdown each second lifts the lock. A tap on an
 * opponent passes the checks for challenges, lineup and lock before the fight is asked for; its
 * reply normally loads the ladder anew.
 */
#include "Classes/Layers/Arena/ChallengeMyRangeLayer.h"

#include "Classes/Bridge/AnalyticsHelper.h"
#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Arena/BuyDialog.h"
#include "Classes/Layers/Arena/ChallengeBuildingPages.h"
#include "Classes/Layers/Common/Items/FacePanel.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/PlayerFights.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/Limits.h"
#include "Classes/Rules/Prices.h"
#include "Classes/Scene/Fight/EnterFight.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;
using analytics::AnalyticsSdk;

enum Text {
  kTextNoPurchaseLeft = 1410,
  kTextBuyChallenge = 1411,
  kTextBuyCoolDown = 1456,
  kTextNoLineup = 1757
};
constexpr Color kLockedColor{255, 0, 0};

bool isLocked(int createId) {
  return GetPlayer()->getBuildExdataByCreateIdAndIndex(createId, kArenaLockSlot) == 1;
}

// Writes on a change alone, as the countdown calls this each second once the cool-down is over.
void setLocked(int createId, bool locked) {
  if (locked != isLocked(createId))
    GetPlayer()->setBuildExdataByCreateIdAndIndex(createId, kArenaLockSlot, locked);
}

int challengesLeft() { return VIPHelper::GetAllowanceLeft(PvPLadderLastCount); }

int nextChallengePrice() { return challengePrice(GetPlayer()->GetExData(PvPLadderLastBuyCount)); }

int coolDownEndOf(int createId) {
  constexpr int kNoCoolDown = -1;
  return VIPHelper::IsCanReleasePKCoolDown() ? kNoCoolDown
                                             : GetPlayer()->getBuildLastTimeByCreateId(createId);
}

// Sets the lock but doesn't lift it; computeLeftTimeUpdate does that once less than a second is
// left. With a limit of 600 seconds, 600 left lock the arena, while 599 leave the flag as it was,
// so a locked arena stays locked on the way down.
void bookCoolDown(int createId, const LadderList& reply) {
  if (!acceptedOrToast(reply.error()) || VIPHelper::IsCanReleasePKCoolDown()) return;
  GetPlayer()->setBuildLastTimeByCreateId(createId, saturate(reply.lasttime()));
  if (global().getDiffSecond(reply.lasttime()) >= ChallengeMyRangeLayer::getMaxCD())
    setLocked(createId, true);
}

void playChallenge(const FubenResult& reply, int sharePriority) {
  PkEnterFight(&reply);
  AnalyticsSdk::onEvent("ladder-pk");
  // The rank comes counted from 0, hence the 1 more. The sum is made in 64 bits so that the
  // largest int can't overflow before saturate cuts it back.
  if (reply.fightreturn().resulttype() == kFightWon)
    ShareToFriendLayer::shareRank(saturate(int64_t{reply.starvalue()} + 1), sharePriority);
  notices().post(notice::kLadderRecords);
}

}  // namespace

// The purchases already made set where the price starts: were ten on sale a day and seven left,
// three would count as made before the first of the new ones.
int get_buy_count_gold(int base, int step, int left, int count) {
  return risingPrice(base, step, kChallengesForSalePerDay - left, count);
}

int ChallengeMyRangeLayer::getMaxCD() { return constant(kArenaLockSeconds); }

bool ChallengeMyRangeLayer::init(int createId, int touchPriority) {
  Layer::init();
  setTouchPriority(touchPriority);
  createId_ = createId;
  layout_ = LayoutLayer::create("ui/layers/CommonRes/challenge_myrange_layer.json", touchPriority);
  add(layout_);
  setSize(layout_->size());
  setAnchor({0, 0});
  showFaceIn(layout_->widget("myhead_panel"), GetPlayer()->GetAvatarId());
  layout_->setText("myname", GetPlayer()->GetName());
  // caption takes the text that the layout holds as the prefix, so these calls must come before
  // anything is shown in the labels.
  rank_ = caption("myrank");
  power_ = caption("myfight");
  arena_ = caption("mylietai");
  coolDown_ = caption("mylefttime");
  challenges_ = caption("myleftcount");
  awardTime_ = caption("myawardtime");
  coolDownColor_ = coolDown_.label->color();
  layout_->onClick("clear_lefttime_button", [this] { onClearTimeClick(); });
  layout_->onClick("add_leftcount_button", [this] { onBuyChallengeCountClick(); });
  reset();
  notices().observe(this, notice::kStateRead, [this] { reset(); });
  notices().observe(this, notice::kSignedInAgain, [this] {
    loaded_ = isOnStage();
    if (loaded_) loadData();
  });
  schedule("countdown", 1, [this] { computeLeftTimeUpdate(); });
  return true;
}

ChallengeMyRangeLayer::Caption ChallengeMyRangeLayer::caption(std::string_view name) const {
  LabelWidget& label = layout_->widget<LabelWidget>(name);
  return {Ref<LabelWidget>(&label), label.text()};
}

void ChallengeMyRangeLayer::onEnter() {
  Layer::onEnter();
  if (!std::exchange(loaded_, true)) loadData();
}

void ChallengeMyRangeLayer::loadData() {
  // bookCoolDown gets the create id by value and works on the player's data alone. It also toasts
  // an error, which is why showLadder just returns on one.
  server().GetLadderInfo(kArenaOpponents, onReply(this, std::bind_front(bookCoolDown, createId_),
                                                  &ChallengeMyRangeLayer::showLadder));
}

void ChallengeMyRangeLayer::showLadder(const LadderList& reply) {
  if (reply.error() != ERR_OK) return;
  // One more than the server's count, so that the first place is 1 and 0 stays free to mean that
  // no ladder has arrived.
  myRank_ = saturate(int64_t{reply.myladder()} + 1);
  fightPower_ = reply.sword();
  opponents_.clear();
  for (int i = 0; i < std::min(reply.ladderinfo_size(), kArenaOpponents); ++i) {
    const LadderUserInfo& lord = reply.ladderinfo(i);
    opponents_.push_back({saturate(int64_t{lord.rank()} + 1), lord.name(), lord.faceid()});
  }
  reset();
  postRanks();
}

void ChallengeMyRangeLayer::postRanks() const {
  if (myRank_ < 1) return;
  std::vector<int> nearRanks;
  for (const Opponent& opponent : opponents_) nearRanks.push_back(opponent.rank);
  notices().post(notice::kLadderRank, myRank_);
  notices().post(notice::kLadderNearRanks, nearRanks);
}

void ChallengeMyRangeLayer::reset() {
  const bool hasArrived = myRank_ > 0;
  rank_.show(hasArrived ? std::to_string(myRank_) : "");
  power_.show(hasArrived ? std::to_string(fightPower_) : "");
  const int buildingId = GetPlayer()->getBuildIndexByCreateId(createId_);
  // This caption's text is a format that takes the level and the worth, not a plain prefix as in
  // the others.
  arena_.label->setText(
      formatText(arena_.prefix, GetTable().building.row(buildingId).level, arenaValueOf(buildingId)));
  challenges_.show(std::to_string(challengesLeft()));
  for (int i = 0; i < kArenaOpponents; ++i) {
    showOpponent(layout_->widget("Panel_" + std::to_string(i + 1)),
                 i < std::ssize(opponents_) ? &opponents_[i] : nullptr);
  }
  computeLeftTimeUpdate();
}

void ChallengeMyRangeLayer::showOpponent(Widget& panel, const Opponent* opponent) {
  for (const Ref<Node>& child : panel.children()) {
    if (!panel.isPart(*child)) child->setVisible(opponent != nullptr);
  }
  // Drops the old handler first, or an emptied place would still challenge the lord it showed
  // before.
  panel.onTouch({});
  if (!opponent) return;
  if (auto* rank = panel.find<LabelWidget>("rank_panel")) rank->setText(std::to_string(opponent->rank));
  if (auto* name = panel.find<LabelWidget>("name_panel")) {
    name->setText(opponent->name);
    shrinkToFit(*name, panel.size().width);
  }
  if (Widget* head = panel.find("head_panel")) showFaceIn(*head, opponent->faceId);
  // Keeps a copy, since the pointer leads into opponents_, which the next ladder clears.
  panel.onClick([this, opponent = *opponent] { onChallengeClick(opponent); });
}

void ChallengeMyRangeLayer::computeLeftTimeUpdate() {
  awardTime_.show(countdownText(global().ladderAwardTime));
  // Before the ladder has arrived nothing is known of the cool-down.
  const int coolDownEnd = coolDownEndOf(createId_);
  // Comes before the colour is set below, so the caption loses its red in the same second in which
  // the lock goes.
  if (myRank_ > 0 && global().getDiffSecond(coolDownEnd) < 1) setLocked(createId_, false);
  coolDown_.show(countdownText(coolDownEnd));
  layout_->widget("clear_lefttime_button").setEnabled(global().getDiffSecond(coolDownEnd) > 0);
  coolDown_.label->setColor(isLocked(createId_) ? kLockedColor : coolDownColor_);
}

void ChallengeMyRangeLayer::clearTime(std::function<void()> then) {
  const int seconds = global().getDiffSecond(coolDownEndOf(createId_));
  if (seconds <= 0) {
    computeLeftTimeUpdate();
    if (then) then();
    return;
  }
  // At least one second is left here, so the started minutes come to 1 or more, and buyCoolDown
  // can divide by them. Both figures stay as they were when the dialog opened, however long the
  // player waits.
  const int minutes = saturate(startedSteps(seconds, kSecondsInMinute)), price = restPrice(seconds);
  showOnTop(BuyDialog::create(price, localText(kTextBuyCoolDown), touchPriority() - 1,
                              guard(this, [=, this] { buyCoolDown(minutes, price, then); })));
}

void ChallengeMyRangeLayer::buyCoolDown(int minutes, int price, std::function<void()> then) {
  if (!mayPay()) return;
  const auto report = [minutes, price](const PvPLadderBuyCollDownResult& reply) {
    // A whole-number price per minute: 10 gold for 3 minutes is reported as 3.
    if (reply.error() == ERR_OK) AnalyticsHelper::onPurchase("pvpladder-cd", minutes, price / minutes);
    AnalyticsSdk::onEvent("buy-pvpladder-cd",
                          {{"time", std::to_string(minutes)}, {"cost", std::to_string(price)}});
  };
  // Runs on a refusal too, so `then` must find out for itself whether the lock is gone, as
  // onChallengeClick does with its second test.
  const auto show = [this, then](const PvPLadderBuyCollDownResult& reply) {
    reset();
    if (then) then();
  };
  PlayerFights::PvPLadderBuyCollDown(createId_, minutes, onReply(this, report, show));
}

void ChallengeMyRangeLayer::onBuyChallengeCountClick() {
  if (GetPlayer()->GetExData(PvPLadderLastBuyCount) < 1) return toast(kTextNoPurchaseLeft);
  showOnTop(BuyDialog::create(nextChallengePrice(), localText(kTextBuyChallenge), touchPriority() - 1,
                              guard(this, [this] { buyChallenge(); })));
}

void ChallengeMyRangeLayer::buyChallenge() {
  const auto report = [](const ErrorCodes& error) {
    if (error != ERR_OK) return;
    AnalyticsSdk::onEvent("buy-ladder-count", {{"count", "1"}});
    AnalyticsHelper::onPurchase("ladder-count", 1, challengePrice(kChallengesForSalePerDay));
  };
  PlayerFights::BuyLadderPKCount(nextChallengePrice(),
                                 onReply(this, report, [this](const ErrorCodes&) { reset(); }));
}

void ChallengeMyRangeLayer::onChallengeClick(const Opponent& opponent) {
  notices().post(notice::kGuideClose);
  // Count and lineup are checked before the lock, so nobody is asked to pay off a cool-down for a
  // fight that he couldn't start anyway.
  if (challengesLeft() < 1) return toastError(ERR_PVPLADDER_COUNT_NOT_ENOUGH);
  if (GetPlayer()->GetBagItemsCount(HEROUSED) == 0) return toast(kTextNoLineup);
  if (!isLocked(createId_)) return challenge(opponent);
  clearTime([this, opponent] {
    if (!isLocked(createId_)) challenge(opponent);
  });
}

void ChallengeMyRangeLayer::challenge(const Opponent& opponent) {
  if (!mayPay()) return;
  const auto play = [this](const FubenResult& reply) {
    if (reply.error() == ERR_OK) playChallenge(reply, touchPriority() - 1);
    // Any reply but a refusal for the cool-down loads the ladder again, since the ranks may have
    // moved.
    if (reply.error() != ERR_PVPLADDER_CD_TIME) loadData();
  };
  // Back to the server's count from 0: the lord shown at rank 5 is asked for as 4.
  PlayerFights::LadderPK(opponent.rank - 1, opponent.name, onReply(this, play));
}

}  // namespace game
