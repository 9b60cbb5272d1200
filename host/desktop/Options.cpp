/*
 * Turns the command line into an `Options` value, which the caller acts on. `parse` reads the
 * arguments once from left to right and then checks which of them go together, so their order does
 * not matter. An option that is given twice keeps its last value.
 */
#include "host/desktop/Options.h"

#include <stdexcept>

namespace desktop {

// A string literal lives as long as the program, so the pointer stays valid. The text is written
// by hand: a new option needs a line here and a branch in `parse`.
const char* Options::usage() {
  return R"(Usage: game [OPTION]...
Opens the game's window, with the loopback server in the same process.

  --server ADDRESS  use the directory server at ADDRESS instead, such as tcp://127.0.0.1:27100
  --home DIR        keep settings and downloads in DIR instead of the user's data folder
  --accounts        sign in by user name and password, as on a host without a channel platform
  --veteran         play the sample's advanced lord instead of naming a new one; needs a new home
  --tour DIR        without a display, play through every screen and save a picture of each in DIR;
                    fails when a screen is not reached or a warning is logged
  --leg NAME        with --tour: only that leg; --legs lists them
  --sweep           with --tour: walk the legs again for each request refused, lost, damaged or late
  --no-pictures     with --tour: load and save no pixels, which is much faster
  --gallery         show one of every kind of node that the engine has
  --help            show this text

The mouse is a finger; drag with Ctrl held to pinch. Escape is the back key.
)";
}

Options Options::parse(std::span<const std::string_view> arguments) {
  Options options;
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string option(arguments[i]);
    // Moves the loop's own index on, so the value is not read as an option next. An empty word or
    // one that starts with two dashes does not count: `--tour --sweep` fails with "--tour needs a
    // folder".
    const auto value = [&](const char* what) {
      if (++i == arguments.size() || arguments[i].empty() || arguments[i].starts_with("--"))
        throw std::invalid_argument(option + " needs " + what);
      return std::string(arguments[i]);
    };
    // `--help` does not end the loop, so an unknown option after it still throws.
    if (option == "--help" || option == "-h")
      options.help = true;
    else if (option == "--gallery")
      options.gallery = true;
    else if (option == "--accounts")
      options.accounts = true;
    else if (option == "--veteran")
      options.veteran = true;
    else if (option == "--server")
      options.server = value("an address");
    else if (option == "--home")
      options.home = value("a folder");
    else if (option == "--sweep")
      options.sweep = true;
    else if (option == "--no-pictures")
      options.pictures = false;
    else if (option == "--legs")
      options.listLegs = true;
    else if (option == "--leg")
      options.leg = value("a name");
    else if (option == "--tour")
      options.tour = value("a folder");
    else
      throw std::invalid_argument("unknown option " + option);
  }
  if (options.gallery && (options.tour || options.server || options.accounts || options.veteran))
    throw std::invalid_argument("--gallery starts no game, so it goes with --home alone");
  if ((options.leg || options.sweep) && !options.tour)
    throw std::invalid_argument("--leg and --sweep go with --tour");
  return options;
}

}  // namespace desktop
