/*
 * Turns the words of the command line into the Options for one run and loads the tables that the
 * run needs. The words first become a map from option name to text, and the read functions take
 * from it what they understand. Mistakes in the words themselves are thrown as UsageError, while
 * files that cannot be used raise a plain std::runtime_error. The tables come last and go into the
 * set behind GetTable(), because checking them needs the fight or stage id that has been read
 * before.
 */
#include "tools/fightrun/Options.h"

#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>

#include <charconv>
#include <filesystem>
#include <fstream>
#include <map>
#include <thread>

namespace game {
namespace {
constexpr int kMostThreads = 1024;
// A name listed here consumes the word after it. The only other word accepted is --dump, so a new
// option with a value has to be added here before anything can look it up.
constexpr std::string_view kOptionsWithValue[] = {"--data",  "--fight",   "--stage",     "--mode",
                                                  "--seeds", "--heroes",  "--equipment", "--friend",
                                                  "--write", "--threads", "--friend-at"};

class Arguments {
 public:
  explicit Arguments(std::span<const char* const> words) {
    for (size_t i = 0; i < words.size(); ++i) {
      const std::string name = words[i];
      const bool takesValue = std::ranges::count(kOptionsWithValue, name) > 0;
      if (!takesValue && name != "--dump") throw Options::UsageError("unknown option " + name);
      // The increment moves on to the value, so the loop does not take that word for an option. An
      // option at the very end has no such word and is refused.
      if (takesValue && ++i == words.size()) throw Options::UsageError(name + " needs a value");
      // When an option is repeated, the last value wins. For --dump the index has not moved, so
      // its own name is stored and only its presence counts.
      values_[name] = words[i];
    }
  }

  bool has(const std::string& name) const { return values_.contains(name); }

  const std::string& text(const std::string& name) const {
    if (!has(name)) throw Options::UsageError(name + " is missing");
    return values_.at(name);
  }

  // Accepts a text only if the whole of it is one number that fits the type: "12x", an empty text
  // and 4294967296 for a uint32_t all throw. The name serves the message alone.
  template <class Number>
  static Number parse(std::string_view digits, const std::string& name) {
    Number number{};
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    // The error code covers texts without digits and overflow; comparing the end catches
    // characters left over after a valid number.
    if (error != std::errc{} || end != digits.data() + digits.size()) {
      throw Options::UsageError(name + ": \"" + std::string(digits) + "\" is not a number that it takes");
    }
    return number;
  }

  int number(const std::string& name) const { return parse<int>(text(name), name); }

 private:
  std::map<std::string, std::string> values_;
};

struct FirstError : google::protobuf::io::ErrorCollector {
  // The parser counts lines from 0 and people from 1. Only the first error is kept, since later
  // ones often follow from it.
  void AddError(int line, int, const std::string& message) override {
    if (text.empty()) text = "line " + std::to_string(line + 1) + ": " + message;
  }
  std::string text;
};

// Fields that no fight reads may be left out, even required ones.
void readRecord(const std::string& path, google::protobuf::Message& record) {
  std::ifstream file(path);
  // On some systems a directory can be opened as a stream and then reads as empty, so it has to be
  // ruled out separately.
  if (!file || std::filesystem::is_directory(path)) throw std::runtime_error("cannot read " + path);
  const std::string text(std::istreambuf_iterator<char>(file), {});
  FirstError error;
  google::protobuf::TextFormat::Parser parser;
  parser.AllowPartialMessage(true);
  parser.RecordErrorsTo(&error);
  if (!parser.ParseFromString(text, &record)) {
    throw std::runtime_error(path + " is no " + record.GetTypeName() + " in text format, " + error.text);
  }
}

// Splits at the first dash: "5-9" gives 5 and 9, and "5" alone gives 5 for both ends. A leading
// minus leaves nothing before the dash, which parse refuses.
void readSeeds(const std::string& range, Options& options) {
  const size_t dash = range.find('-');
  options.firstSeed = Arguments::parse<uint32_t>(range.substr(0, dash), "--seeds");
  options.lastSeed = dash == std::string::npos
                         ? options.firstSeed
                         : Arguments::parse<uint32_t>(range.substr(dash + 1), "--seeds");
  if (options.lastSeed < options.firstSeed) throw Options::UsageError("--seeds: the lower seed comes first");
}

void readKindOfFight(const Arguments& arguments, FightSeries& series) {
  // Equal answers mean that both options were given or neither was.
  if (arguments.has("--fight") == arguments.has("--stage"))
    throw Options::UsageError("give --fight or --stage");
  if (arguments.has("--fight")) {
    if (arguments.has("--mode")) throw Options::UsageError("--mode goes with --stage");
    series.id = arguments.number("--fight");
    return;
  }
  series.id = arguments.number("--stage");
  series.starMode = arguments.number("--mode");
  if (series.starMode != 2 && series.starMode != 3) throw Options::UsageError("--mode is 2 or 3");
}

void readSides(const Arguments& arguments, FightSeries& series) {
  auto lineup = std::make_shared<Lineup>();
  if (arguments.has("--heroes")) readRecord(arguments.text("--heroes"), lineup->heroes);
  if (arguments.has("--equipment")) readRecord(arguments.text("--equipment"), lineup->equipment);
  series.lineup = std::move(lineup);
  // One of the two options is enough to get past this line, and then text() throws for the one
  // that is absent, so they work only as a pair.
  if (!arguments.has("--friend") && !arguments.has("--friend-at")) return;
  series.friendPosition = arguments.number("--friend-at");
  auto fightFriend = std::make_shared<FriendInfo>();
  readRecord(arguments.text("--friend"), *fightFriend);
  series.fightFriend = std::move(fightFriend);
}

void requireRow(const TableBase& table, int id, const std::string& folder) {
  if (table.contains(id)) return;
  throw std::runtime_error(folder + "/" + table.layout().file + " has no row " + std::to_string(id));
}

void loadTables(const std::string& folder, const FightSeries& series) {
  Table& tables = GetTable();
  if (tables.loadFolder(folder) == 0) throw std::runtime_error("there are no table files in " + folder);
  // The stage row has to be known to exist before the next line takes its fightId. That id is then
  // checked too, as it may lead to no row of the fight table.
  if (series.isStage()) requireRow(tables.stage, series.id, folder);
  requireRow(tables.fight, series.isStage() ? tables.stage.row(series.id).fightId : series.id, folder);
}
}  // namespace

Options Options::load(std::span<const char* const> words) {
  const Arguments arguments(words);
  Options options;
  readKindOfFight(arguments, options.series);
  readSeeds(arguments.text("--seeds"), options);
  options.dump = arguments.has("--dump");
  if (arguments.has("--write")) options.writePath = arguments.text("--write");
  // hardware_concurrency may answer 0 when the number of cores is unknown; the clamp makes that 1.
  // A number given by the user is not clamped but refused below when it is out of range.
  options.threads = arguments.has("--threads")
                        ? arguments.number("--threads")
                        : std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, kMostThreads);
  if (options.threads < 1 || options.threads > kMostThreads) {
    throw UsageError("--threads is 1 to " + std::to_string(kMostThreads));
  }
  readSides(arguments, options.series);
  loadTables(arguments.text("--data"), options.series);
  return options;
}

}  // namespace game
