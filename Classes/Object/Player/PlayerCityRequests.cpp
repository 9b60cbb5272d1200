/*
 * Carries out what the player does in the city, from building and collecting to fishing and
 * trading. Many actions check and pay first, change the stored city and the player's attributes at
 * once, and then send the request, so that the screen need not wait. Felling, buying at the market
 * and restocking change things only when the server has accepted. Requests name a building by its
 * key, while changes to the stored city go by its create id. Where an answer shows other numbers
 * than those counted here, the data is marked as doubtful and read again.
 */
#include "Classes/Object/Player/PlayerCityRequests.h"

#include <set>

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/LeagueTecHelper.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Services.h"
#include "Classes/Rules/Stores.h"
#include "Classes/Rules/Yields.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using Result = BuildingOperateResult;

enum Text {
  kTextShareLimit = 1734,
  kTextAmmunitionFull = 1546,
  kTextBought = 1408,
  kTextRestocked = 1409,
  kTextProsperity = 2078,
  kTextNoFavourLeft = 2113,
  kTextAlreadyIdle = 2114,
  kTextGained = 2144,
};

// For a city whose stores have become more or larger.
void refillStores() {
  // Reads the buildings and the totals as they are now, so costs must be taken and the new table
  // id set before the call.
  for (const PlayerDataType resource : {PDT_WOOD, PDT_STONE})
    spreadOverStores(GetPlayer()->buildings(), resource, GetPlayer()->GetAttribute(resource));
}

void report(std::string_view event) { analytics::AnalyticsSdk::onEvent(event); }

void report(std::string_view event, const char* key, int value) {
  analytics::AnalyticsSdk::onEvent(event, {{key, std::to_string(value)}});
}

// Null, and a toast, for a building that has gone from the city.
DBBuild* buildingOrToast(int key) {
  DBBuild* building = GetPlayer()->GetBuildingByKey(key);
  if (!building) toast(localText("homelayer_build_not_exit"));
  return building;
}

bool payBuilder(const BuilderFee& fee) {
  if (!mayPay()) return false;
  // The gold comes before the favour, so that a payment that fails does not use one up. A fee with
  // neither flag passes once mayPay agrees.
  if (fee.payGold && !payOrToast(PDT_GOLD, fee.gold)) return false;
  if (fee.useDiscount) GetPlayer()->addExData(DayClearBuildCDTimes, -1);
  return true;
}

void gainProsperity(int tableId) {
  if (const int gain = GetPlayer()->addCityProsperity(tableId); gain >= 1)
    toastOnceDone(kTextProsperity, gain);
}

// Answers what the player could take.
int gain(int attribute, int amount, bool clamp = false) {
  // The difference is measured because a limit may cut the amount: with 95 in hand and a cap of
  // 100, adding 10 answers 5.
  const int before = GetPlayer()->GetAttribute(attribute);
  GetPlayer()->addAttribute(attribute, amount, clamp);
  hook::refreshResourceBar();
  return GetPlayer()->GetAttribute(attribute) - before;
}

// A producer counts anew from now, with this much waiting.
void restartWith(int createId, int stock) {
  // Stock and time belong together. With the stock alone, the minutes it was made in would count
  // again.
  GetPlayer()->setBuildExdataByCreateIdAndIndex(createId, kStockSlot, stock);
  GetPlayer()->setBuildLastTimeByCreateId(createId, global().now());
}

// Producers count whole minutes, and by the server's clock one more or less may have passed. The user info
// also sets the model's clock.
void compareStock(const Result& reply, std::initializer_list<int> counted) {
  // An answer without numbers is taken as agreement. Otherwise number and order must match:
  // counted 30 and 5 against an answer of 31 and 4 makes both groups doubtful.
  if (reply.datas().empty() || std::ranges::equal(reply.datas(), counted)) return;
  for (const auto group : {kFetchUserInfo, kFetchCity}) GetPlayer()->stateReader.doubt(group);
}

void fetchBagsOf(const std::vector<int>& itemIds) {
  // Two items from one bag need one request. Attribute items are left out here, as are ids without
  // a row.
  std::set<int> bags;
  for (int itemId : itemIds) {
    const itemRecord* item = GetTable().item[itemId];
    if (item && !isAttributeItem(*item)) bags.insert(item->bag);
  }
  for (int bag : bags) GetPlayer()->RequestBagInfo(bag);
}

