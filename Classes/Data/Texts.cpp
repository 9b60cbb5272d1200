#include "Classes/Data/Texts.h"

#include "Classes/Util/WholeFile.h"
#include "engine/base/Files.h"
#include "engine/base/PropertyList.h"

namespace game {
namespace {

std::optional<Texts::ByKey> readByKey(const std::string& file) {
  const std::optional<engine::Property> list = engine::Property::read(file);
  if (!list) return std::nullopt;
  Texts::ByKey texts;
  for (size_t i = 0; i < list->keys().size(); ++i) texts[list->keys()[i]] = list->items()[i].text();
  return texts;
}

}  // namespace

void Texts::loadDictionary() {
  const char* file = tables::DictionaryTable::Filename();
  const std::optional<std::string> content = loadWholeFile(file);
  if (content && !content->empty()) {
    dictionary.emplace(content->data(), content->size());
  } else {
    engine::reportBadFile(file, "is missing or empty");
  }
}

void Texts::loadStringTable() { stringTable = readByKey(kStringTableFile); }

void Texts::loadGameConfig() { gameConfig = readByKey(kGameConfigFile); }

Texts& GetTexts() {
  static Texts texts;
  return texts;
}

}  // namespace game
