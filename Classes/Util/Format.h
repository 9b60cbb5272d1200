// printf for texts that come from tables and downloads, and so cannot be trusted as a format.
#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

namespace game {

// One argument of a format, with its kind. A text is not copied.
struct FormatArgument {
  template <typename Integer>
  requires std::integral<Integer> || std::is_enum_v<Integer> FormatArgument(Integer number)
      : value(static_cast<int64_t>(number)) {}
  FormatArgument(double number) : value(number) {}
  FormatArgument(const char* text) : value(std::string_view(text ? text : "")) {}
  FormatArgument(std::string_view text) : value(text) {}
  FormatArgument(const std::string& text) : value(std::string_view(text)) {}

  std::variant<int64_t, double, std::string_view> value;
};
using FormatArguments = std::initializer_list<FormatArgument>;

// Knows %d %i %u %x %X %o %c for integers, %f %e %g for reals, %s for texts and %%, with flags, width and
// precision. Gives nothing when a conversion is unknown, lacks its argument or has one of another kind.
// Surplus arguments are ignored.
std::optional<std::string> tryFormat(std::string_view format, FormatArguments arguments);

// As tryFormat, but a format that does not fit comes back as it stands; if arguments were given, that is
// logged.
std::string formatArguments(std::string_view format, FormatArguments arguments);

template <typename... Arguments>
std::string formatText(std::string_view format, const Arguments&... arguments) {
  return formatArguments(format, {FormatArgument(arguments)...});
}

}  // namespace game
