/*
 * Answers small questions from the loaded tables and from the text stores of GetTexts(): paths for
 * ids, texts in GBK or UTF-8, building limits and the word filter. Dictionary texts pass through
 * dictionaryText, which finds the stored GBK text, and then through formatStored or
 * formatConverted, which fill in the arguments. String table and config lookups share textFor,
 * which gives null both for a missing key and for a store that is not loaded, so each caller picks
 * its own fallback.
 */
#include "Classes/Data/TableHelper.h"

#include <algorithm>
#include <cctype>
#include <climits>
#include <map>

#include "Classes/Data/Table.h"
#include "Classes/Data/Texts.h"
#include "Classes/Util/Charset.h"
#include "Classes/Util/Strings.h"
#include "Classes/Util/WarnOnce.h"
#include "DataContract.pb.h"

namespace game {
namespace {

// The closing brace stays in what dictionaryReference hands on: "#{Dictionary,12}" leaves "12}"
// for Convert_Int, which has to stop at the brace.
constexpr std::string_view kReferencePrefix = "#{Dictionary,";
constexpr int kLongestText = 1023;

// The matchKind of a filter row: the first stars out the word wherever it occurs, the second
// applies only when the word is the entire text. A row with another value masks nothing.
enum MatchKind { kAnywhere = 1, kWholeText = 2 };

// The error codes that have a text, and whether its key is the code's name in lower case.
struct ErrorRange {
  int first;
  int last;
  bool lowerCase;
};
// Both ends are included. Codes in the gaps, such as 97 or 148 to 151, get no key, and
// GetErrorString answers null for them.
constexpr ErrorRange kErrorRanges[] = {
    {0, 55, true},   {56, 61, false},   {62, 89, true},    {90, 92, false},   {93, 96, true},
    {98, 103, true}, {104, 147, false}, {152, 154, false}, {156, 178, false}, {181, 196, false}};

std::map<int, std::string> makeErrorKeys() {
  std::map<int, std::string> keys;
  for (const ErrorRange& range : kErrorRanges) {
    for (int code = range.first; code <= range.last; ++code) {
      // The chained assignment yields a reference to the map's own element, so the loop below
      // lowers the stored key in place. Protobuf gives an empty name for a number the enum does
      // not define.
      std::string& key = keys[code] = ErrorCodes_Name(static_cast<ErrorCodes>(code));
      if (!range.lowerCase) continue;
      for (char& letter : key) letter = static_cast<char>(std::tolower(letter));
    }
  }
  return keys;
}

const char* textFor(const std::optional<Texts::ByKey>& texts, std::string_view key) {
  if (!texts) return nullptr;
  const auto found = texts->find(key);
  return found == texts->end() ? nullptr : found->second.c_str();
}

std::string_view dictionaryText(int id) {
  const auto& dictionary = GetTexts().dictionary;
  if (!dictionary) return {};
  if (const auto* record = dictionary->find(id)) return record->text;
  // A negative id counts as "no text" and stays silent; only an id that could be a row is logged.
  if (id >= 0) warnOnce("tables", formatText("%s has no row %d", dictionary->Filename(), id));
  return {};
}

}  // namespace

const char* TableHelper::IconPath(int id) { return GetTable().icon.row(id).path.c_str(); }

const char* TableHelper::PlayerHeadPath(int itemId) {
  const itemRecord* item = GetTable().item[itemId];
  return item ? IconPath(item->icon) : "";
}

const char* TableHelper::SoundPath(int id) {
  const soundinfoRecord* sound = GetTable().sound[id];
  if (!sound) return nullptr;
  // The buffer outlives the call, so the returned pointer stays good, and each thread has its own.
  thread_local std::string path;
  path = soundFile(*sound);
  return path.c_str();
}

std::string TableHelper::soundFile(const soundinfoRecord& sound) {
  return "sound_android/" + sound.fileName.str() + "." + sound.extension.str();
}

std::string TableHelper::VideoPath(int) { return "iphone/video/CG.mp4"; }

std::optional<int> TableHelper::dictionaryReference(std::string_view text) {
  if (!text.starts_with(kReferencePrefix)) return std::nullopt;
  return Convert_Int(text.substr(kReferencePrefix.size()));
}

std::string TableHelper::formatStored(int id, FormatArguments arguments) {
  // The cut comes after the arguments are filled in, so the limit holds for the finished text.
  return std::string(cutGBK(formatArguments(dictionaryText(id), arguments), kLongestText));
}

std::string TableHelper::formatConverted(int id, FormatArguments arguments) {
  const std::string_view stored = dictionaryText(id);
  // Only the stored text is converted. The arguments go in afterwards as they are, so text
  // arguments must already be UTF-8.
  const std::string format = GBK2Utf8(stored);
  // An empty result from a text that was not empty is the sign of a failed conversion.
  if (format.empty() && !stored.empty()) {
    warnOnce("tables",
             formatText("%s, row %d: the text is not GBK", tables::DictionaryTable::Filename(), id));
  }
  std::string text = formatArguments(format, arguments);
  return text.size() > kLongestText ? utf8_substr_by_charlength(text, kLongestText) : text;
}

std::string TableHelper::GetDictionaryContent(std::string_view text) {
  const std::optional<int> id = dictionaryReference(text);
  return id ? GetDictionaryContent(*id) : std::string(text);
}

std::string TableHelper::GetLocalDictUtf8Content(std::string_view text) {
  const std::optional<int> id = dictionaryReference(text);
  return id ? GetLocalDictUtf8Content(*id) : std::string(text);
}

const char* TableHelper::GetLocalString(const char* key) {
  const auto& strings = GetTexts().stringTable;
  if (const char* text = textFor(strings, key)) return text;
  if (strings) warnOnce("tables", formatText("%s has no key \"%s\"", Texts::kStringTableFile, key));
  // This is the caller's own pointer, so the result lives no longer than `key` does. Before the
  // string table is loaded the fallback is silent.
  return key;
}

const char* TableHelper::GetGameConfig(const char* key) { return textFor(GetTexts().gameConfig, key); }

const char* TableHelper::GetErrorString(int code) {
  static const std::map<int, std::string> keys = makeErrorKeys();
  const auto key = keys.find(code);
  if (key == keys.end()) return nullptr;
  // A game need not word the errors that its server never sends, so a missing text is no fault.
  const char* text = textFor(GetTexts().stringTable, key->second);
  return text ? text : key->second.c_str();
}

std::string TableHelper::getBigNumString(int amount) {
  constexpr int kLargestInFull = 100000;
  constexpr int kTenThousand = 10000;
  // 100000 itself is still written in full; 123456 becomes "12" followed by the text for
  // "ten_thousand", as the division drops the rest.
  if (amount <= kLargestInFull) return std::to_string(amount);
  return std::to_string(amount / kTenThousand) + GetLocalString("ten_thousand");
}

int TableHelper::getConstValue(int id) { return GetTable().constant.row(id).value; }

bool TableHelper::isCanBuildType(int buildingId) {
  const buildingRecord* building = GetTable().building.find(buildingId);
  return building && building->buildType != BT_BASE && building->buildType != BT_ITEM;
}

int TableHelper::getMaxCanBuildCountByType(int type) {
  const buildingrulesRecord* rules = GetTable().buildingRules.find(type);
  return rules ? rules->maxCount.back() : 0;
}

int TableHelper::getUnLockBaseBuildLevel(int type, int count) {
  const buildingrulesRecord* rules = GetTable().buildingRules.find(type);
  if (!rules) return -1;
  // maxCount is indexed by level and entry 0 is skipped. With {0, 1, 1, 2} and a count of 1,
  // levels 1 and 2 allow no more than 1, so the answer is 3.
  for (int level = 1; level < std::ssize(rules->maxCount); ++level) {
    if (rules->maxCount[level] > count) return level;
  }
  return -1;
}

int TableHelper::getBuildCanStoreResources(int buildingId, int type) {
  const buildingRecord* building = GetTable().building.find(buildingId);
  if (!building || building->funcId < 0) return 0;
  const buildingfuncRecord* function = GetTable().buildingFunction.find(building->funcId);
  if (!function) return 0;
  // storeType and storeAmount run in parallel, and a type may occur more than once. The sum is
  // kept in 64 bits and capped at INT_MAX, and negative amounts count as 0.
  int64_t storage = 0;
  for (size_t i = 0; i < function->storeType.size(); ++i) {
    if (function->storeType[i] == type) storage += std::max(function->storeAmount[i], 0);
  }
  return static_cast<int>(std::min<int64_t>(storage, INT_MAX));
}

bool TableHelper::strFilter(std::string_view text, std::string& out, int mode) {
  out += text;
  bool masked = false;
  for (const strfilterRecord& rule : GetTable().wordFilter) {
    // The mask is a set of FilterMode bits: a rule with mask 3 applies to chat and names but not
    // to mail.
    if ((rule.mask & mode) == 0) continue;
    const std::string word = rule.word.utf8();
    if (word.empty()) continue;
    const std::string stars(calculateUtf8StringLength(word.c_str()), '*');
    if (rule.matchKind == kAnywhere) {
      masked |= string_replace(out, word, stars);
    } else if (rule.matchKind == kWholeText && out == word) {
      out = stars;
      return true;
    }
  }
  return masked;
}

bool IsHaveIllegalChar(std::string_view text) {
  std::string masked;
  return TableHelper::strFilter(text, masked, TableHelper::kFilterNames);
}

}  // namespace game
