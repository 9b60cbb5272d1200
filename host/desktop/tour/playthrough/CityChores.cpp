/*
 * Does the chores at the city's buildings, from gathering stock to construction, forging and
 * lessons. A chore reads the player's data first and starts tapping only if the job looks due and
 * payable. For work inside a building, enter selects it and opens its frame, and leaveBuilding
 * closes the frame and clears the selection. The grid's activated node is the state they share:
 * select checks it to see whether a tap has hit, buildNew finds the unplaced building there, and
 * deselect clears it before the next building is tapped.
 */
#include "Classes/Core/Global.h"
#include "Classes/Core/RowMark.h"
#include "Classes/Layers/City/BuildCommonFrameLayer.h"
#include "Classes/Layers/City/EnhanceGoodsLayer.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Hero/SelectHeroLayer.h"
#include "Classes/Layers/Hero/SkillDetailsLayer.h"
#include "Classes/Layers/Hero/SkillIcons.h"
#include "Classes/Layers/Mission/MissionModel.h"
#include "Classes/Object/Building/BuildingPanel.h"
#include "Classes/Object/Building/Construction.h"
#include "Classes/Object/Building/FishBuilding.h"
#include "Classes/Object/Building/HomeBuildingContainer.h"
#include "Classes/Object/Building/SmithyBuilding.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Scene/City/BuildListLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "host/desktop/tour/Places.h"
#include "host/desktop/tour/playthrough/Chores.h"
#include "host/desktop/tour/playthrough/Hands.h"
#include "host/desktop/tour/playthrough/Roster.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// A preference rather than a queue: build passes over a kind that is not allowed or cannot be paid
// for and tries the next.
constexpr BuildType kOrderOfBuilding[] = {BT_LUMBERYARD, BT_MINES,  BT_SMITHY,      BT_ARENA,     BT_PAVILION,
                                          BT_FISHPONDS,  BT_SCHOOL, BT_TOWER,       BT_TENT,      BT_WOODS,
                                          BT_STONES,     BT_BEACON, BT_BLACKMARKET, BT_STONETOWER};
constexpr BuildType kWorthRaising[] = {BT_CAMP, BT_LUMBERYARD, BT_MINES, BT_SMITHY};
constexpr int kBuildersWanted = 2;
// The part of the land that the city's first view shows clear of the buttons.
constexpr GridCell kFirstPlot{4, 4}, kLastPlot{13, 25}, kBareGround{10, 3};
constexpr int kRowsBesideRoads[] = {6, 9, 13};
constexpr int kWorthCollecting = 100;
constexpr int kTeaStamina = 20, kFeastPrice = 100, kBanquetPrice = 900, kBanquetGuests = 10;
constexpr double kCatchSeconds = 10, kBlowSeconds = 1.1, kBuildingSeconds = 5, kLessonSeconds = 3;

// The city must be running, which is why tapBuilding goes there before it asks for the grid.
HomeBuildingContainer& grid() { return *HomeBuildingContainer::running(); }

Point centreOf(GridCell cell) { return centreInCity(grid(), cell); }

// The bare ground lies in column 3, one short of the first plot's column, so freePlotFor never
// returns that cell.
void deselect(Hands& hands) {
  if (!grid().getActivatedNode()) return;
  hands.tour.tap(centreOf(kBareGround));
  hands.tour.hurry(0.3);
}

void tapBuilding(Hands& hands, int createId, Point offCentre = {}) {
  hands.goToCity();
  deselect(hands);
  hands.press(grid().building(createId)->worldBox().center() + offCentre);
}

// The first tap may only collect what waits there, and a neighbour's bubble may hang before the middle.
void select(Hands& hands, int createId) {
  // Tries the middle and then a point to either side. If a tap selects a neighbour instead, the
  // next tapBuilding deselects it first.
  for (const Point offCentre : {Point(), Point(-28, 20), Point(28, 20)}) {
    tapBuilding(hands, createId, offCentre);
    if (grid().getActivatedNode() == grid().building(createId)) return;
  }
  hands.tour.fail("the building cannot be selected");
}

