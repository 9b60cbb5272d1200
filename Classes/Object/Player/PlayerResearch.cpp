/*
 * Keeps the tent's research in the player's model. The getters put a short-lived Research over the
 * tent and ask it, and without a tent they answer with an empty list or 0. The three orders first
 * end whatever is due, then check, change the tent and the purse at once, and send the request
 * last; its reply is looked at just for a refusal.
 */
#include "Classes/Object/Player/PlayerResearch.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Rules/Research.h"

namespace game {
namespace {

enum Text { kTextAttackBusy = 1782, kTextDefenceBusy = 1783 };

// Null without a tent, so each use below stands behind a test for one.
DBBuild* tent() { return GetPlayer()->getBuildByType(BT_TENT); }

// The server does so whenever research is asked for.
void finishWhatIsDue() {
  if (tent()) finishDueResearch(*tent(), global().now());
}

void showRefusal(const BuildingOperateResult& reply) { acceptedOrToast(reply.error()); }

}  // namespace

std::vector<int> PlayerResearch::getTechnologies(PlungerTecType branch) const {
  return tent() ? Research(*tent(), branch).technologies() : std::vector<int>{};
}

int PlayerResearch::getRunningResearch(PlungerTecType branch) const {
  const leaguetecRecord* level = tent() ? Research(*tent(), branch).running() : nullptr;
  return level ? level->id : 0;
}

int PlayerResearch::getResearchSecondsLeft(PlungerTecType branch) const {
  return tent() ? Research(*tent(), branch).secondsLeft(global().now()) : 0;
}

int PlayerResearch::getResearchGold(PlungerTecType branch) const {
  return tent() ? Research(*tent(), branch).endingPrice(global().now()) : 0;
}

bool PlayerResearch::checkPlungerTecUp(PlungerTecType branch) {
  return tent() && Research(*tent(), branch).finishIfDue(global().now());
}

bool PlayerResearch::CityPlungerTecUp(int technology) {
  const leaguetecRecord& level = GetTable().technology.row(technology);
  const auto branch = static_cast<PlungerTecType>(level.branch);
  // Without this a research whose time has just run out would still count as running and turn the
  // new one away.
  finishWhatIsDue();
  if (!tent()) return false;
  if (getRunningResearch(branch) > 0) {
    toast(branch == PT_ATTACK ? kTextAttackBusy : kTextDefenceBusy);
    return false;
  }
  // Payment is the last check, so a busy branch costs nothing.
  if (!payOrToast(level.costType, level.costAmount)) return false;
  Research(*tent(), branch).start(level, global().now());
  server().CityPlungerTecUp(buildingKeyOf(*tent()), technology, showRefusal);
  return true;
}

bool PlayerResearch::CityPlungerTecUpSpeed(PlungerTecType branch) {
  finishWhatIsDue();
  const int price = getResearchGold(branch);
  // This covers a missing tent too, since the getter then gives 0 and the dereferences below are
  // not reached.
  if (getRunningResearch(branch) < 1) return false;
  if (!payOrToast(PDT_GOLD, price)) return false;
  Research(*tent(), branch).finish();
  server().CityPlungerTecUpSpeed(buildingKeyOf(*tent()), branch, showRefusal);
  return true;
}

bool PlayerResearch::CityPlungerTecUpCancel(PlungerTecType branch) {
  finishWhatIsDue();
  if (getRunningResearch(branch) < 1) return false;
  Research research(*tent(), branch);
  // The row is fetched before stop(), because the refund needs the cost of the level that was
  // running.
  const leaguetecRecord& level = *research.running();
  research.stop();
  GetPlayer()->addAttribute(level.costType, researchRefund(level), /*clamp=*/true);
  hook::refreshResourceBar();
  server().CityPlungerTecUpCancel(buildingKeyOf(*tent()), branch, showRefusal);
  return true;
}

}  // namespace game
