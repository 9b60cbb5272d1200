#include "Classes/Object/Player/PlayerCityRequests.h"

#include <set>

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using Result = BuildingOperateResult;

void report(std::string_view event) { analytics::AnalyticsSdk::onEvent(event); }

void report(std::string_view event, const char* key, int value) {
  analytics::AnalyticsSdk::onEvent(event, {{key, std::to_string(value)}});
}

// Answers whether the server has done it.
bool isAcceptedOrToast(ErrorCodes error) {
  if (error != ERR_OK) hook::showError(error);
  return error == ERR_OK;
}

void fetchBagsOf(const std::vector<int>& itemIds) {
  std::set<int> bags;
  for (int itemId : itemIds) {
    const itemRecord* item = GetTable().item[itemId];
    if (item && !isAttributeItem(*item)) bags.insert(item->bag);
  }
  for (int bag : bags) GetPlayer()->RequestBagInfo(bag);
}

}  // namespace

void PlayerCityRequests::BuildingCreate(int tableId, int row, int col, int useGold, int useDiscount) {
  server().BuildingCreate(tableId, row, col, useGold, useDiscount, [tableId](const Result& reply) {
    if (isAcceptedOrToast(reply.error())) report("city-building-create", "id", tableId);
  });
}

void PlayerCityRequests::BuildingUpgrade(int key, int useGold, int useDiscount) {
  server().BuildingUpgrade(key, useGold, useDiscount, [key](const Result& reply) {
    const DBBuild* building = reply.error() == ERR_OK ? GetPlayer()->GetBuildingByKey(key) : nullptr;
    if (building) report("city-building-upgrade", "id", building->id());
  });
}

void PlayerCityRequests::BuildingMoveTo(int key, int row, int col) {
  server().BuildingMoveTo(key, row, col, [](const Result& reply) {
    if (reply.error() == ERR_OK) report("city-building-move");
  });
}

void PlayerCityRequests::BuildingSell(int key) {
  server().BuildingSell(key, [](const Result&) {});
}

void PlayerCityRequests::CityImpose(int key, int force) {
  server().CityImpose(key, force, [force](const Result& reply) {
    if (reply.error() == ERR_OK) report("city-impose", "force", force);
  });
}

void PlayerCityRequests::CityTea(int key) {
  server().CityTea(key, [](const Result& reply) {
    if (isAcceptedOrToast(reply.error())) report("city-tea");
  });
}

void PlayerCityRequests::CityCollect(int key) {
  server().CityCollect(key, [](const Result& reply) {
    if (isAcceptedOrToast(reply.error())) report("city-collect");
  });
}

void PlayerCityRequests::CityGuard(int key, int heroBag, int heroSlot) {
  server().CityGuard(key, heroBag, heroSlot, [](const Result& reply) { isAcceptedOrToast(reply.error()); });
}

void PlayerCityRequests::RecoverStrengthenCount(int key) {
  server().RecoverStrengthenCount(key, [](const Result& reply) {
    if (isAcceptedOrToast(reply.error())) report("city-recover-enhance");
  });
}

void PlayerCityRequests::CityWine(int key, int cardId, engine::Weak<WineListener> wineHouse) {
  server().CityWine(key, cardId, [cardId, wineHouse](const GotGiftMsg& reply) {
    if (!isAcceptedOrToast(reply.error())) return;
    if (wineHouse) wineHouse->wineSuccess(reply.items());
    report("city-wine", "card", cardId);
  });
}

void PlayerCityRequests::EquipEnhance(int key, int64_t equipmentId, engine::Weak<EnhanceListener> smithy) {
  server().EquipEnhance(key, equipmentId, [equipmentId, smithy](const Result& reply) {
    if (!isAcceptedOrToast(reply.error())) return;
    if (reply.datas().empty()) {
      // Only the bag can tell what became of the piece.
      GetPlayer()->stateReader.doubt(kFetchEquipmentBag);
      return hook::showError(ERR_UNKNOWN);
    }
    const int newLevel = reply.datas(0);
    GetPlayer()->SetBagItemExData(EQUIP, equipmentId, EEDT_ENHANCELEVEL, newLevel);
    if (smithy) smithy->enhanceSuccess(newLevel);
    report("city-enhance");
  });
}

void PlayerCityRequests::CityFish(int key, int kind, engine::Weak<FishListener> pond) {
  server().CityFish(key, kind, [kind, pond](const Result& reply) {
    if (reply.error() != ERR_OK) return;
    engine::notices().post(notice::kGuideClose);
    const std::vector<int> caught(reply.datas().begin(), reply.datas().end());
    GetPlayer()->useFreeCast(kind);
    if (pond) pond->fishSuccess(caught, kind);
    fetchBagsOf(caught);
    report("city-fish", "card", kind);
  });
}

}  // namespace game
