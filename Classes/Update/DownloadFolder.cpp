/*
 * Unpacks downloaded zlib bodies into files below tempData and replaces files as a whole.
 * storeResource unpacks in memory, makes the folder and hands the content to replaceFile, which
 * writes a neighbour file, syncs it and renames it. A record must have passed isStorable first, as
 * the other functions use its name and size unchecked.
 */
#include "Classes/Update/DownloadFolder.h"

#include <unistd.h>
#include <zlib.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <memory>
#include <system_error>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace game {
namespace {

// A file may be this much longer than its list says.
constexpr size_t kSpareRoom = 262144;
// A file is unpacked in memory.
constexpr int kLargestFile = 64 << 20;

size_t roomFor(const tables::Md5ListRecord& record) { return static_cast<size_t>(record.size) + kSpareRoom; }

// The added slashes let one search find ".." at either end too: "a/.." becomes "/a/../" and is
// refused, while "a..b/c" passes.
bool staysInside(const std::string& name) {
  const bool hasControlByte = std::ranges::any_of(name, [](unsigned char byte) { return byte < ' '; });
  return !name.empty() && !name.starts_with('/') && !hasControlByte &&
         ("/" + name + "/").find("/../") == std::string::npos;
}

bool writeToDisk(const std::string& path, std::string_view bytes) {
  const std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "wbe"), std::fclose);
  if (!file) return false;
  // fwrite returns 0 for zero bytes, which would look like a failure, so empty content skips it.
  if (!bytes.empty() && std::fwrite(bytes.data(), bytes.size(), 1, file.get()) != 1) return false;
  // The bytes must be on the disk before the caller renames the file, or a power cut could leave
  // the new name without its content.
  return std::fflush(file.get()) == 0 && ::fdatasync(fileno(file.get())) == 0;
}

}  // namespace

std::string downloadPath(std::string_view name) {
  return engine::files().writableFolder().append("tempData/").append(name);
}

bool isStorable(const tables::Md5ListRecord& record) {
  return staysInside(record.name) && record.size >= 0 && record.size <= kLargestFile;
}

size_t longestBodyOf(const tables::Md5ListRecord& record) {
  return compressBound(roomFor(record)) + kSpareRoom;
}

bool storeResource(const tables::Md5ListRecord& record, std::string_view body) {
  // Goes in as the buffer's capacity and comes out as the true length. A listed size of 1000 gives
  // room for 263144 bytes; content beyond the room makes uncompress fail.
  uLongf length = roomFor(record);
  const auto content = std::make_unique_for_overwrite<char[]>(length);
  const int result = uncompress(reinterpret_cast<Bytef*>(content.get()), &length,
                                reinterpret_cast<const Bytef*>(body.data()), body.size());
  if (result != Z_OK) {
    engine::log(engine::LogLevel::Warning, "update", "can't unpack %s: %s", record.name.c_str(),
                zError(result));
    return false;
  }
  const std::string path = downloadPath(record.name);
  engine::files().makeFolder(engine::folderOf(path));
  return replaceFile(path, {content.get(), length});
}

bool replaceFile(const std::string& path, std::string_view bytes) {
  const std::string folder = engine::folderOf(path);
  // In the same folder, because rename can't replace a file across file systems.
  const std::string unfinished = folder + "Tem_" + path.substr(folder.size());
  if (writeToDisk(unfinished, bytes) && std::rename(unfinished.c_str(), path.c_str()) == 0) return true;
  // Taken first, as logging and unlink may change errno.
  const std::string reason = std::generic_category().message(errno);
  engine::log(engine::LogLevel::Warning, "update", "can't write %s: %s", path.c_str(), reason.c_str());
  ::unlink(unfinished.c_str());
  return false;
}

}  // namespace game
