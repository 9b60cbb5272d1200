/*
 * Fills the three text stores from their files and hands out the one Texts object that holds them.
 * Each load function passes readUseful a reader and a test of use: a downloaded copy that fails
 * the test is dropped and the file is read once more, which then finds the packaged one.
 */
#include "Classes/Data/Texts.h"

#include "Classes/Util/WholeFile.h"
#include "engine/base/Files.h"
#include "engine/base/PropertyList.h"
#include "net/NetworkManager.h"

namespace game {
namespace {

// Keys and items are matched by index, and a repeated key keeps its last text. An unreadable file
// gives nullopt, a readable one without entries an empty map.
std::optional<Texts::ByKey> readByKey(const std::string& file) {
  const std::optional<engine::Property> list = engine::Property::read(file);
  if (!list) return std::nullopt;
  Texts::ByKey texts;
  for (size_t i = 0; i < list->keys().size(); ++i) texts[list->keys()[i]] = list->items()[i].text();
  return texts;
}

std::optional<tables::DictionaryTable> readDictionary() {
  const char* file = tables::DictionaryTable::Filename();
  const std::optional<std::string> content = loadWholeFile(file);
  if (content && !content->empty()) return tables::DictionaryTable(content->data(), content->size());
  engine::reportBadFile(file, "is missing or empty");
  return std::nullopt;
}

// A config is of use only if it has the directory address and the network manager does not refuse
// it.
bool namesDirectory(const Texts::ByKey& config) {
  const auto address = config.find(Texts::kDirectoryAddressKey);
  return address != config.end() && !net::NetworkManager::Instance().Refuses(address->second);
}

// Reads a downloaded copy only if it is of use, and the packaged file otherwise.
template <typename Read, typename IsUseful>
auto readUseful(const char* file, Read read, IsUseful isUseful) {
  auto content = read();
  // A packaged file is accepted whatever it holds, since there is nothing to fall back on.
  const bool serves = !isDownloaded(file) || (content && isUseful(*content));
  // If the download cannot be dropped, a second read would meet the same file, so the first
  // content stands.
  return serves || !dropDownload(file) ? content : read();
}

}  // namespace

void Texts::loadDictionary() {
  dictionary = readUseful(tables::DictionaryTable::Filename(), readDictionary,
                          [](const auto& table) { return !table.records().empty(); });
}

void Texts::loadStringTable() {
  stringTable = readUseful(
      kStringTableFile, [] { return readByKey(kStringTableFile); },
      [](const ByKey& texts) { return !texts.empty(); });
}

void Texts::loadGameConfig() {
  gameConfig = readUseful(
      kGameConfigFile, [] { return readByKey(kGameConfigFile); }, namesDirectory);
}

Texts& GetTexts() {
  static Texts texts;
  return texts;
}

}  // namespace game