int firstOf(BuildType type) { return GetPlayer()->getFirstBuildCreateIdByType(type); }
bool stands(BuildType type) { return GetPlayer()->isHaveBuildByType(type); }

void enter(Hands& hands, BuildType type) {
  select(hands, firstOf(type));
  hands.press(BuildingPanel::kOpen);
  hands.sitThrough();
}

// Each cost is held against the stock by itself, and an empty list counts as payable.
bool canPay(const std::vector<BuildCost>& costs) {
  return std::ranges::all_of(costs,
                             [](const BuildCost& cost) { return held(cost.attribute) >= cost.amount; });
}

// The table's id for level 1 of that kind, or kNone if it has no such row.
int firstLevelOf(BuildType type) {
  for (const buildingRecord& row : GetTable().building)
    if (row.buildType == type && row.level == 1) return row.id;
  return kNone;
}

bool isAllowed(BuildType type) {
  return GetPlayer()->getBuildCountByType(type) < GetPlayer()->getBuildMaxCountByIndex(type);
}

// The nearest to the hall; beside the roads and with room to both sides while there is such a place.
std::optional<GridCell> freePlotFor(int tableId) {
  const DBBuild& hall = *GetPlayer()->getBuildByType(BT_BASE);
  const auto isFree = [tableId](int row, int col) {
    return grid().collideCheck(kNone, tableId, {row, col}) == BuildingContainer::kFree;
  };
  std::vector<GridCell> plots;
  for (int row = kFirstPlot.row; row <= kLastPlot.row; ++row) {
    for (int col = kFirstPlot.col; col <= kLastPlot.col; ++col)
      if (isFree(row, col)) plots.push_back({row, col});
  }
  if (plots.empty()) return std::nullopt;
  // The keys are compared in turn, and false comes before true: beside a road, room on both sides,
  // distance from the hall. With the hall at (8, 12) and free neighbours, plot (9, 20) gives
  // (false, false, 9) and beats (8, 14) with (true, false, 2). On a tie the first plot scanned
  // wins.
  return std::ranges::min(plots, {}, [&](GridCell plot) {
    const auto [row, col] = plot;
    return std::tuple(std::ranges::count(kRowsBesideRoads, row) == 0,
                      !isFree(row, col - 1) || !isFree(row, col + 1),
                      std::abs(row - hall.row()) + std::abs(col - hall.col()));
  });
}

bool buildNew(Hands& hands, BuildType type) {
  // The count is taken before anything is tapped, for the check at the end.
  const int tableId = firstLevelOf(type), before = GetPlayer()->getBuildCountByType(type);
  if (!isAllowed(type) || !canPay(costsOfNew(tableId))) return false;
  Tour& tour = hands.tour;
  hands.goToCity();
  hands.press(MainLayer::kBuildButton);
  hands.press(hands.seekText(tour.await<ListView>(), GetTable().buildingRules.row(type).name.utf8()));
  if (tour.find<ConfirmDialog>()) hands.press("确定");
  // Picking from the list leaves the new building activated but not yet confirmed. The drag takes
  // it by its last cell, so that this cell lands on the plot.
  const BuildingEntity& ghost = *grid().getActivatedNode();
  const std::optional<GridCell> plot = freePlotFor(tableId);
  tour.require(plot.has_value(), "there is room for the building");
  tour.drag(centreOf(ghost.data().last), centreOf(*plot));
  hands.press(*ghost.child(BuildingEntity::kConfirmMenuTag)->children().front());
  hands.tour.hurry(kBuildingSeconds);
  // The first of a kind opens for the adviser's lesson.
  leaveBuilding(hands);
  tour.require(GetPlayer()->getBuildCountByType(type) == before + 1, "the new building stands");
  return true;
}

