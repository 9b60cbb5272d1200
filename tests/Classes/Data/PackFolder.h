#pragma once

#include <filesystem>
#include <fstream>
#include <string>

#include "engine/test/TemporaryFolder.h"

namespace game {

// A temporary folder to lay out a small pack in.
class PackFolder : public engine::TemporaryFolder {
 public:
  void write(const std::string& name, std::string_view content) const {
    const std::filesystem::path file = path() + name;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << content;
  }
};

}  // namespace game
