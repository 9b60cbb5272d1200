#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "Classes/Data/Md5List.h"

namespace game {

// A list in the download folder, one line "Id,Name,Md5,FileSize" a file. Nothing for a missing or empty one.
std::optional<tables::Md5List> readListFile(std::string_view name);
// Writes the whole list or nothing.
bool writeListFile(std::string_view name, const tables::Md5List& list);

// The list to which a download adds each file that it has stored.
class ResumeFile {
 public:
  explicit ResumeFile(std::string_view name);

  // Whether this very content was stored last under the entry's name, and is still there.
  bool holds(const tables::Md5ListRecord& record) const;
  // A line that can't be written only means that the file is fetched again after an interruption.
  void add(const tables::Md5ListRecord& record);

 private:
  std::string path_;
  std::map<std::string, tables::Md5ListRecord> byName_;
  bool endsInCutLine_;
};

}  // namespace game
