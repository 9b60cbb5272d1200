/*
 * Boots the client against a peer server whose replies, delays and faults are scripted with text
 * commands. A command is given before the step of the boot that it is to affect. Then `bootTo`
 * runs to a named state or `boot` runs on to the end, and the test looks at the requests that the
 * peer received, at the global state and at the texts on the screen. Tests that start the game
 * twice give both games one home folder, so that the second finds what the first has stored.
 */
#include "Classes/App/LoadingLayer.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Update/CVersion.h"
#include "engine/base/Files.h"
#include "engine/ui/Widget.h"
#include "net/NetworkManager.h"
#include "tests/support/BootedGame.h"

namespace game {
namespace {

using engine::files;
using engine::TemporaryFolder;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using enum SceneState::EnumSceneState;

// In seconds, just beyond the ordinary time-out, which a test above reads back from the
// NetworkManager as 10000 milliseconds.
constexpr double kPastTimeOut = 10.5;

// Joins method and request text with a blank, as in "GetUniqueNumber placeholder: 0", so that one
// expectation covers order and content of the calls.
std::vector<std::string> callsTo(peer::Server& server) {
  std::vector<std::string> calls;
  for (const peer::Request& request : server.requests()) {
    calls.push_back(std::string(request.method->name) + " " + request.text());
  }
  return calls;
}

std::string resourceVersion() { return CVersion::GetSingletonPtr()->GetResourceVer(); }

// Version 17 changes a table and brings two files of art.
void offerUpdate(peer::Server& server) {
  // `resources` lives only until this function returns, so the files have to be written before the
  // folder is handed to the server.
  const TemporaryFolder resources;
  files().makeFolder(resources.path() + "iphone/card");
  // A table starts with a line of column names and a line of types. The one row gives id 1 the
  // value 4711, by which a test can recognise the updated table.
  files().write(resources.path() + "ConstValue.txt", "id\tvalue\nint\tint\n1\t4711\n");
  files().write(resources.path() + "iphone/card/first.txt", "first");
  files().write(resources.path() + "iphone/card/second.txt", "second");
  server.http().setResources(resources.path());
  server.command("version 17");
}

// Returns as soon as the request has reached the server. Together with "http-slow" this leaves the
// download under way, so that a test can interrupt it.
void awaitDownloadOf(BootedGame& game, std::string_view name) {
  const auto isAsked = [&](const std::string& path) { return path.find(name) != std::string::npos; };
  game.runUntil([&] { return std::ranges::any_of(game.peer().http().requests(), isAsked); }, name);
}

// A reply of 0 is not stored as a device number. The player has to confirm a box, and the boot
// then asks again and keeps the number from the regular reply.
TEST(Boot, KeepsNoEmptyDeviceNumber) {
  BootedGame game;
  game.peer().command("reply GetUniqueNumber ReturnValue: 0");
  game.start();
  game.tapText("确定");
  game.boot();
  EXPECT_EQ(global().uniqueNumber, "7000000001");
}

// The step reports 10 and 20 go out with an empty number, as GetUniqueNumber is answered only
// after them; 30 and 40 carry it. The second start finds the number in the shared home folder, so
// it neither asks for one nor reports its steps.
TEST(Boot, AsksForADeviceNumberAndReportsItsStepsOnTheFirstStartOnly) {
  const TemporaryFolder home;
  {
    // The block ends the first game before the second one opens the same home folder.
    BootedGame game({.home = home.path()});
    game.boot();
    EXPECT_THAT(callsTo(game.peer()),
                ElementsAre(R"(SendMessage msg: ",,10")", R"(GetVersion str: "1.0.0.p.c.3")",
                            R"(SendMessage msg: ",,20")", "GetUniqueNumber placeholder: 0",
                            R"(SendMessage msg: ",7000000001,30")", R"(GetServerList str: "1.0.0.p.c.3")",
                            R"(SendMessage msg: ",7000000001,40")"));
    EXPECT_EQ(global().getServerAddr(), game.peer().gameAddress());
    EXPECT_TRUE(GetTable().isLoaded());
    EXPECT_THAT(game.warnings(), IsEmpty());
  }
  BootedGame game({.home = home.path()});
  game.boot();
  EXPECT_THAT(callsTo(game.peer()), ElementsAre(HasSubstr("GetVersion"), HasSubstr("GetServerList")));
  EXPECT_EQ(global().uniqueNumber, "7000000001");
}

// Of the five entries two remain as servers, a and b. The entries named Announcement and Resource
// are taken out of the list, and of the two announcements the first one counts.
TEST(Boot, SortsTheServerListAndKeepsTheChosenServer) {
  BootedGame game;
  game.peer().command(R"(reply GetServerList Servers {Name: "Announcement" Address: "first" State: SS_FINE} )"
                      R"(Servers {Name: "a" Address: "x" State: SS_FINE} )"
                      R"(Servers {Name: "Announcement" Address: "second" State: SS_FINE} )"
                      R"(Servers {Name: "Resource" Address: "r" State: SS_FINE} )"
                      R"(Servers {Name: "b" Address: "y" State: SS_BUSY})");
  game.start();
  // The choice is made before the list arrives. The address "y" can then come only from the entry
  // of b, which is taken although that server is busy.
  global().setServerNameAddr("b");
  game.bootTo(ESS_SHOW_ANNOUNCEMENT);
  EXPECT_EQ(global().announcementAddress, "first");
  EXPECT_EQ(global().serverList.servers_size(), 2);
  EXPECT_EQ(global().getServerAddr(), "y");
}

// Neither the ok button nor a trip to the background gets the boot going again: the dialog is
// gone, the text stays on the screen and the server list is never asked for.
TEST(Boot, StopsForGoodAtResourceVersionZeroAndKeepsSayingWhy) {
  BootedGame game;
  game.peer().command("version 0");
  game.bootTo(ESS_VERSION_RECEIVED);
  game.advance(0.5);
  game.tapNode(game.named("ok_button"));
  game.toBackground();
  game.toForeground();
  game.advance(1);
  EXPECT_EQ(game.find<ConfirmDialog>(), nullptr);
  EXPECT_NE(game.withText(TableHelper::GetLocalDictUtf8Content(1731)), nullptr);
  EXPECT_THAT(game.peer().requests("GetServerList"), IsEmpty());
}

TEST(Boot, LoadsTheTablesOfAnUpdate) {
  BootedGame game;
  offerUpdate(game.peer());
  game.boot();
  EXPECT_EQ(TableHelper::getConstValue(1), 4711);
  // The file was offered as "iphone/card/second.txt" but is read without the platform's folder.
  EXPECT_EQ(files().read("card/second.txt"), "second");
  EXPECT_EQ(resourceVersion(), "17");
}

TEST(Boot, AnEmptyTableOfAnUpdateLocksNobodyOut) {
  BootedGame game;
  // Puts an empty file where a download of the component table would lie, under the name that the
  // table's own layout gives. The boot must keep the rows it has and remove the file.
  const std::string download = std::string("tempData/") + GetTable().component.layout().file;
  ASSERT_TRUE(files().makeFolder(engine::folderOf(download)) && files().write(download, ""));
  game.boot();
  EXPECT_FALSE(GetTable().component.empty());
  EXPECT_FALSE(std::filesystem::exists(files().writableFolder() + download));
  game.log().clear();
}

// The name of the list holds the old and the new version, 15 and 17. The message has to stay
// readable for a while, here 2.5 seconds, before the boot goes on with version 15.
TEST(Boot, SaysThatTheListDidNotArriveAndGoesOnWithTheOldResources) {
  BootedGame game;
  offerUpdate(game.peer());
  game.peer().command("http-cut DiffMd5List");
  game.bootTo(ESS_UPDATING);
  const auto saysWhy = [&] {
    return game.withText("update failed:\ndownload DiffMd5List_15.17.csv failed!");
  };
  game.runUntil(saysWhy, "the reason");
  game.advance(2.5);
  EXPECT_TRUE(saysWhy());
  game.boot();
  EXPECT_EQ(resourceVersion(), "15");
}

// In the first start first.txt arrives and second.txt is damaged, so the version must stay at 15:
// it moves to 17 only when everything is there. The second start must fetch second.txt without
// asking for first.txt again.
TEST(Boot, NamesTheFileThatFailedAndTheNextStartGoesOnFromThere) {
  const TemporaryFolder home;
  {
    BootedGame game({.home = home.path()});
    offerUpdate(game.peer());
    game.peer().command("http-corrupt second.txt 7");
    game.bootTo(ESS_UPDATING);
    game.runUntil([&] { return game.find<ConfirmDialog>() != nullptr; }, "the dialog");
    EXPECT_NE(game.withText("update failed:\ndownload iphone/card/second.txt failed!"), nullptr);
    EXPECT_EQ(resourceVersion(), "15");
  }
  BootedGame game({.home = home.path()});
  // The second game has a peer of its own, which knows nothing of the update yet and whose list of
  // requests covers this start only.
  offerUpdate(game.peer());
  game.boot();
  EXPECT_THAT(game.peer().http().requests(), Not(Contains(HasSubstr("first.txt"))));
  EXPECT_EQ(files().read("card/second.txt"), "second");
  EXPECT_EQ(resourceVersion(), "17");
}

TEST(Boot, RejoinsAtTheAnnouncementAfterAFullDownload) {
  BootedGame game;
  offerUpdate(game.peer());
  // Takes back the 17 that `offerUpdate` announced. The boot then has nothing to update, and the
  // files can arrive only through the full download that is started by hand below.
  game.peer().command("version 15");
  game.bootTo(ESS_SHOW_ANNOUNCEMENT);
  global().setState(ESS_DOWNLOAD_ALL);
  game.bootTo(ESS_SHOW_ANNOUNCEMENT);
  EXPECT_EQ(files().read("card/first.txt"), "first");
  EXPECT_EQ(game.find<LoadingLayer>()->child(LoadingLayer::kBarTag), nullptr);
  game.boot();
}

// Interrupts the boot three times: while the list is downloaded, while a file is downloaded and
// when the tables are about to be loaded. Each time the boot must begin again from the start, and
// the last one must end with complete data.
TEST(Boot, StartsOverInTheMiddleOfEveryWorker) {
  BootedGame game;
  offerUpdate(game.peer());
  // The slow replies keep both downloads pending, so that the exit reaches the worker in the
  // middle of its work.
  game.peer().command("http-slow DiffMd5List 60");
  game.peer().command("http-slow second.txt 60");
  game.bootTo(ESS_UPDATING);
  awaitDownloadOf(game, "DiffMd5List");
  EXPECT_NE(game.withText(TableHelper::GetLocalDictUtf8Content(1729)), nullptr);
  global().LoginUCSNSLoginExit();
  game.step();
  // The list was never received in full, so a request for first.txt would mean that the abandoned
  // worker went on.
  EXPECT_THAT(game.peer().http().requests(), Not(Contains(HasSubstr("first.txt"))));

  game.bootTo(ESS_UPDATING);
  awaitDownloadOf(game, "second.txt");
  global().LoginUCSNSLoginExit();
  game.step();
  // The worker has ended with its screen, and has taken the downloads' longer time-out back.
  EXPECT_EQ(net::NetworkManager::Instance().GetServiceUnreacherableDuration(), 10000u);
  game.bootTo(ESS_LOAD_TABLES);
  global().LoginUCSNSLoginExit();
  game.step();
  EXPECT_EQ(global().state(), ESS_START);

  game.boot();
  EXPECT_EQ(resourceVersion(), "17");
  EXPECT_EQ(global().serverList.servers_size(), game.peer().world().servers.servers_size());
  // The stages of all chapters together must be as many as the table has rows. An interrupted load
  // that left its entries behind would make the sum larger.
  size_t stages = 0;
  for (const auto& [chapter, ids] : global().chapterStages) stages += ids.size();
  EXPECT_EQ(stages, GetTable().stage.size());
}

// The channel's result comes while the boot is only about to ask for the server list. Neither that
// nor a trip to the background may move it from its place, and the closing `boot` has to get
// through.
TEST(Boot, KeepsItsPlaceWhenTheChannelAnswersEarly) {
  BootedGame game;
  game.bootTo(ESS_ASK_SERVER_LIST);
  global().LoginUCSNSLoginResult(false, "");
  game.toBackground();
  game.toForeground();
  game.boot();
}

// Pressing ok does not lead past the bad address: half a second later a network dialog is on the
// screen.
TEST(Boot, SaysSoWhenTheDirectorysAddressIsUnusable) {
  BootedGame game({.launch = {.directoryAddress = "nonsense"}});
  game.bootTo(ESS_STOPPED);
  game.advance(0.5);
  game.tapNode(game.named("ok_button"));
  game.advance(0.5);
  EXPECT_TRUE(global().isNetworkDialogShown());
}

// A fault for the peer, and the button that the player presses when he is told of it.
struct Silence {
  const char* command;
  const char* button;
};

class BootWithoutAnAnswer : public testing::TestWithParam<Silence> {};

TEST_P(BootWithoutAnAnswer, TellsThePlayerAndTriesAgain) {
  BootedGame game;
  game.peer().command(GetParam().command);
  game.start();
  game.advance(kPastTimeOut);
  EXPECT_NE(game.withText(TableHelper::GetLocalString("your_network_is_unavailable")), nullptr);
  EXPECT_EQ(global().waitingCount(), 0);
  game.tapNode(game.named(GetParam().button));
  game.boot();
}

INSTANTIATE_TEST_SUITE_P(, BootWithoutAnAnswer,
                         testing::Values(Silence{"mute 5", "ok_button"},
                                         Silence{"drop GetUniqueNumber", "cancel_button"},
                                         Silence{"damage GetServerList", "ok_button"}));

// The test presses no button after the error. The box appears, time passes and the boot asks for
// the version a second time, hence the two GetVersion requests.
TEST(Boot, StartsOverByItselfAfterAServiceError) {
  BootedGame game;
  game.peer().command("error 7 GetVersion");
  game.peer().command("drop GetUniqueNumber");
  game.start();
  game.runUntil([&] { return game.withText(TableHelper::GetLocalDictUtf8Content(2168)) != nullptr; },
                "the box");
  game.advance(3);
  game.boot();
  EXPECT_THAT(game.peer().requests("GetVersion"), SizeIs(2));
  EXPECT_THAT(game.warnings(), IsEmpty());
}

}  // namespace
}  // namespace game
