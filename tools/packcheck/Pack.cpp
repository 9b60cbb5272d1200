/*
 * Reads a pack from its folder into memory and keeps a list of what is wrong with it. Constructing
 * a Pack loads the tables, the dictionary and two property lists; a file that is absent or damaged
 * is noted in the report and reading goes on. checkPack then lets the three groups of checks add
 * to the same report and hands it over.
 */
#include "tools/packcheck/Pack.h"

#include <algorithm>
#include <filesystem>

#include "Classes/Data/Texts.h"
#include "Classes/Util/Charset.h"
#include "Classes/Util/Format.h"

namespace game {
namespace {

// Chinese characters have three bytes in UTF-8; GBK text almost never has that form from end to end.
bool isChineseInUtf8(std::string_view text) {
  int multiByte = 0;
  const int characters = calculateUtf8StringLength(std::string(text).c_str(), &multiByte);
  // Characters plus two more bytes for each multi-byte one must give the size, which holds if
  // these have three bytes on average. One letter and two Chinese characters make 3 + 2 * 2 = 7
  // bytes. Plain ASCII is excluded by the first test.
  return multiByte > 0 && characters + 2 * multiByte == std::ssize(text) && !Utf8ToGBK(text).empty();
}

}  // namespace

Pack::Pack(const std::string& folder) {
  // The empty last part gives the root a trailing separator. The root and the search paths must be
  // set before the first read.
  files_.setPackageRoot(std::filesystem::absolute(folder) / "");
  files_.setSearchPaths({"common", "iphone", "config"});
  for (TableBase* table : tables.all()) {
    // An absent file has already been reported by read and is parsed as empty text, so the checks
    // find a table in any case.
    const std::vector<DataProblem> damage = table->parse(read(table->layout().file).value_or(""));
    report.broken.insert(report.broken.end(), damage.begin(), damage.end());
  }
  readDictionary();
  stringTable = readPropertyList(Texts::kStringTableFile);
  gameConfig = readPropertyList(Texts::kGameConfigFile);
}

std::optional<std::string> Pack::read(const std::string& name) {
  std::optional<std::string> content = files_.read(name);
  if (!content) report.broken.push_back({.file = name, .what = "the file is missing"});
  return content;
}

void Pack::readDictionary() {
  const char* file = tables::DictionaryTable::Filename();
  const std::optional<std::string> content = read(file);
  // The dictionary then stays unset and hasText answers false for every id.
  if (!content) return;
  dictionary.emplace(content->data(), content->size());
  if (const size_t line = dictionary->errorLine()) {
    report.broken.push_back({file, formatText("line %d", line), "", "wrong quoting empties the dictionary"});
  }
  for (const auto& [id, record] : dictionary->records()) {
    const std::string fault = encodingFault(record.text);
    if (!fault.empty()) report.broken.push_back({file, formatText("row %d", id), "column 1 (text)", fault});
  }
}

engine::Property Pack::readPropertyList(const std::string& name) {
  const std::optional<std::string> content = read(name);
  if (!content) return {};
  std::optional<engine::Property> list = engine::Property::parse(*content);
  if (!list) report.broken.push_back({.file = name, .what = "the file is no property list"});
  return list.value_or(engine::Property());
}

void Pack::complainAt(const TableLayout& layout, int key, size_t offset, std::string what) {
  if (what.empty()) return;
  // The field's offset in its record identifies the column. Callers therefore have to pass the
  // field inside the record by reference; a copy has another address and would match no column, or
  // the wrong one.
  const auto column = std::ranges::find(layout.columns, offset, &Column::offset);
  report.broken.push_back(DataProblem::inCell(layout, key, column - layout.columns.begin(), std::move(what)));
}

std::string Pack::rowFault(const TableBase& target, int key) {
  return target.contains(key) ? "" : formatText("%s has no row %d", target.layout().file, key);
}

std::string Pack::fileFault(const std::string& name) const {
  return files_.exists(name) ? "" : formatText("there is no file \"%s\"", name);
}

std::string Pack::encodingFault(std::string_view text) {
  // This must come first, since UTF-8 bytes can also convert as GBK and would then pass the second
  // test.
  if (isChineseInUtf8(text)) return "the text is UTF-8, not GBK";
  // An empty result of the conversion means failure, so empty text needs its own exception.
  return text.empty() || !GBK2Utf8(text).empty() ? "" : "the text is not GBK";
}

PackReport checkPack(const std::string& folder, const std::optional<HandlerKeys>& handlers) {
  Pack pack(folder);
  checkColumns(pack, handlers);
  checkRules(pack);
  checkRequired(pack);
  // A member of a local object is not moved by itself on return; without std::move the whole
  // report would be copied.
  return std::move(pack.report);
}

}  // namespace game
