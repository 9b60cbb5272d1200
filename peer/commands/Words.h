#pragma once

#include <chrono>
#include <climits>
#include <cstdint>
#include <sstream>
#include <string>

#include "Protocol/Method.h"
#include "peer/commands/CommandError.h"

namespace peer {

// Reads a command from left to right. Whatever is missing or does not fit throws CommandError.
class Words {
 public:
  explicit Words(std::string_view line) : stream_{std::string(line)} {}

  // True at the end of the line, or at a "#" that begins a remark.
  bool done();
  // A command calls this before it changes anything.
  void end();

  // One word, or several in double quotes.
  std::string word();
  std::string rest();
  // Digits, or the name of any enumerator of the shared records: 51 or ERR_NOT_ENOUGH_GOLD.
  int64_t wideNumber(int64_t lowest = INT64_MIN, int64_t highest = INT64_MAX);
  int number(int lowest = INT_MIN, int highest = INT_MAX);
  std::chrono::milliseconds seconds();
  // The end of a fault: nothing for once, a count, or "always".
  int times();
  // "CityCollect", "GameMaster.Login" or "1010"; null for "*" if that is allowed.
  const net::Method* method(bool allowAny = false);
  // Merges the rest of the line, in the text form of Protocol Buffers. Required fields may be missing.
  void record(net::Message& into);

 private:
  std::istringstream stream_;
};

}  // namespace peer
