/*
 * Answers a screen's questions about the city by reading the player's buildings, counters and
 * attributes through GetPlayer(), adding figures from the tables, and passing them to rule
 * functions. It keeps no state of its own, so an answer holds only until the player's data or the
 * clock changes. Checks that take `explain` end in a refusal helper that can show a toast. A few
 * methods change the player's records in place: they share out stores, start a fishing wait, take
 * a cost or add prosperity.
 */
#include "Classes/Object/Player/PlayerCityServices.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/HeroValues.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Rules/Recovery.h"
#include "Classes/Rules/Services.h"
#include "Classes/Rules/Stores.h"

namespace game {
namespace {

// Dictionary texts.
constexpr int kTextNotTheBase = 1541;
constexpr int kTextNotAPavilion = 1542;
constexpr int kTextTooRestedForTea = 1837;

constexpr int kMinutesPerHour = 60;

// Both answer false, as the check that calls them does.
bool refuse(bool explain, int textId) {
  if (explain) toast(textId);
  return false;
}
bool refuse(bool explain, const char* textKey) {
  if (explain) toast(localText(textKey));
  return false;
}

int vipLevel() { return GetPlayer()->GetAttribute(PDT_VIPLEVEL); }

int outputPerHour(BuildType type) {
  // The product is formed in 64 bits and then clamped to int, so a large total cannot wrap around.
  // A total effect of 5 a minute gives 300 an hour.
  return saturate(int64_t{kMinutesPerHour} * totalEffect(GetPlayer()->buildings(), type));
}

// Whether the certain contents of a gift take one of the attributes beyond its limit, and the first that they
// do.
bool giftOverflows(int itemId, const std::map<int, int>& limits, int& out) {
  const dropSonRecord* contents = GetTable().giftContents.find(GetTable().item.row(itemId).linkId);
  // A gift without a drop row, or one whose contents are not certain, never counts as overflowing.
  if (!contents || contents->allGiven < kWhole) return false;
  const int type = firstOverflow(contents->entryItem, contents->entryCount, limits);
  if (type == kNone) return false;
  // Written only on overflow; otherwise the caller's value stays as it was.
  out = type;
  return true;
}

}  // namespace

int PlayerCityServices::getStoneOutPutPerHour() const { return outputPerHour(BT_MINES); }

int PlayerCityServices::getWoodOutPutPerHour() const { return outputPerHour(BT_LUMBERYARD); }

int PlayerCityServices::GetMaxWoodCount() const { return storageLimit(GetPlayer()->buildings(), PDT_WOOD); }

int PlayerCityServices::GetMaxStoneCount() const { return storageLimit(GetPlayer()->buildings(), PDT_STONE); }

void PlayerCityServices::allocBuildResources(int warehouseType, int resource, int total) {
  // Any other building type leaves every store untouched.
  if (warehouseType == BT_WOODS || warehouseType == BT_STONES)
    spreadOverStores(GetPlayer()->buildings(), static_cast<PlayerDataType>(resource), total);
}

int PlayerCityServices::getCurrentCanCollectCount(int createId) const {
  const DBBuild* building = GetPlayer()->GetBuildingByCreateId(createId);
  return building ? readyToCollect(*building, global().now()) : 0;
}

// The order of the checks decides which toast appears: wrong building first, then no levies left,
// then the wait.
bool PlayerCityServices::canLevy(int createId, bool explain) const {
  const GamePlayer& player = *GetPlayer();
  const DBBuild* base = player.getBuildByType(BT_BASE, createId);
  if (!base) return refuse(explain, kTextNotTheBase);
  if (getLeviesLeft(false) < 1) return refuse(explain, "homelayer_normal_levy_count_full");
  // The toast sits behind `||`, so it is reached only while the pause still runs. A levy exactly
  // at the end of the pause is allowed.
  return int64_t{global().now()} - lastTimeOf(*base) >= levyPause(vipLevel()) ||
         refuse(explain, "homelayer_levy_time_not_cd");
}

int PlayerCityServices::getLeviesLeft(bool force) const {
  const int today = GetPlayer()->GetExData(force ? DayCityImposeForce : DayCityImpose);
  // The counter can exceed the allowance, and the answer then stays at 0: with 3 levies a day and
  // 4 booked, -1 becomes 0.
  return std::max(saturate(int64_t{leviesPerDay(force, vipLevel())} - today), 0);
}

// The price follows from the forced levies already booked today, so it must be read before the
// next one is counted.
int PlayerCityServices::getForceLevyNeedMoney() const {
  return forcedLevyPrice(GetPlayer()->GetExData(DayCityImposeForce));
}

bool PlayerCityServices::checkForceLevyCondition(bool explain) const {
  if (getLeviesLeft(true) < 1) return refuse(explain, "homelayer_force_levy_count_full");
  // With `explain`, affordsOrToast both compares and tells the player; the silent path below must
  // ask for the same price.
  if (explain) return affordsOrToast(PDT_GOLD, getForceLevyNeedMoney());
  return GetPlayer()->GetAttribute(PDT_GOLD) >= getForceLevyNeedMoney();
}

int PlayerCityServices::getFreeMarketResets(int shop) const {
  // One daily counter serves whichever shop is asked about; the shop and the VIP level go to the
  // rule beside it.
  return freeRestockingsLeft(shop, vipLevel(), GetPlayer()->GetExData(DayRefreshBlackMarketCount));
}

bool PlayerCityServices::canTea(int createId, bool explain) const {
  const GamePlayer& player = *GetPlayer();
  const DBBuild* pavilion = player.getBuildByType(BT_PAVILION, createId);
  if (!pavilion) return refuse(explain, kTextNotAPavilion);
  if (!isTeaTime(global().now())) return refuse(explain, "homelayer_is_not_time_to_drink");
  if (player.GetExData(DayDrinkTeaCount) >= teasPerDay(vipLevel()))
    return refuse(explain, "homelayer_have_drink");
  // The whole gain must fit, since tea is refused rather than cut short. If the pavilion gives 50,
  // stamina may be at most kMostStamina - 50.
  const int64_t afterTea = int64_t{player.GetAttribute(PDT_PHYSICAL)} + effectOf(*pavilion);
  return afterTea <= kMostStamina || refuse(explain, kTextTooRestedForTea);
}

// An unknown building counts as ready, and only a slot value of 1 means the forge is cooling down.
bool PlayerCityServices::isEnhanceTimeCD(int createId, bool explain) const {
  const DBBuild* smithy = GetPlayer()->GetBuildingByCreateId(createId);
  return !smithy || slotOf(*smithy, ExDataStrengthenCount) != 1 ||
         refuse(explain, "homelayer_enhance_not_cd");
}

int PlayerCityServices::canFishCount(int kind) const {
  // An unknown kind gets price 0, which also keeps the division below from dividing by zero. With
  // 250 of the currency and a price of 100, the answer is 2.
  const int price = isFishing(kind) ? GetTable().card.row(kind).costAmount : 0;
  return price > 0 ? GetPlayer()->GetAttribute(fishingCurrency(kind)) / price : 0;
}

int PlayerCityServices::isFishFree(int kind) const {
  const DBBuild* pond = GetPlayer()->getBuildByType(BT_FISHPONDS);
  if (!pond) return kNone;
  // With a pond, an unknown kind answers 0, the same as a free cast, so callers must check the
  // kind themselves.
  return isFishing(kind) ? secondsUntil(nextFreeCast(*pond, kind)) : 0;
}

void PlayerCityServices::useFreeCast(int kind) {
  // The kind is tested first because isFishFree also answers 0 for an unknown one. Its 0 proves
  // that a pond exists, which makes the dereference below valid.
  if (isFishing(kind) && isFishFree(kind) == 0)
    game::useFreeCast(*GetPlayer()->getBuildByType(BT_FISHPONDS), kind, global().now());
}

// Does not check that the player can pay, so the caller must do that first.
void PlayerCityServices::deleteNeedResources(int tableId) {
  const buildingRecord& row = GetTable().building.row(tableId);
  for (size_t i = 0; i < row.costType.size(); ++i) {
    // A negative cost type marks an entry without a cost. Type and amount share the index, so both
    // lists must be equally long.
    if (row.costType[i] >= 0) GetPlayer()->addAttribute(row.costType[i], -int64_t{row.costAmount[i]});
  }
}

int PlayerCityServices::addCityProsperity(int tableId) {
  GamePlayer& player = *GetPlayer();
  const int gain = prosperityGain(GetTable().building.row(tableId));
  // A negative counter is treated as 0, so the gain is never eaten up: -1 and a gain of 20 store
  // 20.
  player.SetExData(CityProsperity, saturate(int64_t{gain} + std::max(player.GetExData(CityProsperity), 0)));
  return gain;
}

bool PlayerCityServices::IsCityResFull(int itemId, int& out) const {
  return giftOverflows(
      itemId, {{PDT_PHYSICAL, kMostStamina}, {PDT_WOOD, GetMaxWoodCount()}, {PDT_STONE, GetMaxStoneCount()}},
      out);
}

bool PlayerCityServices::IsBuilderPhysicalFull(int itemId, int& out) const {
  // Builder strength is limited by what the houses hold together, not by a fixed figure.
  return giftOverflows(itemId, {{PDT_BUILDERPHYSICAL, getWorkerStrengthLimit()}}, out);
}

int PlayerCityServices::getWorkerStrengthLimit() const {
  return totalEffect(GetPlayer()->buildings(), BT_HOMES);
}

int PlayerCityServices::getEarliestHomeTime() const {
  uint64_t earliest = 0;
  for (const DBBuild* house : GetPlayer()->getBuildByTypeAll(BT_HOMES)) {
    // Here 0 stands for no time found yet, and it is also the answer for a city without houses.
    earliest = earliest == 0 ? house->lasttime() : std::min(earliest, house->lasttime());
  }
  return static_cast<int>(earliest);
}

int PlayerCityServices::getWorkerStrengthRecoverTime() const {
  // Goes negative once the step is over. With an earliest time of 1000 and a step of 300, it
  // answers 100 at 1200 and -100 at 1400.
  return saturate(int64_t{getEarliestHomeTime()} + constant(kBuilderStrengthStepSeconds) - global().now());
}

int PlayerCityServices::getWorkerStrengthOneRecoverCount() const {
  // The amount depends on the houses' limit, not on the strength left.
  return builderStrengthPerStep(getWorkerStrengthLimit());
}

int PlayerCityServices::GetBuildHp(int tableId) const {
  // The table row names a hero that stands for the building, and its hit points are taken at the
  // player's level.
  return GetHeroData(GetTable().building.row(tableId).fighterHeroId, GetPlayer()->level(), MAXHP);
}

}  // namespace game
