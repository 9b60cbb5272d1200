#include "host/desktop/Options.h"

#include <stdexcept>

namespace desktop {

const char* Options::usage() {
  return R"(Usage: game [OPTION]...
Opens the game's window.

  --home DIR   keep settings and downloads in DIR instead of the user's data folder
  --gallery    show one of every kind of node that the engine has
  --tour DIR   without a display, play through every screen and save a picture of each in DIR;
               fails when a screen is not reached or a warning is logged
  --help       show this text

The mouse is a finger; drag with Ctrl held to pinch. Escape is the back key.
)";
}

Options Options::parse(std::span<const std::string_view> arguments) {
  Options options;
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string option(arguments[i]);
    const auto folder = [&] {
      if (++i == arguments.size() || arguments[i].empty() || arguments[i].starts_with("--"))
        throw std::invalid_argument(option + " needs a folder");
      return std::string(arguments[i]);
    };
    if (option == "--help" || option == "-h")
      options.help = true;
    else if (option == "--gallery")
      options.gallery = true;
    else if (option == "--home")
      options.home = folder();
    else if (option == "--tour")
      options.tour = folder();
    else
      throw std::invalid_argument("unknown option " + option);
  }
  if (options.tour && (options.home || options.gallery))
    throw std::invalid_argument("--tour goes with no other option: it has a home and a route of its own");
  return options;
}

}  // namespace desktop
