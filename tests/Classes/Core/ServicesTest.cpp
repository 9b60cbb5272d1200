/*
 * Runs the services behind global() in a test game: the server's clock, the saved account, the
 * queue of pop-ups, the dialogs for full stores, pictures cut from a grid and the function
 * buttons. Hooks that would open a screen are replaced by lambdas that write down their arguments,
 * so the tests compare lists of calls. Each test creates its TestGame before anything else,
 * because the scene, the passing of time and the writable folder come from it.
 */
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Guide.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/Hooks/Mission.h"
#include "Classes/Core/Hooks/Share.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Util/ClientTime.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/draw/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Sprite.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using engine::Node;
using engine::Ref;
using testing::ElementsAre;

constexpr int kHour = 3600, kDay = 24 * kHour;

// The server's clock runs a day ahead of the device's.
int64_t setServerClock() {
  global().setServerTime(getCurrentClientTime() + kDay);
  global().setSubTimeServerAndClient();
  return global().getServerTime();
}

TEST(ServerClock, CountsDown) {
  TestGame game;
  const int64_t now = setServerClock();
  // A moment already past reads as zero. Hours appear from 3600 seconds on and are not folded into
  // days, so 100 hours and 62 seconds read 100:01:02.
  const std::pair<int64_t, const char*> cases[] = {
      {-5, "00:00"}, {61, "01:01"}, {3599, "59:59"}, {3600, "01:00:00"}, {100 * kHour + 62, "100:01:02"}};
  for (const auto& [ahead, text] : cases) EXPECT_EQ(global().getDiffTime(now + ahead), text);

  game.step(10);
  // Ten seconds have gone by since now was taken, so a moment 4 seconds after it is 4 - 10 = -6
  // seconds away.
  EXPECT_EQ(global().getDiffSecond(now + 4), -6);
  // Taking the present time from the smallest int64_t would overflow, and narrowing a huge
  // difference could turn its sign. At both ends the sign has to survive.
  EXPECT_GT(global().getDiffSecond(std::numeric_limits<int64_t>::max()), 0);
  EXPECT_LT(global().getDiffSecond(std::numeric_limits<int64_t>::min()), 0);
}

TEST(ServerClock, TellsAnAgeInItsLargestUnit) {
  TestGame game;
  const int64_t now = setServerClock();
  // Units are rounded down, but nothing reads as less than one minute, not even an age below zero.
  // A month counts as 30 days: 45 / 30 gives 1 and 364 / 30 gives 12, so twelve months can be
  // shown before the first year is.
  const std::pair<int, const char*> cases[] = {
      {-kDay, "1分钟前"},     {0, "1分钟前"},           {kHour - 1, "59分钟前"},
      {kHour, "1小时前"},     {kDay - 1, "23小时前"},   {kDay, "1天前"},
      {45 * kDay, "1个月前"}, {364 * kDay, "12个月前"}, {400 * kDay, "1年前"}};
  for (const auto& [age, text] : cases) EXPECT_EQ(global().getTimeText(now - age), text) << age;
}