void bookFelling(const DBBuild& tree) {
  // Once the tree has gone from the city there is no reward, so it cannot be booked a second time.
  // What follows reads the caller's copy, not the erased record.
  if (!GetPlayer()->deleteBuilding(tree.createid())) return;
  const buildingfuncRecord& terms = functionRow(tree.id());
  // The server takes the price by a push of its own.
  if (const int reward = terms.storeType[kFellingReward]; reward >= 0)
    toastSuccess(kTextGained, gain(reward, terms.storeAmount[kFellingReward], /*clamp=*/true),
                 itemName(reward));
}

// For what the server has decided.
void readBuilding(int key, const std::function<void()>& onRead) {
  const auto store = [onRead](const BuildingInfo& reply) {
    if (reply.error() != ERR_OK) return GetPlayer()->RequestCityInfo();
    GetPlayer()->ResetBuilding(reply);
    onRead();
  };
  server().GetBuildingInfo(key, store, [] {
    GetPlayer()->RequestCityInfo();
    return true;
  });
}

}  // namespace

int PlayerCityRequests::BuildingCreate(int tableId, int row, int col, const BuilderFee& fee) {
  GamePlayer& player = *GetPlayer();
  const buildingRecord& kind = GetTable().building.row(tableId);
  const bool isHouse = kind.buildType == BT_HOMES;
  // A house costs gold and takes no builder; other buildings pay the builder's fee. The price has
  // to be asked here, before AddBuilding changes the number of houses.
  if (!(isHouse ? payOrToast(PDT_GOLD, player.getCreateBuildNeedGoldCount(tableId)) : payBuilder(fee)))
    return kNone;
  if (!isHouse) player.setHouseBuildBusy(tableId);
  // The number is made here and returned to the caller. The request below carries only the table
  // id and the cell.
  const int createId = player.GenBuildingCreateId();
  player.AddBuilding(tableId, row, col, createId);
  // A negative cost type marks an unused entry.
  for (size_t i = 0; i < kind.costType.size(); ++i) {
    // A house's gold has been paid.
    if (kind.costType[i] >= 0 && !(isHouse && kind.costType[i] == PDT_GOLD))
      player.addAttribute(kind.costType[i], -int64_t{kind.costAmount[i]});
  }
  // Comes after the costs and after AddBuilding, as the new building may be a store itself.
  refillStores();
  gainProsperity(tableId);
  hook::refreshResourceBar();
  server().BuildingCreate(tableId, row, col, fee.payGold, fee.useDiscount, [tableId](const Result& reply) {
    if (acceptedOrToast(reply.error())) report("city-building-create", "id", tableId);
  });
  return createId;
}

bool PlayerCityRequests::BuildingUpgrade(int key, const BuilderFee& fee) {
  GamePlayer& player = *GetPlayer();
  const DBBuild* building = buildingOrToast(key);
  // Null when the building is gone or no row follows its level. The test below then stops before
  // payBuilder, so nothing is paid.
  const buildingRecord* next = building ? GetTable().building[buildingRow(*building).nextLevelId] : nullptr;
  if (!next || !payBuilder(fee)) return false;
  const int createId = building->createid();
  // Taken before the table id changes, since the houses' levels make up the rate.
  // resetBuilderBusyTime needs the old one to convert the time that is left.
  const float oldRate = player.getHouseAccRate();
  player.deleteNeedResources(next->id);
  gainProsperity(next->id);
  // What was produced so far counts at the old level's rate.
  int stock = 0;
  // The stock is counted before restartWith runs, so still from the old start. It must also come
  // before SetBuildingId. For other types it stays 0.
  if (next->buildType == BT_MINES || next->buildType == BT_LUMBERYARD)
    restartWith(createId, stock = player.getCurrentCanCollectCount(createId));
  player.SetBuildingId(createId, next->id);
  refillStores();
  if (next->buildType == BT_CAMP)
    player.SetLeadShip(player.GetLeadShip() + leadershipFrom(functionRow(next->id)));
  // A higher house changes the rate for builders already at work, but takes none itself. Any other
  // upgrade occupies one.
  if (next->buildType == BT_HOMES)
    player.resetBuilderBusyTime(oldRate);
  else
    player.setHouseBuildBusy(next->id);
  hook::refreshResourceBar();
  // The answer looks the building up anew by its key, because a pointer might not outlive a fetch
  // of the city in between.
  server().BuildingUpgrade(key, fee.payGold, fee.useDiscount, [key, stock](const Result& reply) {
    if (reply.error() != ERR_OK) return;
    compareStock(reply, {stock});
    if (const DBBuild* raised = GetPlayer()->GetBuildingByKey(key))
      report("city-building-upgrade", "id", raised->id());
  });
  return true;
}