// The next level of the lowest building of that kind, if the hall or the player's level allows it.
struct Raise {
  // The building to raise, by its own id in the city, and the table row of the level it is to
  // reach.
  int createId;
  const buildingRecord* next;
};
std::optional<Raise> raiseOf(BuildType type) {
  const std::vector<DBBuild*> all = GetPlayer()->getBuildByTypeAll(type);
  if (all.empty()) return std::nullopt;
  // The smallest table id is taken for the lowest level, so the ids of a kind must grow with the
  // level.
  const DBBuild& lowest = **std::ranges::min_element(all, {}, &DBBuild::id);
  const buildingRecord* next = GetTable().building.find(buildingRow(lowest).nextLevelId);
  // The hall is bound by the player's level, the other kinds by the hall's. With the hall at level
  // 5, a yard whose next level requires 6 gives nothing, and neither does one that has no next
  // level.
  const int reached = type == BT_BASE ? GetPlayer()->level() : GetPlayer()->getBuildMaxLevelByType(BT_BASE);
  if (!next || reached < next->requireLevel) return std::nullopt;
  return Raise{static_cast<int>(lowest.createid()), next};
}

bool raise(Hands& hands, BuildType type) {
  // Settled before the taps, because raiseOf would look one level further once the building has
  // risen, and the check at the end needs the level aimed at.
  const std::optional<Raise> raise = raiseOf(type);
  if (!raise || !canPay(costsOf(raise->next->id))) return false;
  select(hands, raise->createId);
  hands.press(BuildingPanel::kLevelUp);
  hands.press("升级");
  hands.sitThrough();
  deselect(hands);
  hands.tour.require(GetPlayer()->getBuildIndexByCreateId(raise->createId) == raise->next->id,
                     "the building has risen");
  return true;
}

// For a hall that cannot be paid for yet. If a cost is more than the stores can hold, saving alone
// would not get there, so he builds another store or raises the lowest. Wood goes to BT_WOODS and
// any other cost to BT_STONES. Costs that fit are left to saving, and the first store built or
// raised ends the search.
bool makeRoomForHall(Hands& hands, const Raise& hall) {
  return std::ranges::any_of(costsOf(hall.next->id), [&](const BuildCost& cost) {
    const BuildType store = cost.attribute == PDT_WOOD ? BT_WOODS : BT_STONES;
    return exceedsStorage(cost.attribute, cost.amount) && (buildNew(hands, store) || raise(hands, store));
  });
}

// What the story's mission asks him to build; null when it asks for something else.
const buildingRecord* errand() {
  for (const MissionModel& open : MissionModel::ofType(kStoryMissionType)) {
    const missionRecord& mission = GetTable().mission.row(open.missionId);
    if (open.completed || mission.progressKind != kGoalFlagOrBuilding) continue;
    // A goal of this kind may be a flag that no building row carries; then the search goes on with
    // the next mission.
    for (const buildingRecord& row : GetTable().building)
      if (row.missionFlag == mission.targets[0]) return &row;
  }
  return nullptr;
}

// The price grows evenly with the piece's level: a base of 100 and a step of 20 would make 160 at
// level 3.
int forgingPrice(const DBItem& piece) {
  const equipmentsRecord& kind = GetTable().equipment.row(linkedId(tableIdOf(piece)));
  return kind.enhanceBaseCost + kind.enhanceStepCost * enhanceLevelOf(piece);
}

// teachSkill comes here twice, first for the pupil and then for the card that serves as material.
void pickHero(Hands& hands, const DBItem& hero) {
  SelectHeroLayer& picker = hands.tour.await<SelectHeroLayer>();
  hands.press(hands.seek(*shownBelow<ListView>(picker), isCellOf(hero), &picker));
  hands.pressWidget("ok_button");
}

}  // namespace

bool leaveBuilding(Hands& hands) {
  hands.sitThrough();
  // Either kind of frame may be open, or none, as after most new buildings; each close button is
  // pressed only if it is there.
  for (const int row : {FrameSpec::kFullClose, FrameSpec::kStandardClose})
    if (hands.tour.withRow(row)) hands.press(row);
  deselect(hands);
  return true;
}

bool collectHarvest(Hands& hands) {
  for (const auto& [type, resource] : {std::pair(BT_LUMBERYARD, PDT_WOOD), std::pair(BT_MINES, PDT_STONE)}) {
    for (const DBBuild* yard : GetPlayer()->getBuildByTypeAll(type)) {
      // What does not fit into the store does not count: with 300 waiting but room for 60, the
      // trip is not worth it.
      const int room = storageLimitOf(resource) - held(resource);
      if (std::min(GetPlayer()->getCurrentCanCollectCount(yard->createid()), room) < kWorthCollecting)
        continue;
      // The tap alone collects, so no frame is opened.
      tapBuilding(hands, yard->createid());
      hands.sitThrough();
      return true;
    }
  }
  return false;
}

