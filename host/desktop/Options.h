#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace desktop {

// What the command line asks for.
struct Options {
  // Throws `std::invalid_argument`, which says what is wrong.
  static Options parse(std::span<const std::string_view> arguments);
  static const char* usage();

  bool help = false;
  bool gallery = false;
  bool accounts = false;
  bool veteran = false;
  std::optional<std::string> server;
  std::optional<std::string> home;
  std::optional<std::string> tour;
  std::optional<std::string> leg;
  bool listLegs = false;
  bool sweep = false;
  bool pictures = true;
};

}  // namespace desktop
