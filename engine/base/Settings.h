#pragma once

#include <string>
#include <string_view>

#include "engine/base/PropertyList.h"

namespace engine {

// What the player's device remembers between runs: values by key, each stored with its type, in a file of the
// writable folder and its copy. The director writes both at the end of a step in which something changed.
class Settings {
 public:
  using Kind = Property::Kind;

  // `Kind::Absent` for a key that was never set.
  Kind kind(std::string_view key);

  std::string text(std::string_view key, std::string_view fallback = {});
  int integer(std::string_view key, int fallback = 0);
  bool flag(std::string_view key, bool fallback = false);
  double real(std::string_view key, double fallback = 0);

  void setText(std::string_view key, std::string_view value);
  void setInteger(std::string_view key, int value);
  void setFlag(std::string_view key, bool value);
  void setReal(std::string_view key, double value);
  void remove(std::string_view key);

  // A text kept encrypted, with a random key in a file that only this user can read. Reads as empty when
  // that file is lost.
  std::string secret(std::string_view key);
  void setSecret(std::string_view key, std::string_view value);

  // Writes the file if something has changed.
  void flush();
  // Forgets what is in memory; the next call reads the file of the writable folder as it is then.
  void reload();

 private:
  Property& values();
  void set(std::string_view key, Property value);

  Property values_;
  bool changed_ = false;
};

Settings& settings();

}  // namespace engine
