/*
 * Does the chores that improve the player's heroes: arranging the line-up, equipping, feeding and
 * evolving. Each chore first judges from the player model whether there is something to do, and
 * returns false without a touch if not. Otherwise it opens the heroes panel from the city, works
 * through taps and drags, and ends in close, which returns true. equip puts on one piece a call
 * and evolveHero evolves one hero, so further work needs further calls. The choice of heroes and
 * of cards to spare comes from the roster functions.
 */
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Hero/EvolutionNotice.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/GroupState.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Layers/Hero/HeroStrips.h"
#include "Classes/Layers/Hero/HeroTables.h"
#include "Classes/Object/Fight/HeroFormulas.h"
#include "Classes/Object/Fight/HeroTraining.h"
#include "Classes/Object/Player/HeroValues.h"
#include "Classes/Rules/Formation.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Levels.h"
#include "Classes/Scene/City/MainLayer.h"
#include "host/desktop/tour/Places.h"
#include "host/desktop/tour/playthrough/Chores.h"
#include "host/desktop/tour/playthrough/Hands.h"
#include "host/desktop/tour/playthrough/Roster.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// The enemy comes from the left.
constexpr GridPos kCellsFromTheFront[] = {{1, 0}, {0, 0}, {2, 0}, {1, 1}, {0, 1}, {2, 1},
                                          {2, 2}, {0, 2}, {1, 2}, {2, 3}, {0, 3}, {1, 3}};
constexpr Point kOffTheBoard{700, 560}, kLeftwards{-80, 0};
constexpr int kLevelsAFeeding = 4;
constexpr double kEvolutionSeconds = 6;

// Needs the city on the screen, where the heroes button is. The tab is pressed only if its button
// is in view.
void open(Hands& hands, GroupLayer::Row tab) {
  hands.press(MainLayer::kHeroesButton);
  if (const Node* button = hands.tour.withRow(tab)) hands.press(*button);
}

// Pop-ups are answered first, as they may lie over the close button. The result is always true, so
// that a chore can end with it.
bool close(Hands& hands) {
  hands.sitThrough();
  hands.press(GroupLayer::kClose);
  return true;
}

// The list on the screen follows the order of now_GroupData, so the hero's position there is his
// entry's index. The position is looked up at each call, since earlier steps may have changed the
// list.
Node& listed(Hands& hands, const DBItem& hero) {
  const auto& heroes = groupState().now_GroupData.heroes();
  const auto found = std::ranges::find(heroes, uuidOf(hero));
  return hands.seekEntry(hands.tour.await<Hero_TableLayer>(), static_cast<int>(found - heroes.begin()));
}

Point onBoard(Hands& hands, GridPos cell) { return desktop::onBoard(hands.tour, cell.row, cell.col); }

GridPos cellOf(const DBItem& hero) { return cellOfKey(itemExData(hero, HEDT_POSITION)); }

// Takes the first cell in the table's order that no fielded hero holds. Troop types from kArchers
// on are kept to the columns from the middle on, and one of those must still be free, as the
// result of the search is used unchecked.
GridPos freeCellFor(const DBItem& hero) {
  std::vector<GridPos> cells(std::begin(kCellsFromTheFront), std::end(kCellsFromTheFront));
  for (const DBItem& other : itemsIn(HEROUSED)) std::erase(cells, cellOf(other));
  if (heroRowOf(hero).troopType < kArchers) return cells.front();
  return *std::ranges::find_if(cells, [](GridPos cell) { return cell.col >= kFormationColumns / 2; });
}

// Only a finger that begins sideways takes a hero out of the list.
void dragOntoBoard(Hands& hands, const DBItem& hero) {
  constexpr int kMoves = 8;
  const Point from = listed(hands, hero).worldBox().center();
  hands.tour.press(from);
  // Eight moves of 10 each make up the 80 to the left; after them the finger goes to the cell in
  // one move.
  for (int move = 1; move <= kMoves; ++move)
    hands.tour.move(from + kLeftwards * (static_cast<float>(move) / kMoves));
  hands.tour.move(onBoard(hands, freeCellFor(hero)));
  hands.tour.lift();
  hands.tour.settle();
  hands.tour.require(GetPlayer()->GetBagItem(HEROUSED, hero.id()), "the hero has joined the line-up");
}

