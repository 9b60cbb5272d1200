/*
 * Drives the engine's base services and checks what comes back. The tests of files, settings and
 * notices start a TestApp and reach the service through its global accessor, while property lists,
 * the clock and UTF-8 are tested on their own. A settings test changes values, lets app.step()
 * run, calls reload() and reads afterwards, so that the answers come from storage and not from the
 * values just set.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Notices.h"
#include "engine/base/PropertyList.h"
#include "engine/base/Settings.h"
#include "engine/base/Utf8.h"
#include "engine/test/TestApp.h"

namespace engine {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

TEST(Files, ADownloadedFileHidesThePackagedOneAtOnce) {
  TemporaryFolder package;
  TestApp app(NoDraw, package.path());
  ASSERT_TRUE(files().makeFolder(package.path() + "config"));
  ASSERT_TRUE(files().write(package.path() + "config/hero.txt", "packaged"));
  // Earlier paths win, so tempData in the writable folder goes before the package's config. It
  // does not exist yet, and the first reads fall through to the packaged file.
  files().setSearchPaths({app.writableFolder() + "tempData", "config"});

  EXPECT_EQ(files().read("hero.txt"), "packaged");
  EXPECT_EQ(files().read("config/hero.txt"), "packaged");
  EXPECT_EQ(files().find("Hero.txt"), "Hero.txt");
  EXPECT_FALSE(files().read("config"));

  // The length is given because the text holds a zero byte: 4 + 1 + 6 = 11. Without it the string
  // would end after "down".
  const std::string downloaded("down\0loaded", 11);
  // Writing does not create folders, so this fails until makeFolder() has run.
  EXPECT_FALSE(files().write("tempData/hero.txt", downloaded));
  ASSERT_TRUE(files().makeFolder("tempData"));
  ASSERT_TRUE(files().write("tempData/hero.txt", downloaded));
  ASSERT_TRUE(files().append("tempData/hero.txt", "!"));
  EXPECT_EQ(files().read("hero.txt"), downloaded + "!");
}

TEST(Settings, KeepTypeAndValueOverARestart) {
  TestApp app;
  settings().setFlag("music", true);
  // 0.1 has no exact binary form, so the exact comparison below needs a stored number with enough
  // digits.
  settings().setReal("effects", 0.1);
  settings().setInteger("speed", -3);
  // Each text is key and value at once. An XML reader turns a bare \r\n into \n, so the carriage
  // return survives only if it is escaped.
  for (const char* text : {"", " ", "<关羽> & \r\n\t"}) settings().setText(text, text);
  app.step();
  settings().reload();

  EXPECT_EQ(settings().kind("music"), Settings::Kind::Flag);
  EXPECT_EQ(settings().kind("effects"), Settings::Kind::Real);
  EXPECT_EQ(settings().kind("other"), Settings::Kind::Absent);
  EXPECT_TRUE(settings().flag("music"));
  EXPECT_EQ(settings().real("effects"), 0.1);
  EXPECT_EQ(settings().integer("speed"), -3);
  EXPECT_EQ(settings().integer("other", 7), 7);
  for (const char* text : {"", " ", "<关羽> & \r\n\t"}) EXPECT_EQ(settings().text(text, "lost"), text);
}

TEST(Settings, OutliveADamagedFileAndAreTheOwnersAlone) {
  TestApp app;
  const std::string stored = app.writableFolder() + "settings.plist",
                    copy = app.writableFolder() + "settings.copy.plist";
  settings().setText("device", "1234567");
  app.step();
  // One file is spoilt while the other is whole, and the step afterwards makes both equal again.
  // The second turn of the main file shows that the renewed copy is good enough to restore from.
  for (const std::string& damaged : {stored, copy, stored}) {
    for (const char* content : {"", "<plist><dict><key>dev", "<plist><array/></plist>"}) {
      ASSERT_TRUE(files().write(damaged, content));
      settings().reload();
      EXPECT_EQ(settings().text("device"), "1234567") << damaged << ": " << content;
      app.step();
      EXPECT_EQ(files().read(stored), files().read(copy));
      EXPECT_EQ(fs::status(damaged).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    }
  }
}

TEST(Settings, ASecretIsReadableOnlyWithItsKey) {
  TestApp app;
  settings().setSecret("password", "peach garden");
  app.step();
  settings().reload();
  EXPECT_EQ(settings().secret("password"), "peach garden");
  EXPECT_THAT(*files().read(app.writableFolder() + "settings.plist"), Not(HasSubstr("peach")));

  const std::string key = app.writableFolder() + "settings.key";
  EXPECT_EQ(fs::status(key).permissions(), fs::perms::owner_read | fs::perms::owner_write);
  // Another key takes effect without a reload, and a secret it cannot open reads as empty text,
  // not as garbage.
  files().write(key, std::string(32, 'x'));
  EXPECT_EQ(settings().secret("password"), "");
}

TEST(PropertyList, ReadsNestedValuesAndRefusesDamagedOnes) {
  const auto list = Property::parse(
      "<plist><array><dict><key>name</key><string>water</string>"
      "<key>sound</key><integer>2</integer></dict></array></plist>");
  ASSERT_TRUE(list);
  EXPECT_EQ(list->items().at(0).text("name"), "water");
  EXPECT_EQ(list->items().at(0).text("sound"), "2");
  EXPECT_FALSE(list->items().at(0)["other"]["deeper"]);

  for (const char* damaged :
       {"", "<plist>", "<plist/>", "<plist><dict><key>a</key></dict></plist>",
        "<plist><real>nan</real></plist>", "<plist><dict><string>a</string><true/></dict></plist>",
        "<plist><integer>1x</integer></plist>"})
    EXPECT_FALSE(Property::parse(damaged)) << damaged;
}

TEST(Notices, ObserversMayComeGoAndPostWhileOneRuns) {
  TestApp app;
  auto first = Node::create(), removed = Node::create(), late = Node::create(), dead = Node::create();
  std::vector<std::string> heard;
  // While "rank 3" is delivered, this observer takes one node off the list, adds another and posts
  // "mail", which is heard at once, inside the outer post. The removed node hears nothing more,
  // and the late one first hears the next post. Observing again on 4 does not add it twice.
  notices().observe(first, "rank", [&](const std::any& value) {
    heard.push_back("rank " + std::to_string(std::any_cast<int>(value)));
    notices().remove(removed, "rank");
    notices().observe(late, "rank", [&] { heard.push_back("late"); });
    notices().post("mail");
  });
  // A second observer of the same node and name is ignored; the first one stays.
  notices().observe(first, "rank", [&] { heard.push_back("twice"); });
  notices().observe(first, "mail", [&] { heard.push_back("mail"); });
  notices().observe(removed, "rank", [&] { heard.push_back("removed"); });
  notices().observe(dead, "rank", [&] { heard.push_back("dead"); });
  dead.reset();

  notices().post("rank", 3);
  notices().post("rank", 4);
  EXPECT_THAT(heard, ElementsAre("rank 3", "mail", "rank 4", "mail", "late"));
}

TEST(Clock, SteadyTimeIgnoresTheWallClockBeingSet) {
  Clock clock;
  clock.set(std::chrono::seconds(1000));
  const Clock::Duration start = clock.steady();
  clock.advance(2.5);
  // 1002.5 seconds are cut to whole ones. Setting the wall clock back to 5 then leaves the 2.5
  // steady seconds as they were.
  EXPECT_EQ(clock.seconds(), 1002);
  clock.set(std::chrono::seconds(5));
  EXPECT_EQ(clock.steady() - start, std::chrono::milliseconds(2500));
  clock.release();
  EXPECT_GE(clock.steady() - start, std::chrono::milliseconds(2500));
}

TEST(Utf8, CountsEveryBrokenByteAsACharacter) {
  // A cut sequence, an overlong form and a surrogate are not valid UTF-8, so each of their bytes
  // counts for itself. In the last case the z ends the sequence begun before it, which gives
  // three.
  const std::pair<std::string_view, size_t> cases[] = {
      {"a攻😀", 3}, {"\xE6\x94", 2}, {"\xC0\x80", 2}, {"\xED\xA0\x80", 3}, {"\xE6z\x94", 3}};
  for (const auto& [text, length] : cases) EXPECT_EQ(utf8::length(text), length) << text;
  EXPECT_EQ(utf8::prefix("a攻击", 2), "a攻");
}

}  // namespace
}  // namespace engine
