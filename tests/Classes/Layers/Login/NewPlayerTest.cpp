/*
 * Registers accounts and names new characters through the real screens, then checks the peer's
 * request record, the stored settings and the next screen. Registration starts each test on the
 * registration form, while Naming signs in as a newcomer and passes the opening to reach the name
 * screen. Peer commands that delay or drop an answer have to come before the press they are to
 * affect. The number of recorded requests tells whether something was sent twice.
 */
#include "Classes/Core/SettingKeys.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Login/AgreementLayer.h"
#include "Classes/Layers/Login/LogonAccountLayer.h"
#include "Classes/Layers/Login/NameLayer.h"
#include "Classes/Layers/Login/RegisterLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "analytics/Analytics.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "host/driver/Opening.h"
#include "tests/Classes/Layers/Login/LoginGame.h"

namespace game {
namespace {

using namespace testing;

const Credentials kNewAccount{"zilong", "seven-times-in-and-out"};

struct Registration : Test {
  // The member `game` is built before this body runs, so the login screen is already up when the
  // button is pressed.
  Registration() { game.choose("注册"); }
  size_t registrations() { return game.peer().requests("NewUserByUserNamePwd").size(); }

  LoginGame game{TestGame::ByAccount};
};

TEST_F(Registration, LeadsToTheAccountScreenWithTheNewAccountFilledIn) {
  game.writeAccount(kNewAccount, "设置");
  EXPECT_THAT(game.dump(), Not(HasSubstr(kNewAccount.password)));
  game.choose("注册");
  EXPECT_TRUE(game.shows("恭喜，注册成功！"));
  game.advance(0.5);
  ASSERT_TRUE(game.find<LogonAccountLayer>());
  // secret() gives the password back as it was typed, while the last check finds no plain copy of
  // it in the screen, the log, the requests or the files. Both have to hold together.
  EXPECT_EQ(engine::settings().secret(setting::kPassword), kNewAccount.password);
  game.choose("登录");
  game.await<MainLayer>();
  EXPECT_THAT(game.everythingWritten(), Not(HasSubstr(kNewAccount.password)));
}

TEST_F(Registration, NeedsTheAgreement) {
  game.writeAccount(kNewAccount, "设置");
  // The toggle's place is noted before the agreement opens. The later tap there lands on the
  // covering page and must not reach the toggle beneath it, so the consent stays off and nothing
  // is sent.
  const engine::Point consent = game.find<engine::ToggleItem>()->worldBox().center();
  game.choose("我已阅读并同意《用户协议》");
  game.choose("不同意");
  game.choose("注册");
  ASSERT_TRUE(game.find<AgreementLayer>());
  EXPECT_THAT(game.dump(), HasSubstr("健康游戏"));
  game.tap(consent);
  EXPECT_FALSE(game.find<RegisterLayer>()->isAgreed());
  EXPECT_EQ(registrations(), 0);

  game.choose("同意");
  game.choose("注册");
  EXPECT_EQ(registrations(), 1);
}

TEST_F(Registration, AnEmptyAgreementShowsAReadableHeading) {
  engine::files().write("agreement.txt", "");
  auto folders = engine::files().searchPaths();
  // The writable folder goes to the front of the search path, so that its empty agreement is found
  // before the game's own.
  folders.insert(folders.begin(), engine::files().writableFolder());
  engine::files().setSearchPaths(folders);
  game.choose("我已阅读并同意《用户协议》");
  EXPECT_TRUE(game.shows("协议内容"));
}

TEST_F(Registration, StoresNothingWhenRefusedAndRepeatsNothingAfterTheBackground) {
  game.choose("注册");
  EXPECT_TRUE(game.shows("账号和密码都不能为空"));
  game.dismissMessages();
  // The peer knows this account already, so the registration is refused and no user name may be
  // stored.
  game.writeAccount(LoginGame::kAccount, "设置");
  game.choose("注册");
  EXPECT_TRUE(game.shows("账号已被注册"));
  EXPECT_EQ(engine::settings().text(setting::kUserName), "");
  game.leaveAndReturn();
  // The empty form sent nothing and the return repeats nothing, which leaves the one refused
  // request.
  EXPECT_EQ(registrations(), 1);

  game.writeAccount(kNewAccount, "设置");
  game.tapNode(game.withText("注册"));
  game.leaveAndReturn();
  game.await<LogonAccountLayer>();
}

// The player goes on with the account, which the server may know although its answer was lost.
TEST_F(Registration, OnItsWayIsNotSentTwiceWhenTheGameLeaves) {
  game.peer().command("delay NewUserByUserNamePwd 1");
  game.writeAccount(kNewAccount, "设置");
  game.tapNode(game.withText("注册"));
  // Waits until the peer has recorded the request, so that the game leaves while the delayed
  // answer is still on its way.
  game.runUntil([this] { return registrations() == 1; });
  game.leaveAndReturn();
  game.choose("登录");
  game.await<MainLayer>();
  EXPECT_EQ(registrations(), 1);
}

TEST_F(Registration, ThatTimedOutIsNotRepeatedAfterTheBackground) {
  game.peer().command("drop NewUserByUserNamePwd");
  game.writeAccount(kNewAccount, "设置");
  game.choose("注册");
  // Long enough for the unanswered request to time out and bring up the dialog that is cancelled
  // next.
  game.advance(11);
  game.choose("取消");
  game.leaveAndReturn();
  EXPECT_EQ(registrations(), 1);
}

struct Naming : Test {
  Naming() {
    // The peer has to know of the newcomer before the sign-in, which then leads through the
    // opening to the name screen.
    game.peer().command("newcomer");
    game.startSignIn();
    passOpening(game);
  }
  void submit(std::string_view name) {
    game.write("请输入名字", name);
    game.choose("踏入乱世");
  }
  std::string randomName() {
    game.choose("随机");
    return game.find<engine::EditBox>()->text();
  }

