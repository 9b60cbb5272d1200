#pragma once

#include <gtest/gtest.h>

#include "engine/base/Files.h"
#include "engine/draw/Font.h"
#include "engine/draw/Image.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"
#include "engine/test/TestApp.h"

namespace engine {

constexpr Pixel kRed{255, 0, 0, 255}, kGreen{0, 255, 0, 255}, kBlue{0, 0, 255, 255},
    kWhite{255, 255, 255, 255}, kBlack{0, 0, 0, 255};
constexpr const char* kFont = "fonts/gbk.ttf";

inline void PrintTo(Pixel p, std::ostream* out) { *out << +p.r << ',' << +p.g << ',' << +p.b << ',' << +p.a; }

inline int difference(Pixel a, Pixel b) {
  return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b), std::abs(a.a - b.a)});
}

// Red and green above, blue and white below.
inline Image quarters(int width, int height) {
  Image image(width, height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const bool left = x < width / 2;
      image.at(x, y) = y < height / 2 ? (left ? kRed : kGreen) : (left ? kBlue : kWhite);
    }
  }
  return image;
}

// Tests whose files lie in the writable folder, in front of the pack's.
class FileFixture : public testing::Test {
 protected:
  explicit FileFixture(Drawing drawing = NoDraw) : app(drawing) {
    files().setSearchPaths({app.writableFolder()});
    setDefaultFont(kFont);
  }

  static void write(std::string_view name, std::string_view bytes) {
    files().makeFolder(folderOf(name));
    ASSERT_TRUE(files().write(name, bytes));
  }
  static void write(std::string_view name, const Image& image) { write(name, image.encodePng()); }

  // The log has exactly one warning, and it names the file. Empties the log.
  void expectOneWarningAbout(std::string_view name) {
    EXPECT_EQ(app.log().lines(LogLevel::Warning).size(), 1u);
    EXPECT_EQ(app.log().count(name), 1);
    app.log().clear();
  }

  TestApp app;
};

// Tests that look at pixels.
class FrameFixture : public FileFixture {
 protected:
  FrameFixture() : FileFixture(Draw) {}

  void draw(Node* node, Size frameSize = kDesignSize) {
    Renderer::current()->drawFrame(node, frameSize);
    frame = Renderer::current()->readFrame();
  }
  // Counted from the lower left, like positions.
  Pixel at(int x, int y) const { return frame.at(x, frame.height - 1 - y); }

  // Stands the node on its lower left corner.
  template <class T>
  static Ref<T> placed(Ref<T> node, Point corner, Node* parent = nullptr) {
    node->setAnchor({});
    node->setPosition(corner);
    if (parent) parent->add(node);
    return node;
  }

  Image frame;
};

}  // namespace engine
