#pragma once

#include <string>

namespace engine {

// A new, empty folder that is removed with all in it at the end of its life.
class TemporaryFolder {
 public:
  TemporaryFolder();
  ~TemporaryFolder();
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;

  // Absolute; ends with "/".
  const std::string& path() const { return path_; }

 private:
  std::string path_;
};

}  // namespace engine
