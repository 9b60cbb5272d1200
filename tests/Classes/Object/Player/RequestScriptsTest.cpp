// Every request of the bags, the line-up and the purchases against the server's own rules, with the sample's
// player: accepted, refused, answered late and answered unreadably.
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Object/Player/My_Buy.h"
#include "Classes/Rules/Kinds.h"
#include "analytics/Analytics.h"
#include "tests/Classes/Object/Player/SmallGame.h"

namespace game {
namespace {

using testing::IsEmpty;

// Rows of the sample tables.
constexpr int kReserveHero = 10034, kSparringCards[] = {3000, 3001};
constexpr int kChest = 211, kLevelGift = 46, kIron = 301;
constexpr int kLimitedStage = 5;
constexpr int kConstantDayShieldPrice = 25;

constexpr int kSecondsToLateReply = 12;

// Looks the slot up at the moment of the call, so a script names an item and not a place that
// earlier moves may have changed. The item must be in that bag, because the result is dereferenced
// unchecked.
int slotOfItem(int bag, int itemId) {
  return static_cast<int>(me().GetBagItemByItemId(bag, itemId)->bagindex());
}

// Sends at once and always pays with gold. What target and amount mean depends on the kind of
// purchase.
void buy(int kind, int price, int target, int amount) {
  My_Buy(kind, PDT_GOLD, price, target, amount).Send_Buy();
}

void strengthen() {
  me().Qianghua(HERO, slotOfItem(HERO, kReserveHero),
                {slotOfItem(HERO, kSparringCards[0]), slotOfItem(HERO, kSparringCards[1])});
}

// The price follows from the number of slots already open: with 30 open it is 29 less the offset
// of the bag's table row. The amount passed is that same open count, not the number of slots
// wanted.
void buyBagSlot() {
  const int open = me().GetBagNowCount(CARRY);
  buy(kBuyBagSlots, open - 1 - GetTable().bag.row(CARRY).slotPriceOffset, CARRY, open);
}

// BuyPhysic asks through the purchase dialog. The hook stands in for a player who agrees at once,
// so the script needs no user interface.
void buyActionPoints() {
  hook::showBuyDialog = [](const My_Buy& purchase, auto, auto, auto) { purchase.Send_Buy(); };
  me().BuyPhysic();
}

void buyRaid() { buy(BT_HOME_FIGHT_COUNT, GetTable().consumption.row(BuyHomeFightCount).param1, 0, 1); }

void buyShield() {
  buy(BT_HOME_FIGHT_SHIELD, TableHelper::getConstValue(kConstantDayShieldPrice), HFBSCDT_ONEDAY, 1);
}

// The purchase must name the current boss, whose index only the reply of GetWorldBoss tells.
// BuyObjects therefore leaves some steps after this function has returned.
void buyEncouragement() {
  server().GetWorldBoss(0, [](const WorldBoss& boss) { buy(BT_BOSS_BUFF, 50, boss.bossindex(), 1); });
}

// One row of the test table: what the player does, the request that must come of it, and how the
// outcome shows.
struct Script {
  const char* name;
  // Also fills the %s of the fault commands, so it must be the request's exact name.
  const char* method;
  void (*perform)();
  // Whether a refusal is shown to the player.
  enum { kSilent, kToast } refusal;
  // Null where no analytics event is expected; the check is then skipped.
  const char* event;
};

// Each row is performed twice on one game, first refused and then accepted, so it must still be
// possible after its own refusal. The names become test names and must be unique and made of
// letters and digits.
const Script kScripts[] = {
    {"Join", "HeroOnFight", [] { me().Up_Hero(slotOfItem(HERO, kReserveHero), 1, 0); }, Script::kSilent,
     "hero-on-fight"},
    {"Replace", "HeroOnFight", [] { me().Up_Hero(slotOfItem(HERO, kReserveHero), 0, 3); }, Script::kSilent,
     "hero-on-fight"},
    {"Rest", "HeroReset", [] { me().Down_Hero(1, true); }, Script::kSilent, "hero-reset"},
    {"Swap", "HeroSwap", [] { me().Swap_Hero(0, 2, 3); }, Script::kSilent, "hero-swap"},
    {"Strengthen", "QiangHua", strengthen, Script::kToast, "hero-enhance"},
    {"Move", "Move_item", [] { me().Move_item(CARRY, slotOfItem(CARRY, kIron), STORE, 2); }, Script::kSilent,
     "item-move"},
    {"Chest", "UseGiftItem", [] { me().useGift(CARRY, slotOfItem(CARRY, kChest)); }, Script::kSilent,
     "use-item-gift"},
    {"LevelGift", "UseGiftItem", [] { me().useGift(CARRY, slotOfItem(CARRY, kLevelGift)); }, Script::kSilent,
     "use-item-gift"},
    {"BagSlot", "BuyObjects", buyBagSlot, Script::kToast, "buy-object"},
    {"ActionPoints", "BuyObjects", buyActionPoints, Script::kToast, "buy-object"},
    {"StageEntry", "BuyObjects",
     [] { buy(BT_FUBEN, GetTable().stage.row(kLimitedStage).entryPrice, kLimitedStage, 1); }, Script::kToast,
     "buy-object"},
    {"BossRest", "BuyObjects", [] { buy(BT_BOSS_CD, 8, 0, 1); }, Script::kToast, "buy-object"},
    {"Encouragement", "BuyObjects", buyEncouragement, Script::kToast, "buy-object"},
    {"RaidTimer", "BuyObjects", [] { buy(BT_HOMT_FIGHT_CD, 100, 0, 1); }, Script::kToast, "buy-object"},
    {"Raid", "BuyObjects", buyRaid, Script::kToast, "buy-object"},
    {"Shield", "BuyObjects", buyShield, Script::kToast, "buy-object"},
    {"Astrology", "DoAstrology", [] { me().DoAstrology(0, 3); }, Script::kToast, nullptr},
};

// Found by the test framework through the namespace. Without it a failing parameter would be
// printed as raw bytes.
void PrintTo(const Script& script, std::ostream* out) { *out << script.name; }

// A fresh game for each script, prepared so that every one of them has something to act on.
class RequestScript : public testing::TestWithParam<Script> {
 protected:
  // Everything is set on the server first and fetched afterwards, so that client and server agree
  // before the script begins.
  RequestScript() {
    game.peer().command("attribute PDT_PHYSICAL 20");
    game.peer().command("timer 6 23 600");
    game.peer().command("boss 0 100000000 600");
    peer::World& world = game.peer().world();
    // The attack is made directly in the server's world, without a request, so it does not count
    // among those of the client.
    world.boss.attack(world.player(), world.now(), world.dice);
    game.peer().player().setExData(GetTable().stage.row(kLimitedStage).entriesExData, 3);
    game.fetch();
    // The store bag is asked for besides the general fetch, because the Move script puts its item
    // there.
    me().RequestBagInfo(STORE);
    game.settle();
    // Comes last, so that only events of the script itself remain on record.
    analytics::clearRecord();
  }

