#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "Classes/Util/Format.h"

namespace game {

struct soundinfoRecord;

// Turns ids into paths and texts, and answers the simple questions of the tables. Nothing here fails: a miss
// has the answer given below, and a missing picture, sound, text or constant is logged once.
class TableHelper {
 public:
  TableHelper() = delete;

  // Where a word of the filter applies.
  enum FilterMode { kFilterChat = 1, kFilterNames = 2, kFilterMail = 8 };

  // Empty without such a row.
  static const char* IconPath(int id);
  static const char* PlayerHeadPath(int itemId);
  // Null without such a row. Valid until this thread's next call.
  static const char* SoundPath(int id);
  static std::string soundFile(const soundinfoRecord& sound);
  // There is one video, whatever the id.
  static std::string VideoPath(int id);

  // The id in "#{Dictionary,12}"; nothing for any other text.
  static std::optional<int> dictionaryReference(std::string_view text);

  // A dictionary text in GBK with the arguments filled in (see formatText), cut to 1023 bytes. Empty without
  // such an entry.
  template <typename... Arguments>
  static std::string GetDictionaryContent(int id, const Arguments&... arguments) {
    return formatStored(id, {FormatArgument(arguments)...});
  }
  // The same in UTF-8, for the screen.
  template <typename... Arguments>
  static std::string GetLocalDictUtf8Content(int id, const Arguments&... arguments) {
    return formatConverted(id, {FormatArgument(arguments)...});
  }
  // The entry that a dictionary reference names; any other text comes back unchanged.
  static std::string GetDictionaryContent(std::string_view text);
  static std::string GetLocalDictUtf8Content(std::string_view text);

  // The string table's text, or else `key` itself.
  static const char* GetLocalString(const char* key);
  // Null without such a key.
  static const char* GetGameConfig(const char* key);
  // The text of an ErrorCodes value; null for a code that has none.
  static const char* GetErrorString(int code);
  // Amounts above 100000 are shown in whole ten-thousands.
  static std::string getBigNumString(int amount);

  // 0 without such a row.
  static int getConstValue(int id);

  // False for the command building, trees and unknown rows.
  static bool isCanBuildType(int buildingId);
  // How many buildings of a BuildType the highest command building allows; 0 for an unknown type.
  static int getMaxCanBuildCountByType(int type);
  // The lowest level of the command building that allows more than `count` of a type; -1 when none does.
  static int getUnLockBaseBuildLevel(int type, int count);
  // How much of a PlayerDataType a building stores.
  static int getBuildCanStoreResources(int buildingId, int type);

  // Appends the UTF-8 `text` to `out` and stars out the words that are forbidden in `mode`. Returns whether
  // there was one.
  static bool strFilter(std::string_view text, std::string& out, int mode);

 private:
  static std::string formatStored(int id, FormatArguments arguments);
  static std::string formatConverted(int id, FormatArguments arguments);
};

// Whether a character's or league's name holds a forbidden word.
bool IsHaveIllegalChar(std::string_view text);

}  // namespace game
