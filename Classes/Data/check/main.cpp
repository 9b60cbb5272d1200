// packcheck: names every broken reference and missing row of a pack.
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>

#include "Classes/Data/check/PackCheck.h"

namespace {

enum ExitCode { kSound = 0, kProblemsFound = 1, kWrongCall = 2 };

constexpr char kUsage[] =
    "usage: packcheck DIR [HANDLERS]\n"
    "  DIR       the folder of a pack, such as build/pack\n"
    "  HANDLERS  a file with the known handler keys, one a line\n";

}  // namespace

int main(int argc, char** argv) {
  std::ifstream handlerFile;
  if (argc == 3) handlerFile.open(argv[2]);
  // With no argument the first half is already true, so argv[1] is not looked at. More than two
  // arguments end here too, because the handler file is opened only for exactly two.
  if ((argc != 2 && !handlerFile.is_open()) || !std::filesystem::is_directory(argv[1])) {
    std::cerr << kUsage;
    return kWrongCall;
  }
  // Stays empty when no file was named, which checkPack can tell from a file without keys.
  std::optional<game::HandlerKeys> handlers;
  if (handlerFile.is_open()) {
    // The stream iterator splits at any white space, so a key cannot contain blanks.
    handlers.emplace(std::istream_iterator<std::string>(handlerFile), std::istream_iterator<std::string>());
  }

  const game::PackReport report = game::checkPack(argv[1], handlers);
  for (const game::DataProblem& problem : report.broken) std::cout << problem.describe() << '\n';
  for (const game::DataProblem& problem : report.missing) std::cout << problem.describe() << '\n';
  std::cout << report.broken.size() << " broken, " << report.missing.size() << " missing\n";
  return report.broken.empty() && report.missing.empty() ? kSound : kProblemsFound;
}
