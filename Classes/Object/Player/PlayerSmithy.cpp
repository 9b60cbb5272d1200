#include "Classes/Object/Player/PlayerSmithy.h"

#include "Classes/Core/ServerLink.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "analytics/Analytics.h"

namespace game {
namespace {

// Rows of the constant table.
enum Constant { kSecondsPerBlow = 14, kSpareSeconds = 15 };
constexpr int kSecondsPerGold = 60;

// The heat is so many seconds from the stamp on.
class Forge {
 public:
  explicit Forge(int createId) : createId_(createId) {
    const DBBuild* smithy = GetPlayer()->GetBuildingByCreateId(createId);
    if (!smithy) return;
    locked = slotOf(*smithy, ExDataStrengthenCount) == 1;
    stamp = slotOf(*smithy, ExDataFirstStrengthenTime);
    heat = slotOf(*smithy, ExDataTotalTime);
  }

  int64_t secondsLeft() const { return heat > 0 ? stamp + heat - global().now() : 0; }

  // It cools in whole steps, and a locked one all at once.
  void cool() {
    const int64_t elapsed = global().now() - stamp, step = TableHelper::getConstValue(kSecondsPerBlow);
    if (elapsed >= heat) return quench();
    if (locked || step < 1) return;
    stamp += elapsed - elapsed % step;
    heat -= elapsed - elapsed % step;
  }

  void strike() {
    const int64_t step = TableHelper::getConstValue(kSecondsPerBlow);
    if (heat == 0) stamp = global().now();
    heat += step;
    locked = secondsLeft() >= step * VIPHelper::GetExDataAddition(EquipEnhanceCount) +
                                  TableHelper::getConstValue(kSpareSeconds);
  }

  void quench() {
    locked = false;
    stamp = heat = 0;
  }

  void store() const {
    GetPlayer()->setBuildExdataByCreateIdAndIndex(createId_, ExDataStrengthenCount, locked);
    GetPlayer()->setBuildExdataByCreateIdAndIndex(createId_, ExDataFirstStrengthenTime, stamp);
    GetPlayer()->setBuildExdataByCreateIdAndIndex(createId_, ExDataTotalTime, heat);
  }

  bool locked = false;
  int64_t stamp = 0, heat = 0;

 private:
  int createId_;
};

const equipmentsRecord& equipmentOf(const DBItem& piece) {
  return GetTable().equipment.row(GetTable().item.row(static_cast<int>(piece.tableid())).linkId);
}

int enhanceLevel(const DBItem& piece) { return itemExNumber(piece, EEDT_ENHANCELEVEL); }

bool refuse(const char* textKey) {
  toastLocal(textKey);
  return false;
}

void bookBlow(int64_t equipmentId, const BuildingOperateResult& reply,
              const engine::Weak<EnhanceListener>& smithy) {
  if (reply.error() != ERR_OK) return hook::showError(reply.error());
  if (reply.datas().empty()) {
    // Only the bag can tell what became of the piece.
    GetPlayer()->stateReader.doubt(kFetchEquipmentBag);
    return hook::showError(ERR_UNKNOWN);
  }
  GetPlayer()->SetBagItemExData(EQUIP, equipmentId, EEDT_ENHANCELEVEL, reply.datas(0));
  if (smithy) smithy->enhanceSuccess(reply.datas(0));
  analytics::AnalyticsSdk::onEvent("city-enhance");
}

}  // namespace

bool PlayerSmithy::checkSmithyStrengthenCount(int createId) {
  Forge forge(createId);
  if (forge.heat == 0 && !forge.locked) return true;
  const int64_t heat = forge.heat;
  forge.cool();
  if (forge.heat != heat) forge.store();
  return !forge.locked;
}

int PlayerSmithy::getForgeSecondsLeft(int createId) const { return saturate(Forge(createId).secondsLeft()); }

int PlayerSmithy::getResetEnhanceTimeMoney(int createId) {
  checkSmithyStrengthenCount(createId);
  const int left = getForgeSecondsLeft(createId);
  return left < kSecondsPerGold ? 0 : left / kSecondsPerGold + 1;
}

int PlayerSmithy::getEnhanceCost(const DBItem& piece) const {
  const equipmentsRecord& equipment = equipmentOf(piece);
  return saturate(equipment.enhanceBaseCost + int64_t{equipment.enhanceStepCost} * enhanceLevel(piece));
}

bool PlayerSmithy::EquipEnhance(int key, int64_t equipmentId, engine::Weak<EnhanceListener> smithy) {
  GamePlayer& player = *GetPlayer();
  const int createId = player.getBuildCreateIdByKey(key);
  const DBItem* piece = player.GetBagItem(EQUIP, equipmentId);
  if (createId < 0) return refuse("homelayer_build_not_exit");
  if (!piece || enhanceLevel(*piece) < 0) return refuse("homelayer_select_enhance_equip_not_exit");
  if (!checkSmithyStrengthenCount(createId)) return refuse("homelayer_enhance_not_cd");
  const int price = getEnhanceCost(*piece);
  if (player.GetAttribute(PDT_MONEY) < price) return refuse("silver_not_enough");
  if (enhanceLevel(*piece) >= equipmentOf(*piece).maxEnhance)
    return refuse("homelayer_enhance_item_level_limit");
  if (enhanceLevel(*piece) >= player.level())
    return refuse("homelayer_enhance_item_level_cannot_pass_player");

  spend(PDT_MONEY, price);
  Forge forge(createId);
  forge.strike();
  forge.store();
  server().EquipEnhance(key, equipmentId, [equipmentId, smithy](const BuildingOperateResult& reply) {
    bookBlow(equipmentId, reply, smithy);
  });
  return true;
}

bool PlayerSmithy::RecoverStrengthenCount(int key) {
  const int createId = GetPlayer()->getBuildCreateIdByKey(key);
  if (createId < 0) return refuse("homelayer_build_not_exit");
  const int price = getResetEnhanceTimeMoney(createId);
  Forge forge(createId);
  if (!forge.locked) return refuse("homelayer_donot_need_reset_enhance_time");
  if (GetPlayer()->GetAttribute(PDT_GOLD) < price) return refuse("gold_not_enough");

  spend(PDT_GOLD, price);
  forge.quench();
  forge.store();
  server().RecoverStrengthenCount(key, [](const BuildingOperateResult& reply) {
    if (reply.error() != ERR_OK) return hook::showError(reply.error());
    analytics::AnalyticsSdk::onEvent("city-recover-enhance");
  });
  return true;
}

}  // namespace game
