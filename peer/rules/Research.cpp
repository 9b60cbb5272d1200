#include "peer/rules/Research.h"

namespace peer {
namespace {

// The values that the technologies of a branch raise, in their order. The table has them only in words.
constexpr std::array<int, 2> kRaisedValues[] = {
    {DAMAGE, SPIRITS}, {MAXHP, PlayerState::kNone}, {EXPLOSIVE, PlayerState::kNone}};
// The mode of a bonus that raises a value by ten-thousandths.
constexpr int kByShare = 1;

}  // namespace

std::vector<game::refattrRecord> researchBonuses(const PlayerState& player, PlungerTecType branch) {
  std::vector<game::refattrRecord> bonuses;
  const auto isTent = [](const DBBuild& building) { return buildingRow(building).buildType == BT_TENT; };
  const DBBuild* tent = findBy(player.record.city().buildings(), true, isTent);
  if (!tent) return bonuses;
  int slot = branch == PT_ATTACK ? BDPT_ATTACK_UPGRADING_START : BDPT_DEFEND_UPGRADING_START;
  for (const auto& values : kRaisedValues) {
    const int levelId = saturate(slotOf(*tent, ++slot));
    const game::leaguetecRecord* level = GetTable().technology.find(levelId);
    if (!level || level->branch != branch) continue;
    game::refattrRecord& bonus = bonuses.emplace_back();
    bonus.attr = values;
    bonus.mode.fill(kByShare);
    bonus.value.fill(level->bonus);
  }
  return bonuses;
}

void finishDueResearch(PlayerState& player, int64_t now) {
  if (DBBuild* tent = firstBuildingOf(player, BT_TENT)) game::finishDueResearch(*tent, now);
}

}  // namespace peer
