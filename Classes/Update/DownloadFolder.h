// The folder "tempData", where downloaded resources and the lists about them are kept.
#pragma once

#include <string>
#include <string_view>

#include "Classes/Data/Md5List.h"

namespace game {

// The absolute path of `name` in it; of the folder itself, with its "/", for no name.
std::string downloadPath(std::string_view name = {});

// Whether a downloaded list's entry can be stored: its name stays inside the folder and its size is sane.
bool isStorable(const tables::Md5ListRecord& record);
// No compressed body of a storable entry needs more.
size_t longestBodyOf(const tables::Md5ListRecord& record);
// Unpacks the body and puts the file in its place. False, with the reason in the log, leaves the old file.
bool storeResource(const tables::Md5ListRecord& record, std::string_view body);

// Writes "Tem_" + the file's name beside it and renames that, so that whenever the process or the power ends
// the file is the old one or the new one. False, with the reason in the log, leaves the old one.
bool replaceFile(const std::string& path, std::string_view bytes);

}  // namespace game
