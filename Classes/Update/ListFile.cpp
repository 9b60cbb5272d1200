/*
 * Keeps lists of files as lines of text, whole ones for reading back later and a growing one that
 * lets an interrupted download go on. A whole list is replaced in one step, while `ResumeFile`
 * loads its file once and then appends a line for each stored file. Both go through `parseLines`,
 * which passes over lines with too few pieces.
 */
#include "Classes/Update/ListFile.h"

#include <vector>

#include "Classes/Update/DownloadFolder.h"
#include "Classes/Util/Strings.h"
#include "engine/base/Files.h"

namespace game {
namespace {

using Record = tables::Md5ListRecord;

enum Piece { kId, kName, kMd5, kFileSize, kPieceCount };

std::string lineOf(const Record& record) {
  return std::to_string(record.id) + "," + record.name + "," + record.md5 + "," +
         std::to_string(record.size) + "\n";
}

// Lines quote nothing, so a name with a separator in it would be read back as another.
bool fitsInLine(const Record& record) {
  return (record.name + record.md5).find_first_of(",\n") == std::string::npos;
}

std::vector<Record> parseLines(std::string_view text) {
  std::vector<std::string> lines;
  split(lines, text, "\n");
  std::vector<Record> records;
  for (const std::string& line : lines) {
    std::vector<std::string> pieces;
    split(pieces, line, ",");
    // A line cut short before its size is dropped. One cut within the size still parses, but 12 in
    // place of 1234 then fails the comparison in `holds`.
    if (pieces.size() < kPieceCount) continue;
    records.push_back({readLeadingInteger(pieces[kId]).value, pieces[kName], pieces[kMd5],
                       readLeadingInteger(pieces[kFileSize]).value});
  }
  return records;
}

}  // namespace

std::optional<tables::Md5List> readListFile(std::string_view name) {
  const std::string text = engine::files().read(downloadPath(name)).value_or("");
  if (text.empty()) return std::nullopt;
  tables::Md5List list;
  for (const Record& record : parseLines(text))
    list.AddMd5Item(record.id, record.name, record.md5, record.size);
  return list;
}

bool writeListFile(std::string_view name, const tables::Md5List& list) {
  std::string text;
  for (const auto& [id, record] : list.records()) {
    if (!fitsInLine(record)) return false;
    text += lineOf(record);
  }
  return replaceFile(downloadPath(name), text);
}

ResumeFile::ResumeFile(std::string_view name) : path_(downloadPath(name)) {
  const std::string text = engine::files().read(path_).value_or("");
  for (const Record& record : parseLines(text)) byName_[record.name] = record;
  // Appending to a cut line would join two records: "7,a,ab" and "8,b,cd,5" would be read as one
  // with the digest "ab8".
  endsInCutLine_ = !text.empty() && !text.ends_with('\n');
}

// The digest is compared with the noted one, not computed again from the stored file.
bool ResumeFile::holds(const Record& record) const {
  const auto noted = byName_.find(record.name);
  return noted != byName_.end() && noted->second.md5 == record.md5 && noted->second.size == record.size &&
         engine::files().exists(downloadPath(record.name));
}

void ResumeFile::add(const Record& record) {
  byName_[record.name] = record;
  if (!fitsInLine(record)) return;
  // A failed append may have left part of the line behind, so the next one starts with a newline.
  // At worst this makes an empty line, which the parser skips.
  endsInCutLine_ = !engine::files().append(path_, (endsInCutLine_ ? "\n" : "") + lineOf(record));
}

}  // namespace game
