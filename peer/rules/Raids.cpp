/*
 * Fights a raid on a city from start to end and turns the outcome into a record. fightRaid brings
 * the defender's research up to date and then constructs a RaidFight, whose constructor sets up
 * the field and plays every round; afterwards stars, loot shares and the reply are merely read off
 * it. Ammunition is the exception to this one-way flow, as it is taken from the defender's own
 * buildings during the fight. Raids holds the finished records in one bounded queue, oldest first,
 * and picks a player's latest ones from it.
 */
#include "peer/rules/Raids.h"

#include "Classes/Object/Fight/NewFight.h"
#include "Classes/Rules/Raids.h"
#include "Protocol/DefaultReply.h"
#include "Saved.pb.h"
#include "peer/rules/City.h"
#include "peer/rules/Fights.h"
#include "peer/rules/Research.h"

namespace peer {
namespace {
using game::GridPos;
using game::HeroFight;
using game::kMostFormationHeroes;
using game::kRaiderCells;

constexpr size_t kRecordsKept = 40;
// Applies to one player's view, whereas the limit above covers the records of all players
// together.
constexpr size_t kRecordsShown = 10;

// A unit's tactics, as HeroFight reads them.
constexpr int kIdle = 0;
constexpr int kShootsFromItsPlace = 20;
constexpr int kMovesOnlyToAttack = 120;

bool isOnRing(GridPos cell) {
  // A cell names a hero's upper left corner, so the last valid one lies a hero's width before the
  // edge: with 20 rows and heroes two cells wide, row 18.
  constexpr int kLastRow = MaxCityRow - kRaiderCells, kLastColumn = MaxCityCol - kRaiderCells;
  if (cell.row < 0 || cell.row > kLastRow || cell.col < 0 || cell.col > kLastColumn) return false;
  return cell.row == 0 || cell.row == kLastRow || cell.col == 0 || cell.col == kLastColumn;
}

// A city under attack, on a grid so fine that a hero covers four cells.
class RaidFight {
 public:
  // The order matters. Guards need their towers in place to stand beside them, and lend their
  // strength before research raises it. Research reaches just the units that are there when it is
  // added, so it comes last.
  RaidFight(const PlayerState& attacker, std::span<const int> places, PlayerState& defender) {
    const game::Lineup raiders = lineupOf(attacker);
    for (int i = 0; i < std::ssize(places); ++i) {
      // Skipping without closing the gap keeps place i paired with card i.
      if (places[i] < 0) continue;
      addHero(raiders, raiders.heroes.items(i), game::cellOfKey(places[i]), Player, game::kAdvanceAndAttack);
    }
    for (DBBuild& building : *defender.record.mutable_city()->mutable_buildings())
      addBuilding(building, defender.attribute(PDT_LEVEL));
    for (const auto& [unit, tower] : towers_) addGuard(defender, *tower, *fight_.heroes[unit]);
    addResearch(Player, researchBonuses(attacker, PT_ATTACK));
    addResearch(Enemy, researchBonuses(defender, PT_DEFEND));
    fight_.begin();
    while (!fight_.finished()) {
      // Read before do_state, which may pass the turn to the other side.
      const bool defendersAct = fight_.state() == game::kEnemyActs;
      if (defendersAct) silenceEmptyTowers();
      fight_.do_state(false);
      if (defendersAct) spendAmmunition();
    }
  }

  FubenResult reply() const { return game::fightReply(fight_, stars()); }

  // The part of `amount` that answers to the damage done to the buildings.
  int shareOf(int amount) const {
    // Example: of two buildings with 1000 and 3000 health, the first is razed and the second lacks
    // 1000. That makes 2000 of 4000, so an amount of 500 yields 250.
    int64_t wounds = 0, health = 0;
    for (HeroFight* building : buildings_) {
      health += building->GetDataValue(MAXHP);
      wounds += building->dead ? building->GetDataValue(MAXHP) : building->missingHp();
    }
    return health > 0 ? saturate(amount * wounds / health) : 0;
  }

  // One each for half of the buildings, for the hall, and for all of them.
  int stars() const {
    const auto razed = std::ranges::count_if(buildings_, &HeroFight::dead);
    // Without this, a city with no buildings would earn stars, as 0 of 0 passes for half and for
    // all.
    if (razed == 0) return 0;
    // Three of five razed, the hall among them, give 1 + 1 + 0 = 2 stars.
    return (2 * razed >= std::ssize(buildings_)) + (hall_ && hall_->dead) + (razed == std::ssize(buildings_));
  }