void PlayerCityRequests::BuildingMoveTo(int key, int row, int col) {
  const int createId = GetPlayer()->getBuildCreateIdByKey(key);
  if (createId < 0) return;
  GetPlayer()->MoveBuilding(createId, row, col);
  // `key` still belongs to the old cell, which is how the server finds the building; the new cell
  // goes along beside it.
  server().BuildingMoveTo(key, row, col, [](const Result& reply) {
    if (reply.error() == ERR_OK) report("city-building-move");
  });
}

void PlayerCityRequests::BuildingSell(int key) {
  server().BuildingSell(key, [](const Result&) {});
}

void PlayerCityRequests::BuildingDelete(int key, std::function<void(bool)> onAnswer) {
  const DBBuild* tree = buildingOrToast(key);
  // On a refusal here the callback runs at once, before this method returns, so the caller must be
  // ready for it.
  if (!tree || !mayPay()) return onAnswer(false);
  // The tree is copied, as the record in the city may have gone by the time of the answer and
  // bookFelling still needs its table id.
  server().BuildingDelete(key, [tree = *tree, onAnswer = std::move(onAnswer)](const Result& reply) {
    if (reply.error() == ERR_OK) bookFelling(tree);
    onAnswer(reply.error() == ERR_OK);
  });
}

bool PlayerCityRequests::BuyBuilderRecoverTime(int key, const BuilderFee& fee) {
  DBBuild* house = buildingOrToast(key);
  if (!house) return false;
  // The tests come before payBuilder, so that neither gold nor a favour goes for an idle builder
  // or a favour that is used up.
  if (GetPlayer()->isHouseIdle(house->createid())) {
    toast(kTextAlreadyIdle);
    return false;
  }
  if (fee.useDiscount && GetPlayer()->getFavoursLeft() < 1) {
    toast(kTextNoFavourLeft);
    return false;
  }
  if (!payBuilder(fee)) return false;
  // Setting the house's time to now ends the builder's wait.
  house->set_lasttime(global().now());
  hook::refreshResourceBar();
  server().BuyBuilderRecoverTime(key, fee.useDiscount, acceptedOrToast);
  return true;
}

int PlayerCityRequests::CityImpose(int key, bool force) {
  GamePlayer& player = *GetPlayer();
  DBBuild* hall = buildingOrToast(key);
  // The two kinds of levy have conditions of their own, and both are checked before anything is
  // spent or counted.
  if (!hall || !(force ? player.checkForceLevyCondition(true) : player.canLevy(hall->createid(), true)))
    return 0;
  // A forced levy costs gold and leaves the hall's waiting time alone; a plain one is free and
  // starts the wait anew.
  if (force)
    spend(PDT_GOLD, player.getForceLevyNeedMoney());
  else
    hall->set_lasttime(global().now());
  player.addExData(force ? DayCityImposeForce : DayCityImpose, 1);
  int amount = effectOf(*hall);
  // Changes `amount` in place by the league's technologies, so it has to come before gain.
  LeagueTecHelper::calLevyUp(amount);
  server().CityImpose(key, force, [force](const Result& reply) {
    if (reply.error() == ERR_OK) report("city-impose", "force", force);
  });
  return gain(producedItem(functionRow(hall->id())), amount);
}

int PlayerCityRequests::CityCollect(int key) {
  const DBBuild* producer = buildingOrToast(key);
  if (!producer) return 0;
  const int createId = producer->createid(), resource = resourceOf(*producer);
  int ready = GetPlayer()->getCurrentCanCollectCount(createId);
  LeagueTecHelper::calCollectUp(ready);
  // With 50 ready, a limit of 1000 and 970 in store, 30 are taken and 20 stay in the producer. The
  // difference is made in 64 bits and then brought back to an int.
  const int taken =
      std::min(ready, saturate(int64_t{storageLimitOf(resource)} - GetPlayer()->GetAttribute(resource)));
  // Returns before restartWith, so a vain tap does not disturb the count. The text tells an empty
  // producer from a full store.
  if (taken < 1) {
    toast(ready < 1
              ? localText("homelayer_have_not") + itemName(resource) + localText("homelayer_can_collect")
              : itemName(resource) + localText("homelayer_resource_up_to_limit"));
    return 0;
  }
  restartWith(createId, ready - taken);
  // The server answers with the amount taken and the amount left, in this order.
  server().CityCollect(key, [taken, left = ready - taken](const Result& reply) {
    if (!acceptedOrToast(reply.error())) return;
    compareStock(reply, {taken, left});
    report("city-collect");
  });
  return gain(resource, taken);
}