bool levySilver(Hands& hands) {
  if (!GetPlayer()->canLevy(firstOf(BT_BASE), false)) return false;
  tapBuilding(hands, firstOf(BT_BASE));
  // The tap may already have levied what was waiting. Then the chore is done, and the frame stays
  // shut.
  if (!GetPlayer()->canLevy(firstOf(BT_BASE), false)) return true;
  enter(hands, BT_BASE);
  hands.press("征收");
  return leaveBuilding(hands);
}

bool drinkTea(Hands& hands) {
  if (!stands(BT_PAVILION) || held(PDT_PHYSICAL) > kTeaStamina ||
      !GetPlayer()->canTea(firstOf(BT_PAVILION), false))
    return false;
  enter(hands, BT_PAVILION);
  // Asked again, because the taps that select the pavilion may already have served the tea.
  if (GetPlayer()->canTea(firstOf(BT_PAVILION), false)) hands.press("品茶");
  return leaveBuilding(hands);
}

bool castForFree(Hands& hands) {
  for (const auto& [bait, row] :
       {std::pair(FishNet, FishBuilding::kCastNet), std::pair(FishGold, FishBuilding::kCastGold),
        std::pair(FishSilver, FishBuilding::kCastSilver)}) {
    // A result of 0 is what lets him cast; with any other the next bait is tried. One cast ends
    // the visit.
    if (GetPlayer()->isFishFree(bait) != 0) continue;
    enter(hands, BT_FISHPONDS);
    hands.press(row);
    hands.tour.hurry(kCatchSeconds);
    return leaveBuilding(hands);
  }
  return false;
}

// Single feasts fill the line-up; after that he saves for banquets.
bool recruit(Hands& hands) {
  // A banquet takes 900 gold and at least 11 free places for heroes. With 500 gold he holds a
  // single feast if he lacks good heroes, and otherwise keeps the gold.
  const bool isBanquet =
      held(PDT_GOLD) >= kBanquetPrice && GetPlayer()->GetBagSpaceCount(HERO) > kBanquetGuests;
  if (!isBanquet && (held(PDT_GOLD) < kFeastPrice || !lacksGoodHeroes())) return false;
  enter(hands, BT_PUB);
  hands.press(isBanquet ? "招募十次" : "招募一次");
  return leaveBuilding(hands);
}

// He saves for the adviser's errand. Then come one of each kind, the hall, and whatever is lowest.
bool build(Hands& hands) {
  // Without an idle builder the one thing still tried is another BT_HOMES, up to two of them, and
  // only once BT_ARENA stands.
  if (!GetPlayer()->getIdleHouseBuilding())
    return stands(BT_ARENA) && GetPlayer()->getBuildCountByType(BT_HOMES) < kBuildersWanted &&
           buildNew(hands, BT_HOMES);
  // The answer is final even if the errand cannot be paid for yet, or the steps below would spend
  // what he saves. If the hall is too low for the errand, he goes on, so that the hall can rise.
  if (const buildingRecord* wanted = errand();
      wanted && GetPlayer()->getBuildMaxLevelByType(BT_BASE) >= wanted->requireLevel) {
    const auto type = static_cast<BuildType>(wanted->buildType);
    return stands(type) ? raise(hands, type) : buildNew(hands, type);
  }
  for (const BuildType type : kOrderOfBuilding)
    if (!stands(type) && buildNew(hands, type)) return true;
  if (buildNew(hands, BT_LUMBERYARD) || buildNew(hands, BT_MINES)) return true;
  // As long as the hall is allowed to rise, the steps end here, with false while he saves for it.
  // The other kinds are raised only when the player's level or the last level holds the hall back.
  if (const std::optional<Raise> hall = raiseOf(BT_BASE))
    return raise(hands, BT_BASE) || makeRoomForHall(hands, *hall);
  return std::ranges::any_of(kWorthRaising, [&](BuildType type) { return raise(hands, type); });
}