TEST(Account, OutlivesTheProcessWithoutItsPasswordInTheClear) {
  TestGame game;
  EXPECT_EQ(engine::settings().integer("LastLoginStyle", -1), kLoginByDevice);
  global().userName = "liubei";
  global().password = "peach-garden";
  global().setServerNameAddr("south");
  global().saveLastLoginAccountAndpwd();
  global().saveLastLoginServer();
  global().saveLastLoginStyle(kLoginByAccount);
  // This number does not fit into 32 bits, so it would come back changed if it were narrowed
  // anywhere on the way.
  global().saveUniqueNumber(7'000'000'001);
  game.step();
  // Looks through the whole folder and not just one file, so the test holds wherever the account
  // is stored.
  for (const auto& file : std::filesystem::directory_iterator(game.writableFolder())) {
    EXPECT_THAT(*engine::files().read(file.path().string()), Not(testing::HasSubstr("peach-garden")));
  }

  // Dropping the Global and reading the settings again stands in for a new process: the values
  // below can only come from what was saved.
  Global::shutDown();
  engine::settings().reload();
  EXPECT_EQ(global().userName, "liubei");
  EXPECT_EQ(global().password, "peach-garden");
  EXPECT_EQ(global().serverName, "south");
  EXPECT_EQ(global().loginStyle, kLoginByAccount);
  EXPECT_EQ(global().uniqueNumber, "7000000001");
}

TEST(PopUps, ComeOneAfterAnother) {
  TestGame game;
  std::vector<std::string> shown;
  hook::showStory = [&](int id) { shown.push_back("story " + std::to_string(id)); };
  // The guide is noted by its priority and not by its id, because the caller does not pass one and
  // the queue has to supply it.
  hook::showGuide = [&](int id, int priority) { shown.push_back("guide " + std::to_string(priority)); };
  hook::showMissionComplete = [&](int id) { shown.push_back("mission " + std::to_string(id)); };
  hook::showShareLayer = [&] { shown.push_back("share"); };

  // Nothing is open yet, so the story shows at once, while the share and the guide wait behind it.
  global().queuePopUp(PopUpKind::Story, 6);
  global().queuePopUp(PopUpKind::Share);
  global().queuePopUp(PopUpKind::Guide, 2);
  EXPECT_THAT(shown, ElementsAre("story 6"));
  // The three closings end the story, the share and the guide. The queue is then idle, so the
  // mission shows without a further closing.
  for (int i = 0; i < 3; ++i) global().popUpClosed();
  global().queuePopUp(PopUpKind::MissionComplete, 9);
  EXPECT_THAT(shown, ElementsAre("story 6", "share", "guide -10000", "mission 9"));

  // One that has no screen does not hold up those behind it.
  hook::showShareLayer = nullptr;
  // The mission is still open, so both of these wait. A single closing must then pass over the
  // share, whose hook is empty, and open the story.
  global().queuePopUp(PopUpKind::Share);
  global().queuePopUp(PopUpKind::Story, 7);
  global().popUpClosed();
  EXPECT_EQ(shown.back(), "story 7");
}

TEST(FullDialogs, NameWhatIsFullAndLeadToTheBag) {
  TestGame game;
  std::vector<std::string> texts;
  // Confirms at once when there is something to confirm, so one call yields both the text of a
  // dialog and the bag that it leads to.
  hook::createConfirmDialog = [&](std::string_view text, int, std::function<void()> onOk) {
    texts.emplace_back(text);
    if (onOk) onOk();
    return Node::create();
  };
  std::vector<int> opened;
  hook::openBag = [&](int type) { opened.push_back(type); };

  global().createFullBagDlg(EQUIP, 0);
  global().createFullBagDlg(STORE, 0);
  global().createFullResDlg(PDT_WOOD, 0);
  EXPECT_THAT(texts, ElementsAre(testing::StartsWith("装备背包"), testing::StartsWith("背包"),
                                 testing::StartsWith("木材")));
  EXPECT_THAT(opened, ElementsAre(EQUIP, STORE));
}

TEST(GridPictures, AreCutIntoWholeCells) {
  TestGame game;
  const std::string grid = game.writableFolder() + "grid.png";
  engine::Image(43, 21).savePng(grid);
  std::vector<std::string> toasts;
  hook::showToast = [&](std::string_view text) { toasts.emplace_back(text); };

  // Seven pictures in 4 columns need 2 rows. A cell is 43 / 4 = 10 wide and 21 / 2 = 10 high, and
  // the pixels left over belong to no cell. Picture 6 sits in column 2 of row 1, hence the offset
  // of 20 and 10.
  const auto animation = global().createAnimateByImage(grid, 7, 4, 0, true);
  ASSERT_EQ(animation->frames().size(), 7u);
  const engine::Rect first = animation->frames()[0]->pixels();
  EXPECT_EQ(animation->frames()[6]->pixels(), engine::Rect(first.x + 20, first.y + 10, 10, 10));
  EXPECT_EQ(animation->delay(), 1);
  EXPECT_EQ(engine::animations().get(grid), animation);
  EXPECT_EQ(global().getFirstLittleImage(grid, 8, 4, 2)->boundingBox().size(), engine::Size(20, 20));

  // No columns and no file both have to end in a null result and a toast. The list of toasts also
  // shows that the good calls above raised none.
  EXPECT_FALSE(global().createAnimateByImage(grid, 8, 0, 1, false));
  EXPECT_FALSE(global().getFirstLittleImage("absent.png", 8, 4, 1));
  EXPECT_THAT(toasts, ElementsAre("Image Path is error", "the buildres.txt is error"));
}

TEST(FunctionButtons, AreFoundOnTheMainScreenBeforeTheCampaign) {
  TestGame game;
  // The parent holds the node once it is added, so the raw pointer outlives the local Ref for as
  // long as the node stays in the tree.
  const auto addNode = [](Node* parent, int tag) {
    const Ref<Node> node = Node::create();
    parent->add(node, 0, tag);
    return node.get();
  };
  Node* scene = engine::director().running();
  Node* campaignButton =
      addNode(addNode(addNode(scene, scene_tag::kCampaignMap), head_up_tag::kCampaignBackground),
              head_up_tag::kCampaignCorner);
  Node* main = addNode(scene, scene_tag::kMainLayer);
  Node* mainButton = addNode(main, head_up_tag::kBuild);
  Node* other = addNode(main, 27);

  global().SetFunBtnVisible(false);
  EXPECT_FALSE(mainButton->isVisible());
  EXPECT_TRUE(other->isVisible());
  EXPECT_TRUE(campaignButton->isVisible());
  // While the main layer is there, the campaign's button is left alone. Once it is gone, the same
  // call reaches that button instead. The pointers into the main layer must not be used after
  // this.
  main->remove();
  global().SetFunBtnVisible(false);
  EXPECT_FALSE(campaignButton->isVisible());
}

}  // namespace
}  // namespace game
