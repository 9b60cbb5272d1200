// fightrun: computes fights without a screen, to balance stages, compare builds and record the introduction.
#include <chrono>
#include <cinttypes>
#include <cstdio>
#include <fstream>
#include <iostream>

#include "Classes/Object/Fight/NewFight.h"
#include "tools/fightrun/Options.h"

namespace {
using namespace game;

// These exit statuses let a calling script tell a run that failed from a command line that was
// wrong.
constexpr int kFailed = 1;
constexpr int kWrongUsage = 2;

// Goes to stdout when asked for with --help and to stderr after a UsageError. The option names are
// repeated from the parser in Options.cpp, so both places change together.
constexpr const char* kUsage =
    R"(usage: fightrun --data DIR (--fight ID | --stage ID --mode 2|3) --seeds A-B [options]

  --data DIR         the folder of the table files, such as build/pack/config
  --fight ID         a row of Fight.txt
  --stage ID         a row of Fuben.txt, fought for its second or third star without reinforcements
  --seeds A-B        one fight for each seed from A to B (0 to 4294967295)
  --heroes FILE      the formation, a DBBag in protobuf text format
  --equipment FILE   the equipment bag, a DBBag
  --friend FILE      a FriendInfo whose hero joins a stage fight ...
  --friend-at KEY    ... at row * 10000 + column of the formation
  --dump             print each fight, "# seed N RESULT ROUNDS C0 ... C20" and its record, instead of the totals
  --write FILE       store the first seed's fight as a binary FubenResult
  --threads N        default: one for each core
)";

// Computes the first seed once more, apart from the series, and stores the reply inside the
// callback, where the fight is at hand. A fight that was won is stored with kAllStars, whatever
// stars were really met, and any other with 0.
void writeFirstFight(const Options& options) {
  options.series.play(options.firstSeed, [&](const Fight_Base& fight, bool) {
    std::ofstream file(options.writePath, std::ios::binary);
    file << fightReply(fight, fight.won() ? kAllStars : 0).SerializeAsString();
    // Closing writes out what is still buffered, so the test after it also notices a full disk. A
    // file that could not be opened fails the same test, as the earlier steps then do nothing.
    file.close();
    if (!file) throw std::runtime_error("cannot write " + options.writePath);
  });
}

void printTotals(const SeriesTotals& totals, double seconds) {
  // Converted once so that the mean is not cut to a whole number: 7 rounds in 2 fights print as
  // 3.50.
  const auto fights = static_cast<double>(totals.fights);
  std::printf("fights           %" PRIu64 "\n", totals.fights);
  std::printf("wins             %" PRIu64 "\n", totals.wins);
  std::printf("losses           %" PRIu64 "\n", totals.losses);
  std::printf("time-outs        %" PRIu64 "\n", totals.timeOuts);
  std::printf("mean rounds      %.2f\n", static_cast<double>(totals.rounds) / fights);
  std::printf("stars met        %" PRIu64 "\n", totals.starsMet);
  std::printf("fights a second  %.0f\n", fights / seconds);
  std::printf("digest           %s\n", totals.digest.ToString().c_str());
}

void run(const Options& options) {
  if (!options.writePath.empty()) writeFirstFight(options);
  // The clock starts after the file has been written, so the extra fight does not count towards
  // the fights per second.
  const auto start = std::chrono::steady_clock::now();
  const SeriesTotals totals = options.series.run(options.firstSeed, options.lastSeed, options.threads,
                                                 options.dump ? &std::cout : nullptr);
  const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - start;
  if (!options.dump) printTotals(totals, elapsed.count());
  // Output may sit in both buffers, and a write error may only show when they are emptied. Without
  // this test a dump cut short by a full disk would still end with status 0.
  if (!std::cout.flush() || std::fflush(stdout) != 0) throw std::runtime_error("cannot write the output");
}
}  // namespace

int main(int count, char** words) {
  // Tested before parsing, because the option parser does not know --help. Together with other
  // words it is reported as unknown.
  if (count == 2 && std::string_view(words[1]) == "--help") {
    std::fputs(kUsage, stdout);
    return 0;
  }
  try {
    run(Options::load({words + 1, words + count}));
    return 0;
  } catch (const Options::UsageError& error) {
    std::fprintf(stderr, "fightrun: %s\n\n%s", error.what(), kUsage);
    return kWrongUsage;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "fightrun: %s\n", error.what());
    return kFailed;
  }
}
