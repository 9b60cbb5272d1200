/*
 * Loads sprite sheets, animations and picture fonts from small files written by the test, and
 * checks what they give when sound and when damaged. The fixture writes one image of 80 by 200
 * pixels with a matching sheet, and the rectangles in the tests are measured against that size.
 * The damaged cases share a pattern: forget the earlier failure, write the text, expect null and
 * one warning.
 */
#include "engine/draw/Sheet.h"

#include "engine/draw/DrawActions.h"
#include "engine/draw/Gauge.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/draw/Sprite.h"
#include "tests/engine/draw/DrawFixture.h"

namespace engine {
namespace {

// The first frame is always the left half of the image; the caller's text describes the second.
std::string sheetWith(const std::string& secondFrame) {
  return "<plist><dict><key>image</key><string>wave.png</string><key>frames</key><dict>"
         "<key>wave_00.png</key><string>0 0 40 200</string>"
         "<key>wave_01.png</key><string>" +
         secondFrame + "</string></dict></dict></plist>";
}

std::string animationWith(const std::string& delay, const std::string& secondFrame) {
  return "<plist><dict><key>wave_animate</key><dict><key>delay</key><real>" + delay +
         "</real><key>frames</key><array><string>wave_00.png</string><string>" + secondFrame +
         "</string></array></dict></dict></plist>";
}

struct Sheets : FileFixture {
  Sheets() {
    write("sea/wave.png", Image(80, 200));
    // The picture is 38 by 196 pixels at (40, 0), set 1 and 2 into a frame of 40 by 200. A sprite
    // made from it therefore takes the larger size.
    write("sea/wave.plist", sheetWith("40 0 38 196 1 2 40 200"));
  }
};

TEST_F(Sheets, GiveFramesAndAnimationsByName) {
  write("sea/wave_animate.plist", animationWith("0.15", "wave_01.png"));
  EXPECT_FALSE(frames().get("wave_01.png"));
  const auto sheet = frames().load("sea/wave.plist");
  EXPECT_EQ(frames().load("sea/wave.plist"), sheet);
  EXPECT_EQ(frames().get("wave_01.png")->size(), Size(38, 196));
  EXPECT_EQ(Sprite::fromFrame("wave_01.png")->size(), Size(40, 200));

  ASSERT_TRUE(animations().load("sea/wave_animate.plist"));
  // Two frames of 0.15 seconds each.
  EXPECT_FLOAT_EQ(animations().get("wave_animate")->duration(), 0.3f);
  // The slice starts at index 1 and is cut at the end, so asking for 9 leaves one frame.
  EXPECT_EQ(animations().get("wave_animate")->slice(1, 9)->frames(),
            std::vector{sheet->frame("wave_01.png")});
}

TEST_F(Sheets, DamagedOnesAddNothingAndWarnOnce) {
  // Some miss by a single pixel: 41 + 40 is 81 in an image 80 wide, and an inset of 3 + 38 is 41
  // in a frame 40 wide.
  for (const std::string& text :
       {sheetWith("41 0 40 200"), sheetWith("-1 0 40 200"), sheetWith("0 0 40"), sheetWith("0 0 4x 2"),
        sheetWith("0 0 99999999999 1"), sheetWith("40 0 38 196 3 2 40 200"), sheetWith("0 0 1 1 0 0 5000 1"),
        sheetWith("0 0 1 1").substr(0, 90), std::string("<plist><array/></plist>")}) {
    SCOPED_TRACE(text);
    forgetBadFiles();
    write("sea/bad.plist", text);
    EXPECT_FALSE(frames().load("sea/bad.plist"));
    EXPECT_FALSE(frames().get("wave_00.png"));
    expectOneWarningAbout("sea/bad.plist");
  }
}

TEST_F(Sheets, DamagedAnimationsAddNothingAndWarnOnce) {
  // With the sheet loaded, wave_00.png and wave_01.png are known, so a refusal comes from the
  // animation itself.
  frames().load("sea/wave.plist");
  for (const std::string& text : {animationWith("0.1", "other.png"), animationWith("-1", "wave_01.png"),
                                  animationWith("1e300", "wave_01.png"), std::string("<plist><dict>")}) {
    SCOPED_TRACE(text);
    forgetBadFiles();
    write("bad.plist", text);
    EXPECT_FALSE(animations().load("bad.plist"));
    EXPECT_FALSE(animations().get("wave_animate"));
    expectOneWarningAbout("bad.plist");
  }
}

TEST_F(Sheets, PlayShowsEachCellInTurnAndStaysOnTheLast) {
  // Cells of 40 by 100 make two columns and two rows, counted from 0 along each row. Starting at 1
  // leaves cells 1, 2 and 3 although 7 are asked for, and cell 2 begins the lower row.
  const auto cells = Animation::fromCells(pictures().get("sea/wave.png"), {40, 100}, 1, 7, 0.1f)->frames();
  ASSERT_EQ(cells.size(), 3u);
  EXPECT_EQ(cells[1]->pixels(), Rect(0, 100, 40, 100));
  const auto animation = Animation::create(cells, 0.1f, 2);

  auto sprite = Sprite::create();
  app.show(sprite);
  sprite->run(act::seq{act::play(animation), act::flipX(true)});
  // Half a cell's time ahead, so each look falls in the middle of a cell and not on a change.
  app.advance(0.05);
  for (int cell : {0, 1, 2, 0, 1, 2}) {
    EXPECT_EQ(sprite->picture(), cells[cell]);
    EXPECT_FALSE(sprite->isFlippedX());
    app.advance(0.1);
  }
  EXPECT_EQ(sprite->picture(), cells[2]);
  EXPECT_TRUE(sprite->isFlippedX());
}

TEST_F(Sheets, FillMovesAGaugeWithinItsLimits) {
  auto gauge = Gauge::create("sea/wave.png");
  app.show(gauge);
  // From 20 to 140 in one second: 80 at half time, and the end is held at 100.
  gauge->run(act::fill(1, 20, 140));
  app.advance(0.5);
  EXPECT_NEAR(gauge->percent(), 80, 0.01);
  app.advance(0.5);
  EXPECT_EQ(gauge->percent(), 100);
  gauge->setPercent(NAN);
  EXPECT_EQ(gauge->percent(), 0);
}

TEST_F(Sheets, PictureFontsAddUpAdvancesAndSkipWhatTheyLack) {
  write("sea/n.fnt", "image wave.png\r\nline 22\r\nchar 48 0 0 12 20 13\r\nchar 25915 12 0 20 20 21\r\n");
  // The two zeros advance 13 each and the last character 21, which makes 47; "x" has no entry and
  // adds nothing.
  EXPECT_EQ(GlyphLabel::create("0x0攻", "sea/n.fnt")->size(), Size(47, 22));
  // The image holds two whole cells of 27 across and two down, which stand for "/", "0", "1" and
  // "2".
  auto cells = GlyphLabel::create("/1", "sea/wave.png", {27, 100}, U'/');
  EXPECT_EQ(cells->size(), Size(54, 100));
  cells->setText("123");
  EXPECT_EQ(cells->size(), Size(54, 100)) << "four cells end at 2";
}

TEST_F(Sheets, DamagedPictureFontsGiveNullAndWarnOnce) {
  // The third reaches to 82 in an image 80 wide; the others lack a line or some numbers.
  for (const char* text :
       {"", "line 22\nchar 48 0 0 12 20 13", "image wave.png\nline 22\nchar 48 70 0 12 20 13",
        "image wave.png\nline 22\nchar 48 0 0", "image wave.png\nchar 48 0 0 12 20 13"}) {
    SCOPED_TRACE(text);
    forgetBadFiles();
    write("sea/bad.fnt", text);
    EXPECT_FALSE(GlyphLabel::create("0", "sea/bad.fnt"));
    expectOneWarningAbout("sea/bad.fnt");
  }
}

}  // namespace
}  // namespace engine