 private:
  bool hasRoomForHero(GridPos corner) const {
    // For heroes two cells wide, cells 0 to 3 become the offsets (0,0), (0,1), (1,0) and (1,1).
    for (int cell = 0; cell < kRaiderCells * kRaiderCells; ++cell) {
      if (!fight_.terrain.isFree({corner.row + cell / kRaiderCells, corner.col + cell % kRaiderCells}))
        return false;
    }
    return true;
  }

  // Null when there is no room.
  HeroFight* addHero(const game::Lineup& lineup, const DBItem& card, GridPos corner, OwnerType owner,
                     int tactics) {
    const game::heroRecord* kind = GetTable().hero.find(game::linkedId(game::tableIdOf(card)));
    if (!kind || !hasRoomForHero(corner)) return nullptr;
    // Changes a copy, so that the shared table keeps the hero's usual footprint.
    enlarged_.emplace_back(*kind).footprint = kRaiderCells;
    const int level = game::levelOf(card);
    HeroFight* unit = fight_.Add_Hero(enlarged_.back(), level, corner, owner, tactics);
    unit->Modify_Skill(card, level);
    unit->InitEquipByHero(lineup, card, game::kNone);
    return unit;
  }

  static bool isTower(const DBBuild& building) {
    return buildingRow(building).buildType == BT_TOWER || buildingRow(building).buildType == BT_STONETOWER;
  }

  // A tower fights at the level of its lord, as its page says.
  void addBuilding(DBBuild& building, int lordLevel) {
    const game::buildingRecord& kind = buildingRow(building);
    // What is turned away here never enters buildings_, and so counts neither for the stars nor
    // for the loot.
    if (kind.buildType == BT_ITEM || kind.fighterHeroId < 0) return;
    HeroFight* unit = fight_.Add_Hero(kind.fighterHeroId, isTower(building) ? lordLevel : kind.level,
                                      {building.row(), building.col()}, Enemy,
                                      isTower(building) ? kShootsFromItsPlace : kIdle);
    if (!unit) return;
    buildings_.push_back(unit);
    // The pointer leads into the defender's record, so that shots lower his real stock. His
    // buildings must not be removed while the fight lasts.
    if (isTower(building)) towers_[unit->heroIndex] = &building;
    if (kind.buildType == BT_BASE) hall_ = unit;
  }

  // A tower's guard takes the first free place beside it.
  void addGuard(const PlayerState& defender, const DBBuild& tower, HeroFight& towerUnit) {
    const auto guardId = static_cast<uint64_t>(slotOf(tower, kGuardSlot));
    const int size = buildingRow(tower).size;
    // The guard may be in the line-up or not, so both bags are searched. If he is in neither, or
    // finds no room, the tower fights without his strength.
    for (const PlayerBagType bag : {HEROUSED, HERO}) {
      const DBItem* card = findBy(defender.record.bags(bag).items(), guardId, &DBItem::id);
      if (!card) continue;
      // Right, below, left, above. Right and below step over the tower, left and above over the
      // hero's own width: a tower of size 3 at (10,10) tries (10,13), (13,10), (10,8) and (8,10).
      for (const GridPos step : {GridPos{0, size}, {size, 0}, {0, -kRaiderCells}, {-kRaiderCells, 0}}) {
        const GridPos corner{tower.row() + step.row, tower.col() + step.col};
        if (HeroFight* guard = addHero(lineupOf(defender), *card, corner, Enemy, kMovesOnlyToAttack))
          return lendStrength(*guard, tower, towerUnit);
      }
    }
  }

  // A tower gains a share of its guard's health, and of the value with which it strikes.
  void lendStrength(HeroFight& guard, const DBBuild& tower, HeroFight& towerUnit) {
    const HeroDataType strike = buildingRow(tower).buildType == BT_TOWER ? DAMAGE : SPIRITS;
    const auto share = [&](HeroDataType type) {
      // The bonus counts in parts of kWhole: at a quarter of it, a guard with 2000 health lends
      // 500. The product is formed in 64 bits so that it cannot overflow.
      return saturate(int64_t{guard.GetDataValue(type)} * functionRow(tower).towerBonus / kWhole);
    };
    game::refattrRecord& bonus = bonuses_.emplace_back();
    bonus.attr = {strike, MAXHP};
    bonus.value = {share(strike), share(MAXHP)};
    towerUnit.addBonus(bonus, 0);
  }

