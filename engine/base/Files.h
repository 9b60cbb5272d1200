#pragma once

#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Finds, reads and writes the game's files, on any thread. A relative name is looked for in the search paths
// and last in the package's root. Nothing is cached, so a downloaded file is found as soon as it is there.
class Files {
 public:
  // The host sets both before the game starts. They end with "/".
  void setPackageRoot(std::string folder);
  std::string packageRoot() const;
  void setWritableFolder(std::string folder);
  std::string writableFolder() const;

  // Replaces the list. Relative entries lie in the package.
  void setSearchPaths(std::vector<std::string> folders);
  std::vector<std::string> searchPaths() const;

  // The path of the file, or the name itself when it is absolute or nothing is found.
  std::string find(std::string_view name) const;
  bool exists(std::string_view name) const;
  // The whole file; nothing when it is missing or unreadable.
  std::optional<std::string> read(std::string_view name) const;

  // Relative names of the following lie in the writable folder. All answer whether they succeeded.

  // Replaces the file in one move, so that a crash leaves the old or the new one. An `ownerOnly` one is kept
  // from other users, and survives a power failure too.
  bool write(std::string_view name, std::string_view bytes, bool ownerOnly = false) const;
  bool append(std::string_view name, std::string_view bytes) const;
  // Makes the folders above it too.
  bool makeFolder(std::string_view name) const;

 private:
  std::optional<std::string> locate(std::string_view name) const;
  std::string writablePath(std::string_view name) const;

  mutable std::mutex mutex_;
  std::string packageRoot_ = "./";
  std::string writableFolder_ = "./";
  std::vector<std::string> searchPaths_;
};

Files& files();

// "ui/a/" for "ui/a/b.plist"; empty for a bare name.
std::string folderOf(std::string_view name);

// Logs a warning that names a missing or damaged file, once for each name and reason.
void reportBadFile(std::string_view name, std::string_view reason);
// Lets every file be reported again.
void forgetBadFiles();

}  // namespace engine
