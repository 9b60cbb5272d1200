#include "Classes/Object/Player/StateReader.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Rules/Stores.h"
#include "Classes/Util/Format.h"
#include "engine/base/Notices.h"
#include "net/NetworkManager.h"

namespace game {
namespace {

const FillHooks fill([] {
  hook::noteDeed = [](net::Deed deed) { GetPlayer()->stateReader.note(deed); };
  hook::doubtState = [] { GetPlayer()->stateReader.startAnew(); };
  hook::doubtSignIn = [] { GetPlayer()->stateReader.doubt(kFetchAttributes); };
  hook::tellOnceDone = [](std::string_view words) { GetPlayer()->stateReader.tellOnceDone(words); };
  hook::readDoubtfulState = [] { GetPlayer()->stateReader.update(); };
});

// What the player pays with, the dearest first.
constexpr PlayerDataType kCurrencies[] = {
    PDT_GOLD, PDT_MONEY, PDT_WOOD, PDT_STONE, PDT_BUILDERPHYSICAL, PDT_PHYSICAL, PDT_LEAGUESCORE};

}  // namespace

void StateReader::note(net::Deed deed) {
  switch (deed) {
    case net::Deed::Sent:
      // It may name a slot, and then reaches another item than the player meant.
      if (areSlotsInDoubt()) doubtAll();
      ++sent_;
      ++underWay_;
      return;
    case net::Deed::Done:
      --underWay_;
      return;
    case net::Deed::Failed:
      --underWay_;
      successes_.clear();
      giveUpWaiting();
      return doubtAll();
    case net::Deed::Lost:
      --underWay_;
      successes_.clear();
      giveUpWaiting();
      isOutcomeOpen_ = true;
      return doubtAll();
    case net::Deed::Missed:
      return doubtAll();
  }
}

void StateReader::notePayment(int item) {
  // An earlier payment may not be answered yet, and its price may only be a guess.
  const auto noteOnce = [this](int paid) {
    if (std::ranges::find(purse_, paid, &std::pair<int, int>::first) == purse_.end())
      purse_.emplace_back(paid, GetPlayer()->GetItemCount(paid));
  };
  std::ranges::for_each(kCurrencies, noteOnce);
  if (item != kNone) noteOnce(item);
}

// The user info holds the currencies, and a bag the items.
bool StateReader::isPurseInDoubt() const {
  const bool holdsItems = purse_.size() > std::size(kCurrencies);
  return (doubtful_ | reading_).test(kFetchUserInfo) || (holdsItems && areSlotsInDoubt());
}

// Nobody can tell which deed has changed it, so the player reads the figures himself.
void StateReader::learnOutcome() {
  if (!std::exchange(isOutcomeOpen_, false) || purse_.empty()) return;
  std::string changes;
  for (const auto& [currency, before] : std::exchange(purse_, {})) {
    const int now = GetPlayer()->GetItemCount(currency);
    // The lord and his builders recover by themselves, which would pass for the work of a deed.
    const bool hasRecovered = (currency == PDT_PHYSICAL || currency == PDT_BUILDERPHYSICAL) && now > before;
    if (now != before && !hasRecovered)
      changes += formatText("%s%s %d → %d", changes.empty() ? "" : "\n", itemName(currency), before, now);
  }
  outcome_ = localText(changes.empty() ? "payment_was_not_made" : "payment_was_checked") + changes;
}

void StateReader::tellOutcome() {
  // The network's dialog would cover it.
  if (outcome_.empty() || global().isNetworkDialogShown()) return;
  toastFigures(std::exchange(outcome_, {}));
}

void StateReader::tellSuccesses() {
  if (isDeedUnderWay()) return;
  for (const std::string& words : std::exchange(successes_, {})) toastSuccess(words);
}

void StateReader::startAnew() {
  pause_ = {};
  hasFailed_ = false;
  doubtAll();
}

void StateReader::doubtAll() {
  doubtful_.set();
  // The user info holds them.
  doubtful_.reset(kFetchAttributes);
  // One that was never opened has nothing to read again.
  if (GetPlayer()->NeedUpdateBag(STORE)) doubtful_.reset(kFetchStoreBag);
}

void StateReader::doubtIfCrossed(NETWORKMESSAGEBAGTYPE group) {
  const bool isRead = group < kReadGroupCount && reading_.test(group);
  if (isDeedUnderWay() || isRead || (group == kFetchAttributes && reading_.test(kFetchUserInfo)))
    doubt(group);
}

void StateReader::onceSettled(std::function<void()> deed) {
  if (isSettled()) return deed();
  // It would wait as long as the network is gone.
  if (!global().isSignedIn()) return toast(localText("deed_was_given_up"));
  waiting_.push_back(std::move(deed));
  global().showLoadingLayer();
}

// One at a time, as each of them sends a request.
void StateReader::runWaiting() {
  const auto deed = std::move(waiting_.front());
  waiting_.pop_front();
  global().hideLoadingLayer();
  deed();
}

void StateReader::giveUpWaiting() {
  if (!waiting_.empty()) toast(localText("deed_was_given_up"));
  dropWaiting();
}

void StateReader::dropWaiting() {
  for (; !waiting_.empty(); waiting_.pop_front()) global().hideLoadingLayer();
}

void StateReader::update() {
  tellOutcome();
  tellSuccesses();
  // What was paid has been answered, and what he has is no guess.
  if (!isDeedUnderWay() && !isOutcomeOpen_ && !isPurseInDoubt()) purse_.clear();
  if (!waiting_.empty() && isSettled()) runWaiting();
  if (doubtful_.none() || reading_.any() || isDeedUnderWay() || !pause_.isOver()) return;
  // Before the sign-in's own fetch is through there is nothing to read again.
  if (!GetPlayer()->cityFetched || !global().isSignedIn()) return;
  // The first reading keeps the player from acting on a wrong picture. After a failure he may play on.
  const bool quietly = std::exchange(hasFailed_, false);
  sentBeforeReading_ = sent_;
  reading_ = std::exchange(doubtful_, {});
  global().askQuietly(quietly, [this, wanted = reading_] {
    for (int group = 0; group < kReadGroupCount; ++group) {
      if (wanted.test(group)) read(static_cast<NETWORKMESSAGEBAGTYPE>(group));
    }
  });
}

void StateReader::read(NETWORKMESSAGEBAGTYPE group) {
  const auto isSamePlayer = [this, player = player_] { return player == player_; };
  readGroupAgain(
      group, [this, isSamePlayer] { return isSamePlayer() && sent_ == sentBeforeReading_; },
      engine::guard(GetPlayer(), [this, isSamePlayer, group](bool stored) {
        if (isSamePlayer()) finish(group, stored);
      }));
}

void StateReader::finish(NETWORKMESSAGEBAGTYPE group, bool stored) {
  reading_.reset(group);
  if (!stored) {
    doubtful_.set(group);
    // What is paid until then goes by the old allowances.
    if (group == kFetchExData) doubt(kFetchAttributes);
    hasFailed_ |= sent_ == sentBeforeReading_;
    if (hasFailed_) giveUpWaiting();
  }
  // One friend list that can't be read must not keep him from paying for good.
  if (stored && !isPurseInDoubt()) learnOutcome();
  if (reading_.any()) return;
  if (hasFailed_) pause_.begin();
  for (const PlayerDataType resource : {PDT_WOOD, PDT_STONE})
    matchStores(GetPlayer()->buildings(), resource, GetPlayer()->GetAttribute(resource));
  engine::notices().post(notice::kStateRead);
}

void StateReader::forget() {
  ++player_;
  dropWaiting();
  doubtful_.reset();
  reading_.reset();
  isOutcomeOpen_ = false;
  purse_.clear();
  outcome_.clear();
  successes_.clear();
  pause_ = {};
}

}  // namespace game
