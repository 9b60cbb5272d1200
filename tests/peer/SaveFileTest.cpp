/*
 * Each test drives a real server through a connected client, stops it, starts another on the same
 * save file, and checks what came back. The restart helpers destroy the running server and return
 * a client of the new one, so state is looked up again after each call. Some checks go through
 * requests, others read the server's world directly in memory. The tests also cover a file that
 * can't be opened, files cut short, and game time that passes while no server exists.
 */
#include "Saved.pb.h"
#include "engine/base/Clock.h"
#include "peer/rules/City.h"
#include "tests/peer/PeerFixture.h"

namespace peer::test {
namespace {

const std::string kDigest(32, 'a');

class SaveFile : public PeerFixture {
 protected:
  // Stops the running server, starts another on the same file, and connects.
  Client& restart() {
    // Destroys the old server with its whole world, so a PlayerState, DBItem or building obtained
    // before this point must not be used afterwards. Keep ids and look the objects up again.
    running.reset();
    running.emplace(Options{.scenario = "build/pack/scenario.txt", .saveFile = file});
    return connect(running->gameAddress(), net::SimpleEncrypter::kName);
  }

  // The same, signed in as the scenario's lord.
  Client& restartAndSignIn() {
    Client& client = restart();
    EXPECT_EQ(ask(client, &Client::LoginUCBySid, 1, "first@uc"), ERR_OK);
    return client;
  }

  // Gives an empty string if the file can't be opened, so a search for something absent would pass
  // on a missing file too.
  std::string fileBytes() const {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
  }

  // Serialises the world held in memory, not the file, so two servers can be compared by what they
  // actually loaded.
  std::string worldBytes() {
    saved::World world;
    running->world().save(world);
    return world.SerializeAsString();
  }

