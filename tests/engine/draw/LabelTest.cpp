/*
 * Checks the layout of text by numbers alone, without drawing. Expected sizes are built from
 * measure(), which gives the width of a piece of text on one line, and from the line height. A
 * label's size and the place where its last line ends then show where lines broke and how they
 * were aligned.
 */
#include "engine/draw/Label.h"

#include "engine/draw/Typeface.h"
#include "tests/engine/draw/DrawFixture.h"

namespace engine {
namespace {

using Labels = FileFixture;

// A Chinese character in this font is exactly this wide, so box widths are written as multiples of
// it.
constexpr float kSize = 24;

float widthOf(std::string_view text) { return measure(text, kFont, kSize); }

TEST_F(Labels, AreAsWideAsTheirCharactersMeasuredAlone) {
  // The sum matches only if each character has a whole width and pairs such as AV are not moved
  // closer together.
  float sum = 0;
  for (const char* character : {"攻", "击", " ", "A", "V", "1"}) {
    EXPECT_GT(widthOf(character), 0);
    EXPECT_EQ(widthOf(character), std::round(widthOf(character)));
    sum += widthOf(character);
  }
  auto label = Label::create("攻击 AV1", {.size = kSize});
  const Size plain{sum, lineHeight(kFont, kSize)};
  EXPECT_EQ(label->size(), plain);
  // An outline adds nothing to the size, so switching it on does not shift a layout.
  label->setStyle({.size = kSize, .outline = {{0, 0, 0}, 3}});
  EXPECT_EQ(label->size(), plain);
  label->setText("");
  EXPECT_EQ(label->size(), Size());
}

TEST_F(Labels, ATypefaceEndsWithItsLastLabelOnceTooManyCharactersAreCached) {
  constexpr float kHuge = 256;
  auto label = Label::create("攻", {.size = kHuge});
  // A weak reference, so that the test itself does not keep the typeface alive. After 200 more
  // characters the label alone holds it, and it ends with the label.
  const Weak<Typeface> first = Typeface::get(kFont, kHuge).get();
  for (char32_t character = U'一'; character < U'一' + 200; ++character)
    Typeface::get(kFont, kHuge)->advance(character);
  EXPECT_TRUE(first);
  label.reset();
  EXPECT_FALSE(first);
}

TEST_F(Labels, WrapBeforeWhatDoesNotFit) {
  // A number moves down whole if it fits on a line of its own; the ten ones do not fit in a width
  // of seven, so they are split five and five. A full stop never starts a line but takes the
  // character before it along, and a percent sign stays with its number. Even a width of 1 gets
  // one character per line, a width of 0 means no wrapping, and a final line break opens an empty
  // line.
  const struct {
    const char* text;
    float width;
    int lines;
    const char* lastLine;
  } cases[] = {
      {"攻击防御", 4 * kSize, 1, "攻击防御"},
      {"攻击防御", 4 * kSize - 1, 2, "御"},
      {"攻击防12345", 4 * kSize, 2, "12345"},
      {"攻1111111111", widthOf("1111111"), 2, "11111"},
      {"攻击防御。", 4 * kSize, 2, "御。"},
      {"11111。", widthOf("11111"), 2, "1。"},
      {"攻击12%", 2 * kSize + widthOf("12"), 2, "12%"},
      {"攻击", 1, 2, "击"},
      {"攻\n\n击", 0, 3, "击"},
      {"攻击\n防", 2 * kSize, 2, "防"},
      {"攻\n", 0, 2, ""},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(testing::Message() << c.text << " in " << c.width);
    const auto label = Label::create(c.text, {.size = kSize, .box = {c.width, 0}});
    EXPECT_EQ(label->size(), Size(c.width > 0 ? c.width : kSize, c.lines * lineHeight(kFont, kSize)));
    EXPECT_EQ(label->endOfText(), Point(widthOf(c.lastLine), 0));
  }
}

TEST_F(Labels, StandInTheirBoxAsAligned) {
  auto label = Label::create("攻", {.size = kSize, .box = {600, 1300}});
  // The height left over beside one line. Top alignment puts all of it below the text, the centre
  // half of it, rounded up, and the bottom none.
  const float room = 1300 - label->lineHeight();
  EXPECT_EQ(label->size(), Size(600, 1300));
  EXPECT_EQ(label->endOfText(), Point(kSize, room));
  label->setAlignment(HAlign::Center, VAlign::Center);
  EXPECT_EQ(label->endOfText(), Point(300 + kSize / 2, std::ceil(room / 2)));
  label->setAlignment(HAlign::Right, VAlign::Bottom);
  EXPECT_EQ(label->endOfText(), Point(600, 0));
}

TEST_F(Labels, FallBackToTheDefaultFont) {
  // A bare font name falls back silently; the file names below each cause a warning.
  EXPECT_EQ(measure("Will", "STXINWEI", kSize), widthOf("Will"));
  EXPECT_TRUE(app.log().lines(LogLevel::Warning).empty());
  const std::string whole = *files().read(kFont);
  write("cut.ttf", whole.substr(0, 1000));
  write("half.ttf", whole.substr(0, whole.size() / 2));
  write("text.ttf", "<html>not found</html>");
  write("empty.ttf", "");
  for (const char* font : {"missing.ttf", "cut.ttf", "half.ttf", "text.ttf", "empty.ttf"}) {
    SCOPED_TRACE(font);
    EXPECT_EQ(measure("Will", font, kSize), widthOf("Will"));
    // The font is asked for a second time here, yet the log must still hold a single warning.
    EXPECT_EQ(Label::create("Will", {.font = font, .size = kSize})->size().width, widthOf("Will"));
    expectOneWarningAbout(font);
  }
}

TEST_F(Labels, KeepRoomForBrokenBytes) {
  EXPECT_GT(widthOf("\xFF"), 0);
  // The two bytes of the cut sequence each take the room of one broken byte.
  EXPECT_EQ(Label::create("a\xE6\x94", {.size = kSize})->size().width, widthOf("a") + 2 * widthOf("\xFF"));
}

}  // namespace
}  // namespace engine