int PlayerCityRequests::CityTea(int key) {
  const DBBuild* pavilion = buildingOrToast(key);
  if (!pavilion || !GetPlayer()->canTea(pavilion->createid(), true)) return 0;
  // Counted before the request goes out, so that canTea already knows of this cup at the next tap.
  GetPlayer()->addExData(DayDrinkTeaCount, 1);
  server().CityTea(key, [](const Result& reply) {
    if (acceptedOrToast(reply.error())) report("city-tea");
  });
  return gain(PDT_PHYSICAL, effectOf(*pavilion));
}

// The building is a friend's and not in this city, so the record itself is passed in. The tests
// run from the single building to the day's limit to the store, and the first that fails gives the
// toast.
int PlayerCityRequests::FriendCollect(uint64_t friendId, const DBBuild& building) {
  GamePlayer& player = *GetPlayer();
  const int resource = resourceOf(building), allowed = constant(kVisitsPerDay);
  if (player.CheckBuildingHasCollected(friendId, building.createid())) {
    toast(localText("collect_obe_build_only_collect_once"));
  } else if (player.GetCollectFriendCount() >= allowed) {
    toast(kTextShareLimit, allowed);
  } else if (player.GetAttribute(resource) >= storageLimitOf(resource)) {
    toast(itemName(resource) + localText("resource_is_full"));
  } else {
    // Noted before the request goes out, so that a second tap on the same building is refused.
    player.freshFriendCollectListMsg(friendId, building.createid());
    server().FriendCollect(friendId, buildingKeyOf(building), [](const FriendCollectMsg& reply) {
      report("friend-collect", "result", reply.error());
      acceptedOrToast(reply.error());
    });
    return gain(resource, visitorsShare(building), /*clamp=*/true);
  }
  return 0;
}

void PlayerCityRequests::CityGuard(int key, int heroBag, int heroSlot) {
  GamePlayer& player = *GetPlayer();
  const DBBuild* tower = buildingOrToast(key);
  // A negative slot relieves the guard without a new one. A slot that holds no hero changes
  // nothing.
  const DBItem* hero = heroSlot < 0 ? nullptr : player.GetBagItemByBagIndex(heroBag, heroSlot);
  if (!tower || (heroSlot >= 0 && !hero)) return;
  const int createId = tower->createid();
  const int64_t relieved = tower->exdata().empty() ? kNone : tower->exdata(kGuardSlot);
  // Hero and tower point at each other: he holds its create id, and its guard slot holds his id.
  // The relieved hero may be in either bag, so both are cleared. This comes first, so that a hero
  // posted again to the same tower keeps his post.
  for (const int bag : {HERO, HEROUSED}) player.SetBagItemExData(bag, relieved, HEDT_DEFENCE, kNone);
  if (hero) player.SetBagItemExData(heroBag, hero->id(), HEDT_DEFENCE, createId);
  player.setBuildExdataByCreateIdAndIndex(createId, kGuardSlot,
                                          hero ? static_cast<int64_t>(hero->id()) : kNone);
  server().CityGuard(key, heroBag, heroSlot, [](const Result& reply) { acceptedOrToast(reply.error()); });
}

bool PlayerCityRequests::TowerFillRes(int key) {
  DBBuild* tower = buildingOrToast(key);
  if (!tower || !mayPay()) return false;
  const int resource = resourceOf(*tower), missing = missingAmmunition(*tower);
  // A tower that lacks 40 is given 25 when the player has no more, and just those 25 are paid for.
  const int added = std::min(missing, GetPlayer()->GetAttribute(resource));
  // Tested before the player's supply, so that a full tower is reported as full even when he has
  // nothing to fill it with.
  if (missing < 1) {
    toast(kTextAmmunitionFull);
    return false;
  }
  if (added < 1) {
    toastError(ERR_NOT_ENOUGH_RESOURCE);
    return false;
  }
  addAmmunition(*tower, added);
  spend(resource, added);
  server().TowerFillRes(key, acceptedOrToast);
  return true;
}

