#include "peer/rules/Research.h"

namespace peer {
namespace {

// The values that the technologies of a branch raise, in their order. The table has them only in words.
constexpr std::array<int, 2> kRaisedValues[] = {
    {DAMAGE, SPIRITS}, {MAXHP, PlayerState::kNone}, {EXPLOSIVE, PlayerState::kNone}};
// The mode of a bonus that raises a value by ten-thousandths.
constexpr int kByShare = 1;

}  // namespace

const game::leaguetecRecord* Research::running() const {
  const int key = saturated(slotOf(tent_, first_));
  return key > 0 ? GetTable().technology.find(key) : nullptr;
}

bool Research::hasReached(const game::leaguetecRecord& level) const {
  return level.tecType > 0 && level.tecType < BDPT_MAX &&
         slotOf(tent_, startSlot() + level.tecType) == level.id;
}

int64_t Research::secondsLeft(int64_t now) const {
  const game::leaguetecRecord* level = running();
  return level ? slotOf(tent_, startSlot()) + int64_t{level->upgradeHours} * kSecondsPerHour - now : 0;
}

void Research::start(const game::leaguetecRecord& level, int64_t now) {
  setSlot(tent_, first_, level.id);
  setSlot(tent_, startSlot(), now);
}

void Research::finish() {
  const game::leaguetecRecord* level = running();
  if (level && hasReached(*level)) setSlot(tent_, startSlot() + level->tecType, level->id + 1);
  stop();
}

void Research::stop() {
  setSlot(tent_, first_, 0);
  setSlot(tent_, startSlot(), 0);
}

std::vector<game::refattrRecord> researchBonuses(const PlayerState& player, PlungerTecType branch) {
  std::vector<game::refattrRecord> bonuses;
  const auto isTent = [](const DBBuild& building) { return kindOf(building).buildType == BT_TENT; };
  const DBBuild* tent = findBy(player.record.city().buildings(), true, isTent);
  if (!tent) return bonuses;
  int slot = branch == PT_ATTACK ? BDPT_ATTACK_UPGRADING_START : BDPT_DEFEND_UPGRADING_START;
  for (const auto& values : kRaisedValues) {
    const int levelId = saturated(slotOf(*tent, ++slot));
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
  DBBuild* tent = firstBuildingOf(player, BT_TENT);
  if (!tent) return;
  for (const int branch : {PT_ATTACK, PT_DEFEND}) {
    Research research(*tent, branch);
    if (research.running() && research.secondsLeft(now) <= 0) research.finish();
  }
}

}  // namespace peer