  void addResearch(OwnerType side, const std::vector<game::refattrRecord>& bonuses) {
    for (const game::refattrRecord& bonus : bonuses) {
      // Stores a copy, because the caller's list is a temporary that is gone before the fight
      // begins.
      bonuses_.push_back(bonus);
      for (HeroFight* unit : fight_.heroes) {
        // On the defender's side this takes in the buildings as well as the guards.
        if (unit->owner == side) unit->addBonus(bonuses_.back(), 0);
      }
    }
  }

  // Runs before each of the defenders' turns, so a tower that has shot its last piece is silent
  // from the next one on. It stays on the field and still counts as a building.
  void silenceEmptyTowers() {
    for (const auto& [unit, tower] : towers_) {
      if (slotOf(*tower, kAmmunitionSlot) > 0) continue;
      fight_.heroes[unit]->aiMode = kIdle;
      fight_.heroes[unit]->skills = game::Skill_List(fight_.memory());
    }
  }

  // Each turn in which a tower shoots costs one piece.
  void spendAmmunition() {
    // Looks at the newest round alone, so it must run once after each defenders' turn. Several
    // hits in one turn still cost one piece, and a turn without attack or skill costs none.
    for (const HeroAction& turn : fight_.record.roundlist().rbegin()->actionlist3()) {
      const auto tower = towers_.find(turn.heroid());
      if (tower == towers_.end() || (turn.attacklist().empty() && turn.skilllist().empty())) continue;
      setSlot(*tower->second, kAmmunitionSlot, slotOf(*tower->second, kAmmunitionSlot) - 1);
    }
  }