  // Waits until the time-out, a late reply and delayed pushes are over. `settle` would wait for ever on a
  // request that never gives up.
  void perform(const std::string& fault = {}) {
    // The fault has to be in place before the request is sent. An empty one leaves the server as
    // it is, which the second, successful round uses.
    if (!fault.empty()) game.peer().command(formatText(fault, GetParam().method));
    GetParam().perform();
    for (int i = 0; i < 4; ++i) game.step();
    // With a delay of 12 seconds this makes 17 steps of one second, so the late reply falls well
    // inside the wait.
    for (int second = 0; second < kSecondsToLateReply + 5; ++second) game.step(1);
    for (int i = 0; i < 4; ++i) game.step();
  }

  // The whole record in serialized form, so a change in any field is noticed without naming it.
  std::string serverState() { return game.peer().player().record.SerializeAsString(); }

  // Does not say whether the deed went through, only that nobody is left waiting and both sides
  // hold the same state.
  void expectAgreement() {
    EXPECT_EQ(global().waitingCount(), 0);
    EXPECT_EQ(game.differences(), "");
  }

  PlayerGame game;
};

TEST_P(RequestScript, IsTakenBackWhenRefusedAndThenGoesThrough) {
  const std::string before = serverState();
  perform("refuse %s ERR_UNKNOWN");
  EXPECT_EQ(game.differences(), "");
  // The parentheses choose the constructor that takes a count: kToast gives one element,
  // {ERR_UNKNOWN}, and kSilent gives none. Braces would make a list of two numbers.
  EXPECT_EQ(game.takeErrors(), std::vector<int>(GetParam().refusal == Script::kToast, ERR_UNKNOWN));

  analytics::clearRecord();
  perform();
  // The comparison reaches back to before the refusal, so it shows that the second attempt really
  // changed something on the server.
  EXPECT_NE(serverState(), before);
  EXPECT_EQ(game.differences(), "");
  EXPECT_THAT(game.takeErrors(), IsEmpty());
  // One refused and one accepted. A third would mean that the client repeats a deed by itself.
  EXPECT_THAT(game.peer().requests(GetParam().method), testing::SizeIs(2));
  if (GetParam().event) {
    EXPECT_THAT(analytics::record(),
                testing::Contains(testing::Field(&analytics::Call::name, GetParam().event)));
  }
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST_P(RequestScript, SurvivesALateReply) {
  perform("delay %s " + std::to_string(kSecondsToLateReply));
  expectAgreement();
}

TEST_P(RequestScript, SurvivesADamagedReply) {
  perform("damage %s");
  expectAgreement();
}

INSTANTIATE_TEST_SUITE_P(, RequestScript, testing::ValuesIn(kScripts),
                         [](const auto& info) { return info.param.name; });

// The client lets the hero join because only the server's record was narrowed and nothing was
// fetched since. The refusal comes after 12 seconds, and 13 are waited.
TEST(RequestScripts, ALateRefusalOfTheLineUpIsStillTakenBack) {
  PlayerGame game;
  // The server's field is smaller than the model believes.
  game.peer().player().bag(HEROUSED).set_count(me().GetBagItemsCount(HEROUSED));
  game.peer().command("delay HeroOnFight 12");
  ASSERT_TRUE(me().Up_Hero(slotOfItem(HERO, kReserveHero), 1, 0));
  game.advance(13);
  EXPECT_EQ(game.differences(), "");
}

TEST(RequestScripts, ARefusedRefreshLeavesTheOldCopyAndIsTriedAgainLater) {
  // Values other than the defaults, so that a copy which was emptied or overwritten would show up
  // as a difference.
  PlayerGame game({"exdata 200 7", "flag 600"});
  for (const char* method : {"GetPlayerAttributes", "GetPlayerExData", "GetPlayerExFlag"}) {
    // The refused reply also carries data. The 99 must not find its way into the model.
    game.peer().command(formatText("reply %s Error: ERR_UNKNOWN Data { Values: 99 }", method));
  }
  me().RequestAttribute();
  me().RequestExData();
  me().RequestExFlag();
  game.settle();
  EXPECT_EQ(game.differences(), "");
  // Settling does not wait for the next attempt, so the doubt is still open here. The prepared
  // replies are used up by then, and the attempt within the next second succeeds.
  EXPECT_TRUE(me().stateReader.isInDoubt());
  game.advance(1);
  EXPECT_FALSE(me().stateReader.isInDoubt());
}

}  // namespace
}  // namespace game
