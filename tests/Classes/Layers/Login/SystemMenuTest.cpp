/*
 * Works through the system menu of a signed-in player: its switches, help, signing out, renaming
 * and binding an account. The fixture enters the main scene and opens the menu, so each test
 * begins with the menu on screen. What a page does is checked at three places: the text shown, the
 * requests that reached the peer, and the values kept in settings(), global() and the player. The
 * binding tests start from a device player, who has no user name yet, and ChannelPlayer repeats
 * the setup for a player of the channel.
 */
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Help/HelpLayer.h"
#include "Classes/Layers/Login/ChangeNameLayer.h"
#include "Classes/Layers/Login/IDBindLayer.h"
#include "Classes/Layers/Login/MenuCreator.h"
#include "Classes/Layers/Login/MenuLayer.h"
#include "Classes/Layers/Login/RegisterInGameLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/base/Settings.h"
#include "engine/media/Sound.h"
#include "tests/Classes/Layers/Login/LoginGame.h"

namespace game {
namespace {

using namespace testing;
using engine::Point;
using engine::settings;

const Credentials kNewAccount{"yunchang", "five-passes-six-generals"};

struct SystemMenu : Test {
  explicit SystemMenu(TestGame::SignInWay way = TestGame::ByDevice) : game(way) {
    game.enterMainScene();
    game.openSystemMenu();
  }