  // The units refer to these rows, so they come first.
  std::deque<game::heroRecord> enlarged_;
  // A deque, because appending to it leaves references to earlier rows valid; a vector might move
  // them.
  std::deque<game::refattrRecord> bonuses_;
  game::Fight_Base fight_{kRaidFight};
  std::vector<HeroFight*> buildings_;
  // By the number of their unit.
  std::map<int, DBBuild*> towers_;
  // Stays null in a city without a hall, where the star for the hall cannot be won.
  HeroFight* hall_ = nullptr;
};

void nameSides(CityFightRecord& raid, const PlayerState& attacker, const PlayerState& defender) {
  raid.set_attack_id(attacker.id());
  raid.set_attack_name(attacker.name());
  raid.set_attack_faceid(attacker.record.avatarid());
  raid.set_defence_id(defender.id());
  raid.set_defence_name(defender.name());
  raid.set_defence_faceid(defender.record.avatarid());
  raid.set_name(defender.name());
}

// What one side wins the other loses, as far as it has any.
void awardPoints(CityFightRecord& raid, int attackerHas, int defenderHas) {
  // The loser's side is capped, the winner's is not. If a defence is worth 5 points and the
  // attacker has 3, he loses 3 and the defender still gains 5. A side at or below zero loses
  // nothing.
  const int won =
      raid.star() > 0 ? raid.star() * constant(kRaidPointsPerStar) : -constant(kRaidPointsForDefence);
  raid.set_attack_point(std::max(won, -std::max(attackerHas, 0)));
  raid.set_defence_point(std::max(-won, -std::max(defenderHas, 0)));
  raid.set_nowattackpoint(saturate(int64_t{attackerHas} + raid.attack_point()));
  raid.set_nowdefencepoint(saturate(int64_t{defenderHas} + raid.defence_point()));
}

}  // namespace

// At 20 percent, 1000 wood would give 200. A negative stock counts as empty.
Loot lootOf(const PlayerState& lord) {
  const auto part = [&](PlayerDataType type) {
    return saturate(int64_t{std::max(lord.attribute(type), 0)} * constant(kLootPercent) / 100);
  };
  return {part(PDT_WOOD), part(PDT_STONE)};
}

bool isValidPlacement(const PlayerState& attacker, std::span<const int> places) {
  // fightRaid uses the index of a place to fetch the card, so there may be fewer places than
  // heroes but not more.
  if (std::ssize(places) > kMostFormationHeroes ||
      std::ssize(places) > attacker.record.bags(HEROUSED).items_size()) {
    return false;
  }
  std::vector<GridPos> taken;
  for (const int place : places) {
    if (place == PlayerState::kNone) continue;
    const GridPos cell = game::cellOfKey(place);
    const auto overlaps = [&](GridPos other) {
      // Two heroes collide only if they are too close on both axes: with a width of two, corners
      // (0,4) and (0,5) overlap, (0,4) and (0,6) do not.
      return std::abs(other.row - cell.row) < kRaiderCells && std::abs(other.col - cell.col) < kRaiderCells;
    };
    if (!isOnRing(cell) || std::ranges::any_of(taken, overlaps)) return false;
    taken.push_back(cell);
  }
  // A raid needs somebody to fight it, so leaving everyone at home is refused.
  return !taken.empty();
}

std::vector<int> usualPlacement(const PlayerState& attacker) {
  std::vector<int> places(std::min(attacker.record.bags(HEROUSED).items_size(), kMostFormationHeroes));
  // Steps of one hero's width down column 0 keep the heroes apart: rows 2, 4, 6 and so on for a
  // width of two.
  for (int row = kRaiderCells; int& place : places)
    place = cellKey(std::exchange(row, row + kRaiderCells), 0);
  return places;
}

CityFightRecord fightRaid(const PlayerState& attacker, std::span<const int> places, PlayerState& defender,
                          Loot stock, int64_t now, Dice& dice) {
  seedFight(dice);
  // Has to precede the fight, which reads the defender's bonuses from the finished levels.
  finishDueResearch(defender, now);
  const RaidFight fight(attacker, places, defender);
  auto raid = net::leastRecord<CityFightRecord>();
  nameSides(raid, attacker, defender);
  raid.set_type(HFRT_ATTACK);
  raid.set_time(now);
  raid.set_canwood(stock.wood);
  raid.set_canstone(stock.stone);
  // The fields above hold the whole stock at stake, these two the part that the damage has earned.
  raid.set_nowwood(fight.shareOf(stock.wood));
  raid.set_nowstone(fight.shareOf(stock.stone));
  raid.set_star(fight.stars());
  raid.set_win(raid.star() > 0);
  raid.set_canrevenge(1);
  awardPoints(raid, attacker.exData(HomeFightPoint), defender.exData(HomeFightPoint));
  *raid.mutable_video() = fight.reply();
  // One star wins a raid, also while buildings still stand.
  raid.mutable_video()->mutable_fightreturn()->set_resulttype(raid.win() ? game::kFightWon
                                                                         : game::kFightLost);
  // Lists just the heroes who were sent, by the same pairing of place and card as in the fight.
  for (int i = 0; i < std::ssize(places); ++i) {
    if (places[i] < 0) continue;
    const DBItem& card = attacker.record.bags(HEROUSED).items(i);
    raid.add_heroidlist(game::tableIdOf(card));
    raid.add_herolevellist(game::levelOf(card));
  }
  return raid;
}

void Raids::keep(const CityFightRecord& raid) {
  if (records_.size() >= kRecordsKept) records_.pop_front();
  records_.push_back(raid);
}

// The pointers lead into the queue, so changes made through them last. Do not hold them across
// keep, which may drop the record behind one, or across restore.
std::vector<CityFightRecord*> Raids::recordsOf(uint64_t playerId) {
  std::vector<CityFightRecord*> own;
  for (CityFightRecord& raid : records_) {
    if (raid.attack_id() == playerId || raid.defence_id() == playerId) own.push_back(&raid);
  }
  // Of 13 records the first 3 go and the latest 10 stay; the minimum keeps a shorter list whole.
  own.erase(own.begin(), own.end() - std::min(own.size(), kRecordsShown));
  return own;
}

// Searches just the records that recordsOf returns, so a raid that has slipped out of them can no
// longer be avenged. Of several, the oldest comes first.
CityFightRecord* Raids::unavenged(uint64_t playerId, uint64_t attackerId) {
  for (CityFightRecord* raid : recordsOf(playerId)) {
    if (raid->defence_id() == playerId && raid->attack_id() == attackerId && raid->canrevenge()) return raid;
  }
  return nullptr;
}

void Raids::save(saved::Raids& saved) const {
  // Appends in queue order, which restore relies on to keep the oldest in front; `saved` should
  // hold no records beforehand.
  for (const CityFightRecord& raid : records_) *saved.add_records() = raid;
}

void Raids::restore(const saved::Raids& saved) {
  // Replaces whatever was held before.
  records_.assign(saved.records().begin(), saved.records().end());
}

}  // namespace peer
