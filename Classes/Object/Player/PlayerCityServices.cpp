#include "Classes/Object/Player/PlayerCityServices.h"

#include <optional>

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/HeroValues.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "Classes/Util/ClientTime.h"

namespace game {
namespace {

// Rows of the constant table.
enum Constant { kHoursToFreeSilverCast = 16, kHoursToFreeGoldCast, kHoursToFreeNetCast };
constexpr int kSecondsPerStrengthRecovery = 22;

// Dictionary texts.
constexpr int kTextNotTheBase = 1541;
constexpr int kTextNotAPavilion = 1542;
constexpr int kTextTooRestedForTea = 1837;

constexpr int kSecondsPerMinute = 60;
constexpr int kMinutesPerHour = 60;
constexpr int kSecondsPerHour = kSecondsPerMinute * kMinutesPerHour;
constexpr int kFirstTeaHour = 12;
constexpr int kLastTeaHour = 21;
constexpr int kRecoveriesToFullStrength = 100;

// The first slot holds what waits in a mine, what lies in a warehouse, and whether the forge is locked.
constexpr int kAmountSlot = 0;
constexpr int kForgeLockSlot = 0;
constexpr int kForgeLocked = 1;

// Both answer false, as the check that calls them does.
bool refuse(bool explain, int textId) {
  if (explain) toastText(textId);
  return false;
}
bool refuse(bool explain, const char* textKey) {
  if (explain) hook::showToast(TableHelper::GetLocalString(textKey));
  return false;
}

// What a building is for: production per minute, builder strength or the action points of a tea.
int yieldOf(const DBBuild& building) { return functionRow(building.id()).param2; }

int totalYield(BuildType type) {
  int64_t total = 0;
  for (const DBBuild* building : GetPlayer()->getBuildByTypeAll(type)) total += yieldOf(*building);
  return saturate(total);
}

int outputPerHour(BuildType type) { return saturate(int64_t{kMinutesPerHour} * totalYield(type)); }

int storageLimit(BuildType warehouseType, PlayerDataType resource) {
  int64_t limit = 0;
  for (const DBBuild& building : playerData().city.citydata().buildings()) {
    if (const int type = buildTypeOf(building); type != BT_BASE && type != warehouseType) continue;
    const buildingfuncRecord& function = functionRow(building.id());
    for (size_t i = 0; i < function.storeType.size(); ++i) {
      if (function.storeType[i] == resource) limit += function.storeAmount[i];
    }
  }
  return saturate(limit);
}

// Equal shares; what a small warehouse cannot hold goes to the larger ones, and the largest takes the rest.
void shareAmong(std::vector<DBBuild*> warehouses, int resource, int amount) {
  const auto storage = [resource](const DBBuild* warehouse) {
    return TableHelper::getBuildCanStoreResources(warehouse->id(), resource);
  };
  std::ranges::stable_sort(warehouses, {}, storage);
  int waiting = static_cast<int>(warehouses.size());
  int share = waiting ? amount / waiting : 0;
  for (DBBuild* warehouse : warehouses) {
    const int part = --waiting == 0 ? amount : std::min(share, storage(warehouse));
    amount -= part;
    if (waiting && part < share) share = amount / waiting;
    if (warehouse->exdata().empty()) warehouse->add_exdata(0);
    warehouse->set_exdata(kAmountSlot, part);
  }
}

struct FishingKind {
  PlayerDataType currency;
  // The pond's slot that holds the moment of the last free cast.
  FishPondsDefine slot;
  Constant hoursToFreeCast;
};

std::optional<FishingKind> fishingKind(int kind) {
  if (kind == FishSilver) return {{PDT_MONEY, ExDataSilverTime, kHoursToFreeSilverCast}};
  if (kind == FishGold) return {{PDT_GOLD, ExDataGoldTime, kHoursToFreeGoldCast}};
  if (kind == FishNet) return {{PDT_GOLD, ExDataNetTime, kHoursToFreeNetCast}};
  return {};
}

// Whether the certain contents of a gift take one of the attributes beyond its limit, and the first that they
// do.
bool giftOverflows(int itemId, const std::map<int, int>& limits, int& out) {
  const dropSonRecord* contents = GetTable().giftContents.find(GetTable().item.row(itemId).linkId);
  if (!contents || contents->allGiven < kWhole) return false;
  const int type = firstOverflow(contents->entryItem, contents->entryCount, limits);
  if (type == kNone) return false;
  out = type;
  return true;
}

}  // namespace

int PlayerCityServices::getStoneOutPutPerHour() const { return outputPerHour(BT_MINES); }

int PlayerCityServices::getWoodOutPutPerHour() const { return outputPerHour(BT_LUMBERYARD); }

int PlayerCityServices::GetMaxWoodCount() const { return storageLimit(BT_WOODS, PDT_WOOD); }

int PlayerCityServices::GetMaxStoneCount() const { return storageLimit(BT_STONES, PDT_STONE); }

void PlayerCityServices::allocBuildResources(int warehouseType, int resource, int total) {
  GamePlayer& player = *GetPlayer();
  const DBBuild* base = player.getBuildByType(BT_BASE);
  if (!base || (warehouseType != BT_WOODS && warehouseType != BT_STONES)) return;
  total = std::max(total, 0);
  const int inBase = std::min(total, TableHelper::getBuildCanStoreResources(base->id(), resource));
  player.SetBuildngExData(base->createid(), warehouseType == BT_WOODS ? CapacityWoods : CapacityStones,
                          inBase);
  shareAmong(player.getBuildByTypeAll(warehouseType), resource, total - inBase);
}

int PlayerCityServices::getCurrentCanCollectCount(int createId) const {
  const DBBuild* building = GetPlayer()->GetBuildingByCreateId(createId);
  if (createId < 0 || !building || building->id() < 0) return 0;
  const int64_t minutes = (int64_t{global().now()} - lastTimeOf(*building)) / kSecondsPerMinute;
  const int64_t waiting = slotOf(*building, kAmountSlot) + yieldOf(*building) * minutes;
  // A clock that was set back produces nothing, rather than a debt.
  return std::max(std::min(saturate(waiting), capacityOf(functionRow(building->id()))), 0);
}

bool PlayerCityServices::canLevy(int createId, bool explain) const {
  const GamePlayer& player = *GetPlayer();
  const DBBuild* base = player.getBuildByType(BT_BASE, createId);
  if (!base) return refuse(explain, kTextNotTheBase);
  if (getLeviesLeft(false) < 1) return refuse(explain, "homelayer_normal_levy_count_full");
  const int pause = VIPHelper::IsCanImposeWithoutCD() ? 0 : ImposeIntervalTime;
  return int64_t{global().now()} - lastTimeOf(*base) >= pause ||
         refuse(explain, "homelayer_levy_time_not_cd");
}

int PlayerCityServices::getLeviesLeft(bool force) const {
  const ExDataDefine counter = force ? DayCityImposeForce : DayCityImpose;
  const int64_t allowed = force ? int64_t{MaxForceImposeCount} + VIPHelper::GetExDataAddition(counter)
                                : int64_t{MaxNormalImposeCount};
  return std::max(saturate(allowed - GetPlayer()->GetExData(counter)), 0);
}

int PlayerCityServices::getForceLevyNeedMoney() const {
  const consumptionRecord& price = GetTable().consumption.row(BuyCityImpose);
  return saturate(price.param1 + int64_t{price.param2} * GetPlayer()->GetExData(DayCityImposeForce));
}

bool PlayerCityServices::checkForceLevyCondition(bool explain) const {
  if (getLeviesLeft(true) < 1) return refuse(explain, "homelayer_force_levy_count_full");
  return GetPlayer()->GetAttribute(PDT_GOLD) >= getForceLevyNeedMoney() || refuse(explain, "gold_not_enough");
}

int PlayerCityServices::getFreeMarketResets(int shop) const {
  if (shop != SilverMarket) return 0;
  const int allowed = VIPHelper::GetExDataAddition(DayRefreshBlackMarketCount);
  return std::max(allowed - GetPlayer()->GetExData(DayRefreshBlackMarketCount), 0);
}

bool PlayerCityServices::canTea(int createId, bool explain) const {
  const GamePlayer& player = *GetPlayer();
  const DBBuild* pavilion = player.getBuildByType(BT_PAVILION, createId);
  if (!pavilion) return refuse(explain, kTextNotAPavilion);
  int hour = 0;
  getDetailTime(global().now(), nullptr, nullptr, nullptr, &hour, nullptr, nullptr);
  if (hour < kFirstTeaHour || hour > kLastTeaHour) return refuse(explain, "homelayer_is_not_time_to_drink");
  if (player.GetExData(DayDrinkTeaCount) > VIPHelper::GetExDataAddition(DayDrinkTeaCount)) {
    return refuse(explain, "homelayer_have_drink");
  }
  const int64_t afterTea = int64_t{player.GetAttribute(PDT_PHYSICAL)} + yieldOf(*pavilion);
  return afterTea <= GamePlayer::kMostActionPoints || refuse(explain, kTextTooRestedForTea);
}

bool PlayerCityServices::isEnhanceTimeCD(int createId, bool explain) const {
  return GetPlayer()->getBuildExdataByCreateIdAndIndex(createId, kForgeLockSlot) != kForgeLocked ||
         refuse(explain, "homelayer_enhance_not_cd");
}

int PlayerCityServices::canFishCount(int kind) const {
  const std::optional<FishingKind> fishing = fishingKind(kind);
  const int price = fishing ? GetTable().card.row(kind).costAmount : 0;
  return price > 0 ? GetPlayer()->GetAttribute(fishing->currency) / price : 0;
}

int PlayerCityServices::isFishFree(int kind) const {
  const DBBuild* pond = GetPlayer()->getBuildByType(BT_FISHPONDS);
  if (!pond) return kNone;
  const std::optional<FishingKind> fishing = fishingKind(kind);
  const int lastCast = fishing ? slotOf(*pond, fishing->slot) : 0;
  if (lastCast <= 0) return 0;
  return secondsUntil(lastCast +
                      int64_t{kSecondsPerHour} * TableHelper::getConstValue(fishing->hoursToFreeCast));
}

void PlayerCityServices::useFreeCast(int kind) {
  const std::optional<FishingKind> fishing = fishingKind(kind);
  if (!fishing || isFishFree(kind) != 0) return;
  GamePlayer& player = *GetPlayer();
  player.SetBuildngExData(player.getFirstBuildCreateIdByType(BT_FISHPONDS), fishing->slot, global().now());
}

void PlayerCityServices::deleteNeedResources(int tableId) {
  const buildingRecord& row = GetTable().building.row(tableId);
  for (size_t i = 0; i < row.costType.size(); ++i) {
    if (row.costType[i] >= 0) GetPlayer()->addAttribute(row.costType[i], -int64_t{row.costAmount[i]});
  }
}

int PlayerCityServices::addCityProsperity(int tableId) {
  GamePlayer& player = *GetPlayer();
  const int gain = saturate(int64_t{GetTable().building.row(tableId).prosperity} *
                            GetTable().consumption.row(CityProsperityTrans).param1);
  player.SetExData(CityProsperity, saturate(int64_t{gain} + std::max(player.GetExData(CityProsperity), 0)));
  return gain;
}

bool PlayerCityServices::IsCityResFull(int itemId, int& out) const {
  return giftOverflows(itemId,
                       {{PDT_PHYSICAL, GamePlayer::kMostActionPoints},
                        {PDT_WOOD, GetMaxWoodCount()},
                        {PDT_STONE, GetMaxStoneCount()}},
                       out);
}

bool PlayerCityServices::IsBuilderPhysicalFull(int itemId, int& out) const {
  return giftOverflows(itemId, {{PDT_BUILDERPHYSICAL, getWorkerStrengthLimit()}}, out);
}

int PlayerCityServices::getWorkerStrengthLimit() const { return totalYield(BT_HOMES); }

int PlayerCityServices::getEarliestHomeTime() const {
  uint64_t earliest = 0;
  for (const DBBuild* house : GetPlayer()->getBuildByTypeAll(BT_HOMES)) {
    earliest = earliest == 0 ? house->lasttime() : std::min(earliest, house->lasttime());
  }
  return static_cast<int>(earliest);
}

int PlayerCityServices::getWorkerStrengthRecoverTime() const {
  return saturate(int64_t{getEarliestHomeTime()} + TableHelper::getConstValue(kSecondsPerStrengthRecovery) -
                  global().now());
}

int PlayerCityServices::getWorkerStrengthOneRecoverCount() const {
  return getWorkerStrengthLimit() / kRecoveriesToFullStrength;
}

int PlayerCityServices::GetBuildHp(int tableId) const {
  return GetHeroData(GetTable().building.row(tableId).fighterHeroId, GetPlayer()->level(), MAXHP);
}

}  // namespace game
