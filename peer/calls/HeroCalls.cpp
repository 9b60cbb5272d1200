/*
 * Moves heroes between the HERO bag and the line-up in HEROUSED, and changes their cell, level and
 * equipment. A hero in the line-up has two separate places: the bagindex of his slot and the cell
 * key in HEDT_POSITION. Conditions are tested before a hero is moved or altered. The methods work
 * on pointers into the bags, so the order of steps matters wherever an item is erased.
 */
#include "peer/calls/HeroCalls.h"

#include <set>

#include "Classes/Object/Fight/HeroFormulas.h"
#include "Classes/Rules/Items.h"
#include "peer/rules/City.h"
#include "peer/rules/Items.h"

namespace peer {
namespace {

// The guide has the second hero dropped on the cell before him.
constexpr int kFirstHeroPosition = cellKey(1, 1);

// Turns experience into levels and keeps the rest. If the levels need 100 and then 150, a hero of
// level 1 with 30 who gains 250 goes from 280 to 180 to 30 and ends at level 3 with 30. At the
// highest level the rest is dropped, and a need of 0 or less ends the climb.
void addExperience(DBItem& hero, int gained, int highest) {
  int level = extra(hero, HEDT_LEVEL);
  int64_t experience = extra(hero, HEDT_EXPERIENCE) + gained;
  for (; level < highest; ++level) {
    const int needed = game::GetLevelUpNeedExpById(hero.tableid(), level);
    if (needed <= 0 || experience < needed) break;
    experience -= needed;
  }
  setExtra(hero, HEDT_LEVEL, level);
  setExtra(hero, HEDT_EXPERIENCE, level < highest ? experience : 0);
}

}  // namespace

ErrorCodes HeroCalls::chooseFirst(int itemId) {
  if (player().flag(FirstAddHero)) return ERR_CONDITION_INCONFORMITY;
  bool offered = false;
  for (int k = 0; k < game::kStartingHeroes; ++k) offered |= constant(kFirstStartingHero + k) == itemId;
  if (!offered) return ERR_HERO_NOT_EXIST;
  // If the first cell is taken the next one serves; with both taken the choice is refused.
  const int position = heroAt(kFirstHeroPosition) ? kFirstHeroPosition + 1 : kFirstHeroPosition;
  if (heroAt(position)) return ERR_HERO_POSITION;
  const DBItem* hero = player().addHero(itemId, 1, position);
  if (!hero) return ERR_HERO_BAG_FULL;
  pushItem(HEROUSED, *hero);
  // Set only once the hero is in the bag, so a refused choice can be made again.
  booked().setFlag(FirstAddHero);
  return ERR_OK;
}

ErrorCodes HeroCalls::SetDefualtHero(const long long& heroId) {
  const DBItem* hero = player().heroById(heroId);
  if (!hero) return ERR_HERO_NOT_EXIST;
  player().setDefaultHero(*hero);
  return ERR_OK;
}

// Searches only HEROUSED, because a withdrawn hero keeps his old HEDT_POSITION in the HERO bag
// until field overwrites it.
DBItem* HeroCalls::heroAt(int position) {
  return findBy(*player().bag(HEROUSED).mutable_items(), position,
                [](const DBItem& hero) { return extra(hero, HEDT_POSITION); });
}

// Takes the hero by value since the erase removes the original; a caller's pointer to it must not
// be used afterwards.
void HeroCalls::transfer(PlayerBagType from, DBItem hero) {
  const PlayerBagType to = from == HERO ? HEROUSED : HERO;
  eraseBy(*player().bag(from).mutable_items(), hero.id(), &DBItem::id);
  hero.set_bagindex(player().firstFreeSlot(to));
  *player().bag(to).add_items() = std::move(hero);
}

ErrorCodes HeroCalls::field(int slot, int row, int col) {
  DBItem* newcomer = player().itemAt(HERO, slot);
  if (!newcomer) return ERR_HERO_NOT_EXIST;
  if (!isFormationCell(row, col)) return ERR_HERO_POSITION;
  const int place = cellKey(row, col), leadership = leadershipLimit(player());
  switch (game::fieldObstacle(player().bag(HEROUSED), *newcomer, place, leadership)) {
    case game::FieldObstacle::SameHero:
      return ERR_HERO_SAMEHERO;
    case game::FieldObstacle::NoPlace:
      return ERR_HERO_BAG_FULL;
    case game::FieldObstacle::Leadership:
      return ERR_HERO_MOVE_FAILED;
    case game::FieldObstacle::None:
      break;
  }

  DBItem* replaced = heroAt(place);
  setExtra(*newcomer, HEDT_POSITION, place);
  if (replaced) {
    // The slots are exchanged first and travel with the contents in Swap. A newcomer from slot 4
    // who replaces the hero in slot 2 ends in HEROUSED with 2, and the other in HERO with 4.
    newcomer->set_bagindex(replaced->bagindex());
    replaced->set_bagindex(slot);
    newcomer->Swap(replaced);
  } else {
    transfer(HERO, *newcomer);
  }
  return ERR_OK;
}

ErrorCodes HeroCalls::withdraw(int slot) {
  const DBItem* hero = player().itemAt(HEROUSED, slot);
  if (!hero) return ERR_HERO_NOT_EXIST;
  if (player().freeSlots(HERO) < 1) return ERR_HERO_BAG_FULL;
  // The heroes behind him then move up to close the gap: when slot 1 of 0 to 3 is withdrawn, 2
  // becomes 1 and 3 becomes 2. He must be gone first, or two heroes would share a slot.
  transfer(HEROUSED, *hero);
  while (DBItem* next = player().itemAt(HEROUSED, slot + 1)) next->set_bagindex(slot++);
  return ERR_OK;
}

ErrorCodes HeroCalls::reposition(int slot, int row, int col) {
  DBItem* hero = player().itemAt(HEROUSED, slot);
  if (!hero) return ERR_HERO_NOT_EXIST;
  if (!isFormationCell(row, col)) return ERR_HERO_POSITION;
  // Two heroes trade cells, so the old cell must be read before it is overwritten. Moving a hero
  // onto his own cell changes nothing.
  if (DBItem* other = heroAt(cellKey(row, col))) setExtra(*other, HEDT_POSITION, extra(*hero, HEDT_POSITION));
  setExtra(*hero, HEDT_POSITION, cellKey(row, col));
  return ERR_OK;
}

ErrorCodes HeroCalls::QiangHua(Int bag, Int slot, const Int32Array& fedSlots) {
  if (bag != HERO && bag != HEROUSED) return ERR_INVALID_BAG_TYPE;
  DBItem* hero = player().itemAt(static_cast<PlayerBagType>(bag), slot);
  if (!hero) return ERR_HERO_NOT_EXIST;
  const int highest = game::strengtheningCap(*hero, player().attribute(PDT_LEVEL));
  if (extra(*hero, HEDT_LEVEL) >= highest) return ERR_LEVEL_INCONFORMITY;

  std::set<uint64_t> fed;
  int experience = 0;
  for (const int fedSlot : fedSlots.values()) {
    const DBItem* card = player().itemAt(HERO, fedSlot);
    // The set refuses a card that is named twice, and the comparison keeps a hero in the HERO bag
    // from being fed to himself.
    if (!card || card == hero || !fed.insert(card->id()).second) return ERR_HERO_QIANGHUA_RESOURCE;
    if (card->id() == player().record.defaultheroid()) return ERR_HERO_ISDEFAULT;
    if (extra(*card, HEDT_DEFENCE) != PlayerState::kNone) return ERR_ITEM_CAN_NOT_DELETE;
    experience += world().leagues.raised(player(), LS_ENHANCE_ADDITION, game::feedExperience(*card));
  }
  if (fed.empty()) return ERR_HERO_QIANGHUA_RESOURCE;
  // The price follows the total experience, so it is charged after the last card has passed; a
  // failed charge leaves hero and cards as they were.
  if (const ErrorCodes error = booked().charge(PDT_MONEY, game::GetHeroLevelUpNeedMoney(experience)))
    return error;
  // Comes before the cards are taken, because the hero may lie in the same bag and the pointer to
  // him need not outlast a removal. The cards are looked up by id for the same reason.
  addExperience(*hero, experience, highest);
  for (const uint64_t id : fed) player().takeItems(HERO, *player().itemById(HERO, id), 1);
  return ERR_OK;
}

ErrorCodes HeroCalls::equip(int action, uint64_t heroId, uint64_t itemId) {
  DBItem* hero = player().heroById(heroId);
  if (!hero) return ERR_HERO_NOT_EXIST;
  DBItem* piece = player().itemById(EQUIP, itemId);
  // A missing piece is looked up as row -1, and the equipment test has to refuse that row, since
  // piece is dereferenced after it.
  const game::itemRecord& kind = rowOf(GetTable().item, piece ? piece->tableid() : -1);
  if (!game::isEquipment(kind.type)) return ERR_ITEM_DO_NOT_EXIST;
  // The hero's equipment fields follow the order of the item types, so type WEAPON + 1 belongs in
  // HEDT_EQUIP_WEAPON + 1.
  const int position = HEDT_EQUIP_WEAPON + (kind.type - WEAPON);
  DBItem* wearer = player().heroById(extra(*piece, EEDT_HERO));

  if (action == EQUIPGETOFF) {
    if (wearer != hero) return ERR_EQUIP_NOT_ON_HERO;
    player().takeOff(*hero, position);
    return ERR_OK;
  }
  if (action != EQUIPGETON ||
      !game::mayWear(heroOf(*hero), kind.type, rowOf(GetTable().equipment, kind.linkId))) {
    return ERR_CONDITION_INCONFORMITY;
  }
  // The link is stored twice, as the item id on the hero and the hero id on the piece. Earlier
  // links of both are undone first, and then both ends are written together.
  if (wearer) player().takeOff(*wearer, position);
  player().takeOff(*hero, position);
  setExtra(*hero, position, itemId);
  setExtra(*piece, EEDT_HERO, heroId);
  return ERR_OK;
}

}  // namespace peer
