/*
 * Keeps the player's attributes, stamina recovery and daily allowances. Nearly every change runs
 * through `SetAttribute`, which caps the value, lets levels, VIP and buildings follow, and only
 * then stores it. Experience can raise the level from inside that call, so it is entered a second
 * time for the level. Stamina grows by the local clock in `updateMoves`; where that clock and the
 * server's might disagree about a step, a fresh reading is scheduled.
 */
#include "Classes/Object/Player/PlayerAttributes.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Fight.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/My_Buy.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "Classes/Rules/Prices.h"
#include "Classes/Rules/Recovery.h"
#include "Classes/Rules/Stores.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

// The model's clock and the server's may be a second apart.
constexpr int kClocksApartSeconds = 1, kStepIsPastSeconds = 3;
// Dictionary texts.
constexpr int kTextNoBuysLeft = 1220;
constexpr int kTextUnlimitedBuys = 1549;
constexpr int kTextActionPointPrice = 1794;
constexpr int kTextActionPointAmount = 1795;

int vipLevel() { return GetPlayer()->GetAttribute(PDT_VIPLEVEL); }

bool isStored(int type) {
  // The server's list sets the range. A type outside it reads as 0, and a write to it is dropped.
  return type >= 0 && type < playerData().userInfo.info().attributes().values_size();
}

Int32Array& storedAttributes() { return *playerData().userInfo.mutable_info()->mutable_attributes(); }

void storeFightSpeed(int speed) { engine::settings().setInteger(setting::kFightSpeed, speed); }

}  // namespace

void PlayerAttributes::InitAttributes(const Int32ArrayResult& reply) {
  storedAttributes() = reply.data();
  GetPlayer()->SetUpdate(kUpdateAttributes, false);
  // The reading just stored may itself have been taken right beside a step.
  checkStaminaNearStep();
}

void PlayerAttributes::RequestAttribute() { GetPlayer()->stateReader.doubt(kFetchAttributes); }

int PlayerAttributes::GetAttribute(int type) const {
  return isStored(type) ? playerData().userInfo.info().attributes().values(type) : 0;
}

void PlayerAttributes::SetAttribute(int type, int value, bool clamp) {
  if (!isStored(type)) return;
  // The clamp stops a rise at the limit but takes away nothing that is already above it. With a
  // limit of 100, going from 50 to 130 gives 100, while going from 120 to 130 leaves 120.
  if (clamp)
    value = std::min(value, std::max(attributeLimit(GetPlayer()->buildings(), type), GetAttribute(type)));
  switch (type) {
    case PDT_PHYSICAL:
      prevPhysical = GetAttribute(PDT_PHYSICAL);
      // This cap holds even for callers that switch the clamp off.
      value = std::min(value, kMostStamina);
      // Only the fall from full to less than full matters here, since steps do not count while
      // stamina is full.
      if (prevPhysical >= GetMaxAttribute(type) && value < GetMaxAttribute(type)) checkStaminaNearStep();
      break;
    case PDT_LEVEL:
      // Runs before the new level is stored, because it compares the new level with the old one.
      // The VIP level below is treated the same way.
      followLevel(value);
      break;
    case PDT_EXPERIENCE:
      // What gets stored is the rest that the levels gained have not used up.
      value = spendOnLevels(value);
      break;
    case PDT_VIPLEVEL:
      followVipLevel(value);
      break;
    case PDT_WOOD:
      GetPlayer()->allocBuildResources(BT_WOODS, type, value);
      break;
    case PDT_STONE:
      GetPlayer()->allocBuildResources(BT_STONES, type, value);
      break;
  }
  storedAttributes().set_values(type, value);
  // Only now can the activity buttons see the level that opens them.
  if (type == PDT_LEVEL) GetPlayer()->updateActivity(kActivityTypeCount);
  hook::refreshBuildingFrame();
  hook::refreshBuildList();
}

void PlayerAttributes::followLevel(int newLevel) {
  const levelRecord* next = GetTable().level[newLevel];
  if (!next) return;
  GetPlayer()->SetBagNowCount(HEROUSED, next->formationSlots);
  // The chosen fight speed is replaced only when the level lifts the cap, so other levels leave
  // the player's setting alone.
  if (newLevel >= 1 && next->fightSpeedCap > GetTable().level.row(level()).fightSpeedCap) {
    storeFightSpeed(VIPHelper::GetFightAccelerationLevel(newLevel, VIPHelper::kOwn));
  }
}

