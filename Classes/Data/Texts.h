#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "Classes/Data/DictionaryTable.h"

namespace game {

// The texts and settings behind TableHelper that are no tables. Each is absent until it has been loaded, at
// start-up through the search paths; a file that cannot be read is logged and leaves it absent.
struct Texts {
  using ByKey = std::map<std::string, std::string, std::less<>>;

  static constexpr char kStringTableFile[] = "config/stringtable.xml";
  static constexpr char kGameConfigFile[] = "config/gameconfig.xml";
  static constexpr char kDirectoryAddressKey[] = "url_directory_server";

  void loadDictionary();
  void loadStringTable();
  void loadGameConfig();

  std::optional<tables::DictionaryTable> dictionary;
  std::optional<ByKey> stringTable;  // UTF-8
  std::optional<ByKey> gameConfig;
};

Texts& GetTexts();

}  // namespace game
