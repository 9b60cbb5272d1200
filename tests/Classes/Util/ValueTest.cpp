#include <gmock/gmock.h>

#include "Classes/Util/BitFlag.h"
#include "Classes/Util/ClientTime.h"
#include "Classes/Util/InviteCode.h"
#include "Classes/Util/MD5.h"
#include "PasswordSalts.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

// The suite runs eight hours east of Greenwich, where this is the last second of 2023.
constexpr int kNewYearsEve = 1704038399;

TEST(ClientTime, FollowsTheEnginesClockInLocalTime) {
  engine::clock().set(std::chrono::milliseconds(kNewYearsEve * 1000LL + 999));
  int year = 0, month = 0, day = 0, hour = 0, second = 0;
  getDetailTime(getCurrentClientTime(), &year, &month, &day, &hour, nullptr, &second);
  getDetailTime(-1, &year, &month, &day, &hour, nullptr, &second);
  EXPECT_EQ(std::tuple(year, month, day, hour, second), std::tuple(2023, 12, 31, 23, 59));
}

TEST(ClientTime, ADayEndsAtLocalMidnight) {
  constexpr int kDay = 86400;
  EXPECT_TRUE(isInSameDay(kNewYearsEve, kNewYearsEve - kDay + 1));
  EXPECT_FALSE(isInSameDay(kNewYearsEve, kNewYearsEve + 1));
  EXPECT_FALSE(isInSameDay(kNewYearsEve, kNewYearsEve - 365 * kDay));
}

TEST(InviteCode, WritesAndReadsBase24) {
  constexpr int64_t kLargest = 110075314175;
  const std::pair<int64_t, const char*> cases[] = {{0, "b"}, {23, "9"}, {24, "cb"}, {kLargest, "99999999"}};
  for (const auto& [value, code] : cases) {
    char out[128] = "xxxxxxxx";
    EXPECT_STREQ(itob24(value, out, sizeof out), code);
    EXPECT_EQ(b24toi(code), value);
  }
  char out[9] = "xxxxxxxx";
  EXPECT_STREQ(itob24(24, out, 1), "cxxxxxxx");
  EXPECT_STREQ(itob24(kLargest + 1, out, sizeof out), "");
  EXPECT_EQ(b24toi("CB"), 24);
  EXPECT_EQ(b24toi("ca"), 23);
  EXPECT_EQ(b24toi(""), -1);
  EXPECT_NE(b24toi(std::string(40, '9').c_str()), 0);
}

TEST(MD5, GivesTheStandardsDigests) {
  const std::pair<std::string, const char*> cases[] = {
      {"", "d41d8cd98f00b204e9800998ecf8427e"},
      {"abc", "900150983cd24fb0d6963f7d28e17f72"},
      {"message digest", "f96b697d7cb7938d525a2f31aaf161d0"},
      {std::string(55, 'a'), "ef1772b6dff9a122358552954ad0df65"},
      {std::string(56, 'a'), "3b0c8ac703f828b04c6c197006d17218"},
      {"12345678901234567890123456789012345678901234567890123456789012345678901234567890",
       "57edf4a22be3c955ac49da2e2107b67a"}};
  for (const auto& [text, digest] : cases) EXPECT_EQ(MD5(text).ToString(), digest) << text;
}

TEST(MD5, PiecesGiveTheDigestOfTheWhole) {
  const std::string text(200, 'q');
  MD5::md5_context context;
  MD5::md5_starts(&context);
  for (const size_t length : {1, 0, 63, 130, 6}) {
    MD5::md5_update(&context, reinterpret_cast<const unsigned char*>(text.data()), length);
  }
  unsigned long words[16 / sizeof(unsigned long)];
  MD5::md5_finish(&context, reinterpret_cast<unsigned char*>(words));
  EXPECT_EQ(MD5(words), MD5(text));
  EXPECT_EQ((MD5("") + MD5("abc")).ToString(), "441cdc41b3d2fdb43f1636e5c4193d0c");
}

TEST(MD5, APasswordIsFramedByTheBuildsSalts) {
  EXPECT_EQ(md5Pwd("secret"), MD5(kLeadingSalt + std::string("secret") + kTrailingSalt).ToString());
}

TEST(BitFlag, StartsSetAndIgnoresIndicesOutOfRange) {
  BitFlag flags(40);
  flags.CleanFlag(33);
  flags.CleanFlag(-1);
  flags.SetFlag(64);
  EXPECT_EQ(flags.GetFlag(33), 0);
  EXPECT_EQ(flags.GetFlag(39), 1);
  EXPECT_EQ(flags.GetFlag(40), -1);
  EXPECT_EQ(flags.GetFlag(-1), -1);
  flags.ReSetAllFlag();
  flags.SetFlag(31);
  EXPECT_EQ(flags.GetFlag(39), 0);
  EXPECT_EQ(flags.GetFlag(31), 1);
}

TEST(BitFlag, InitCopiesWholeWordsOnly) {
  const int words[] = {0b100, INT32_MIN, -1};
  BitFlag flags(70, 0);
  flags.Init(words);
  flags.Init(nullptr);
  std::vector<int> set;
  for (int i = 0; i < 70; ++i) {
    if (flags.GetFlag(i)) set.push_back(i);
  }
  EXPECT_THAT(set, testing::ElementsAre(2, 63));
}

}  // namespace
}  // namespace game
