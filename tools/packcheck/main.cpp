// packcheck: names every broken reference and missing row of a pack.
#include <filesystem>
#include <iostream>

#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "tools/packcheck/PackCheck.h"

namespace {

// Checks the pack folder given as the sole argument, prints the broken and then the missing
// problems to stdout, and sums up the result in the exit status.
enum ExitCode { kSound = 0, kProblemsFound = 1, kWrongCall = 2 };

constexpr char kUsage[] =
    "usage: packcheck DIR\n"
    "  DIR  the folder of a pack, such as build/pack\n";

}  // namespace

int main(int argc, char** argv) {
  // The count is tested first because argv[1] is null when no argument is given.
  if (argc != 2 || !std::filesystem::is_directory(argv[1])) {
    std::cerr << kUsage;
    return kWrongCall;
  }
  const game::PackReport report = game::checkPack(argv[1], game::handlerKeys());
  for (const game::DataProblem& problem : report.broken) std::cout << problem.describe() << '\n';
  for (const game::DataProblem& problem : report.missing) std::cout << problem.describe() << '\n';
  std::cout << report.broken.size() << " broken, " << report.missing.size() << " missing\n";
  // Either list alone fails the run: 0 broken and 3 missing still returns 1.
  return report.broken.empty() && report.missing.empty() ? kSound : kProblemsFound;
}
