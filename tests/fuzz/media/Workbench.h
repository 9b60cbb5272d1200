// What the fuzzers of skeletons and maps share: a renderer, and a folder with the picture "art.png" of
// 128 x 128 that inputs may name.
#pragma once

#include "engine/base/Files.h"
#include "engine/draw/Painter.h"
#include "engine/host/OffscreenHost.h"
#include "engine/test/TemporaryFolder.h"

namespace engine {

class Workbench {
 public:
  // Writes the input as the file `name`.
  Workbench(const char* name, const uint8_t* data, size_t size) {
    static const TemporaryFolder folder;
    static OffscreenHost* const host = prepare(folder);
    host->makeCurrent();
    files().write(name, {reinterpret_cast<const char*>(data), size});
  }
  ~Workbench() { forgetBadFiles(); }

  void paint(Node& node) {
    painter_.begin({{}, kDesignSize});
    node.visit(painter_);
  }

 private:
  static OffscreenHost* prepare(const TemporaryFolder& folder) {
    files().setPackageRoot(folder.path());
    files().setWritableFolder(folder.path());
    files().write("art.png", Image(128, 128, {255, 0, 0, 255}).encodePng());
    auto* host = new OffscreenHost;
    host->startDrawing();
    return host;
  }

  Painter painter_;
};

}  // namespace engine
