#pragma once

#include <filesystem>

namespace peer {

class World;

// The file in which a world outlasts its server, so that the account which a client remembers is still there
// at the next start. Failures are logged; the server goes on.
class SaveFile {
 public:
  explicit SaveFile(std::filesystem::path path) : path_(std::move(path)) {}

  // Without a file the world stays as it is. So it does with a damaged one, which is set aside as
  // NAME.damaged.
  void read(World& world) const;
  // Writes the file whole or not at all, and readable by its owner only.
  void write(const World& world) const;

 private:
  std::filesystem::path path_;
};

}  // namespace peer