// What the piece adds for this hero; a weapon counts by what he strikes with.
int worthTo(const DBItem& hero, const DBItem* piece) {
  // The 1 lets a piece without any bonus still beat an empty slot, which counts 0. With damage 40,
  // defence 10, explosive 6 and health 30, a piece is worth 1 + 40 + 10 + 3 + 5 = 59.
  if (!piece) return 0;
  const heroRecord& row = heroRowOf(hero);
  float multiplier = 1;
  const auto bonus = [&](HeroDataType type) {
    // A better kind soon outgrows the levels that the worn piece is ahead.
    return GetEquipAttr(multiplier, type, tableIdOf(*piece), GetPlayer()->level());
  };
  return 1 + bonus(row.troopType > kArchers ? SPIRITS : DAMAGE) + bonus(DEFENSE) + bonus(EXPLOSIVE) / 2 +
         bonus(MAXHP) / 6;
}

// indexInStrip must count the pieces just as the strip shows them; equip builds its list in that
// order.
void putOn(Hands& hands, const DBItem& hero, int slot, int indexInStrip) {
  open(hands, GroupLayer::kLineupTab);
  hands.press(listed(hands, hero));
  // A tap is lost on a card that is just then built anew, as the state has been read.
  for (int tries = 0; tries < 2 && !hands.tour.find<Equip>(); ++tries)
    hands.press(HeroSelectLayer::kWeaponSlot + slot);
  hands.press(hands.seekEntry(hands.tour.await<Equip>(), indexInStrip));
  hands.press(HeroSelectLayer::kPutOn);
  hands.press(HeroStrip::kClose);
}

// The poorest cards that he can pay for, until they would give the hero a few levels or more than he can
// take.
std::vector<DBItem> mealFor(const DBItem& hero) {
  std::vector<DBItem> meal;
  int experience = 0;
  for (const DBItem& card : spareCards()) {
    // The money is checked with this card included, but the levels without it. A hero of level 10
    // is thus fed until the cards reach level 14, and the card that takes him past it still
    // belongs to the meal.
    const int more = experience + GetProvideExp(&card);
    if (card.id() == hero.id()) continue;
    if (experience >= GetNeedExpToMax(&hero) || GetHeroLevelUpNeedMoney(more) > held(PDT_MONEY) ||
        progressAfterFeeding(hero, experience).level >= levelOf(hero) + kLevelsAFeeding)
      break;
    meal.push_back(card);
    experience = more;
  }
  return meal;
}

bool hasEvolutionGoods(const DBItem& hero) {
  return GetPlayer()->level() >= kEvolutionLevel &&
         std::ranges::all_of(evolutionPrice(heroRowOf(hero)), [](const auto& price) {
           const auto [itemId, count] = price;
           return GetPlayer()->GetItemCount(itemId) >= count;
         });
}

bool isAtTopLevel(const DBItem& hero) { return levelOf(hero) >= heroRowOf(hero).maxLevel; }

}  // namespace

bool arrangeLineup(Hands& hands) {
  const std::vector<DBItem> wanted = bestLineup();
  const auto isFielded = [](const DBItem& hero) {
    return GetPlayer()->GetBagItem(HEROUSED, hero.id()) != nullptr;
  };
  if (std::ranges::all_of(wanted, isFielded)) return false;
  open(hands, GroupLayer::kLineupTab);
  // Heroes leave before others join, which frees their cells and their leadership. The loop runs
  // over a copy, so it is not disturbed when a hero goes out of the bag.
  for (const DBItem& hero : itemsIn(HEROUSED)) {
    if (std::ranges::count(wanted, hero.id(), &DBItem::id) > 0) continue;
    hands.tour.drag(onBoard(hands, cellOf(hero)), kOffTheBoard);
    hands.tour.settle();
  }
  for (const DBItem& hero : wanted)
    if (!isFielded(hero)) dragOntoBoard(hands, hero);
  return close(hands);
}

