/*
 * Gives media tests an app that finds the files they write, along with helpers to make images,
 * damage texts and check warnings and pixels.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/base/Files.h"
#include "engine/test/TestApp.h"

namespace engine {

// Lets a test write the files that it loads.
struct MediaFixture : testing::Test {
  explicit MediaFixture(Drawing drawing = NoDraw) : app(drawing) {
    // Files written by a test are then found by their plain names.
    files().setSearchPaths({app.writableFolder()});
    files().makeFolder("art");
  }

  // A row of squares, one of each colour.
  static void writeSquares(std::string_view name, int side, const std::vector<Pixel>& colors) {
    Image image(side * static_cast<int>(colors.size()), side);
    for (int y = 0; y < image.height; ++y)
      for (int x = 0; x < image.width; ++x) image.at(x, y) = colors[x / side];
    files().write(name, image.encodePng());
  }

  static std::string replaced(std::string text, std::string_view from, std::string_view to) {
    // The part must occur in the text: otherwise find gives npos and replace throws.
    return text.replace(text.find(from), from.size(), to);
  }

  void expectOneWarningAbout(std::string_view file) {
    EXPECT_EQ(app.log().count(std::string(file) + ": "), 1);
    // Clearing both lets a loop use the same file name again and count from zero.
    app.log().clear();
    forgetBadFiles();
  }

  Pixel pixelAt(Point point) {
    // Points count from the bottom and rows from the top, so y 285 of 640 is row 355.
    return app.picture().at(static_cast<int>(point.x), static_cast<int>(kDesignSize.height - point.y));
  }

  static constexpr Pixel kRed{255, 0, 0, 255}, kGreen{0, 255, 0, 255}, kBlack{0, 0, 0, 255};
  TestApp app;
};

}  // namespace engine
