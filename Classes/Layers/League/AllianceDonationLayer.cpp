/*
 * Lets a league member choose how much silver and gold to give and passes the amounts to the
 * callback received in init. Two constant Currency records hold what differs between the metals,
 * so limits, choosers and refusals share the same methods. Choosers count in units, while limits,
 * balances and the callback use plain amounts. Each change in a chooser refreshes the
 * contribution, and a donation has to pass check and cutToUnits first.
 */
#include "Classes/Layers/League/AllianceDonationLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/League/AllianceMemberLayer.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/LeagueFunHelper.h"
#include "Classes/Rules/Privileges.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

using enum AllianceDonationLayer::Row;

// Silver is written as a count of whole units followed by the word for ten thousand, so the unit
// and that word must agree. The division drops any remainder.
std::string amountsText(int silver, int gold) {
  return std::to_string(silver / kDonatedSilverUnit) + localText("ten_thousand") + localText("money") +
         localText("comma") + std::to_string(gold) + localText("gold");
}

}  // namespace

// The chooser callbacks keep a reference to one of these records, so a record must outlive the
// layer; the two static ones do.
struct AllianceDonationLayer::Currency {
  PlayerDataType type;
  int unit;
  ExDataDefine givenToday;
  Row iconPlace, chooserPlace;
  const char *aboveLimitKey, *lackingKey;
};

const AllianceDonationLayer::Currency AllianceDonationLayer::kSilver{
    .type = PDT_MONEY,
    .unit = kDonatedSilverUnit,
    .givenToday = DayDonateSilver,
    .iconPlace = kSilverIconPlace,
    .chooserPlace = kSilverChooserPlace,
    .aboveLimitKey = "ERR_LEAGUE_DONATE_MONEY_FULL",
    .lackingKey = "err_not_enough_money",
};
const AllianceDonationLayer::Currency AllianceDonationLayer::kGold{
    .type = PDT_GOLD,
    .unit = kDonatedGoldUnit,
    .givenToday = DayDonateGold,
    .iconPlace = kGoldIconPlace,
    .chooserPlace = kGoldChooserPlace,
    .aboveLimitKey = "ERR_LEAGUE_DONATE_GOLD_FULL",
    .lackingKey = "err_not_enough_gold",
};

int AllianceDonationHelper::calDonation(int silver, int gold) { return donationScore(silver, gold); }

bool AllianceDonationLayer::init(int post, int priority, Donate donate) {
  post_ = post;
  donate_ = std::move(donate);
  setTouchPriority(priority);
  const Rows rows(this);
  setSize(rows.add(kPanel)->size());
  rows.addAll({kTitle, kChooserGround, kContributionCaption}, this);
  rows.add(kClose, {.onTap = [this] { remove(); }});
  rows.add(kDonate, {.onTap = [this] { touchDonation(); }});

  const leagueqxRecord& rights = GetTable().leagueRights.row(post);
  addAfterCaption(kPost, this, AllianceMemberLayer::getPostString(post));
  addAfterCaption(kDailyLimit, this, amountsText(rights.daySilverDonation, rights.dayGoldDonation));
  showLeftToday();
  // The remaining amounts are drawn again whenever the state has been read, as they depend on
  // player data that can change while the layer is open.
  notices().observe(this, notice::kStateRead, [this] { showLeftToday(); });
  contribution_ = rows.add<Label>(kContribution);
  silver_ = addChooser(kSilver, 1);
  gold_ = addChooser(kGold, 0);
  // This reads both choosers and writes to contribution_, so all three must exist by now.
  calContribution();
  return true;
}

void AllianceDonationLayer::showLeftToday() {
  // The old line is found by the tag given below and removed, otherwise each refresh would draw
  // over the last one. On the first call there is none yet.
  removeChild(kLeftToday);
  addAfterCaption(kLeftToday, this,
                  amountsText(std::max(leftToday(kSilver), 0), std::max(leftToday(kGold), 0)),
                  {.tag = kLeftToday});
}

int AllianceDonationLayer::leftToday(const Currency& currency) const {
  return LeagueFunHelper::donationLeft(post_, currency.type, GetPlayer()->GetExData(currency.givenToday));
}

// The smaller of the day's remainder and the balance, in whole units: with a unit of 10, 75 left
// and 48 owned, the result is 48 / 10 = 4. A negative balance is raised to 0 first, because
// std::clamp needs an upper bound that is not below the lower one.
int AllianceDonationLayer::mostUnits(const Currency& currency) const {
  return std::clamp(leftToday(currency), 0, std::max(GetPlayer()->GetAttribute(currency.type), 0)) /
         currency.unit;
}

Ref<NumAdjustCtrl> AllianceDonationLayer::addChooser(const Currency& currency, int firstCount) {
  addAtRow(currency.iconPlace, this, createIconSprite(GetTable().item.row(currency.type).icon));
  Ref<NumAdjustCtrl> chooser = NumAdjustCtrl::create(touchPriority());
  chooser->setNumData(0, mostUnits(currency), currency.unit);
  chooser->showNum(firstCount);
  // The maximum is worked out again just before each change, since the balance or the day's
  // remainder may have moved. The chooser is captured by plain reference, as a Ref held in its own
  // callback would keep it alive forever.
  chooser->setNumChangedCallback([this, &currency, &own = *chooser](NumAdjustCtrl::Event event) {
    event == NumAdjustCtrl::kAboutToChange ? own.setNumMax(mostUnits(currency)) : calContribution();
  });
  addAtRow(currency.chooserPlace, this, chooser);
  return chooser;
}

int AllianceDonationLayer::getMoneyNum() const { return silver_->getNum() * kDonatedSilverUnit; }
int AllianceDonationLayer::getGoldNum() const { return gold_->getNum() * kDonatedGoldUnit; }

void AllianceDonationLayer::calContribution() {
  contribution_->setText(std::to_string(AllianceDonationHelper::calDonation(getMoneyNum(), getGoldNum())));
}

bool AllianceDonationLayer::check(const Currency& currency, int amount) const {
  // The daily limit is tested before the balance: 50 chosen with 40 left and 30 owned brings the
  // limit message. An amount equal to either bound passes.
  const char* refusal = amount > leftToday(currency)                        ? currency.aboveLimitKey
                        : amount > GetPlayer()->GetAttribute(currency.type) ? currency.lackingKey
                                                                            : nullptr;
  if (refusal) toast(localText(refusal));
  return !refusal;
}

// What is left of a typed amount is shown before it is given.
bool AllianceDonationLayer::cutToUnits() {
  bool isCut = false;
  for (NumAdjustCtrl* chooser : {silver_.get(), gold_.get()}) {
    if (chooser->isWhole()) continue;
    // Showing the counted number again replaces the typed amount with whole units. The loop goes
    // on after a cut, so both choosers are put right in one pass.
    chooser->showNum(chooser->getNum());
    isCut = true;
  }
  if (isCut) calContribution();
  return isCut;
}

void AllianceDonationLayer::touchDonation() {
  if (!check(kSilver, getMoneyNum()) || !check(kGold, getGoldNum())) return;
  // A cut ends this press, so the player sees the corrected amounts and has to press again to give
  // them.
  if (cutToUnits()) return;
  donate_(getMoneyNum(), getGoldNum());
  // Removal comes last because it may free the layer, and with it donate_ and the choosers.
  remove();
}

}  // namespace game