void PlayerAttributes::followVipLevel(int newVipLevel) {
  const vipRecord* next = GetTable().vip.find(newVipLevel);
  const vipRecord* current = GetTable().vip.find(GetAttribute(PDT_VIPLEVEL));
  // Without a record for the present VIP level, its speed counts as 0.
  if (newVipLevel >= 1 && next && next->fightSpeed > (current ? current->fightSpeed : 0)) {
    storeFightSpeed(VIPHelper::GetFightAccelerationLevel(VIPHelper::kOwn, newVipLevel));
  }
}

// Gives what is left over. At the last level the bar fills and no more.
int PlayerAttributes::spendOnLevels(int experience) {
  const int before = level();
  // With needs of 100, 150 and 200 for three levels in a row, 300 experience pays for two of them
  // and leaves 50. The need is read again after each level, and a need of 0 ends the loop, which
  // would otherwise never stop.
  for (int need = GetMaxAttribute(PDT_EXPERIENCE); need > 0 && experience >= need;
       need = GetMaxAttribute(PDT_EXPERIENCE)) {
    // With no next level in the table, the experience is cut to exactly the need.
    if (!GetTable().level.find(saturate(int64_t{level()} + 1))) {
      experience = need;
      break;
    }
    SetAttribute(PDT_LEVEL, level() + 1, false);
    // `need` is still that of the level just left, as it was read before the rise.
    experience -= need;
  }
  // Called once, however many levels were gained together.
  if (level() > before) hook::levelGained();
  return experience;
}

void PlayerAttributes::addAttribute(int type, int64_t change, bool clamp) {
  // `change` is 64 bits wide, so the sum cannot wrap before it is brought back into range.
  SetAttribute(type, saturate(GetAttribute(type) + change), clamp);
}

bool PlayerAttributes::AddAttributeItem(int itemId, int count, bool clamp) {
  const itemRecord* item = GetTable().item[itemId];
  // False for an unknown item and for one that belongs in a bag; nothing has changed then.
  if (!item || !isAttributeItem(*item)) return false;
  addAttribute(itemId, count, clamp);
  return true;
}

int PlayerAttributes::GetMaxAttribute(int type) const {
  // The stamina item's `linkId` holds the full amount. The 0 that other types get means that no
  // maximum is kept here, not that they must stay empty.
  if (type == PDT_PHYSICAL) return GetTable().item.row(PDT_PHYSICAL).linkId;
  if (type == PDT_EXPERIENCE) return GetTable().level.row(level()).expToNext;
  return 0;
}

void PlayerAttributes::PlayerDataChanged(const DataPair& pair) {
  const auto type = static_cast<int>(pair.type());
  const auto value = static_cast<int>(pair.value());
  // A pushed level is passed over; here the level rises through the experience, in
  // `spendOnLevels`.
  if (type == PDT_LEVEL) return;
  SetAttribute(type, value, false);
  // `SetAttribute` looks for a near step only when stamina drops below full, but a pushed value
  // can be off by a step at other times too.
  if (type == PDT_PHYSICAL) checkStaminaNearStep();
  hook::refreshResourceBar();
  if (type == PDT_VIPLEVEL) VIPHelper::PropVipUp(value);
}

// Where a step is this close, the server may have taken it already, or may not yet. A reading then counts it
// twice or misses it, and so does a payment from full stamina, which gains nothing from a step.
void PlayerAttributes::checkStaminaNearStep() {
  const int now = global().now();
  const int64_t sinceStep = int64_t{now} - saturate(playerData().userInfo.lastrecoverphytime());
  const int64_t untilStep = constant(kStaminaStepSeconds) - sinceStep;
  // After a clock was set back, the last step lies ahead, and none comes for long.
  if (sinceStep < -kClocksApartSeconds) return;
  // If a step took 300 seconds, a reading 299 or 1 seconds after the last one would be checked
  // again, and one after 150 would not. The check waits three seconds, by which time both clocks
  // have passed the step.
  if (std::min(sinceStep, untilStep) <= kClocksApartSeconds)
    staminaCheckDue_ = int64_t{now} + kStepIsPastSeconds;
}

