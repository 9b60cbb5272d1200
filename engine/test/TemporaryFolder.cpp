/*
 * Makes a uniquely named folder under the system's temporary one and deletes it again.
 */
#include "engine/test/TemporaryFolder.h"

#include <cerrno>
#include <cstdlib>
#include <filesystem>

namespace engine {

TemporaryFolder::TemporaryFolder()
    : path_(std::filesystem::absolute(std::filesystem::temp_directory_path() / "game-XXXXXX")) {
  // mkdtemp fills in the X's in place and needs them last, so the slash follows.
  if (!mkdtemp(path_.data())) throw std::system_error(errno, std::generic_category(), path_);
  path_ += '/';
}

TemporaryFolder::~TemporaryFolder() {
  std::error_code ignored;
  std::filesystem::remove_all(path_, ignored);
}

}  // namespace engine
