/*
 * Runs the fightrun program on a random world and compares its output with the same fights played
 * inside the test. The fixture writes the world to a temporary folder for the program and loads
 * the same rows into this process, so both start from equal data. A test calls run, which leaves
 * the program's two streams in the files out and err, and fetches them with read before the next
 * run overwrites them.
 */
#include <gmock/gmock.h>
#include <sys/wait.h>

#include <fstream>

#include "engine/test/TemporaryFolder.h"
#include "tests/Classes/Object/Fight/RandomWorld.h"

namespace game::test {
namespace {
using testing::HasSubstr;

class Fightrun : public testing::Test {
 protected:
  Fightrun() {
    world.writeTo(folder.path());
    world.load();
  }

  // Runs the program in the world's folder and returns its exit code.
  int run(const std::string& arguments) {
    // The program is looked up beside the running test binary, so both have to be built into the
    // same directory.
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("fightrun");
    const std::string command =
        "cd '" + folder.path() + "' && '" + program + "' " + arguments + " >out 2>err";
    return WEXITSTATUS(std::system(command.c_str()));
  }

  std::string read(const std::string& name) const {
    std::ifstream file(folder.path() + name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }

  engine::TemporaryFolder folder;
  RandomWorld world{2, RandomWorld::kSkills};
  const std::string sides = "--data . --heroes heroes.pb --equipment equipment.pb ";
};

TEST_F(Fightrun, DumpsEachSeedsCountersAndRecord) {
  ASSERT_EQ(
      run(sides +
          "--stage 1 --mode 3 --friend friend.pb --friend-at 20003 --seeds 4294967294-4294967295 --dump"),
      0);
  std::string expected;
  // The range ends at the largest 32-bit number, where a 32-bit counter tested with <= would wrap
  // to 0 and never stop.
  for (uint32_t seed : {4294967294u, 4294967295u}) {
    world.series(3).play(seed, [&](const Fight_Base& fight, bool) {
      expected += "# seed " + std::to_string(seed) + " " + std::to_string(fight.record.resulttype()) + " " +
                  std::to_string(fight.record.roundlist_size());
      for (int counter : fight.fightCount.values) expected += " " + std::to_string(counter);
      expected += "\n" + fight.record.DebugString();
    });
  }
  EXPECT_TRUE(read("out") == expected);
  EXPECT_EQ(read("err"), "");
}

TEST_F(Fightrun, SumsUpAndStoresTheFirstFightComplete) {
  // No friend is passed here although series() sets one. The digests still have to match, so a
  // fight chosen by its own id must come out the same without the guest.
  ASSERT_EQ(run(sides + "--fight 1 --seeds 7-9 --write first.bin"), 0);
  const SeriesTotals totals = world.series().run(7, 9, 1);
  EXPECT_EQ(totals.wins + totals.losses + totals.timeOuts, 3);
  EXPECT_THAT(read("out"), HasSubstr(totals.digest.ToString()));
  FubenResult stored;
  ASSERT_TRUE(stored.ParseFromString(read("first.bin")));
  world.series().play(7, [&](const Fight_Base& fight, bool) {
    EXPECT_TRUE(stored.fightreturn().SerializeAsString() == fight.completeRecord().SerializeAsString());
  });
}

TEST_F(Fightrun, GivesUpADumpThatCannotBeWritten) {
  // This stream was never opened, so the first write to it fails and the run has to stop before
  // its 100 fights are done.
  std::ofstream closed;
  EXPECT_LT(world.series().run(1, 100, 1, &closed).fights, 100);
}

TEST_F(Fightrun, SaysWhatIsWrong) {
  struct Case {
    const char* arguments;
    int exitCode;
    const char* message;
  };
  // Wrong arguments end with 2, data or files that cannot be used with 1. 4294967296 is one more
  // than an unsigned 32-bit seed can hold.
  const Case cases[] = {
      {"--data . --fight 1", 2, "--seeds is missing"},
      {"--data . --fight 1 --seeds 1-4294967296", 2, "\"4294967296\" is not a number"},
      {"--data . --fight 1 --seeds 5-4", 2, "the lower seed comes first"},
      {"--data . --stage 1 --mode 1 --seeds 1-1", 2, "--mode is 2 or 3"},
      {"--data . --stage 1 --mode 2 --seeds 1-1 --friend friend.pb", 2, "--friend-at is missing"},
      {"--data . --fight 9 --seeds 1-1", 1, "Fight.txt has no row 9"},
      {"--data nowhere --fight 1 --seeds 1-1", 1, "no table files in nowhere"},
      {"--data . --fight 1 --seeds 1-1 --heroes friend.pb", 1,
       "friend.pb is no DBBag in text format, line 1"},
      {"--data . --fight 1 --seeds 1-1 --write nowhere/first.bin", 1, "cannot write nowhere/first.bin"},
  };
  for (const Case& each : cases) {
    EXPECT_EQ(run(each.arguments), each.exitCode) << each.arguments;
    EXPECT_THAT(read("err"), HasSubstr(each.message));
  }
}

}  // namespace
}  // namespace game::test
