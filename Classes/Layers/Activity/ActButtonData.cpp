/*
 * Keeps the list of activity buttons with their icons, least levels and last known states. The
 * constructor builds the list once from the player's model; afterwards only the states change,
 * through refresh or UpdateData, while CanExpand compares the player's current level on each call.
 */
#include "Classes/Layers/Activity/ActButtonData.h"

#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Levels.h"

namespace game {
namespace {

const FillHooks fill([] {
  // The instance is fetched when a hook runs, not when it is set, so the list, which needs the
  // player, is not built too early.
  hook::canExpandActivity = [](int kind) { return ActButtonData::getInstance().CanExpand(kind); };
  hook::rereadActivityStates = [] { ActButtonData::getInstance().refresh(); };
});

}  // namespace

ActButtonData& ActButtonData::getInstance() {
  static ActButtonData instance;
  return instance;
}

ActButtonData::ActButtonData() {
  // The order of these calls sets each button's index, which must equal its ActivityType because
  // lookups use the type as index.
  AddButton(kActivityNotices, 0, 2481, 2508);
  AddButton(kActivityRanking, kRankingLevel, 2482, 2509);
  AddButton(kActivityWorldBoss, 0, 2483, 2510);
  AddButton(kActivityMonthSign, 0, 2484, 2511);
  AddButton(kActivitySaveStar, kSaveStarLevel, 2487, 2514);
  AddButton(kActivityAstrology, kAstrologyLevel, 2488, 2515);
  AddButton(kActivityStore, kHeroStoreLevel, 2489, 2516);
  AddButton(kActivityRecruit, kRecruitLevel, 2486, 2513);
  AddButton(kActivityGossip, kGossipLevel, 2493, 2517);
  AddButton(kActivitySouthernerIntrusion, kInvasionLevel, 2485, 2512);
  AddButton(kActivityGiftCode, 0, 2586, 2587);
}

void ActButtonData::AddButton(ActivityType type, int minLevel, int normalIconId, int selectedIconId) {
  buttons_.push_back({type, static_cast<int>(buttons_.size()), normalIconId, selectedIconId, minLevel,
                      GetPlayer()->getActivityState(type)});
}

void ActButtonData::refresh() {
  for (const ActButtonUnit& button : buttons_) UpdateData(button.index);
}

void ActButtonData::UpdateData(unsigned index) {
  // A negative number passed as index becomes a huge unsigned one and fails this test as well.
  if (index < buttons_.size()) buttons_[index].state = GetPlayer()->getActivityState(buttons_[index].type);
}

bool ActButtonData::CanExpand(unsigned index) const {
  return index < buttons_.size() && GetPlayer()->level() >= buttons_[index].minLevel;
}

}  // namespace game
