// The player model at its fullest: the fetch after signing in, and the values of one hero.
#include "Classes/Data/Table.h"
#include "Classes/Object/Player/HeroValues.h"
#include "benchmarks/Measure.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

constexpr int kItemsPerBag = 500;
constexpr int kHeroesOnField = 12;
constexpr int kFetchRuns = 10;
constexpr int kHeroRuns = 200;
constexpr double kMostFetchMilliseconds = 50;
constexpr double kMostHeroMicroseconds = 20;

std::vector<int> itemsOfBag(int bag) {
  std::vector<int> ids;
  for (const itemRecord& item : GetTable().item) {
    if (item.bag == bag) ids.push_back(item.id);
  }
  return ids;
}

void fillBag(peer::PlayerState& player, PlayerBagType bag) {
  // The heroes on the field are of the same kinds as those in the hero bag, so both bags draw on
  // the same ids.
  const std::vector<int> ids = itemsOfBag(bag == HEROUSED ? HERO : bag);
  player.bag(bag).clear_items();
  player.bag(bag).set_count(kItemsPerBag);
  // The ids start over when they run out: three of them give the indices 2, 1, 0, 2 and so on.
  // There has to be at least one.
  for (int i = 0; i < kItemsPerBag; ++i) {
    // From the end, where the strongest are.
    const int id = ids[ids.size() - 1 - i % ids.size()];
    // Heroes come at their kind's highest level. Those of HEROUSED also get a position, their
    // index, while those of HERO get none.
    if (bag == HERO || bag == HEROUSED)
      player.addHero(id, GetTable().hero.row(linkedId(id)).maxLevel,
                     bag == HERO ? peer::PlayerState::kNone : i);
    else if (bag == EQUIP)
      player.addEquipment(id, 1);
    else
      player.addItem(bag, id, 1);
  }
}

// A building on every cell.
void fillCity(peer::PlayerState& player) {
  DBCity& city = *player.record.mutable_city();
  // A copy, because clearing the city removes the very buildings that serve as patterns below. The
  // city needs at least one to begin with.
  const DBCity kinds = city;
  city.clear_buildings();
  for (int cell = 0; cell < int{MaxCityRow} * MaxCityCol; ++cell) {
    DBBuild& building = *city.add_buildings() = kinds.buildings(cell % kinds.buildings_size());
    building.set_createid(cell);
    building.set_row(cell / MaxCityCol);
    building.set_col(cell % MaxCityCol);
  }
}

// The slowest of the hero bag's kinds, each wearing the last three pieces of a full bag.
double slowestHeroMilliseconds() {
  GamePlayer& player = *GetPlayer();
  // Leaves the first 12 heroes on the field and deletes the other 488.
  player.getBag(HEROUSED)->mutable_items()->DeleteSubrange(kHeroesOnField, kItemsPerBag - kHeroesOnField);
  double slowest = 0;
  // fillBag() went through the ids once before repeating any, so the first positions hold each
  // kind once, as long as there are no more than 500 kinds.
  for (int position = 0; position < std::ssize(itemsOfBag(HERO)); ++position) {
    DBItem& hero = *player.GetBagItem(HERO, position);
    for (int worn = kItemsPerBag; int slot : kEquipmentSlots) {
      player.SetBagItemExData(HERO, hero.id(), slot, player.GetBagItem(EQUIP, --worn)->id());
    }
    // Read before the timing starts, so that only computing the values is measured.
    const int heroId = linkedId(tableIdOf(hero)), level = itemExNumber(hero, HEDT_LEVEL);
    const auto allValues = [&] {
      for (int type = 0; type < HERODATACOUNT; ++type)
        GetHeroData(heroId, level, static_cast<HeroDataType>(type), &hero);
    };
    slowest = std::max(slowest, bench::medianTime(kHeroRuns, allValues));
  }
  return slowest;
}

int run() {
  PlayerGame game;
  for (PlayerBagType bag : {CARRY, HERO, HEROUSED, EQUIP, PIECE}) fillBag(game.peer().player(), bag);
  fillCity(game.peer().player());

  const double fetch = bench::medianTime(kFetchRuns, [&] {
    // Dropping the player's data makes each run fetch from nothing; the release itself is part of
    // the time.
    PlayerData::release();
    game.fetch();
  });
  bench::print("fetch: 5 x 500 items, 600 buildings, with the server's work", fetch, "ms",
               kMostFetchMilliseconds);

  // The median is in milliseconds, the goal in microseconds.
  const double hero = 1e3 * slowestHeroMilliseconds();
  bench::print("all 14 values of the slowest hero, with full bags", hero, "us", kMostHeroMicroseconds);
  // The exit code is 0 only when both goals are met.
  return fetch <= kMostFetchMilliseconds && hero <= kMostHeroMicroseconds ? 0 : 1;
}

}  // namespace
}  // namespace game

int main() { return game::run(); }
