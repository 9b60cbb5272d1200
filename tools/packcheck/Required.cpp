/*
 * Lists the table rows, dictionary texts and property keys that are asked for by fixed ids or
 * names, and reports those that the pack lacks. The helpers for rows and texts hand their ids and
 * a test to require, which walks the ids and adds an entry to the report's missing list for each
 * one that fails. For some tables the ids are not written out but taken from the enumerators of a
 * C++ enumeration. Property keys are looked up one by one in their list.
 */
#include <initializer_list>

#include "Classes/Data/Texts.h"
#include "Classes/Rules/Constants.h"
#include "Classes/Util/Format.h"
#include "tools/packcheck/Pack.h"

namespace game {
namespace {

struct IdRange {
  // Not explicit, so that single ids and ranges can be mixed in one list: {{0, 2}, 4} stands for
  // 0, 1, 2 and 4. Mind the braces: {0, 3} is the two ids 0 and 3, while {{0, 3}} is the four from
  // 0 to 3.
  IdRange(int only) : first(only), last(only) {}
  IdRange(int from, int to) : first(from), last(to) {}
  int first;
  int last;
};
using Ids = std::initializer_list<IdRange>;

// Both ends of a range are included. The purpose goes into the message, to tell the reader of the
// report what would suffer.
template <typename Has>
void require(Pack& pack, const char* file, Ids ids, const char* purpose, Has has) {
  for (const IdRange& range : ids) {
    for (int id = range.first; id <= range.last; ++id) {
      if (has(id)) continue;
      pack.report.missing.push_back(
          {file, formatText("row %d", id), "", formatText("missing (%s)", purpose)});
    }
  }
}

void requireRows(Pack& pack, const TableBase& table, Ids ids, const char* purpose) {
  require(pack, table.layout().file, ids, purpose, [&](int id) { return table.contains(id); });
}

// An enumerator's name, or a number behind a cast for a value that has none: thus compilers print a
// template's arguments.
template <auto value>
constexpr std::string_view printed() {
  // The label repeats the name of the template parameter. Whoever renames `value` must change it
  // too, or the search finds nothing and the name is cut from the wrong place.
  constexpr std::string_view function = __PRETTY_FUNCTION__, label = "value = ";
  constexpr size_t start = function.find(label) + label.size();
  return function.substr(start, function.find_first_of(";]", start) - start);
}

// Requires a row for each name of an enumeration of one byte.
template <typename Enumeration>
void requireNamedRows(Pack& pack, const TableBase& table, const char* purpose) {
  // One byte has 256 values, few enough to try them all below. A larger type would have names
  // beyond that range which nobody would look for.
  static_assert(sizeof(Enumeration) == 1);
  const auto requireIfNamed = [&](int row, std::string_view name) {
    // A cast instead of a name shows that the enumeration has no enumerator for this number, so no
    // row is needed.
    if (name.starts_with('(')) return;
    // Cuts "game::PriceRow::Name" down to "Name". Without a colon rfind gives npos, and adding 1
    // wraps to 0, which leaves the text whole.
    name.remove_prefix(name.rfind(':') + 1);
    requireRows(pack, table, {row}, formatText("%s, %s", std::string(name).c_str(), purpose).c_str());
  };
  // Expands to one call for each number from 0 to 255, since the value has to be a template
  // argument and an ordinary loop could not supply it.
  [&]<int... row>(std::integer_sequence<int, row...>) {
    (requireIfNamed(row, printed<Enumeration{row}>()), ...);
  }
  (std::make_integer_sequence<int, UINT8_MAX + 1>());
}

// If the dictionary could not be read, each of these ids is reported besides the file itself.
void requireTexts(Pack& pack, Ids ids, const char* purpose) {
  require(pack, tables::DictionaryTable::Filename(), ids, purpose, [&](int id) { return pack.hasText(id); });
}

// The file name is used for the report alone; the keys are looked up in `list`, so the two must
// belong together.
void requireKeys(Pack& pack, const char* file, const engine::Property& list,
                 std::initializer_list<const char*> keys) {
  for (const char* key : keys) {
    if (!list[key]) pack.report.missing.push_back({file, formatText("key %s", key), "", "missing"});
  }
}

// The literal ids mirror those in the client, so a change there has to be repeated here.
void checkFixedRows(Pack& pack) {
  const TableSet& tables = pack.tables;
  // This asks for nine rows: 0 to 2, 4, and 7 to 11. Rows 3, 5 and 6 may be absent.
  requireRows(pack, tables.item, {{0, 2}, 4, {7, 11}}, "the player's attributes");
  requireRows(pack, tables.item, {20300, 20301}, "universal pieces");
  requireRows(pack, tables.level, {1}, "a new player's level");
  requireRows(pack, tables.movement, {0}, "where units may be placed");
  requireRows(pack, tables.vip, {{0, 10}}, "VIP levels");
  requireRows(pack, tables.buildingRules, {{0, 18}}, "building types");
  requireRows(pack, tables.league, {1}, "a new league's level");
  requireRows(pack, tables.leagueRights, {{0, 3}, 10}, "league posts");
  requireRows(pack, tables.card, {{0, 6}, 17, {19, 22}}, "draws and refreshes");
  // Nothing reads the row of BuySmithy, and PriceRow has a truer name for that of ResetDailyMission.
  requireRows(
      pack, tables.consumption,
      {{BuyBuilderPhysical, BuyStone}, {BuyPvPCount, Recruit}, CityProsperityTrans, BuyHomeFightCount},
      "priced actions");
  // A new enumerator in one of these three enumerations is required from then on without any
  // change here. The last two share a table, so its rows have to serve both.
  requireNamedRows<PriceRow>(pack, tables.consumption, "a priced action");
  requireNamedRows<Constant>(pack, tables.constant, "a tuning constant");
  requireNamedRows<ServerConstant>(pack, tables.constant, "a tuning constant of the loopback server");
  requireRows(pack, tables.surname, {0}, "random names");
  requireRows(pack, tables.maleName, {0}, "random names");
  requireRows(pack, tables.femaleName, {0}, "random names");
  requireRows(pack, tables.icon, {{2302, 2305}}, "the tutorial's arrows");
  requireRows(pack, tables.icon, {{2430, 2432}}, "marks on the city's grid");
  requireRows(pack, tables.icon, {{2456, 2466}}, "VIP badges");
  requireRows(pack, tables.icon, {2471}, "the portrait mask");
  requireRows(pack, tables.icon, {2473}, "the message box");
  requireRows(pack, tables.component, {320, 478, 10111, {10416, 10418}},
              "toasts, message boxes and text areas");
  requireRows(pack, tables.icon, {444}, "the mark on pieces");
  // The order within a list only decides the order of the reports, so 6509 may stand after 10060.
  requireRows(pack, tables.component, {111, 152, {2104, 2107}, 10060, 6509}, "item cells and badges");
  requireRows(pack, tables.component, {330, {332, 336}, {338, 341}, {343, 354}, {356, 362}},
              "the resource bar");
  // Thirteen rows in all. The numbers between the two ranges are left out and not asked for.
  requireRows(pack, tables.component, {{21047, 21052}, {21057, 21062}, 21067}, "the level gifts");
  requireRows(pack, tables.component, {{188, 194}, 200, 7022, 5502}, "buy dialogs and the award pop-up");
  requireRows(pack, tables.component, {{10083, 10089}, 10127, 10128}, "where gained items fly to");
  // Two single rows; 9 and 10 are not asked for.
  requireRows(pack, tables.component, {8, 11}, "the introduction");
  // The range alone covers forty rows, from 15000 up to and including 15039.
  requireRows(pack, tables.component, {301, {15000, 15039}}, "the loading screen and its hints");
}

void checkFixedTexts(Pack& pack) {
  requireTexts(pack, {1448, 1449, 1496, 1687, {1890, 1894}}, "building upgrades and categories");
  // Fourteen texts, one for each id from 1666 to 1679.
  requireTexts(pack, {{1666, 1679}}, "attribute bonuses");
  requireTexts(pack, {{1764, 1766}}, "the smithy's odds");
  requireTexts(pack, {1720}, "the price in a question");
  requireTexts(
      pack,
      {1451, {1457, 1460}, 1468, 1469, 1471, 1712, 1729, 1731, 1736, 1737, 1739, 1753, 1817, 1889, 2168},
      "general messages");
  // The keys are compared as they stand. If the list could not be read, an empty one takes its
  // place here, after the file itself has been reported.
  requireKeys(pack, Texts::kStringTableFile, pack.stringTable,
              {"your_network_is_unavailable",
               "carry",
               "hero",
               "equip",
               "piece",
               "physical",
               "wood",
               "stone",
               "ten_thousand",
               "bag_full",
               "zhudongji",
               "jianglinji",
               "fuchouji",
               "guanghuanji",
               "dishiji",
               "gongjianji",
               "beidongji",
               "xiangkeji",
               "friend_mail_title_first",
               "friend_mail_title_second"});
  requireKeys(pack, Texts::kGameConfigFile, pack.gameConfig, {Texts::kDirectoryAddressKey});
}

}  // namespace

// Needs a Pack that has finished reading, and only adds to its missing list, so the order of the
// two calls affects nothing but the order of entries.
void checkRequired(Pack& pack) {
  checkFixedRows(pack);
  checkFixedTexts(pack);
}

}  // namespace game
