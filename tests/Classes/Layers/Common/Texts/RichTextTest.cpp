/*
 * Checks how marked-up text is cut into labels and pictures and how these are set into lines.
 * LinearLayout parses a text into child nodes, breaks them into m_lines in calculateAllLines and
 * places them in updateLayout, in that order. piecesOf turns the children into one string, and
 * lineWidths reads the widths of the lines, so that whole layouts can be compared at a glance.
 */
#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "engine/draw/Sprite.h"
#include "engine/test/TestApp.h"

namespace game {
namespace {

using namespace engine;
using namespace std::string_literals;
using testing::ElementsAre;

// Chinese characters are as wide as the font's size.
constexpr int kFontSize = 20;

// Labels as their texts, with the colour unless it is white; pictures as "*".
std::string piecesOf(const Node& layout) {
  std::string pieces;
  for (const Ref<Node>& child : layout.children()) {
    const auto* label = as<Label>(child.get());
    pieces += (pieces.empty() ? "" : "|") + (label ? label->text() : "*");
    const Color color = child->color();
    // Room for "#", six hex digits and the closing zero.
    char digits[8];
    std::snprintf(digits, sizeof digits, "#%02x%02x%02x", color.r, color.g, color.b);
    if (color != Color()) pieces += digits;
  }
  return pieces;
}

std::vector<float> lineWidths(const LinearLayout& layout) {
  std::vector<float> widths;
  for (const auto& line : layout.m_lines) widths.push_back(line.width);
  return widths;
}

Ref<LinearLayout> layOutBoxes(std::initializer_list<Size> boxes, float width,
                              LinearLayout::ChildAlign align = LinearLayout::kLineBottom) {
  const auto layout = LinearLayout::create();
  for (const Size size : boxes) {
    const auto box = Node::create();
    box->setSize(size);
    layout->addChild(box);
  }
  // Mode, width and alignment are set before the two calls below, since lines are broken and
  // placed by them.
  layout->m_sizeMode = LinearLayout::kFixedWidth;
  layout->m_maxWidth = width;
  layout->m_childAlign = align;
  layout->calculateAllLines();
  layout->updateLayout();
  return layout;
}

TEST(RichText, MarkupSoundAndBroken) {
  TestApp app;
  // A colour tag takes eight characters, of which the first two don't affect the colour; fewer
  // than eight show nothing, and reading stops at the first that is no hex digit, so "1zzzzzzz" is
  // 1. A piece holds at most 51 characters, hence 51 and 9 out of 60. Picture paths that are
  // absolute or climb with ".." yield nothing. The s suffix keeps the zero byte, and "\xC3" stands
  // apart because the a after it would be read as one more hex digit.
  const std::pair<std::string, std::string> cases[] = {
      {"{#00ff0000Red}Plain", "Red#ff0000|Plain"},
      {"{#00ff0000a{#7700ff00b}c}d", "a#ff0000|b#00ff00|c#ff0000|d"},
      {"{#00ff0000never closed", "never closed#ff0000"},
      {"{#ff}plain", "plain"},
      {"{#1zzzzzzzx}", "x#000001"},
      {"{#", ""},
      {"A}B}}", "A}B}}"},
      {"{{x{n{", "{{x{n{"},
      {"a{n}b", "a|b"},
      {"ab\ncd\r\nef", "ab|\n|cd|\n|ef"},
      {"{vsecret}{ehidden}shown", "shown"},
      {"a{pui/kit/gold.png}b", "a|*|b"},
      {"a{pnone.png}{p}{pfonts/gbk.ttf}b", "a|b"},
      {"{pui/../ui/kit/gold.png}", ""},
      {"{p" + std::filesystem::absolute("build/pack/ui/kit/gold.png").string().substr(0, 51) + "}", ""},
      {std::string(60, 'x'), std::string(51, 'x') + "|" + std::string(9, 'x')},
      {"a\0b"s, "a|b"},
      {"\xC3"
       "a\x80\xE4\xB8",
       "\xC3"
       "a\x80\xE4\xB8"},
  };
  for (const auto& [text, pieces] : cases)
    EXPECT_EQ(piecesOf(*LinearLayout::line(text, kFontSize)), pieces) << text;
  EXPECT_TRUE(app.log().lines(LogLevel::Warning).empty());
}

TEST(RichText, EndlessNestingNeedsNoStack) {
  TestApp app;
  // A parser that called itself for each tag would run out of stack at this depth. All tags are
  // closed again, so "b" must be back in white.
  constexpr int kDepth = 100'000;
  std::string text;
  for (int level = 0; level < kDepth; ++level) text += "{#00ff0000";
  EXPECT_EQ(piecesOf(*LinearLayout::line(text + "a" + std::string(kDepth, '}') + "b", kFontSize)),
            "a#ff0000|b");
}

TEST(RichText, CharactersAreCountedByTheirContinuationBytes) {
  // A lead byte without its continuation counts as one byte and stands for its own value, as with
  // 0xC3 before an "a".
  const std::tuple<std::string_view, int, char32_t> cases[] = {{"", 0, 0},
                                                               {"ab", 1, 'a'},
                                                               {"é", 2, 0xE9},
                                                               {"中文", 3, 0x4E2D},
                                                               {"😀", 4, 0x1F600},
                                                               {"\xC3"
                                                                "a",
                                                                1, 0xC3}};
  for (const auto& [text, bytes, expected] : cases) {
    // Starts at 1 so that the 0 written for an empty text can be told from no write at all.
    char32_t code = 1;
    EXPECT_EQ(utf8_to_unicode(text, code), bytes) << text;
    EXPECT_EQ(code, expected) << text;
  }
  // The count stops at 6, however many continuation bytes follow.
  EXPECT_EQ(count_utf8_data_bytes_num(std::string(9, '\x80')), 6);
}

TEST(RichText, LinesBreakWhereTheWidthEnds) {
  TestApp app;
  // Characters are 20 wide, so 50 holds two and 60 exactly three. A width of 5 or even -1 still
  // puts one character on each line, or the breaking would never end. Two line breaks in a row
  // leave a line of width 0, and an empty text has no lines.
  const struct {
    const char* text;
    float width;
    const char* pieces;
    std::vector<float> lines;
  } cases[] = {
      {"一二三四五六七", 50, "一二|三四|五六|七", {40, 40, 40, 20}},
      {"一二三四五六", 60, "一二三|四五六", {60, 60}},
      {"一{#00ff0000二三四}五", 60, "一|二三#ff0000|四#ff0000|五", {60, 40}},
      {"一二{#00ff0000三}", 50, "一二|三#ff0000", {40, 20}},
      {"一\n\n二", 100, "一|\n|\n|二", {20, 0, 20}},
      {"一二", 5, "一|二", {20, 20}},
      {"一二", -1, "一|二", {20, 20}},
      {"", 100, "", {}},
  };
  for (const auto& [text, width, pieces, lines] : cases) {
    const auto layout = LinearLayout::paragraph(text, width, kFontSize);
    EXPECT_EQ(piecesOf(*layout), pieces);
    EXPECT_EQ(lineWidths(*layout), lines) << text;
  }
  // The three lines add up to two full line heights and the font's size of 20.
  EXPECT_EQ(LinearLayout::paragraph("一\n\n二", 100, kFontSize)->size(),
            Size(100, 20 + 2 * lineHeight(TestApp::kFont, kFontSize)));
}

TEST(RichText, ACutLabelKeepsItsOwnSizeAndAnOpenTagLastsIntoTheNextText) {
  TestApp app;
  const auto layout = LinearLayout::create();
  // The tag left open here is closed by the brace in the next text, which is why that brace isn't
  // shown. The colour doesn't carry over: 四 comes out white.
  layout->addString("一二三{#00ff0000", TestApp::kFont, 30, {});
  layout->addString("四}五", TestApp::kFont, 10, {});
  layout->setSize({70, 200});
  layout->calculateAllLines();
  layout->updateLayout();
  EXPECT_EQ(piecesOf(*layout), "一二|三|四|五");
  // Two characters of 30 fit into 70. The cut-off 三 keeps its 30 and shares the second line with
  // two of 10, which makes 50.
  EXPECT_THAT(lineWidths(*layout), ElementsAre(60, 50));
  EXPECT_EQ(layout->size(), Size(70, 200));
  // The set height is kept although the text needs less, and the lines start at its top.
  EXPECT_EQ(layout->children()[0]->boundingBox().top(), 200);
}

TEST(RichText, AnUnboundedLineTakesTheWidthOfItsPieces) {
  TestApp app;
  const auto layout = LinearLayout::line("一二{pui/kit/close.png}三", kFontSize);
  EXPECT_FLOAT_EQ(layout->children()[1]->boundingBox().height, 22);
  // 40 for two characters, 22 for the picture and 20 for the last character.
  EXPECT_FLOAT_EQ(layout->size().width, 82);
  EXPECT_EQ(layout->m_sizeMode, LinearLayout::kFixedWidth);
}

TEST(RichText, LinesAndPiecesAreAligned) {
  TestApp app;
  // The text is 80 wide in 200, which leaves 120: all of it goes to the left for 2 and half of it,
  // 60, for 4 and 7. An unknown value such as 99 aligns left.
  for (const auto& [align, x] : {std::pair{0, 0}, {4, 60}, {2, 120}, {7, 60}, {99, 0}}) {
    const auto layout = LinearLayout::paragraph("一二三四", 200, kFontSize, {}, align);
    EXPECT_EQ(layout->children()[0]->position(), Point(x, 0)) << align;
  }
  for (const auto& [align, y] : {std::pair{LinearLayout::kLineTop, 10},
                                 {LinearLayout::kLineMiddle, 5},
                                 {LinearLayout::kLineBottom, 0}}) {
    EXPECT_EQ(layOutBoxes({{10, 30}, {10, 20}}, 100, align)->children()[1]->boundingBox(),
              Rect(10, y, 10, 20));
  }
  // A box wider than the line still moves to a new one, which leaves an empty first line. In the
  // next case 60 + 60 is too wide, while 60 + 40 fits exactly.
  EXPECT_THAT(lineWidths(*layOutBoxes({{120, 10}}, 100)), ElementsAre(0, 120));
  EXPECT_THAT(lineWidths(*layOutBoxes({{60, 10}, {60, 10}, {40, 10}}, 100)), ElementsAre(60, 100));
}

}  // namespace
}  // namespace game
