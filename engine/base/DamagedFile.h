// How the readers of layouts, skeletons and maps give up on a file.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/Files.h"

namespace engine {

// The text says what is wrong with the file.
struct DamagedFile : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Gives what `parse` makes of the file's bytes. For a file that is missing, or that `parse` finds damaged, it
// logs one warning and gives null, nothing or false.
template <class Parse>
auto readOrReport(std::string_view file, Parse parse) -> std::invoke_result_t<Parse, const std::string&> {
  try {
    const std::optional<std::string> bytes = files().read(file);
    if (!bytes) throw DamagedFile("is missing");
    return parse(*bytes);
  } catch (const DamagedFile& damage) {
    reportBadFile(file, damage.what());
    return {};
  }
}

}  // namespace engine
