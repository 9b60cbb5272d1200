/*
 * Tests the rules that one cell cannot show by itself: keys without gaps, links whose target table
 * depends on another cell, positions that must fit a fight's grid, files whose names are derived,
 * and components that contain themselves. checkRules runs the tests of whole tables first and then
 * those of single rows. Each test hands the offending field to Pack::complain, which works out the
 * column from the field's address and ignores an empty message. For this reason fields are passed
 * on by reference throughout.
 */
#include <algorithm>
#include <map>
#include <set>

#include "Classes/Data/TableHelper.h"
#include "Classes/Util/Format.h"
#include "DataContract.pb.h"
#include "tools/packcheck/Pack.h"

namespace game {
namespace {

// `field` names a row of `target`, unless it is negative.
template <typename Record>
void follow(Pack& pack, const Record& row, const int& field, const TableBase& target) {
  // The field arrives as a reference into `row`; taken by value it would have an address outside
  // the record, and the complaint could not name its column.
  if (field >= 0) pack.complain(row, field, Pack::rowFault(target, field));
}

// The client counts these tables' rows and asks for every key from `first` on.
template <typename Record>
void checkNoGaps(Pack& pack, const CTableInstance<Record>& table, int first) {
  int expected = first;
  for (const Record& row : table) {
    // Relies on the table giving its rows in ascending order of keys. With keys 0, 1 and 3 the
    // complaint is at 3 and says that 2 was expected. It stops there, because every later row
    // would be off as well.
    if (row.id != expected) {
      return pack.complain(row, row.id,
                           formatText("keys must run without gaps, so %d was expected", expected));
    }
    ++expected;
  }
}

void checkHelpCategories(Pack& pack) {
  // Several entries may share a category, so the categories are collected first and each entry is
  // then judged against the whole set.
  std::set<int> categories;
  for (const helpRecord& entry : pack.tables.help) categories.insert(entry.category);
  for (const helpRecord& entry : pack.tables.help) {
    // Category 0 may always stand, and any other needs its predecessor. With 0, 1, 3 and 4 only
    // the entries of 3 are reported, as 4 does follow 3.
    if (entry.category == 0 || (entry.category > 0 && categories.contains(entry.category - 1))) continue;
    pack.complain(entry, entry.category, "categories must run from 0 without gaps");
  }
}

void checkLevels(Pack& pack) {
  constexpr int kOutOfReach = 100'000'000;
  const auto& levels = pack.tables.level;
  // Without this the step back from end() below would have no row to land on.
  if (levels.empty()) return;
  // The first level may be 0 or 1, and the count starts from whichever the table has.
  checkNoGaps(pack, levels, levels.contains(0) ? 0 : 1);
  const levelRecord& last = *std::prev(levels.end());
  if (last.expToNext < kOutOfReach) {
    pack.complain(last, last.expToNext, formatText("the last level must need at least %d", kOutOfReach));
  }
}

// The table in which an item's linkId is a key; null where it is none.
const TableBase* linkedTable(const TableSet& tables, const itemRecord& item) {
  // The meaning of linkId depends on the item's type, so no single target could be declared for
  // its column. For types not listed here the link is not looked at.
  switch (item.type) {
    case WEAPON:
    case ARMOR:
    case ASSIST:
      return &tables.equipment;
    case FORMULA:
      return &tables.formula;
    case GIFT:
      return &tables.giftContents;
    case HEROITEM:
      return &tables.hero;
    case ITEMPIECE:
      return item.linkId >= 0 ? &tables.item : nullptr;  // a universal piece has no whole of its own
    default:
      return nullptr;
  }
}

void checkItem(Pack& pack, const itemRecord& item) {
  // A negative bag marks an attribute item, for which neither the bag nor the link is tested.
  if (item.bag < 0) {
    // Mail names the attribute by the item's id, awards by its bagMask.
    if (item.bagMask != item.id) pack.complain(item, item.bagMask, "must equal the id of an attribute item");
  } else if (!PlayerBagType_IsValid(item.bag)) {
    pack.complain(item, item.bag, formatText("there is no bag %d", item.bag));
  } else if (const TableBase* target = linkedTable(pack.tables, item)) {
    // Reached only with a valid bag. Apart from universal pieces, a negative linkId is reported
    // here too, since rowFault has no exception for it.
    pack.complain(item, item.linkId, Pack::rowFault(*target, item.linkId));
  }
}

// A skill is levelled up through every id from the first to the top one.
void checkSkillLevels(Pack& pack, const heroRecord& hero) {
  const auto& skills = pack.tables.skill;
  for (size_t slot = 0; slot < hero.topSkill.size(); ++slot) {
    const int& top = hero.topSkill[slot];
    // Both arrays are read with the same slot: the skill a hero starts with and the top one belong
    // together.
    int level = hero.defaultSkill[slot];
    // Without both ends there is no run of ids to walk, so such a slot is passed over here.
    if (!skills.contains(level) || !skills.contains(top)) continue;
    while (level < top && skills.contains(level)) ++level;
    // The loop stops at the first gap or at the top. From 101 to 105 with 104 absent, it stops at
    // 104 and the message names that row; with no gap it ends at a row that exists, and the
    // message is empty.
    pack.complain(hero, top, Pack::rowFault(skills, level));
  }
}

// Some effects name buffs and areas among their parameters.
void checkBuffEffects(Pack& pack, const buffRecord& buff) {
  // These kinds give fixed places among the parameters the meaning of a row id. The numbers are
  // those in the table's cells and cannot be changed here alone.
  enum Kind { kChanceOfBuff = 4, kBuffOnCells = 28, kBuffWhenWeaker = 31 };
  constexpr int kHealthChangeEvent = 1 << 19;
  const TableSet& tables = pack.tables;
  for (size_t slot = 0; slot < buff.effectKind.size(); ++slot) {
    const int kind = buff.effectKind[slot];
    const int events = buff.eventMask[slot];
    const auto& parameters = buff.effectParam[slot];
    if (kind == kChanceOfBuff) {
      follow(pack, buff, parameters[1], tables.buff);
      follow(pack, buff, parameters[2], tables.buff);
    } else if (kind == kBuffOnCells) {
      follow(pack, buff, parameters[0], tables.buff);
      follow(pack, buff, parameters[1], tables.area);
    } else if (kind == kBuffWhenWeaker) {
      follow(pack, buff, parameters[0], tables.buff);
    } else if (kind != -1 && events != -1 && (events & kHealthChangeEvent)) {
      follow(pack, buff, parameters[2], tables.buff);
    }
  }
}

void checkTerrain(Pack& pack, const fightRecord& fight) {
  // Taken from the length of the moveCost array, so a further terrain type there widens the range
  // accepted here.
  constexpr int kTerrainTypes = std::tuple_size_v<decltype(bmRecord::moveCost)>;
  const auto isTerrain = [](int value) { return value >= 1 && value <= kTerrainTypes; };
  const auto isGridRow = [&](IntList row) {
    return std::ssize(row) == fight.columns && std::ranges::all_of(row, isTerrain);
  };
  // A fight of 3 rows and 5 columns needs three lists of five values. Whatever is wrong inside,
  // the fight gets one complaint for the whole cell.
  if (std::ssize(fight.terrain) != fight.rows || !std::ranges::all_of(fight.terrain, isGridRow)) {
    pack.complain(
        fight, fight.terrain,
        formatText("must be %d rows of %d values from 1 to %d", fight.rows, fight.columns, kTerrainTypes));
  }
}

void checkFormation(Pack& pack, const fightRecord& fight) {
  const auto isOnGrid = [&](IntList cell) {
    // The length is tested first, so that both indexes exist. Rows and columns count from 0: with
    // 5 rows the last is 4.
    return cell.size() == 2 && cell[0] >= 0 && cell[0] < fight.rows && cell[1] >= 0 &&
           cell[1] < fight.columns;
  };
  const auto checkPositions = [&](const IntLists& positions) {
    // A unit that takes part needs at least one position, so an empty list is a fault here. Units
    // that do not take part are left out by the callers below.
    if (!positions.empty() && std::ranges::all_of(positions, isOnGrid)) return;
    pack.complain(fight, positions, "a unit needs row,column pairs that lie on the grid");
  };
  if (fight.boss1 >= 0) checkPositions(fight.boss1Positions);
  // The second boss is looked at only when there is a first one.
  if (fight.boss1 >= 0 && fight.boss2 >= 0) checkPositions(fight.boss2Positions);
  for (size_t slot = 0; slot < fight.slotHeroes.size(); ++slot) {
    // One hero id that is not negative is enough to man a slot. Heroes and positions are matched
    // by the same index.
    const bool manned = std::ranges::any_of(fight.slotHeroes[slot], [](int hero) { return hero >= 0; });
    if (manned) checkPositions(fight.slotPositions[slot]);
  }
}

void checkUpgrade(Pack& pack, const buildingRecord& building) {
  if (building.level >= building.maxLevel) return;
  const buildingRecord* next = pack.tables.building.find(building.nextLevelId);
  // A building below its top level needs a successor of the same type, one level higher: level 3
  // must lead to level 4. An id of 0 or more that has no row passes this test, since there is
  // nothing to compare.
  if (building.nextLevelId < 0 ||
      (next && (next->buildType != building.buildType || next->level != building.level + 1))) {
    pack.complain(building, building.nextLevelId, "must be the row of this building's next level");
  }
}

void checkMission(Pack& pack, const missionRecord& mission) {
  constexpr int kCountsChapterStars = 29;
  constexpr int kJumpsToStage = 0;
  if (mission.jumpKind == kJumpsToStage) follow(pack, mission, mission.jumpTarget, pack.tables.stage);
  // std::ssize is signed, so a negative index stays below it and passes. Against an unsigned size,
  // -1 would turn into a huge number and be reported.
  if (mission.targetIndex >= std::ssize(mission.targets)) {
    pack.complain(mission, mission.targetIndex, "there is no such target");
  } else if (mission.targetIndex >= 0 && mission.progressKind == kCountsChapterStars) {
    // Only for this kind of progress is the target a chapter's row. The index is known to lie
    // within the targets by now.
    follow(pack, mission, mission.targets[mission.targetIndex], pack.tables.chapter);
  }
}

// A name without an ending is that of a cached animation.
void checkBuildingEffects(Pack& pack, const buildingresRecord& look) {
  for (const Text& image : look.effectImage) {
    if (image.ends_with(".png")) pack.complain(look, image, pack.fileFault(image.str()));
  }
}

// The cell names the armature: "a/b.json" stands for "a/b.armature.json".
void checkSkillCard(Pack& pack, const skillRecord& skill) {
  if (skill.castCard.empty() || skill.castCard == "-1") return;
  // Without a dot rfind gives npos and substr keeps the whole text, so "a/b" leads to the same
  // file as "a/b.json".
  const std::string stem(skill.castCard.substr(0, skill.castCard.rfind('.')));
  pack.complain(skill, skill.castCard, pack.fileFault(stem + ".armature.json"));
}

void checkSkeletonAtlas(Pack& pack, const effectRecord& effect) {
  constexpr std::string_view kSkeleton = ".json";
  // Only skeletons need an atlas beside them: "a/b.json" asks for "a/b.atlas". Whether the
  // skeleton file itself exists is not tested here.
  if (!effect.file.ends_with(kSkeleton)) return;
  const std::string stem(effect.file.substr(0, effect.file.size() - kSkeleton.size()));
  pack.complain(effect, effect.file, pack.fileFault(stem + ".atlas"));
}

// The factory builds a component's children with it, so none may be its own ancestor.
void checkComponentLoops(Pack& pack) {
  // Open means that the component lies on the path being walked, Done that all its children have
  // been followed. One that is not in the map has not been met yet.
  enum class Visit { Open, Done };
  // The path is kept as a vector of steps instead of by recursion, so each step has to remember
  // which child comes next.
  struct Step {
    const UIComponentRecord* component;
    size_t nextChild = 0;
  };
  // Kept for all the roots together, so that each component is opened only once, however many
  // parents share it.
  std::map<int, Visit> visits;
  for (const UIComponentRecord& root : pack.tables.component) {
    std::vector<Step> path;
    if (visits.emplace(root.id, Visit::Open).second) path.push_back({&root});
    while (!path.empty()) {
      // Refers to the record in the table and not to the step, so it stays valid when the path
      // grows or shrinks.
      const UIComponentRecord& parent = *path.back().component;
      if (path.back().nextChild == parent.children.size()) {
        visits[parent.id] = Visit::Done;
        // A finished component leaves the path as Done. Meeting it again under another parent is
        // then sharing and no loop.
        path.pop_back();
      } else if (const auto* child = pack.tables.component.find(parent.children[path.back().nextChild++])) {
        // emplace leaves an existing entry as it is, so this both marks a new child and reads the
        // state of a known one.
        const auto [visit, isNew] = visits.emplace(child->id, Visit::Open);
        if (isNew) {
          path.push_back({child});
        } else if (visit->second == Visit::Open) {
          // An open child is an ancestor of `parent`, or `parent` itself. If 1 holds 2, 2 holds 3
          // and 3 holds 1, the complaint is at 3 and names 1. The child is not entered again, so
          // the walk ends.
          pack.complain(parent, parent.children, formatText("component %d contains itself", child->id));
        }
      }
    }
  }
}

}  // namespace

void checkRules(Pack& pack) {
  const TableSet& tables = pack.tables;
  // These tables must start at 0 as well as have no gaps.
  checkNoGaps(pack, tables.surname, 0);
  checkNoGaps(pack, tables.maleName, 0);
  checkNoGaps(pack, tables.femaleName, 0);
  checkNoGaps(pack, tables.opening, 0);
  checkNoGaps(pack, tables.building, 0);
  checkHelpCategories(pack);
  checkLevels(pack);
  checkComponentLoops(pack);
  for (const itemRecord& item : tables.item) checkItem(pack, item);
  for (const heroRecord& hero : tables.hero) checkSkillLevels(pack, hero);
  for (const buffRecord& buff : tables.buff) checkBuffEffects(pack, buff);
  for (const buildingRecord& building : tables.building) checkUpgrade(pack, building);
  for (const missionRecord& mission : tables.mission) checkMission(pack, mission);
  for (const effectRecord& effect : tables.effect) checkSkeletonAtlas(pack, effect);
  for (const skillRecord& skill : tables.skill) checkSkillCard(pack, skill);
  for (const buildingresRecord& look : tables.buildingLook) checkBuildingEffects(pack, look);
  for (const fightRecord& fight : tables.fight) {
    checkTerrain(pack, fight);
    checkFormation(pack, fight);
  }
  for (const soundinfoRecord& sound : tables.sound) {
    // The file looked for is the one that soundFile derives from the whole row, while the
    // complaint points to the fileName cell.
    pack.complain(sound, sound.fileName, pack.fileFault(TableHelper::soundFile(sound)));
  }
  for (const virtuousRecord& exchange : tables.heroExchange) {
    for (const int& card : exchange.heroes) {
      // follow passes over negative numbers only and would look for a row 0, so zeros are filtered
      // out here.
      if (card > 0) follow(pack, exchange, card, tables.item);
    }
  }
}

}  // namespace game
