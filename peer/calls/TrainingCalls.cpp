/*
 * Uses up hero cards to improve another hero. evolve merges two fully levelled cards of the same
 * kind for a price in items; HeroSkillLevelup feeds cards that share a skill family for a chance
 * at the next skill level. Both finish their checks before they change anything, and both ask
 * checkSpendable whether a card may be lost.
 */
#include "peer/calls/TrainingCalls.h"

#include <set>

#include "Classes/Object/Fight/HeroTraining.h"
#include "Classes/Rules/Privileges.h"
#include "Classes/Rules/Yields.h"
#include "peer/rules/City.h"
#include "peer/rules/Items.h"

namespace peer {
namespace {

// -1 when the hero lacks that skill.
int slotOfSkill(const DBItem& hero, int skillId) {
  for (int slot = 0; slot < MaxHeroSkillCount; ++slot) {
    if (extra(hero, HEDT_SKILL + slot) == skillId) return slot;
  }
  return PlayerState::kNone;
}

}  // namespace

// Refuses the default hero and a card whose HEDT_DEFENCE holds anything but kNone.
ErrorCodes TrainingCalls::checkSpendable(const DBItem& card) {
  if (card.id() == player().record.defaultheroid()) return ERR_HERO_ISDEFAULT;
  return extra(card, HEDT_DEFENCE) == PlayerState::kNone ? ERR_OK : ERR_ITEM_CAN_NOT_DELETE;
}

ErrorCodes TrainingCalls::evolve(int bag, int slot, int materialSlot) {
  if (bag != HERO && bag != HEROUSED) return ERR_INVALID_BAG_TYPE;
  DBItem* hero = player().itemAt(static_cast<PlayerBagType>(bag), slot);
  DBItem* material = player().itemAt(HERO, materialSlot);
  if (!hero || !material) return ERR_HERO_NOT_EXIST;
  const game::heroRecord& kind = heroOf(*hero);
  // The material always comes from the HERO bag, so it can be the hero itself only if that lies
  // there too. A negative evolvedCard marks a kind that evolves no further.
  if (kind.evolvedCard < 0 || material == hero || material->tableid() != hero->tableid())
    return ERR_CONDITION_INCONFORMITY;
  if (std::min(extra(*hero, HEDT_LEVEL), extra(*material, HEDT_LEVEL)) < kind.maxLevel)
    return ERR_LEVEL_INCONFORMITY;
  if (const ErrorCodes error = checkSpendable(*material)) return error;
  const auto price = game::evolutionPrice(kind);
  // The whole price is checked before anything is spent, because spend stops silently when the
  // stacks run out.
  for (const auto [itemId, count] : price) {
    if (owned(rowOf(GetTable().item, itemId)) < count) return ERR_NOT_ENOUGH_RESOURCE;
  }

  game::evolve(*hero);
  // Copied before the material is taken, so that leaveLineup does not depend on a pointer into a
  // bag that has changed since.
  const DBItem evolved = *hero;
  player().takeItems(HERO, *material, 1);
  for (const auto [itemId, count] : price) spend(rowOf(GetTable().item, itemId), count);
  if (bag == HEROUSED && game::leadershipOf(player().bag(HEROUSED)) > leadershipLimit(player()))
    leaveLineup(evolved);

  // `kind` is still the row from before the evolution. A growthGrade equal to kUnevolvedGrowth
  // gives 0 and counts under AllHeroEvolution0, one grade lower under the next counter.
  const int earlierEvolutions = game::kUnevolvedGrowth - kind.growthGrade;
  pushed().count(
      std::clamp<int>(AllHeroEvolution0 + earlierEvolutions, AllHeroEvolution0, AllHeroEvolution6));
  return ERR_OK;
}

int64_t TrainingCalls::owned(const game::itemRecord& item) {
  // An item with a negative bag is a player attribute, and its id is the PlayerDataType. Of real
  // items only CARRY and PIECE are counted; any other bag yields 0, so such a price cannot be met.
  if (item.bag < 0 && item.id >= 0 && item.id < PDT_COUNT)
    return player().attribute(static_cast<PlayerDataType>(item.id));
  if (item.bag != CARRY && item.bag != PIECE) return 0;
  int64_t count = 0;
  for (const DBItem& stack : player().bag(static_cast<PlayerBagType>(item.bag)).items()) {
    if (static_cast<int>(stack.tableid()) == item.id) count += stack.count();
  }
  return count;
}

void TrainingCalls::spend(const game::itemRecord& item, int count) {
  if (item.bag < 0) return booked().pay(item.id, count);
  const auto bag = static_cast<PlayerBagType>(item.bag);
  // Seven pieces from stacks of 5 and 4 take 5, then 2. This relies on takeItems dropping an
  // emptied stack, as the search would otherwise find it again and the loop would not end.
  while (count > 0) {
    DBItem* stack =
        findBy(*player().bag(bag).mutable_items(), static_cast<uint32_t>(item.id), &DBItem::tableid);
    if (!stack) return;
    const int taken = std::min<int>(count, stack->count());
    player().takeItems(bag, *stack, taken);
    count -= taken;
  }
}

// The material has just left the hero bag, so there is room.
void TrainingCalls::leaveLineup(DBItem hero) {
  // Later heroes move up to close the gap: if slot 2 leaves, 3 becomes 2 and 4 becomes 3. The hero
  // is taken by value because eraseBy removes the stored one.
  int slot = hero.bagindex();
  eraseBy(*player().bag(HEROUSED).mutable_items(), hero.id(), &DBItem::id);
  while (DBItem* next = player().itemAt(HEROUSED, slot + 1)) next->set_bagindex(slot++);
  hero.set_bagindex(player().firstFreeSlot(HERO));
  *player().bag(HERO).add_items() = std::move(hero);
}

ErrorCodes TrainingCalls::HeroSkillLevelup(Int, const long long& heroId, Int skillId,
                                           const Int64Array& materialIds) {
  DBItem* hero = player().heroById(heroId);
  if (!hero) return ERR_HERO_NOT_EXIST;
  const game::skillRecord* skill = GetTable().skill.find(skillId);
  const int slot = slotOfSkill(*hero, skillId);
  if (!skill || slot < 0 || skillId >= heroOf(*hero).topSkill[slot])
    return ERR_SKILL_LVUP_CONFIGERATION_ERROR;
  if (extra(*hero, HEDT_LEVEL) < heroOf(*hero).skillUnlockLevel[slot]) return ERR_LEVEL_INCONFORMITY;
  const DBBuild* drillGround = firstBuildingOf(player(), BT_SCHOOL);
  // Without a drill ground there are 0 places, so an empty and a filled list are both refused, and
  // drillGround is not null further down.
  const int places = drillGround ? std::min(buildingRow(*drillGround).level, game::kMostSkillMaterials) : 0;
  if (materialIds.items().empty() || materialIds.items_size() > places) return ERR_CONDITION_INCONFORMITY;

  std::set<uint64_t> materials;
  std::vector<int> levels;
  for (const uint64_t id : materialIds.items()) {
    if (id == hero->id()) return ERR_SKILL_LVUP_HERO_CANNOT_EAT_SELF;
    const DBItem* card = player().itemById(HERO, id);
    if (!card) return ERR_SKILL_LVUP_RESOURCE_NOT_EXIST;
    // A card named twice would otherwise raise the chance twice and be used up once.
    if (!materials.insert(id).second) return ERR_SKILL_LVUP_RESOURCE_HAVE_REPEATED;
    if (const ErrorCodes error = checkSpendable(*card)) return error;
    levels.push_back(game::getSkillLevel(*card, skill->family));
    if (levels.back() < 0) return ERR_SKILL_LVUP_RESOURCE_NOT_HAVE_SAME_ID_SKILL;
  }
  const int price = game::skillPrice(skill->level, levels, game::skillDiscount(functionRow(*drillGround)));
  if (const ErrorCodes error = booked().charge(PDT_MONEY, price)) return error;

  const int vipBonus = game::skillRateBonus(player().attribute(PDT_VIPLEVEL));
  // The bonus scales the rate rather than adding to it: a bonus of a tenth of kWhole multiplies
  // the chance by 1.1.
  const double chance = game::skillSuccessRate(skill->level, levels) * (1 + double(vipBonus) / kWhole);
  const bool succeeds =
      std::uniform_real_distribution<double>(0, game::kCertainSuccess)(world().dice) < chance;
  // Written before the materials are removed, since removal changes the bag the hero may lie in.
  // The materials and the money are gone even when the attempt fails.
  if (succeeds) setExtra(*hero, HEDT_SKILL + slot, skillId + 1);
  for (const uint64_t id : materials) player().removeItem(HERO, id);
  if (!succeeds) return ERR_SKILL_LVUP_BAD_LUCK;
  pushed().count(AllHeroSkillLevelup);
  return ERR_OK;
}

}  // namespace peer
