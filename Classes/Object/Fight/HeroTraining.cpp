/*
 * Gives the price and the effect of a hero's evolution, and the chance and cost of raising a
 * skill. Evolution rewrites the card in place, while the skill rules only calculate from levels
 * that the caller collects. Both skill rules pass over the same materials, those whose level
 * counts() rejects.
 */
#include "Classes/Object/Fight/HeroTraining.h"

#include <cmath>

#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Fight/Lineup.h"

namespace game {
namespace {

// So many materials of one level are worth one of the next.
constexpr double kMaterialsPerLevel = 3;
constexpr int kHighestMaterialLevel = 9;
constexpr int kPercent = 100;

// The -1 that getSkillLevel gives for a card without the skill drops out here, so such a material
// adds neither chance nor cost.
bool counts(int materialLevel) { return materialLevel >= 0 && materialLevel <= kHighestMaterialLevel; }

}  // namespace

std::vector<ItemCount> evolutionPrice(const heroRecord& hero) {
  std::vector<ItemCount> price;
  for (size_t pair = 0; pair < hero.evolveMaterial.size(); ++pair) {
    if (hero.evolveMaterial[pair] != kNone && hero.evolveCount[pair] >= 1)
      price.push_back({hero.evolveMaterial[pair], hero.evolveCount[pair]});
  }
  return price;
}

void evolve(DBItem& card) {
  const heroRecord& before = GetTable().hero.row(linkedId(tableIdOf(card)));
  const heroRecord& after = GetTable().hero.row(before.evolvedCard);
  card.set_tableid(before.evolvedCard);
  // A skill is written only where the old form had no slot and the new one has, so learned skills
  // stay. The size check keeps set_values within the values that the card holds.
  for (int slot = 0; slot < MaxHeroSkillCount && HEDT_SKILL + slot < card.exdata().values_size(); ++slot) {
    if (before.defaultSkill[slot] == kNone && after.defaultSkill[slot] != kNone)
      card.mutable_exdata()->set_values(HEDT_SKILL + slot, after.defaultSkill[slot]);
  }
}

int getSkillLevel(const DBItem& card, int family) {
  int highest = kNone;
  for (int slot = 0; slot < MaxHeroSkillCount; ++slot) {
    const skillRecord* skill = GetTable().skill[itemExNumber(card, HEDT_SKILL + slot)];
    if (skill && skill->family == family) highest = std::max(highest, skill->level);
  }
  return highest;
}

float skillSuccessRate(int level, std::span<const int> materialLevels) {
  double worth = 0;
  for (const int materialLevel : materialLevels) {
    if (counts(materialLevel)) worth += std::pow(kMaterialsPerLevel, materialLevel);
  }
  if (worth == 0) return 0;
  // Three materials of the skill's own level make success certain. At level 2, two materials of
  // level 2 are worth 9 + 9 of the 27 needed, about 67 percent.
  const double rate = worth / std::pow(kMaterialsPerLevel, level + 1.0) * kPercent;
  return static_cast<float>(std::min<double>(rate, kCertainSuccess));
}

int skillPrice(int level, std::span<const int> materialLevels, int discount) {
  const consumptionRecord& terms = GetTable().consumption.row(SkillLevelup);
  const int factor = terms.param1, exponent = terms.param2, base = terms.param3, divisor = terms.param4;
  const int factorPerLevelBelow = terms.param5 / kPercent;
  if (divisor == 0) return 0;
  const auto each = static_cast<float>((factor * std::pow(level, exponent) + base) / divisor);

  float sum = 0;
  for (const int materialLevel : materialLevels) {
    if (!counts(materialLevel)) continue;
    // A material below the skill's level costs more for each level that it lacks; one above costs
    // the same as an equal. With `each` at 190 and a factor of 3, a level 1 material for a level 3
    // skill costs 190 * 9 = 1710, and a discount of 5000 halves that.
    const int below = std::max(level - materialLevel, 0);
    sum += static_cast<float>(each * std::pow(factorPerLevelBelow, below));
  }
  return truncated(sum * (1 - static_cast<float>(discount) / kWhole));
}

}  // namespace game