  // Where a tap closes the menu.
  static constexpr Point kClose{814, 528};
  LoginGame game;
};

TEST_F(SystemMenu, SwitchesAreStoredAndReadAgain) {
  constexpr Point kMusic{288, 448}, kEffects{480, 448}, kScreen{732, 448};
  for (const Point place : {kMusic, kEffects, kScreen}) game.tap(place);
  EXPECT_FALSE(engine::sound().isMusicPlaying());
  // The fallback is true, so false can only come from the stored value.
  EXPECT_FALSE(settings().flag(setting::kEffectsOn, true));
  EXPECT_TRUE(settings().flag(setting::kIdleTimerDisabled));

  game.tap(kClose);
  EXPECT_FALSE(game.find<MenuLayer>());
  game.openSystemMenu();
  // One tap turns the music on again, which shows that the reopened menu had read the switch as
  // off.
  game.tap(kMusic);
  EXPECT_TRUE(engine::sound().isMusicPlaying());
}

TEST_F(SystemMenu, APageTakesEveryTouchAndNeedsTheMenu) {
  game.choose("游戏帮助");
  ASSERT_TRUE(game.find<HelpLayer>());
  // The sign-out button lies beneath the help page, so the press must not bring up its question.
  game.choose("退出登录");
  EXPECT_FALSE(game.shows("确定要退出登录吗？"));

  // With the menu closed, asking for one of its pages must open nothing.
  hook::closeMainPage(scene_tag::kSystemMenu);
  MenuCreator::Create(MenuCreator::kAccountBinding);
  EXPECT_FALSE(game.find<IDBindLayer>());
}

TEST_F(SystemMenu, SignsOutOnlyWhenConfirmed) {
  game.choose("退出登录");
  game.choose("取消");
  EXPECT_NE(global().serverProxy(), nullptr);
  game.choose("退出登录");
  game.choose("确定");
  EXPECT_TRUE(global().booting);
  EXPECT_EQ(global().serverProxy(), nullptr);
}

TEST_F(SystemMenu, RenamingCostsAHundredGold) {
  // Sets the gold at the peer and lets the change arrive before the name is confirmed, since the
  // game checks its own count before it sends anything.
  const auto rename = [&](std::string_view name, int gold) {
    game.dismissMessages();
    game.peer().command("attribute PDT_GOLD " + std::to_string(gold));
    game.settle();
    game.write("请输入新名字", name);
    game.choose("确定");
  };
  game.choose("改名");
  // The name is judged before the price: with 0 gold the unchanged name is still the complaint. At
  // 99 the gold is one short, and no request goes out.
  rename("刘玄德", 0);
  EXPECT_TRUE(game.shows("新名字不能与现在的相同"));
  rename("刘皇叔", 99);
  EXPECT_TRUE(game.shows(TableHelper::GetErrorString(ERR_NOT_ENOUGH_GOLD)));
  EXPECT_THAT(game.peer().requests("SetCharacterName"), IsEmpty());

  game.peer().command("refuse SetCharacterName ERR_NAME_IN_USE");
  rename("刘皇叔", 100);
  EXPECT_TRUE(game.shows("这个名字已有人使用，请换一个"));
  // A refusal by the peer costs nothing, and typing anew takes the complaint away.
  EXPECT_EQ(GetPlayer()->GetAttribute(PDT_GOLD), 100);
  game.write("请输入新名字", "刘");
  EXPECT_FALSE(game.shows("这个名字已有人使用，请换一个"));

  rename("刘皇叔", 100);
  EXPECT_FALSE(game.find<ChangeNameLayer>());
  // The accepted name costs 100 of the 100 gold.
  EXPECT_EQ(GetPlayer()->GetAttribute(PDT_GOLD), 0);
  EXPECT_FALSE(game.shows("刘玄德"));
}

TEST_F(SystemMenu, BindingStoresTheAccountOnlyOnceItIsAccepted) {
  game.choose("账号绑定");
  game.choose("绑定");
  EXPECT_TRUE(game.shows("账号和密码都不能为空"));
  game.writeAccount(LoginGame::kAccount);
  EXPECT_FALSE(game.shows("账号和密码都不能为空"));
  game.choose("绑定");
  EXPECT_TRUE(game.shows("账号已被注册"));
  // The refused account must not have been taken over as the player's own.
  EXPECT_EQ(global().userName, "");

  game.writeAccount(kNewAccount);
  game.choose("绑定");
  EXPECT_FALSE(game.shows("绑定"));
  EXPECT_EQ(settings().text(setting::kUserName), kNewAccount.userName);
  game.leaveAndReturn();
  // The player signed in by device, so the one login by name comes from the return and uses the
  // account just bound.
  EXPECT_THAT(game.peer().requests("LoginByUserNamePwd"), SizeIs(1));
  EXPECT_FALSE(global().isInBackground());
  EXPECT_THAT(game.everythingWritten(), Not(HasSubstr(kNewAccount.password)));
}

TEST_F(SystemMenu, ARegistrationThatIsNotConfirmedOnlyFillsTheBindingPage) {
  game.choose("账号绑定");
  game.choose("注册");
  game.writeAccount(LoginGame::kAccount, "设置");
  game.choose("确定");
  EXPECT_TRUE(game.shows("账号已被注册"));
  game.writeAccount(kNewAccount, "设置");
  game.choose("确定");
  // Declines the question whether to bind the new account. The form closes, but the account stays
  // filled in on the binding page, where one press then binds it.
  game.choose("取消");
  EXPECT_FALSE(game.find<RegisterInGameLayer>());
  EXPECT_THAT(game.peer().requests("BindingUser"), IsEmpty());

  game.choose("绑定");
  EXPECT_EQ(global().userName, kNewAccount.userName);
}

TEST_F(SystemMenu, TheRegistrationsComplaintKeepsFingersFromThePage) {
  game.choose("账号绑定");
  game.choose("注册");
  // The button's place is noted before the complaint covers it. A tap there must be caught by the
  // complaint, or the form would close.
  const Point cancel = game.withText("取消")->worldBox().center();
  game.choose("确定");
  ASSERT_TRUE(game.shows("账号和密码都不能为空"));
  game.tap(cancel);
  EXPECT_TRUE(game.find<RegisterInGameLayer>());
}

TEST_F(SystemMenu, ARegistrationThatIsConfirmedIsBoundAtOnce) {
  game.choose("账号绑定");
  game.choose("注册");
  game.writeAccount(kNewAccount, "设置");
  game.choose("确定");
  // The first press sends the registration, the second agrees to the binding.
  game.choose("确定");
  EXPECT_FALSE(game.find<RegisterInGameLayer>());
  EXPECT_EQ(settings().text(setting::kUserName), kNewAccount.userName);
}

struct ChannelPlayer : SystemMenu {
  ChannelPlayer() : SystemMenu(TestGame::ByChannel) {}
};

TEST_F(ChannelPlayer, IsBoundAlreadyAndIsNotShownHisSession) {
  game.choose("账号绑定");
  // The page offers no button to bind, and the session that stands for this player's account must
  // not appear on the screen.
  EXPECT_FALSE(game.shows("绑定"));
  EXPECT_THAT(game.dump(), Not(HasSubstr(desktop::DesktopPlatform::kChannelSession)));
}

}  // namespace
}  // namespace game
