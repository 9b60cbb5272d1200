/*
 * Settles which folders the program reads and writes. `findPack` looks around the executable,
 * `prepareHome` picks or makes the home and checks it, and `claimHome` locks it. The home must
 * exist before it is claimed, because the lock is taken on the folder itself.
 */
#include "host/desktop/Folders.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

namespace desktop {
namespace {

namespace fs = std::filesystem;

constexpr const char* kHomeName = "cheng-yu-zhen";

fs::path userDataFolder() {
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/') return data;
  if (const char* home = std::getenv("HOME"); home && *home) return fs::path(home) / ".local/share";
  throw std::runtime_error("HOME is not set; name a folder for the game's files with --home");
}

}  // namespace

std::string findPack() {
  const fs::path program = fs::read_symlink("/proc/self/exe").parent_path();
  // For a program in /g/build/bin this tries /g/build/bin/pack, /g/build/pack and /g/pack.
  for (const char* place : {"pack", "../pack", "../../pack"}) {
    if (fs::is_directory(program / place)) return (program / place).lexically_normal();
  }
  throw std::runtime_error("there is no folder \"pack\" near " + program.string() +
                           "; ./play --build makes it");
}

void claimHome(const std::string& home) {
  // The lock ends with the process, however that ends.
  const int folder = open(home.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  // The descriptor stays open, since closing it would give up the lock. Only `EWOULDBLOCK` means
  // that somebody else holds it; after other errors the game starts without a lock.
  if (flock(folder, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
  close(folder);
  throw std::runtime_error("another game is running in " + home + "; name another folder with --home");
}

std::string prepareHome(const std::optional<std::string>& asked) {
  const fs::path home = fs::absolute(asked ? fs::path(*asked) : userDataFolder() / kHomeName);
  // `create_directories` is true only for a new folder, so one that was there keeps its rights.
  // Its errors are left to the check below.
  std::error_code error;
  // It holds the account's name and password.
  if (fs::create_directories(home, error)) fs::permissions(home, fs::perms::owner_all, error);
  if (!fs::is_directory(home, error) || access(home.c_str(), W_OK) != 0)
    throw std::runtime_error("cannot write in " + home.string() + "; name another folder with --home");
  return home;
}

}  // namespace desktop
