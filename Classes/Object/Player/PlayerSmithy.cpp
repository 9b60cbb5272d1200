/*
 * Strikes and quenches at the smithy. A Forge is made anew over the building with the current time
 * for each question or blow, so the building itself holds the heat. A blow passes all checks, then
 * silver and heat are booked and the request goes out; the new level is known only from the reply,
 * which bookBlow stores in the bag and hands to the page.
 */
#include "Classes/Object/Player/PlayerSmithy.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "Classes/Rules/Forge.h"
#include "analytics/Analytics.h"

namespace game {
namespace {

// Null when the building has gone.
DBBuild* smithyWith(int createId) { return GetPlayer()->GetBuildingByCreateId(createId); }

Forge forgeOf(DBBuild& smithy) { return {smithy, global().now()}; }

// Two lookups: the piece names its item row, and that row's linkId names the equipment row with
// the price data and the level limit.
const equipmentsRecord& equipmentOf(const DBItem& piece) {
  return GetTable().equipment.row(GetTable().item.row(static_cast<int>(piece.tableid())).linkId);
}

int enhanceLevel(const DBItem& piece) { return itemExNumber(piece, EEDT_ENHANCELEVEL); }

// The result is false in every case, so that a failed check can toast and leave in one statement.
bool refuse(const char* textKey) {
  toast(localText(textKey));
  return false;
}

void bookBlow(int64_t equipmentId, const BuildingOperateResult& reply,
              const engine::Weak<EnhanceListener>& smithy) {
  if (reply.error() != ERR_OK) return toastError(reply.error());
  if (reply.datas().empty()) {
    // Only the bag can tell what became of the piece.
    GetPlayer()->stateReader.doubt(kFetchEquipmentBag);
    return toastError(ERR_UNKNOWN);
  }
  GetPlayer()->SetBagItemExData(EQUIP, equipmentId, EEDT_ENHANCELEVEL, reply.datas(0));
  // The level is stored above whether or not the page is still open; only the page's own display
  // depends on the weak pointer.
  if (smithy) smithy->enhanceSuccess(reply.datas(0));
  analytics::AnalyticsSdk::onEvent("city-enhance");
}

}  // namespace

bool PlayerSmithy::checkSmithyStrengthenCount(int createId) {
  DBBuild* smithy = smithyWith(createId);
  // A building that is gone counts as not locked. EquipEnhance has therefore turned a missing one
  // away before it asks.
  return !smithy || !forgeOf(*smithy).isLocked();
}

int PlayerSmithy::getForgeSecondsLeft(int createId) const {
  DBBuild* smithy = smithyWith(createId);
  return smithy ? forgeOf(*smithy).secondsLeft() : 0;
}

int PlayerSmithy::getResetEnhanceTimeMoney(int createId) {
  DBBuild* smithy = smithyWith(createId);
  return smithy ? forgeOf(*smithy).quenchingPrice() : 0;
}

int PlayerSmithy::getEnhanceCost(const DBItem& piece) const {
  return blowPrice(equipmentOf(piece), enhanceLevel(piece));
}

bool PlayerSmithy::EquipEnhance(int key, int64_t equipmentId, engine::Weak<EnhanceListener> smithy) {
  GamePlayer& player = *GetPlayer();
  const int createId = player.getBuildCreateIdByKey(key);
  const DBItem* piece = player.GetBagItem(EQUIP, equipmentId);
  if (createId < 0) return refuse("homelayer_build_not_exit");
  // A negative level refuses the piece just like one that is not in the bag.
  if (!piece || enhanceLevel(*piece) < 0) return refuse("homelayer_select_enhance_equip_not_exit");
  if (!checkSmithyStrengthenCount(createId)) return refuse("homelayer_enhance_not_cd");
  const int price = getEnhanceCost(*piece);
  // This only tests the purse. The silver goes further down, after the level limits, so a refusal
  // there costs nothing.
  if (!affordsOrToast(PDT_MONEY, price)) return false;
  if (enhanceLevel(*piece) >= equipmentOf(*piece).maxEnhance)
    return refuse("homelayer_enhance_item_level_limit");
  // At player level 30 a piece at 29 may still be struck, but one at 30 may not.
  if (enhanceLevel(*piece) >= player.level())
    return refuse("homelayer_enhance_item_level_cannot_pass_player");

  spend(PDT_MONEY, price);
  forgeOf(*smithyWith(createId)).strike(VIPHelper::GetExDataAddition(EquipEnhanceCount));
  // The callback keeps the id and not the pointer to the piece, as the bag may have changed by the
  // time the reply comes.
  server().EquipEnhance(key, equipmentId, [equipmentId, smithy](const BuildingOperateResult& reply) {
    bookBlow(equipmentId, reply, smithy);
  });
  return true;
}

bool PlayerSmithy::RecoverStrengthenCount(int key) {
  DBBuild* smithy = GetPlayer()->GetBuildingByKey(key);
  if (!smithy) return refuse("homelayer_build_not_exit");
  Forge forge = forgeOf(*smithy);
  const int price = forge.quenchingPrice();
  if (!forge.isLocked()) return refuse("homelayer_donot_need_reset_enhance_time");
  // Gold is taken only once the lock is certain, and quench() follows only if the payment went
  // through.
  if (!payOrToast(PDT_GOLD, price)) return false;
  forge.quench();
  server().RecoverStrengthenCount(key, [](const BuildingOperateResult& reply) {
    if (reply.error() != ERR_OK) return toastError(reply.error());
    analytics::AnalyticsSdk::onEvent("city-recover-enhance");
  });
  return true;
}

}  // namespace game
