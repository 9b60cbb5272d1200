/*
 * Cuts one command line into typed values. Each reader takes its part from a shared stream, so the
 * order of calls is the order of words, and nothing can be read twice. Numbers, times, counts and
 * methods are built on word(), which fails at the end of the line; records and free text take all
 * that is left. Whatever doesn't fit becomes a CommandError that quotes or explains the bad part.
 */
#include "peer/commands/Words.h"

#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>

#include <charconv>
#include <iomanip>

#include "DataContract.pb.h"
#include "peer/Script.h"

namespace peer {
namespace {

// Keeps the rounded milliseconds far within their range: 1e7 seconds are 1e10 milliseconds.
constexpr double kLongestSeconds = 1e7;

// The whole text must be a number: "12" gives 12, but "12x" and an empty text give nothing.
template <typename Number>
std::optional<Number> parsed(const std::string& text) {
  Number value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return value;
}

// Searches the file that declares ErrorCodes, so enumerators of its other top-level enumerations
// are found too.
std::optional<int64_t> enumerator(const std::string& name) {
  const auto* value = ErrorCodes_descriptor()->file()->FindEnumValueByName(name);
  return value ? std::optional<int64_t>(value->number()) : std::nullopt;
}

// Keeps the first message and drops those after it.
struct FirstError : google::protobuf::io::ErrorCollector {
  void AddError(int, int, const std::string& message) override {
    if (text.empty()) text = message;
  }
  std::string text;
};

}  // namespace

// Skips blanks but leaves the next character unread, so it can be called repeatedly. A "#" inside
// a word is no remark.
bool Words::done() {
  const int next = (stream_ >> std::ws).peek();
  return next == EOF || next == '#';
}

void Words::end() {
  if (!done()) throw CommandError("\"" + rest() + "\" is too much");
}

// Within quotes a backslash escapes a quote or another backslash.
std::string Words::word() {
  if (done()) throw CommandError("the line ends too early");
  std::string text;
  if (!(stream_ >> std::quoted(text))) throw CommandError("a closing quote is missing");
  return text;
}

// Reads up to a null character, so line breaks, quotes and "#" are kept. At the end it gives an
// empty text and doesn't throw.
std::string Words::rest() {
  std::string text;
  std::getline(stream_ >> std::ws, text, '\0');
  return text;
}

// Digits are tried before names. The bounds are inclusive and hold for enumerators as well.
int64_t Words::wideNumber(int64_t lowest, int64_t highest) {
  const std::string text = word();
  std::optional<int64_t> value = parsed<int64_t>(text);
  if (!value) value = enumerator(text);
  if (!value) throw CommandError("\"" + text + "\" is no number");
  if (*value < lowest || *value > highest) {
    throw CommandError(text + " is not between " + std::to_string(lowest) + " and " +
                       std::to_string(highest));
  }
  return *value;
}

// The bounds are ints, so the cast loses nothing.
int Words::number(int lowest, int highest) { return static_cast<int>(wideNumber(lowest, highest)); }

std::chrono::milliseconds Words::seconds() {
  const std::string text = word();
  const double value = parsed<double>(text).value_or(-1);
  // Unreadable text has become -1 and fails here. The negated form also turns down NaN, for which
  // both comparisons are false. "0.25" gives 250 milliseconds.
  if (!(value >= 0 && value <= kLongestSeconds)) throw CommandError("\"" + text + "\" is no time in seconds");
  return std::chrono::round<std::chrono::milliseconds>(std::chrono::duration<double>(value));
}

int Words::times() {
  if (done()) return 1;
  const std::string text = word();
  end();
  return text == "always" ? kAlways : Words(text).number(1);
}

// The first match wins, so a name that two services share needs the form with the service.
const net::Method* Words::method(bool allowAny) {
  const std::string text = word();
  if (allowAny && text == "*") return nullptr;
  for (const net::Method& method : net::allMethods()) {
    if (text == method.name || text == method.service + std::string(".") + method.name ||
        text == std::to_string(method.id)) {
      return &method;
    }
  }
  throw CommandError("there is no method \"" + text + "\"");
}

// A failed parse may leave into partly filled, so callers pass a message of their own and not live
// data.
void Words::record(net::Message& into) {
  FirstError error;
  google::protobuf::TextFormat::Parser parser;
  parser.AllowPartialMessage(true);
  parser.AllowCaseInsensitiveField(true);
  parser.RecordErrorsTo(&error);
  if (!parser.MergeFromString(rest(), &into)) throw CommandError(error.text);
}

}  // namespace peer
