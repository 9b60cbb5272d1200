#pragma once

#include <span>
#include <stdexcept>
#include <string>

#include "tools/fightrun/FightSeries.h"

namespace game {

// What fightrun has been asked for.
struct Options {
  // The command line itself is wrong, not the files that it names.
  struct UsageError : std::runtime_error {
    using runtime_error::runtime_error;
  };

  // Reads the arguments, and the tables and records that they name. Throws std::runtime_error with a message
  // for the user.
  static Options load(std::span<const char* const> arguments);

  FightSeries series;
  uint32_t firstSeed = 0;
  uint32_t lastSeed = 0;
  int threads = 1;
  bool dump = false;
  std::string writePath;
};

}  // namespace game