  const std::filesystem::path file = folder.path / "server.world";
  std::optional<Server> running;
};

TEST_F(SaveFile, AccountsAndCharactersAreThereAtTheNextStart) {
  Client& first = restart();
  ask(first, &Client::NewUserByMac, "42");
  ask(first, &Client::LoginByMac, "42");
  EXPECT_EQ(ask(first, &Client::SetCharacterName, "大耳").error(), ERR_OK);
  ask(first, &Client::NewUserByUserNamePwd, "newcomer", kDigest);
  ask(first, &Client::LoginByUserNamePwd, "newcomer", kDigest, "42");
  // Drawn before the last request, since only a request makes the server save.
  const uint64_t device = running->world().nextDeviceNumber();
  EXPECT_EQ(ask(first, &Client::CreateCharacter, "新主公", PGD_MALE).error(), ERR_OK);
  // Taken after the last request and before the restart, so it holds everything the next server
  // has to load.
  const std::string world = worldBytes();

  Client& second = restart();
  // Compared as a bool so that a failure doesn't print two binary strings.
  EXPECT_TRUE(worldBytes() == world);
  // A number handed out before the restart must not be handed out again.
  EXPECT_GT(running->world().nextDeviceNumber(), device);
  EXPECT_EQ(ask(second, &Client::LoginByUserNamePwd, "newcomer", std::string(32, 'b'), "42"), ERR_WRONG_PWD);
  EXPECT_EQ(ask(second, &Client::LoginByUserNamePwd, "newcomer", kDigest, "42"), ERR_OK);
  EXPECT_EQ(ask(second, &Client::GetUserInfo, 2).info().name(), "新主公");
  EXPECT_EQ(ask(second, &Client::LoginByMac, "42"), ERR_OK);
  EXPECT_EQ(ask(second, &Client::GetUserInfo, 2).info().name(), "大耳");
  // The scenario's player is taken for good.
  EXPECT_EQ(ask(second, &Client::LoginUCBySid, 1, "third"), ERR_OK);
  EXPECT_EQ(ask(second, &Client::GetUserInfo, 0).hasplayer(), 0);

  // The digest must not appear in the file in the form the client sends it.
  EXPECT_EQ(fileBytes().find(kDigest), std::string::npos);
  using std::filesystem::perms;
  EXPECT_EQ(std::filesystem::status(file).permissions(), perms::owner_read | perms::owner_write);
}

TEST_F(SaveFile, OneThatCannotBeOpenedIsNotReplaced) {
  // Nobody can open a link to itself, not even someone who may read every file.
  std::filesystem::create_symlink(file, file);
  // The exception leaves the optional empty, so no server is running when the link is checked.
  EXPECT_THROW(restart(), std::runtime_error);
  // Looks at the link itself without following it; a server that wrote a new file over it would
  // fail here.
  EXPECT_TRUE(std::filesystem::is_symlink(file));
}

TEST_F(SaveFile, ResearchEndsAndShopsRestockWhileNothingRuns) {
  constexpr int kTent = 60023, kMarket = 90007, kFirstTechnology = BDPT_ATTACK_UPGRADING_START + 1;
  constexpr int kPlaceInFirstShop = 0, kPlaceInSecondShop = 4;
  Client* client = nullptr;
  const auto returnAfter = [&](int minutes) {
    running.reset();
    // The clock moves between stopping one server and starting the next, so no server sees the
    // time pass.
    engine::clock().advance(minutes * 60);
    client = &restart();
    // A failed ASSERT leaves only this lambda, not the test, and needs it to return void.
    ASSERT_EQ(ask(*client, &Client::LoginByMac, "42"), ERR_OK);
  };
  const auto tent = [&](int slot) { return firstBuildingOf(running->player(), BT_TENT)->exdata(slot); };
  const auto buy = [&](int place) {
    ask(*client, &Client::GetBuildingInfo, kMarket);
    return ask(*client, &Client::CityMarketBuy, kMarket, place).error();
  };
  engine::clock().set(std::chrono::seconds(1'800'000'000));
  ask(restart(), &Client::NewUserByMac, "42");
  returnAfter(0);
  const int level = static_cast<int>(tent(kFirstTechnology));
  ASSERT_EQ(ask(*client, &Client::CityPlungerTecUp, kTent, level).error(), ERR_OK);
  for (const int place : {kPlaceInFirstShop, kPlaceInSecondShop}) ASSERT_EQ(buy(place), ERR_OK);

  // The research takes an hour, and the shops restock after six and twelve.
  returnAfter(59);
  // Only 59 minutes have passed: the shop still refuses a second purchase, and the key slot still
  // holds the level being researched.
  EXPECT_EQ(buy(kPlaceInFirstShop), ERR_BUILDING_MARKET_BUY);
  EXPECT_EQ(tent(BDPT_ATTACK_UPGRADING_KEY), level);
  // Now 59 + 360 = 419 minutes in all, past the hour and the six-hour restock but short of the 720
  // minutes the second shop needs.
  returnAfter(6 * 60);
  EXPECT_EQ(buy(kPlaceInFirstShop), ERR_OK);
  EXPECT_EQ(buy(kPlaceInSecondShop), ERR_BUILDING_MARKET_BUY);
  EXPECT_EQ(tent(BDPT_ATTACK_UPGRADING_KEY), 0);
  EXPECT_EQ(tent(kFirstTechnology), level + 1);
  // 779 minutes in all, past twelve hours. The technology must still be at level + 1, so finished
  // research isn't applied again at a later start.
  returnAfter(6 * 60);
  EXPECT_EQ(buy(kPlaceInSecondShop), ERR_OK);
  EXPECT_EQ(tent(kFirstTechnology), level + 1);
}

TEST_F(SaveFile, WhatThePlayerHasDoneOutlastsARestart) {
  constexpr int kHeroCard = 10012, kSword = 504, kOffer = 2;
  engine::clock().set(std::chrono::seconds(1'800'000'000));
  Client* client = &restartAndSignIn();
  // These lambdas search the current server at each call, which keeps them valid after a restart.
  const auto lord = [&]() -> PlayerState& { return running->player(); };
  const auto smithy = [&] { return firstBuildingOf(lord(), BT_SMITHY); };
  const auto neighbour = [&] { return running->world().findPlayer("孙仲谋"); };
  for (const char* line : {"attribute PDT_MONEY 1000000", "attribute PDT_LEAGUESCORE 9999"})
    running->command(line);
  // Only the ids are kept, since the objects go away with the server.
  const uint64_t pupil = lord().addHero(kHeroCard, 12)->id(), sword = lord().addEquipment(kSword, 0)->id();

  // The cases run in order on one continuing world, so each starts from what the earlier ones
  // left. They capture client by reference and so use the newest connection.
  const struct {
    const char* what;
    std::function<void()> play;
    std::function<int64_t()> value;
  } cases[] = {
      {"a skill's level",
       [&] {
         // A material that is a level ahead never fails.
         DBItem& material = *lord().addHero(kHeroCard, 1);
         const int skill = static_cast<int>(extra(material, HEDT_SKILL));
         setExtra(material, HEDT_SKILL, skill + 1);
         Int64Array ids;
         ids.add_items(material.id());
         EXPECT_EQ(ask(*client, &Client::HeroSkillLevelup, HERO, pupil, skill, ids), ERR_OK);
       },
       [&] { return extra(*lord().heroById(pupil), HEDT_SKILL); }},
      {"a forged piece",
       [&] { ask(*client, &Client::EquipEnhance, cellKey(smithy()->row(), smithy()->col()), sword); },
       [&] { return extra(*lord().itemById(EQUIP, sword), EEDT_ENHANCELEVEL); }},
      {"the forge's heat",
       [&] { ask(*client, &Client::EquipEnhance, cellKey(smithy()->row(), smithy()->col()), sword); },
       [&] { return slotOf(*smithy(), ExDataTotalTime); }},
      {"the league shop's ration", [&] { ask(*client, &Client::LeagueShopBuy, kOffer); },
       [&] { return lord().exData(GetTable().store.row(kOffer).buyExData); }},
      {"the share awards", [&] { ask(*client, &Client::ReceiveShareToFriendAward, 0); },
       [&] { return lord().exData(ShareToFriend); }},
      {"a word to somebody near who is away",
       [&] {
         client->SendMessage2WorkerByAreaPlayer(neighbour()->id(), "在吗");
         exchange();
       },
       [&] { return neighbour()->record.areamessagelist_size(); }},
  };
  for (const auto& [what, play, value] : cases) {
    const int64_t before = value();
    play();
    const int64_t after = value();
    // Without this, a play that did nothing would pass the check after the restart.
    EXPECT_NE(after, before) << what;
    client = &restartAndSignIn();
    EXPECT_EQ(value(), after) << what;
  }
}

TEST_F(SaveFile, AMiniGameThatWasPaidForStillGivesItsPrize) {
  constexpr int kPairsItem = 5000, kFlightItem = 5001;
  Client* client = &restartAndSignIn();
  const auto heroCount = [&] { return running->player().bag(HERO).items_size(); };
  // The reply begins with the tries.
  const auto begin = [&](auto use, int itemId) {
    // A copy, because the item's place and id are read again while the request is built.
    const DBItem item = *running->player().addItem(CARRY, itemId, 1);
    const Int32Array reply = ask(*client, use, CARRY, item.bagindex(), item.id()).data();
    // The restart falls between paying and reporting the result, so the new server must know the
    // game from the file alone.
    client = &restartAndSignIn();
    return std::vector<int>(reply.values().begin() + 1, reply.values().end());
  };
  const int before = heroCount();
  const std::vector<int> board = begin(&Client::UseDuiduiPeng, kPairsItem);
  // Reports the first card and its match. With a board of 3, 5, 3, 5 the search starts at index 1,
  // finds the 3 at index 2, and sends 0 and 2.
  client->DuiduiPengResult(
      0, static_cast<int>(std::find(board.begin() + 1, board.end(), board[0]) - board.begin()));
  exchange();
  EXPECT_EQ(heroCount(), before + 1);
  const std::vector<int> flight = begin(&Client::UseHeroBird, kFlightItem);
  client->HeroBirdResult(0, flight[0], 0, 1);
  exchange();
  EXPECT_EQ(heroCount(), before + 2);
}

TEST_F(SaveFile, ADamagedOneIsSetAsideAndTheScenarioBeginsAgain) {
  restart();
  // Differs from the scenario's 1200, so reading 1200 later proves that the scenario was loaded
  // afresh.
  running->command("attribute PDT_GOLD 7");
  running.reset();
  const std::string whole = fileBytes();
  // An empty file, half of one, and one lacking just its last byte must all count as damaged.
  for (const size_t length : {size_t{0}, whole.size() / 2, whole.size() - 1}) {
    folder.write(file.filename(), whole.substr(0, length));
    restart();
    EXPECT_EQ(running->player().attribute(PDT_GOLD), 1200);
    // The size shows that the file set aside is the one from this round, not one left by the round
    // before.
    EXPECT_EQ(std::filesystem::file_size(file.string() + ".damaged"), length);
  }
}

}  // namespace
}  // namespace peer::test