  static constexpr engine::Point kMaleCard{370, 380};
  LoginGame game;
};

TEST_F(Naming, RefusesBadNamesAndThenCreatesTheCharacter) {
  // The second name is nine characters long, yet its forbidden word is reported and not its
  // length. Messages are dismissed after each name, so that a text left from one refusal cannot
  // pass for the next.
  const std::pair<const char*, std::string> refusals[] = {
      {"", "名字不能为空"},
      {"我是管理员不是玩家", TableHelper::GetErrorString(ERR_STRING_HAVE_ILLEGAL_CHAR)},
      {"七个字的长名字", "名字最多六个字"},
      {"   ", "名字不能为空"},
      {"刘玄德", "这个名字已有人使用"}};
  for (const auto& [name, reason] : refusals) {
    submit(name);
    EXPECT_TRUE(game.shows(reason)) << name;
    game.dismissMessages();
  }
  // Two of the five names reach the peer and the other three are refused without a request. Both
  // carry gender 1, the choice that stands until the male card is tapped, after which it is 0.
  EXPECT_THAT(game.peer().requests("CreateCharacter"), AllOf(SizeIs(2), Each(EndsWith("gender: 1"))));

  engine::settings().setInteger(setting::kStartUpStep, kStepFirstHeroChosen);
  game.tap(kMaleCard);
  // Exactly six characters, the longest name that is allowed.
  submit("六个字的名字");
  game.await<MainLayer>();
  EXPECT_TRUE(game.shows("六个字的名字"));
  EXPECT_THAT(game.peer().requests("CreateCharacter").back(), EndsWith("gender: 0"));
  EXPECT_THAT(game.peer().requests("SendMessage"), Contains(HasSubstr(",100")));
  EXPECT_THAT(analytics::record(), Contains(Field(&analytics::Call::name, "char-created")));
}

TEST_F(Naming, DrawsFromTheTableOfTheGenderAndFromNoEmptyOne) {
  // With a single row in each table the draw is certain: Li and Na for the first gender, Li and
  // Bai after the male card.
  GetTable().surname.loadNamed("id=0 name=Li");
  GetTable().maleName.loadNamed("id=0 name=Bai");
  GetTable().femaleName.loadNamed("id=0 name=Na");
  EXPECT_EQ(randomName(), "LiNa");
  game.tap(kMaleCard);
  EXPECT_EQ(randomName(), "LiBai");
  GetTable().surname.loadNamed("");
  // Without surnames nothing new is drawn, and the box keeps the name from before.
  EXPECT_EQ(randomName(), "LiBai");
}

TEST_F(Naming, AKickOffLeadsBackToIt) {
  game.bootAgainAfterKickOff();
  game.startSignIn();
  passOpening(game);
  submit("赵云");
  game.await<MainLayer>();
}

TEST_F(Naming, IsStillSignedInAfterTheBackground) {
  game.leaveAndReturn();
  submit("赵云");
  game.await<MainLayer>();
}

TEST_F(Naming, EntersTheGameWhenTheAnswerWasLostInTheBackground) {
  game.peer().command("drop CreateCharacter");
  submit("赵云");
  game.leaveAndReturn();
  // The name still stands in the box, so the button alone is pressed again, without submit().
  game.choose("踏入乱世");
  game.await<MainLayer>();
  EXPECT_EQ(GetPlayer()->GetName(), "赵云");
}

}  // namespace
}  // namespace game