// The worn piece whose next level costs least, while that is a small part of his silver.
bool forge(Hands& hands) {
  constexpr int kSilverToPrice = 12;
  // At a price of 160 he must hold more than 1920 silver. The piece must also be below both its
  // own limit and the player's level, and the smithy must be ready for another blow.
  const auto isWorthIt = [](const DBItem& piece) {
    return itemExData(piece, EEDT_HERO) != kNone && held(PDT_MONEY) > kSilverToPrice * forgingPrice(piece) &&
           enhanceLevelOf(piece) < std::min(GetTable().equipment.row(linkedId(tableIdOf(piece))).maxEnhance,
                                            GetPlayer()->level()) &&
           GetPlayer()->isEnhanceTimeCD(firstOf(BT_SMITHY), false);
  };
  if (!stands(BT_SMITHY)) return false;
  std::vector<DBItem> pieces = itemsIn(EQUIP);
  std::erase_if(pieces, std::not_fn(isWorthIt));
  if (pieces.empty()) return false;
  // The lowest level of enhancement decides, and the first in the bag on a tie.
  const DBItem piece = std::ranges::min(pieces, {}, enhanceLevelOf);

  Tour& tour = hands.tour;
  enter(hands, BT_SMITHY);
  hands.press("强化装备");
  hands.sitThrough();
  hands.press(SmithyBuilding::kSlot);
  // Counts on the tabs standing in the order of the equipment types: the type after WEAPON has the
  // tab after the weapons'.
  hands.press(EnhanceGoodsLayer::kWeaponTab + itemRowOf(piece).type - WEAPON);
  // The row is found by the text that names the wearer, which works because isWorthIt lets only
  // worn pieces through. The pick button is then sought within that row alone.
  Node& wearer = hands.seekText(tour.await<ListView>(), wearerText(piece));
  hands.press(*tour.withRow(EnhanceGoodsLayer::kPick, wearer.parent()));
  constexpr int kBlowsAVisit = 3;
  // Each blow changes the level and the silver, so the piece is fetched anew from the bag; the
  // copy above still has its old level.
  for (int blows = 0; blows < kBlowsAVisit && isWorthIt(*GetPlayer()->GetBagItem(EQUIP, piece.id()));
       ++blows) {
    hands.press(SmithyBuilding::kEnhance);
    hands.tour.hurry(kBlowSeconds);
    hands.sitThrough();
  }
  return leaveBuilding(hands);
}

bool teachSkill(Hands& hands) {
  constexpr int kSilverForALesson = 10000;
  if (!stands(BT_SCHOOL) || held(PDT_MONEY) < kSilverForALesson) return false;
  // Takes the first match of a hero in the line-up, a skill that can rise and a spare card that
  // suits its family. Nothing is tapped until all three are found.
  for (const DBItem& hero : itemsIn(HEROUSED)) {
    for (int slot = 0; slot < MaxHeroSkillCount; ++slot) {
      if (!isLevelCanUp(hero, slot) || isMaxLevel(hero, slot)) continue;
      for (const DBItem& card : spareCards()) {
        if (!isSkillMaterial(card, hero.id(), GetTable().skill.row(skillOf(hero, slot)).family)) continue;
        enter(hands, BT_SCHOOL);
        hands.press("研习技能");
        hands.pressWidget("card_panel");
        pickHero(hands, hero);
        // The icons' common parent holds one column for each skill, and the slot is used as its
        // index, so the columns must stand in the order of the slots. The skill is chosen after
        // the pupil, whose skills they show, and before the card.
        const Node& columns = *hands.tour.await<SkillListIconNode>().parent();
        hands.press(
            *as<SkillListIconNode>(columns.children()[slot].get())->iconWith(SkillIconStatus::CanLevelUp));
        hands.pressWidget("hero_panel_1");
        pickHero(hands, card);
        hands.pressWidget("up_button");
        hands.tour.hurry(kLessonSeconds);
        return leaveBuilding(hands);
      }
    }
  }
  return false;
}

}  // namespace desktop
