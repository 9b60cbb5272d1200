/*
 * Shows help entries in one table with two parts: for n entries, rows 0 to n - 1 are the titles
 * and rows n to 2n - 1 the full texts, so title i belongs to row n + i. `reload` lays out all
 * texts in advance, since the table needs their heights before it makes cells. A tap on a title
 * turns its row into an offset through `getOffset` and scrolls there. `updateContent` swaps the
 * entries and is used for categories and search results alike.
 */
#include "Classes/Layers/Common/Help/ContentLayer.h"

#include <algorithm>

#include "Classes/Core/Global.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {
namespace {

using namespace engine;

constexpr int kRowGround = 5066, kRowTopButton = 5067, kRowTitleGround = 5068;
constexpr int kTextNothingFound = 1918;

constexpr float kListMargin = 10, kTextIndent = 5;
constexpr float kTitlePadding = 12, kEntryPadding = 10, kTitleGap = 2;
constexpr double kScrollSeconds = 0.15;

constexpr int kFontSize = 20;
constexpr Color kTitleColor{246, 255, 216}, kBodyColor{95, 52, 32};
constexpr Outline kTitleOutline{{75, 44, 30}, 2};

const Handlers<ContentLayer> handlers{{"ContentLayer::top", &ContentLayer::top}};

Ref<Node> layOutEntry(const helpRecord& entry, bool inFull, float width) {
  const auto layout = LinearLayout::create();
  layout->m_sizeMode = LinearLayout::kFixedWidth;
  layout->m_maxWidth = width;
  layout->addString(
      localText(entry.titleText) + (inFull ? "\n" : ""),
      {.font = getDefaultFont(), .size = kFontSize, .color = kTitleColor, .outline = kTitleOutline});
  if (inFull) layout->addString(localText(entry.bodyText), getDefaultFont(), kFontSize, kBodyColor);
  // The lines are worked out once all strings are in and the width is set; `heightOf` depends on
  // the resulting size.
  layout->calculateAllLines();
  layout->updateLayout();
  return layout;
}

}  // namespace

bool ContentLayer::init(int priority) {
  setTouchPriority(priority - 1);
  const Rows rows(this);
  setSize(rows.add(kRowGround)->size());
  const float buttonWidth = rows.add(kRowTopButton)->size().width;

  table_ = TableView::create({size().width - 2 * kListMargin - buttonWidth, size().height - 2 * kListMargin},
                             this);
  table_->setPosition({kListMargin, kListMargin});
  table_->onCellTouched([this](TableCell& cell) {
    if (isTitle(cell.row())) table_->setOffset(getOffset(cell.row()), kScrollSeconds);
  });
  add(table_);

  const auto& catalogue = global().helpCatalogue;
  // Category 0 matches the row that the catalogue list marks as chosen at the start. Without that
  // category the list says that nothing was found.
  updateContent(catalogue.contains(0) ? catalogue.at(0) : std::vector<int>());
  return true;
}

void ContentLayer::updateContent(const std::vector<int>& entryIds) {
  // The texts come first, because the table asks for row count and sizes from them.
  reload(entryIds);
  table_->reload();
}

void ContentLayer::reload(const std::vector<int>& entryIds) {
  const float width = table_->size().width - 2 * kTextIndent;
  entryCount_ = static_cast<int>(entryIds.size());
  texts_.clear();
  // Two rounds over the same ids produce the title rows and then the full rows, in equal order.
  for (const bool inFull : {false, true}) {
    for (const int id : entryIds) texts_.push_back(layOutEntry(GetTable().help.row(id), inFull, width));
  }
  if (entryIds.empty())
    texts_.push_back(LinearLayout::paragraph(localText(kTextNothingFound), width, kFontSize));
}

float ContentLayer::heightOf(int row) const {
  // The single row with the message fills the view, so the message stands in its middle.
  if (entryCount_ == 0) return table_->size().height;
  return texts_[row]->size().height + (isTitle(row) ? kTitlePadding : kEntryPadding);
}

Point ContentLayer::getOffset(int row) const {
  const float hidden = table_->contentSize().height - table_->size().height;
  // A list that fits in the view has nowhere to scroll, so it keeps its offset.
  if (!isTitle(row) || hidden <= 0) return table_->offset();
  // Half the padding lies above an entry's text, so skipping it too brings the text itself to the
  // top edge.
  float above = kEntryPadding / 2;
  for (int earlier = 0; earlier < entryCount_ + row; ++earlier) above += heightOf(earlier);
  // An offset of -hidden shows the start of the list and 0 its end. With a view of 300 and two
  // entries whose rows are 40, 40, 200 and 620 high, hidden is 600; title 1 gives 5 + 280 = 285
  // above, hence -315. Near the end the sum would pass 0 and is cut there.
  return {0, std::min(above - hidden, 0.f)};
}

void ContentLayer::top() { table_->setOffset(table_->minOffset(), kScrollSeconds); }

Size ContentLayer::rowSize(TableView& table, int row) { return {table.size().width, heightOf(row)}; }

Ref<TableCell> ContentLayer::cellFor(TableView& table, int row, TableCell*) {
  Ref<TableCell> cell = TableCell::create();
  const Size cellSize = rowSize(table, row);
  // A title is light, so it stands on its ground at the head of a full entry too.
  if (entryCount_ > 0) {
    const float line = lineHeight(getDefaultFont(), kFontSize);
    const float height = isTitle(row) ? cellSize.height - kTitleGap : line + kTitleGap;
    // For a full entry the ground covers just the first line. With a cell 200 high and a line of
    // 24, y is 200 - 17 + 1 = 184 and the height 26, so it spans 171 to 197 behind a line that
    // spans 171 to 195.
    const float y =
        isTitle(row) ? cellSize.height / 2 : cellSize.height - (kEntryPadding + line) / 2 + kTitleGap / 2;
    Rows()
        .add(kRowTitleGround, cell, {.anchor = Point(0.5, 0.5), .position = Point(cellSize.width / 2, y)})
        ->setSize({cellSize.width, height});
  }
  addAt(*cell, texts_[row], {kTextIndent, cellSize.height / 2}, {0, 0.5});
  return cell;
}

}  // namespace game
