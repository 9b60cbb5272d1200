/*
 * Fills printf-style formats at run time, with arguments that carry their own type. `tryFormat`
 * goes from one percent sign to the next, takes the conversion apart and lets the `convert` for
 * the argument's type decide whether the letter fits. Only then does `snprintf` see a format,
 * rebuilt here so that it matches the value passed. A misfit or a lack of arguments makes
 * `formatArguments` return the format unchanged; spare arguments are ignored.
 */
#include "Classes/Util/Format.h"

#include <algorithm>
#include <cstdio>

#include "Classes/Util/WarnOnce.h"

namespace game {
namespace {

// Of a width or precision, so that a format cannot ask for gigabytes.
constexpr size_t kMostSizeDigits = 3;

struct Conversion {
  std::string options;  // "%" with flags, width and precision
  char letter = 0;
};

// Removes the leading run of these characters from `text` and returns it.
std::string_view take(std::string_view& text, std::string_view characters, size_t most = std::string::npos) {
  // If all characters match, the search gives `npos`, which `substr` limits to the text's length.
  const std::string_view run = text.substr(0, std::min(text.find_first_not_of(characters), most));
  text.remove_prefix(run.size());
  return run;
}

// `format` starts just behind a percent sign.
Conversion takeConversion(std::string_view& format) {
  constexpr std::string_view kDigits = "0123456789";
  Conversion conversion{"%"};
  conversion.options += take(format, "-+ #0");
  // In "%12345d" the 4 is left over and becomes the letter, which no `convert` accepts. A "*" is
  // refused the same way.
  conversion.options += take(format, kDigits, kMostSizeDigits);
  conversion.options += take(format, ".", 1);
  if (conversion.options.ends_with('.')) conversion.options += take(format, kDigits, kMostSizeDigits);
  take(format, "hlzjt");  // the argument knows its own size
  if (!format.empty()) {
    conversion.letter = format.front();
    format.remove_prefix(1);
  }
  return conversion;
}

template <typename Value>
std::string print(const std::string& format, Value value) {
  // The first call only measures. A negative result, an error, gives an empty text.
  std::string out(std::max(std::snprintf(nullptr, 0, format.c_str(), value), 0), '\0');
  std::snprintf(out.data(), out.size() + 1, format.c_str(), value);
  return out;
}

bool isOneOf(char letter, std::string_view letters) { return letters.find(letter) != std::string_view::npos; }

std::optional<std::string> convert(const Conversion& conversion, int64_t number) {
  if (conversion.letter == 'c') return print(conversion.options + 'c', static_cast<int>(number));
  if (!isOneOf(conversion.letter, "diuxXo")) return std::nullopt;
  // The unsigned conversions show a negative int by its 32 bits.
  if (!isOneOf(conversion.letter, "di") && number == static_cast<int32_t>(number)) {
    // So -1 with "%x" prints ffffffff and not sixteen digits. Numbers beyond 32 bits keep all
    // their bits.
    number = static_cast<uint32_t>(number);
  }
  // "ll" and the cast belong together: `int64_t` is `long` on some platforms.
  return print(conversion.options + "ll" + conversion.letter, static_cast<long long>(number));
}

std::optional<std::string> convert(const Conversion& conversion, double number) {
  if (!isOneOf(conversion.letter, "fFeEgG")) return std::nullopt;
  return print(conversion.options + conversion.letter, number);
}

std::optional<std::string> convert(const Conversion& conversion, std::string_view text) {
  if (conversion.letter != 's') return std::nullopt;
  // A view need not end in a zero, so it is copied. The copy lives until `print` returns.
  return print(conversion.options + 's', std::string(text).c_str());
}

}  // namespace

std::optional<std::string> tryFormat(std::string_view format, FormatArguments arguments) {
  std::string out;
  const FormatArgument* next = arguments.begin();
  for (size_t percent; (percent = format.find('%')) != std::string_view::npos;) {
    out += format.substr(0, percent);
    format.remove_prefix(percent + 1);
    const Conversion conversion = takeConversion(format);
    // Only a plain "%%" is a percent sign and takes no argument; "%5%" is refused.
    if (conversion.letter == '%' && conversion.options == "%") {
      out += '%';
      continue;
    }
    if (next == arguments.end()) return std::nullopt;
    const auto piece = std::visit([&](auto value) { return convert(conversion, value); }, (next++)->value);
    if (!piece) return std::nullopt;
    out += *piece;
  }
  return out += format;
}

std::string formatArguments(std::string_view format, FormatArguments arguments) {
  if (auto text = tryFormat(format, arguments)) return *std::move(text);
  // Without arguments a text such as "100%" is no mistake and comes back without a warning.
  if (arguments.size() > 0) {
    warnOnce("format", "the text \"" + std::string(format) + "\" does not fit its " +
                           std::to_string(arguments.size()) + " argument(s)");
  }
  return std::string(format);
}

}  // namespace game
