#include "Classes/Object/Player/PlayerResearch.h"

#include "Classes/Core/ServerLink.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"

namespace game {
namespace {

enum Text { kTextAttackBusy = 1782, kTextDefenceBusy = 1783 };
// The row of the consumption table with the seconds of a step and its gold.
constexpr int kHasteningPrices = 13;
constexpr int kSecondsInHour = 3600;

// A branch's slots in the tent: the running research, its start, and from there on its technologies.
int runningSlot(PlungerTecType branch) {
  return branch == PT_ATTACK ? BDPT_ATTACK_UPGRADING_KEY : BDPT_DEFEND_UPGRADING_KEY;
}
int startSlot(PlungerTecType branch) { return runningSlot(branch) + 1; }

const leaguetecRecord& technologyRow(int key) { return GetTable().technology.row(key); }

const DBBuild* tent() { return GetPlayer()->getBuildByType(BT_TENT); }
int slot(int index) { return tent() ? slotOf(*tent(), index) : kNone; }
void setSlot(int index, int value) {
  if (tent()) GetPlayer()->SetBuildngExData(tent()->createid(), index, value);
}

void stop(PlungerTecType branch) {
  setSlot(runningSlot(branch), 0);
  setSlot(startSlot(branch), 0);
}

void finish(PlungerTecType branch) {
  const int place = technologyRow(slot(runningSlot(branch))).tecType;
  if (place > 0 && place < BDPT_MAX) setSlot(startSlot(branch) + place, slot(startSlot(branch) + place) + 1);
  stop(branch);
}

// The server does so whenever research is asked for.
void finishWhatIsDue() {
  for (const PlungerTecType branch : {PT_ATTACK, PT_DEFEND}) GetPlayer()->checkPlungerTecUp(branch);
}

void showRefusal(const BuildingOperateResult& reply) {
  if (reply.error() != ERR_OK) hook::showError(reply.error());
}

}  // namespace

std::vector<int> PlayerResearch::getTechnologies(PlungerTecType branch) const {
  // Neither list may run into the slots that follow it.
  const int end = branch == PT_ATTACK ? BDPT_DEFEND_UPGRADING_KEY : BDPT_MAX;
  std::vector<int> technologies;
  for (int index = startSlot(branch) + 1; index < end && slot(index) >= 1; ++index)
    technologies.push_back(slot(index));
  return technologies;
}

int PlayerResearch::getRunningResearch(PlungerTecType branch) const { return slot(runningSlot(branch)); }

int PlayerResearch::getResearchSecondsLeft(PlungerTecType branch) const {
  const int running = getRunningResearch(branch);
  if (running < 1) return 0;
  return secondsUntil(slot(startSlot(branch)) +
                      int64_t{technologyRow(running).upgradeHours} * kSecondsInHour);
}

int PlayerResearch::getResearchGold(PlungerTecType branch) const {
  const consumptionRecord& prices = GetTable().consumption.row(kHasteningPrices);
  if (prices.param1 < 1) return 0;
  const int64_t startedSteps = (int64_t{getResearchSecondsLeft(branch)} + prices.param1 - 1) / prices.param1;
  return std::max(saturate(startedSteps * prices.param2), 0);
}

bool PlayerResearch::checkPlungerTecUp(PlungerTecType branch) {
  if (getRunningResearch(branch) < 1 || getResearchSecondsLeft(branch) > 0) return false;
  finish(branch);
  return true;
}

bool PlayerResearch::CityPlungerTecUp(int technology) {
  const leaguetecRecord& level = technologyRow(technology);
  const auto branch = static_cast<PlungerTecType>(level.branch);
  finishWhatIsDue();
  if (!tent()) return false;
  if (getRunningResearch(branch) > 0) {
    toastText(branch == PT_ATTACK ? kTextAttackBusy : kTextDefenceBusy);
    return false;
  }
  if (!payOrToast(level.costType, level.costAmount)) return false;
  setSlot(runningSlot(branch), technology);
  setSlot(startSlot(branch), global().now());
  server().CityPlungerTecUp(buildingKeyOf(*tent()), technology, showRefusal);
  return true;
}

bool PlayerResearch::CityPlungerTecUpSpeed(PlungerTecType branch) {
  finishWhatIsDue();
  const int price = getResearchGold(branch);
  if (getRunningResearch(branch) < 1) return false;
  if (GetPlayer()->GetAttribute(PDT_GOLD) < price) {
    hook::showError(ERR_NOT_ENOUGH_GOLD);
    return false;
  }
  spend(PDT_GOLD, price);
  finish(branch);
  server().CityPlungerTecUpSpeed(buildingKeyOf(*tent()), branch, showRefusal);
  return true;
}

bool PlayerResearch::CityPlungerTecUpCancel(PlungerTecType branch) {
  finishWhatIsDue();
  if (getRunningResearch(branch) < 1) return false;
  const leaguetecRecord& level = technologyRow(getRunningResearch(branch));
  stop(branch);
  GetPlayer()->addAttribute(level.costType, level.costAmount / 2, /*clamp=*/true);
  hook::refreshResourceBar();
  server().CityPlungerTecUpCancel(buildingKeyOf(*tent()), branch, showRefusal);
  return true;
}

}  // namespace game
