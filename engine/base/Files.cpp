/*
 * Finds, reads and writes files by name. Relative names are read from the search paths and then
 * the package root, and written to the writable folder; absolute names are used as they are. One
 * mutex guards the folders and search paths, and reading and writing happen after it is released.
 * Bad files are reported through a separate locked set.
 */
#include "engine/base/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <set>

#include "engine/base/Log.h"

namespace engine {
namespace {

bool isAbsolute(std::string_view name) { return name.starts_with('/'); }

std::string withSlash(std::string folder) {
  if (!folder.empty() && !folder.ends_with('/')) folder += '/';
  return folder;
}

std::string absoluteFolder(const std::string& folder) {
  std::error_code ignored;
  return withSlash(std::filesystem::absolute(folder, ignored).string());
}

bool isFile(const std::string& path) {
  struct stat status;
  return ::stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

bool store(const std::string& path, std::string_view bytes, int flags, bool ownerOnly = false) {
  // The mode counts only when the file is created. The caller's flags decide whether an existing
  // file is refused or appended to; without either, old bytes past the new ones would stay.
  const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | flags, ownerOnly ? 0600 : 0666);
  if (file < 0) return false;
  while (!bytes.empty()) {
    const ssize_t written = ::write(file, bytes.data(), bytes.size());
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) break;
    // A write may take only part of the bytes, so the loop goes on with the rest. Bytes left over
    // after it mean failure.
    bytes.remove_prefix(static_cast<size_t>(written));
  }
  const bool isStored = bytes.empty() && (!ownerOnly || ::fsync(file) == 0);
  // The close comes first in the condition, so the file is closed even when storing failed. Its
  // own failure counts too.
  return ::close(file) == 0 && isStored;
}

struct BadFiles {
  std::mutex mutex;
  std::set<std::string> reported;
};

BadFiles& badFiles() {
  static auto* const instance = new BadFiles;
  return *instance;
}

}  // namespace

void Files::setPackageRoot(std::string folder) {
  const std::lock_guard lock(mutex_);
  packageRoot_ = absoluteFolder(folder);
}

std::string Files::packageRoot() const {
  const std::lock_guard lock(mutex_);
  return packageRoot_;
}

void Files::setWritableFolder(std::string folder) {
  const std::lock_guard lock(mutex_);
  writableFolder_ = absoluteFolder(folder);
}

std::string Files::writableFolder() const {
  const std::lock_guard lock(mutex_);
  return writableFolder_;
}

void Files::setSearchPaths(std::vector<std::string> folders) {
  for (std::string& folder : folders) folder = withSlash(std::move(folder));
  const std::lock_guard lock(mutex_);
  searchPaths_ = std::move(folders);
}

std::vector<std::string> Files::searchPaths() const {
  const std::lock_guard lock(mutex_);
  return searchPaths_;
}

std::optional<std::string> Files::locate(std::string_view name) const {
  // A zero byte would end the path early in the C calls and name another file.
  if (name.empty() || name.find('\0') != std::string_view::npos) return std::nullopt;
  std::string path;
  const auto isIn = [&](std::string_view root, std::string_view folder) {
    return isFile(path.assign(isAbsolute(folder) ? "" : root).append(folder).append(name));
  };
  if (isAbsolute(name)) return isIn("", "") ? std::optional(path) : std::nullopt;

  const std::lock_guard lock(mutex_);
  // The first match wins. With root "/app/" and search path "ui/", "a.png" is tried as
  // "/app/ui/a.png" and then "/app/a.png". An absolute search path stands without the root.
  for (const std::string& folder : searchPaths_)
    if (isIn(packageRoot_, folder)) return path;
  return isIn(packageRoot_, "") ? std::optional(path) : std::nullopt;
}

std::string Files::find(std::string_view name) const { return locate(name).value_or(std::string(name)); }

bool Files::exists(std::string_view name) const { return locate(name).has_value(); }

std::optional<std::string> Files::read(std::string_view name) const {
  const std::optional<std::string> path = locate(name);
  if (!path) return std::nullopt;
  const std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path->c_str(), "rbe"), std::fclose);
  struct stat status;
  if (!file || ::fstat(fileno(file.get()), &status) != 0) return std::nullopt;
  std::string bytes(static_cast<size_t>(status.st_size), '\0');
  // The size was taken before reading, so a file that has shrunk since then gives only the bytes
  // that were there.
  bytes.resize(std::fread(bytes.data(), 1, bytes.size(), file.get()));
  if (std::ferror(file.get())) return std::nullopt;
  return bytes;
}

std::string Files::writablePath(std::string_view name) const {
  return (isAbsolute(name) ? std::string() : writableFolder()).append(name);
}

bool Files::write(std::string_view name, std::string_view bytes, bool ownerOnly) const {
  const std::string path = writablePath(name), unfinished = path + ".unfinished";
  // One left by a crash would keep its old mode.
  ::unlink(unfinished.c_str());
  // The bytes go to a neighbouring file that then replaces the old one in a single step, so a
  // reader sees the old content or the whole new one. A failure leaves the old file as it was.
  if (store(unfinished, bytes, O_EXCL, ownerOnly) && ::rename(unfinished.c_str(), path.c_str()) == 0)
    return true;
  ::unlink(unfinished.c_str());
  return false;
}

bool Files::append(std::string_view name, std::string_view bytes) const {
  return store(writablePath(name), bytes, O_APPEND);
}

bool Files::makeFolder(std::string_view name) const {
  const std::string path = writablePath(name);
  std::error_code ignored;
  std::filesystem::create_directories(path, ignored);
  // Asks for the result instead of trusting create_directories, which also gives false for a
  // folder that was there already.
  return std::filesystem::is_directory(path, ignored);
}

Files& files() {
  static auto* const instance = new Files;
  return *instance;
}

// Keeps the last slash: "ui/kit/star.png" gives "ui/kit/". Without a slash, npos + 1 wraps to 0
// and the folder is empty.
std::string folderOf(std::string_view name) { return std::string(name.substr(0, name.rfind('/') + 1)); }

void reportBadFile(std::string_view name, std::string_view reason) {
  const std::string line = std::string(name).append(": ").append(reason);
  {
    const std::lock_guard lock(badFiles().mutex);
    // The reason is part of the key, so the same file is logged again for a different reason, but
    // not for the same one until forgetBadFiles.
    if (!badFiles().reported.insert(line).second) return;
  }
  log(LogLevel::Warning, "engine", "%s", line.c_str());
}

void forgetBadFiles() {
  const std::lock_guard lock(badFiles().mutex);
  badFiles().reported.clear();
}

}  // namespace engine
