/*
 * Lets a random player rearrange heroes, equipment and bags, sell items and buy goods, as moves in
 * a table. Each move draws an item or an amount, rules out what the model would not allow, and
 * reports whether it asked for anything. The purchases work out their price here from the game's
 * tables and the player's counters, then go through the player's buy.
 */
#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Rules/Formation.h"
#include "Classes/Rules/Kinds.h"
#include "tests/agreement/RandomPlayer.h"

namespace game {
namespace {

constexpr int kNobody = -1;

// The default hero and heroes guarding a tower must stay, so they are neither sold nor fed to
// others.
bool mayLeave(RandomPlayer& player, const DBItem& item) {
  return static_cast<int64_t>(item.id()) != player.model.GetDefaultHeroUID() &&
         itemExData(item, HEDT_DEFENCE) == kNobody;
}

bool changeLineupOnce(RandomPlayer& player) {
  const int row = player.below(kFormationRows), col = player.below(kFormationColumns);
  // Kinds 0 to 2 send a hero up, 3 takes one down and 4 swaps. Only the first group draws from the
  // reserve bag.
  const int kind = player.below(5);
  const DBItem* hero = player.anItem(kind < 3 ? HERO : HEROUSED);
  if (!hero) return false;
  const int slot = hero->bagindex();
  if (kind < 3) return player.model.Up_Hero(slot, row, col);
  return kind == 3 ? player.model.Down_Hero(slot, true) : player.model.Swap_Hero(slot, row, col);
}

// No overlay holds the player back here, so several requests are under way at once.
bool changeLineup(RandomPlayer& player) {
  bool any = false;
  for (int times = 1 + player.below(4); times > 0; --times) any |= changeLineupOnce(player);
  return any;
}

bool strengthen(RandomPlayer& player) {
  const int bag = player.chance(50) ? HERO : HEROUSED;
  const DBItem* hero = player.anItem(bag);
  std::vector<int> fed;
  for (const DBItem& card : player.model.getBag(HERO)->items()) {
    // Leaves out the hero being strengthened, who may lie in the same bag. The list can end up
    // empty, and the model then decides.
    if (&card != hero && mayLeave(player, card) && player.chance(15)) fed.push_back(card.bagindex());
  }
  return hero && player.model.Qianghua(bag, hero->bagindex(), fed) == PlayerLineup::kStrengthenSent;
}

bool equip(RandomPlayer& player) {
  GamePlayer& model = player.model;
  const int bag = player.chance(50) ? HERO : HEROUSED;
  const DBItem *hero = player.anItem(bag), *piece = player.anItem(EQUIP);
  if (!hero || !piece) return false;
  // The ids are copied first, so the two calls below do not depend on pointers into bags that may
  // change.
  const uint64_t heroId = hero->id(), pieceId = piece->id();
  // Works as a toggle: a piece that this hero wears comes off, and only if that fails is it put
  // on.
  return model.takeOff(heroId, pieceId) || model.putOn(heroId, pieceId);
}

bool chooseDefaultHero(RandomPlayer& player) {
  const DBItem* hero = player.anItem(HEROUSED);
  if (!hero) return false;
  player.model.appointDefaultHero(*hero);
  return true;
}

bool moveItem(RandomPlayer& player) {
  // CARRY is listed twice to be drawn twice as often.
  const int from = *player.oneOf(std::array{CARRY, CARRY, STORE, HERO, EQUIP, PIECE});
  // STORE - from turns each of the two bags into the other, which relies on CARRY being 0.
  const int to = from <= STORE && player.chance(30) ? STORE - from : from;
  const DBItem* item = player.anItem(from);
  // A bag that could not be read has no slots.
  const int slots = player.model.GetBagNowCount(to);
  return item && slots > 0 && player.model.Move_item(from, item->bagindex(), to, player.below(slots));
}

bool sortBag(RandomPlayer& player) {
  player.model.SortBag(*player.oneOf(std::array{CARRY, HERO, EQUIP, PIECE}));
  return true;
}

bool sell(RandomPlayer& player) {
  const int bag = *player.oneOf(std::array{CARRY, STORE, HERO, EQUIP, EQUIP, PIECE});
  const DBItem* item = player.anItem(bag);
  // Keeps bags with fewer than ten items as they are, so that selling does not drain what other
  // moves need.
  if (!item || !mayLeave(player, *item) || player.model.GetBagItemsCount(bag) < 10) return false;
  return player.model.sell(bag, item->id(), player.chance(70) ? item->count() : 1);
}

bool openGift(RandomPlayer& player) {
  const DBItem* item = player.anItem(CARRY);
  if (!item || player.model.canUseGift(CARRY, item->bagindex()).reason != GiftCheck::kUsable) return false;
  player.model.useGift(CARRY, item->bagindex());
  return true;
}

bool buySlots(RandomPlayer& player) {
  const int bag = *player.oneOf(std::array{CARRY, HERO, EQUIP, PIECE});
  const int open = player.model.GetBagNowCount(bag), last = open + player.below(2);
  int price = 0;
  // Opens one or two slots, each priced by its index less one: with 20 open and last at 21, the
  // sum runs over 19 and 20, each less the offset.
  for (int slot = open - 1; slot < last; ++slot) price += slot - GetTable().bag.row(bag).slotPriceOffset;
  return last < std::min(player.model.GetBagMaxCount(bag), 40) &&
         player.buy({kBuyBagSlots, PDT_GOLD, price, bag, last});
}

bool buyStamina(RandomPlayer& player) {
  bool bought = false;
  // BuyPhysic offers its purchase through this dialog hook, which accepts at once. If no dialog is
  // shown, bought stays false.
  hook::showBuyDialog = [&](const My_Buy& purchase, auto&&...) { bought = player.buy(purchase); };
  player.model.BuyPhysic();
  return bought;
}

bool buySilver(RandomPlayer& player) {
  const consumptionRecord& row = GetTable().consumption.row(BuyMoney);
  // Every earlier purchase counted in the player's data raises the price by param3.
  const int price = row.param2 + row.param3 * player.model.GetExData(row.countExData);
  return player.buy({BT_ATTRIBUTE, PDT_GOLD, price, PDT_MONEY, row.param1});
}

bool buyMaterial(RandomPlayer& player) {
  const int resource = player.chance(50) ? PDT_WOOD : PDT_STONE;
  const consumptionRecord& row = GetTable().consumption.row(resource == PDT_WOOD ? BuyStone : BuyWood);
  const int amount = std::min(1 + player.below(3000), player.roomFor(resource)),
            perGold = row.param1 / row.param2;
  // Rounds up to whole gold: at 100 per gold, 250 units cost 3. The amount is 0 when there is no
  // room left.
  return amount > 0 &&
         player.buy({BT_ATTRIBUTE, PDT_GOLD, (amount + perGold - 1) / perGold, resource, amount});
}

bool buyBuilderStrength(RandomPlayer& player) {
  const consumptionRecord& row = GetTable().consumption.row(BuyBuilderPhysical);
  const int amount = std::min(
      {1 + player.below(250), player.roomFor(PDT_BUILDERPHYSICAL), player.model.getCanBuyPhysicalCount()});
  int price = 0;
  for (int unit = 0; unit < amount; ++unit) {
    // The unit price climbs in steps of param2 units, counting those bought earlier today. With
    // param2 at 50 and 40 already bought, the first ten units cost param1 and the eleventh param1
    // + param3.
    price +=
        row.param1 + (player.model.GetExData(DayBuyBuilderPhysicalValue) + unit) / row.param2 * row.param3;
  }
  return amount > 0 && player.buy({BT_ATTRIBUTE, PDT_GOLD, price, PDT_BUILDERPHYSICAL, amount});
}

// The player has just used up the entries of a stage.
bool buyStageEntry(RandomPlayer& player) {
  const fubenRecord& stage = *player.oneOf(GetTable().stage);
  // One number holds both counts: 20003 means 2 entries bought and 3 used.
  const int bought = player.model.GetExData(stage.entriesExData) / 10000;
  const int boughtInAll = player.model.GetExData(DayBuyResetThreeStarFubenCount);
  if (stage.entriesExData < 0 || std::max(bought, boughtInAll) >= player.model.GetFubenMaxBuyCount())
    return false;
  // Sets the used entries to the daily allowance but keeps the bought count, on which the purchase
  // limit depends.
  player.command("exdata", stage.entriesExData, bought * 10000 + stage.dailyEntries);
  player.settle();
  player.buy({BT_FUBEN, stage.entryCurrency, stage.entryPrice, stage.id, 1});
  // The command has changed the counter, so the move counts even if the purchase fails.
  return true;
}

bool gazeAtStars(RandomPlayer& player) {
  return player.model.DoAstrology(0, player.chance(30) ? 10 : 1) == PlayerAwards::kAstrologySent;
}

constexpr Move kMoves[] = {
    {"change the line-up", changeLineup, kFree, nullptr, kReadsBags | kReadsAttributes},
    {"change the line-up once", changeLineupOnce, kFree, "*"},
    {"strengthen", strengthen, costs(PDT_MONEY), "QiangHua"},
    {"equip", equip},
    {"choose the default hero", chooseDefaultHero},
    {"move an item", moveItem, kFree, "Move_item"},
    {"sort a bag", sortBag, kFree, nullptr, kReadsBags},
    {"sell", sell},
    {"open a gift", openGift, kFree, "UseGiftItem"},
    {"buy slots", buySlots, costs(PDT_GOLD), "BuyObjects"},
    {"buy stamina", buyStamina, costs(PDT_GOLD), "BuyObjects"},
    {"buy silver", buySilver, costs(PDT_GOLD), "BuyObjects"},
    {"buy wood or stone", buyMaterial, costs(PDT_GOLD), "BuyObjects"},
    {"buy builder strength", buyBuilderStrength, costs(PDT_GOLD), "BuyObjects"},
    {"buy a stage entry", buyStageEntry, costs(PDT_MONEY, PDT_GOLD), "BuyObjects"},
    {"gaze at the stars", gazeAtStars, costs(PDT_MONEY, PDT_GOLD), "DoAstrology"},
};

}  // namespace

std::span<const Move> itemMoves() { return kMoves; }

}  // namespace game
