#pragma once

#include <fstream>

#include "engine/base/Files.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"
#include "engine/test/TemporaryFolder.h"

namespace engine {

// Empties the caches, puts the input into a file beside a picture "wave.png" of 80 x 200, and gives its name.
inline const char* fuzzedFile(const uint8_t* data, size_t size) {
  constexpr const char* kName = "fuzzed.file";
  static const TemporaryFolder folder;
  [[maybe_unused]] static const bool hasPicture = Image(80, 200).savePng(folder.path() + "wave.png");
  files().setPackageRoot(folder.path());
  clearDrawCaches();
  std::ofstream(folder.path() + kName, std::ios::binary).write(reinterpret_cast<const char*>(data), size);
  return kName;
}

// Makes the node build its look.
inline void paint(Node* node) {
  Painter painter;
  if (node) node->visit(painter);
}

}  // namespace engine