void PlayerAttributes::updateMoves() {
  const int now = global().now();
  if (staminaCheckDue_ > 0 && now >= staminaCheckDue_) {
    // Cleared before asking, so one due time leads to one request. Several doubtful moments before
    // it merge, as each overwrites the time.
    staminaCheckDue_ = 0;
    RequestAttribute();
  }
  const int64_t last = playerData().userInfo.lastrecoverphytime();
  // Without a known last step, counting starts now and nothing is given for the time before.
  if (last <= 0) return refreshMoves(0, now);
  const Recovery recovery = recoveredSince(last, now, constant(kStaminaStepSeconds));
  // The time of the last full step is stored, not the present, so the part of a step already
  // waited is kept.
  if (recovery.steps > 0) refreshMoves(recovery.steps, saturate(recovery.lastStep));
}

void PlayerAttributes::refreshMoves(int steps, int time) {
  // Also while the points are full: recovery is not saved up.
  playerData().userInfo.set_lastrecoverphytime(time);
  if (GetAttribute(PDT_PHYSICAL) >= GetMaxAttribute(PDT_PHYSICAL)) return;
  // Clamped, so many steps after a long absence fill stamina up to its limit and no further.
  addAttribute(PDT_PHYSICAL, int64_t{steps} * constant(kStaminaPerStep), true);
  hook::refreshResourceBar();
  hook::refreshCampaignStamina();
}

int64_t PlayerAttributes::Getxingdonglitime() const {
  // The moment at which the next step falls, not the seconds until then.
  return int64_t{saturate(playerData().userInfo.lastrecoverphytime())} + constant(kStaminaStepSeconds);
}

int PlayerAttributes::GetMaxBuyCount(int counter) const {
  if (counter == DayChargeRecruitTimes) return paidRecruitsPerDay(vipLevel());
  if (counter == DayBuyPhysicalCount) return staminaPurchasesPerDay(vipLevel());
  return VIPHelper::GetExDataAddition(counter);
}

int PlayerAttributes::GetBuyedCount(int counter) const {
  const int stored = GetPlayer()->GetExData(counter);
  // The server counts recruits down and action points up.
  if (counter == DayChargeRecruitTimes) return saturate(int64_t{GetMaxBuyCount(counter)} - stored);
  // With 5 recruits allowed and 3 left in the counter, 2 have been bought. Counters other than
  // these two report 0, so `GetCanBuyCount` gives their full allowance.
  return counter == DayBuyPhysicalCount ? stored : 0;
}

int PlayerAttributes::GetCanBuyCount(int counter) const {
  // Can be negative, for instance -1 when 4 were bought and 3 are allowed, so callers should test
  // for less than 1.
  return saturate(int64_t{GetMaxBuyCount(counter)} - GetBuyedCount(counter));
}

int PlayerAttributes::getCanBuyPhysicalCount() const {
  const int64_t allowed = builderStrengthPerDay(vipLevel());
  // Counts points of strength, not purchases, and never gives less than 0.
  return std::max(0, saturate(allowed - GetPlayer()->GetExData(DayBuyBuilderPhysicalValue)));
}

int PlayerAttributes::GetFubenMaxBuyCount() const {
  return VIPHelper::GetExDataAddition(DayBuyResetThreeStarFubenCount);
}

int PlayerAttributes::GetConsume(int kind) const {
  return kind == Recruit ? recruitPrice(vipLevel(), GetPlayer()->GetExData(DayChargeRecruitTimes)) : 0;
}

bool PlayerAttributes::BuyPhysic(std::function<void()> onBought) {
  // Full stamina ends this without a toast. The result tells whether the dialog was shown, not
  // whether anything was bought.
  if (GetAttribute(PDT_PHYSICAL) >= GetMaxAttribute(PDT_PHYSICAL)) return false;
  const int left = GetCanBuyCount(DayBuyPhysicalCount);
  if (left < 1) {
    toast(kTextNoBuysLeft);
    return false;
  }
  // Amount and price depend on how many rations were bought before, so they are fixed here for the
  // copy that the dialog keeps.
  const auto [amount, price] =
      nextRation(BuyPhysical, GetPlayer()->GetExData(priceRow(BuyPhysical).countExData));
  My_Buy purchase(BT_ATTRIBUTE, PDT_GOLD, price, PDT_PHYSICAL, amount, left);
  purchase.setCallback(std::move(onBought));
  hook::showBuyDialog(
      purchase, localText(kTextActionPointPrice, price, price), localText(kTextActionPointAmount, amount),
      VIPHelper::IsNoLimit(DayBuyPhysicalCount) ? localText(kTextUnlimitedBuys)
                                                : formatText(localText("xingdongli_count"), left));
  return true;
}

}  // namespace game