bool equip(Hands& hands) {
  for (const DBItem& hero : bestLineup()) {
    for (int slot = 0; slot < std::ssize(kEquipmentSlots); ++slot) {
      // In the order of his card's strip: the free pieces first.
      std::vector<DBItem> pieces = itemsIn(EQUIP);
      // Relies on the equipment types following WEAPON in the order of kEquipmentSlots.
      std::erase_if(pieces, [&](const DBItem& piece) {
        return itemRowOf(piece).type != WEAPON + slot ||
               !GetPlayer()->IsCanEquip(heroRowOf(hero).id, WEAPON + slot, tableIdOf(piece));
      });
      // The partition is stable because the position in this list becomes the index in the strip;
      // the order within each part must not change.
      std::ranges::stable_partition(
          pieces, [](const DBItem& piece) { return itemExData(piece, EEDT_HERO) == kNone; });
      // Pieces on fielded heroes count 0, so that no hero is stripped for another. They stay in
      // the list all the same, since leaving them out would shift the index.
      const auto best = std::ranges::max_element(pieces, {}, [&](const DBItem& piece) {
        return GetPlayer()->GetBagItem(HEROUSED, itemExData(piece, EEDT_HERO)) ? 0 : worthTo(hero, &piece);
      });
      // Only a piece that is strictly better is put on. With 59 against 59 nothing happens;
      // otherwise two equal pieces could be swapped at every call.
      if (best == pieces.end() || GetPlayer()->GetBagItem(HEROUSED, itemExData(*best, EEDT_HERO)) ||
          worthTo(hero, &*best) <= worthTo(hero, GetPlayer()->lineup().worn(hero, kEquipmentSlots[slot])))
        continue;
      putOn(hands, hero, slot, static_cast<int>(best - pieces.begin()));
      return close(hands);
    }
  }
  return false;
}

// The lowest of the line-up, or the twin of one who waits for his evolution.
bool strengthen(Hands& hands) {
  std::vector<DBItem> hungry;
  for (const DBItem& hero : itemsIn(HEROUSED)) {
    const std::optional<DBItem> twin =
        isAtTopLevel(hero) && hasEvolutionGoods(hero) ? twinOf(hero) : std::nullopt;
    // Whoever can take no more experience is left out, be it the hero or his twin.
    if (const DBItem& eater = twin ? *twin : hero; GetNeedExpToMax(&eater) > 0) hungry.push_back(eater);
  }
  if (hungry.empty()) return false;
  // False sorts before true, so fielded heroes come before twins whatever their levels: (false,
  // 20) is less than (true, 5). Among equals in that, the lowest level is fed first.
  const DBItem hero = std::ranges::min(hungry, {}, [](const DBItem& each) {
    return std::pair(!GetPlayer()->GetBagItem(HEROUSED, each.id()), levelOf(each));
  });
  // The meal is settled before the panel opens, so a hero whom nothing can be fed to costs no tap.
  const std::vector<DBItem> meal = mealFor(hero);
  if (meal.empty()) return false;

  open(hands, GroupLayer::kStrengthenTab);
  // The page remembers its last hero, and a tap on another would offer that one as food.
  if (const DBItem* last = ownHero(groupState().qianghua_hero)) hands.press(listed(hands, *last));
  hands.press(listed(hands, hero));
  for (const DBItem& card : meal) hands.press(listed(hands, card));
  hands.press(StrengtheningPage::kStrengthen);
  if (hands.tour.find<ConfirmDialog>()) hands.pressWidget("ok_button");
  hands.tour.require(!GetPlayer()->GetBagItem(HERO, meal.front().id()), "the cards are eaten");
  return close(hands);
}

bool evolveHero(Hands& hands) {
  for (const DBItem& hero : itemsIn(HEROUSED)) {
    const std::optional<DBItem> twin = twinOf(hero);
    // Both cards must be at their top level; strengthen brings the twin there once the hero
    // himself has arrived and the goods are at hand.
    if (!twin || !isAtTopLevel(hero) || !isAtTopLevel(*twin) || !hasEvolutionGoods(hero)) continue;
    open(hands, GroupLayer::kEvolutionTab);
    hands.press(listed(hands, hero));
    hands.press(listed(hands, *twin));
    hands.press(EvolutionPage::kEvolve);
    if (hands.tour.find<EvolutionNotice>()) hands.press("进阶并下阵");
    // Lets the evolution play out before close begins to look for pop-ups.
    hands.tour.hurry(kEvolutionSeconds);
    return close(hands);
  }
  return false;
}

}  // namespace desktop
