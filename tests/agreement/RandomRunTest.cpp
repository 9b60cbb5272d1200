// The model and the loopback server work out every request on their own. Here they must arrive at the same
// state after each of many random ones. The runs are short; RUN_MOVES=10000 RUN_SEED=7 ./test agreement makes
// them long and different.
#include <gmock/gmock.h>

#include "tests/agreement/RandomPlayer.h"

namespace game {
namespace {

constexpr int kShortRun = 600;
constexpr int kLongestWait = 5000;
constexpr int kRefusedPercent = 8;

int setting(const char* name, int usual) {
  const char* value = std::getenv(name);
  return value ? std::atoi(value) : usual;
}

std::vector<Move> allMoves() {
  std::vector<Move> moves;
  for (const auto family : {bossMoves(), cityMoves(), itemMoves(), socialMoves(), serverMoves()}) {
    moves.insert(moves.end(), family.begin(), family.end());
  }
  return moves;
}

// Reading the state again would hide a difference, and is how the model answers a refusal.
void expectNoRepair(PlayerGame& game, const Move& move) {
  EXPECT_THAT(game.takeErrors(), testing::IsEmpty());
  if (move.reading == kReadsAll) return;
  const bool readsAttributes = move.reading & kReadsAttributes, readsBags = move.reading & kReadsBags;
  EXPECT_TRUE(readsAttributes || game.peer().requests("GetPlayerAttributes").empty());
  EXPECT_THAT(game.peer().requests("GetCityInfo"),
              testing::Not(testing::Contains(testing::HasSubstr("isSelf: 1"))));
  EXPECT_TRUE(readsBags || game.peer().requests("GetBagInfo").empty());
}

// What both sides take alike shows in no comparison between them.
struct Holdings {
  explicit Holdings(const GamePlayer& model) : level(model.level()) {
    for (int type = 0; type < PDT_COUNT; ++type) attributes[type] = model.GetAttribute(type);
  }
  int level;
  std::array<int, PDT_COUNT> attributes;
};

void expectOnlyCosts(const Holdings& before, const Holdings& after, const Move& move) {
  for (int type = 0; type < PDT_COUNT; ++type) {
    const bool isLevelUp = type == PDT_EXPERIENCE && after.level > before.level;
    if (move.costs.test(type) || isLevelUp) continue;
    EXPECT_GE(after.attributes[type], before.attributes[type]) << "attribute " << type;
  }
}

// Goes on for longer, if it must, until `kinds` different moves have been played.
void playAtRandom(PlayerGame& game, size_t kinds = 0) {
  const int seed = setting("RUN_SEED", 1);
  RandomPlayer player{game, std::mt19937(seed)};
  player.command("seed", seed);
  player.model.startClocks();
  player.model.RequestBagInfo(STORE);
  player.settle();

  const std::vector<Move> moves = allMoves();
  std::map<std::string, int> played;
  const int length = setting("RUN_MOVES", kShortRun);
  for (int count = 0; count < length || (played.size() < kinds && count < kLongestWait);) {
    const Move& move = *player.oneOf(moves);
    const bool refused = move.request && player.chance(kRefusedPercent);
    SCOPED_TRACE(testing::Message() << "move " << count << ": " << move.name << (refused ? ", refused" : ""));
    game.takeErrors();
    game.peer().clearRequests();
    game.peer().faults() = {};
    if (refused) player.command("refuse", move.request, "ERR_UNKNOWN");
    const Holdings before(player.model);
    const bool isPlayed = move.play(player);
    player.settle();
    if (!isPlayed) continue;
    EXPECT_EQ(game.differences(), "");
    expectOnlyCosts(before, Holdings(player.model), move);
    if (!refused) expectNoRepair(game, move);
    ++played[move.name];
    ++count;
    if (testing::Test::HasFailure()) return;
  }
  EXPECT_THAT(game.warnings(), testing::IsEmpty());
  EXPECT_GE(played.size(), kinds);
  for (const Move& move : moves) std::printf("%6d %s\n", played[move.name], move.name);
}

TEST(RandomRun, TheSamplePlayerAgreesWithTheServerAfterEveryMove) {
  PlayerGame game;
  playAtRandom(game, allMoves().size());
}

TEST(RandomRun, SoDoesANewCharacterWhoBuildsHisCity) {
  PlayerGame game;
  server().LoginUCBySid(0, "newcomer", expectAccepted);
  server().CreateCharacter("新主公", PGD_MALE, expectAccepted);
  server().HeroSelect(TableHelper::getConstValue(0), expectAccepted);
  game.fetch();
  ASSERT_EQ(GetPlayer()->level(), 1);
  playAtRandom(game);
  EXPECT_GT(GetPlayer()->GetBuildingCount(), 8);
}

// On a phone: several requests at once, some of them refused, lost or late, time that passes meanwhile, and a
// game that leaves for the background at any moment.
TEST(RandomRun, AfterAnyTurmoilARestFindsTheModelRight) {
  constexpr const char* kFaults[] = {"refuse * ERR_UNKNOWN", "drop *", "damage *", "delay * 1",
                                     "refuse * ERR_NOT_LOGIN"};
  PlayerGame game;
  global().floatButtonHidden = false;
  RandomPlayer player{game, std::mt19937(setting("RUN_SEED", 1))};
  player.model.startClocks();
  player.model.RequestBagInfo(STORE);
  player.settle();
  const std::vector<Move> moves = allMoves();
  refusalsAreDueToFaults = true;
  for (int round = 0; round < setting("RUN_MOVES", kShortRun) / 4 && !testing::Test::HasFailure(); ++round) {
    std::string played;
    for (int count = 1 + player.below(6); count > 0; --count) {
      const Move& move = *player.oneOf(moves);
      // A sign-in that is refused would end the session.
      if (global().isSignedIn() && player.chance(25)) player.command(*player.oneOf(kFaults));
      if (move.play(player)) played += std::string(", ") + move.name;
      // The server hears of it before more time goes by.
      for (int step = 0; step < 2; ++step) game.step(0);
      game.peer().faults() = {};
      if (player.chance(30)) game.step(player.below(3));
      if (!player.chance(10)) continue;
      global().enterBackground();
      game.step(player.below(100));
      global().enterForeground();
      played += ", leave and return";
    }
    SCOPED_TRACE(testing::Message() << "round " << round << played);
    game.peer().faults() = {};
    EXPECT_EQ(player.differences(), "");
  }
  refusalsAreDueToFaults = false;
  game.takeErrors();
  game.warnings();
}

// Found by a long run.
TEST(RandomRun, ARefusedStrengtheningGivesAFedCardItsEquipmentBack) {
  PlayerGame game({"attribute PDT_MONEY 1000000", "refuse QiangHua ERR_UNKNOWN"});
  // The second hero of the line-up wears three pieces.
  const int slot = GetPlayer()->GetFirstSpaceIndex(HERO);
  ASSERT_TRUE(GetPlayer()->Down_Hero(1, true));
  ASSERT_EQ(GetPlayer()->Qianghua(HERO, 0, {slot}), PlayerLineup::kStrengthenSent);
  game.settle();
  EXPECT_EQ(game.differences(), "");
}

}  // namespace
}  // namespace game
