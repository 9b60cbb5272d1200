/*
 * Looks files up by name through the engine and takes a copy for downloaded when its path begins
 * with the writable folder.
 */
#include "Classes/Util/WholeFile.h"

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace game {

std::optional<std::string> loadWholeFile(const std::string& name) { return engine::files().read(name); }

bool isDownloaded(const std::string& name) {
  return engine::files().find(name).starts_with(engine::files().writableFolder());
}

bool dropDownload(const std::string& name) {
  if (!isDownloaded(name)) return false;
  engine::log(engine::LogLevel::Warning, "tables", "the downloaded %s is of no use and is dropped",
              name.c_str());
  // With an error code given, a failed removal returns false and does not throw.
  std::error_code ignored;
  return std::filesystem::remove(engine::files().find(name), ignored);
}

}  // namespace game