bool PlayerCityRequests::CityWine(int key, int cardId, engine::Weak<WineListener> wineHouse) {
  const maincardRecord& card = GetTable().card.row(cardId);
  // Only the OneTime card can be free, and only until the flag is set. The flag is set before the
  // request goes out, so a second tap has to pay.
  const bool isFree = cardId == OneTime && !GetPlayer()->hasExFlag(FirstWine);
  if (!isFree && !payOrToast(card.costType, card.costAmount)) return false;
  if (isFree) GetPlayer()->SetExFlag(FirstWine, true);
  server().CityWine(key, cardId, [cardId, wineHouse](const GotGiftMsg& reply) {
    if (!acceptedOrToast(reply.error())) return;
    // The wine house may have closed before the answer, hence the weak pointer and its test.
    if (wineHouse) wineHouse->wineSuccess(reply.items());
    report("city-wine", "card", cardId);
  });
  return true;
}

bool PlayerCityRequests::ActivityWine(int activityId, engine::Weak<WineListener> wineHouse) {
  // The price is found in steps: the activity's row names an award, and the award names the card
  // with cost type and amount.
  const int award = GetTable().signAward.row(activityId).award;
  const maincardRecord& card = GetTable().card.row(GetTable().award.row(award).card);
  if (!payOrToast(card.costType, card.costAmount)) return false;
  server().ActivityWine(activityId, [wineHouse](const GotGiftMsg& reply) {
    if (acceptedOrToast(reply.error()) && wineHouse) wineHouse->wineSuccess(reply.items());
  });
  return true;
}

bool PlayerCityRequests::CityFish(int key, int kind, engine::Weak<FishListener> pond) {
  const maincardRecord& card = GetTable().card.row(kind);
  // 0 means that a free cast is ready, so the price is asked for any other value.
  if (GetPlayer()->isFishFree(kind) == 0)
    GetPlayer()->useFreeCast(kind);
  else if (!payOrToast(card.costType, card.costAmount))
    return false;
  server().CityFish(key, kind, [kind, pond](const Result& reply) {
    if (reply.error() != ERR_OK) return;
    engine::notices().post(notice::kGuideClose);
    const std::vector<int> caught(reply.datas().begin(), reply.datas().end());
    if (pond) pond->fishSuccess(caught, kind);
    // The answer brings only the ids of what was caught, so the bags these belong in are read
    // again. This happens even when the pond has closed.
    fetchBagsOf(caught);
    report("city-fish", "card", kind);
  });
  return true;
}

void PlayerCityRequests::CityMarketBuy(int key, int place, std::function<void()> onDone) {
  const DBBuild* market = buildingOrToast(key);
  // Slots hold 64 bits and table ids are ints, so the value is brought into range first. Without a
  // market or a row for the goods, nothing is sent.
  const itemRecord* item = market ? GetTable().item[saturate(slotOf(*market, goodsSlot(place)))] : nullptr;
  if (!item || !mayPay()) return;
  // Item and create id are fixed now, so that the answer books what was tapped even if the city
  // has been read again meanwhile.
  const auto onReply = [createId = market->createid(), itemId = slotOf(*market, goodsSlot(place)), place,
                        onDone = std::move(onDone)](const Result& reply) {
    if (!acceptedOrToast(reply.error())) return;
    const itemRecord& bought = GetTable().item.row(saturate(itemId));
    // The goods are marked as sold and paid for only here, so a refusal leaves both purse and
    // market as they were.
    GetPlayer()->SetBuildngExData(createId, soldSlot(place), 1);
    spend(marketCurrency(bought.marketCurrency), bought.marketPrice);
    toastSuccess(kTextBought);
    onDone();
  };
  server().CityMarketBuy(key, place, onReply);
}

void PlayerCityRequests::CityMarketReset(int key, int shop, std::function<void()> onDone) {
  const int cardId = cardOfShop(shop);
  // Decided once and kept for the answer, so that a free turn that was there at the tap is not
  // charged later.
  const bool isFree = GetPlayer()->getFreeMarketResets(shop) > 0;
  if (!isFree && !mayPay()) return;
  const auto onReply = [key, cardId, isFree, onDone = std::move(onDone)](const Result& reply) {
    if (!acceptedOrToast(reply.error())) return;
    const maincardRecord& card = GetTable().card.row(cardId);
    if (!isFree) spend(marketCurrency(card.costType), card.costAmount);
    toastSuccess(kTextRestocked);
    // The server picks the new goods, so the market is read back before `onDone` runs.
    readBuilding(key, onDone);
  };
  server().CityMarketReset(key, cardId, shop, onReply);
}

void PlayerCityRequests::OpenHome() {
  // Set at once, so that the city counts as opened without waiting for the server.
  GetPlayer()->SetExFlag(ex_flag::kCityOpened, true);
  server().OpenHome(0);
  // It has no answer that could tell of a refusal.
  GetPlayer()->RequestExFlag();
}

}  // namespace game
