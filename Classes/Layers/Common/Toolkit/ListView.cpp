/*
 * Feeds a table view from two callbacks, one that counts the entries and one that fills each of
 * them, and packs several entries into a table row for a grid. The table asks for rows, while
 * callers speak of entry indices, so methods convert between the two by the number of entries
 * across. Scrolling is reckoned as a distance from the start of the list, which hides that
 * vertical and horizontal offsets run in opposite directions.
 */
#include "Classes/Layers/Common/Toolkit/ListView.h"

#include <algorithm>

#include "engine/ui/Button.h"
#include "engine/ui/MenuItem.h"

namespace game {
namespace {

using namespace engine;

bool hasControlAt(const Node& node, Point point) {
  if ((as<Button>(&node) || as<MenuItem>(&node)) && node.isHitAt(point)) return true;
  return std::ranges::any_of(node.children(), [&](const Node* child) { return hasControlAt(*child, point); });
}

}  // namespace

bool ListView::init(const Shape& shape, Count count, FillEntry fill) {
  shape_ = shape;
  // Rows and indices are divided by this number, so it must not be below 1.
  shape_.across = std::max(shape.across, 1);
  count_ = std::move(count);
  fill_ = std::move(fill);
  setTouchPriority(shape.priority - 1);
  return TableView::init(shape.size, this, shape.direction);
}

void ListView::setEmptyHint(Node* hint) {
  emptyHint_ = hint;
  emptyHint_->setVisible(count_() <= 0);
}

// The table asks whenever it reloads.
int ListView::rowCount(TableView&) {
  const int count = std::max(count_(), 0);
  if (emptyHint_) emptyHint_->setVisible(count == 0);
  // Rounds up, so that a partly filled last row counts: 7 entries with 3 across give (7 + 2) / 3 =
  // 3 rows.
  return (count + shape_.across - 1) / shape_.across;
}

Size ListView::rowSize(TableView&, int) {
  const auto [width, height] = shape_.entrySize;
  const auto across = static_cast<float>(shape_.across);
  return isVertical() ? Size(width * across, height) : Size(width, height * across);
}

Ref<TableCell> ListView::cellFor(TableView&, int row, TableCell*) {
  const auto cell = TableCell::create();
  for (int place = 0; place < shape_.across; ++place) {
    const int index = row * shape_.across + place;
    // The last row may be short: with 7 entries and 3 across, row 2 holds index 6 alone.
    if (index >= count_()) break;
    const auto entry = Layer::create();
    entry->setSize(shape_.entrySize);
    entry->setTouchPriority(shape_.priority);
    // In a horizontal list place 0 gets the highest y: 3 across at a height of 50 stand at 100, 50
    // and 0.
    if (isVertical())
      entry->setX(shape_.entrySize.width * static_cast<float>(place));
    else
      entry->setY(shape_.entrySize.height * static_cast<float>(shape_.across - 1 - place));
    // The place serves as the tag by which entry() finds the node again.
    cell->add(entry, 0, place);
    fill_(*entry, index);
  }
  return cell;
}

Node* ListView::entry(int index) const {
  const TableCell* holder = index >= 0 ? cell(index / shape_.across) : nullptr;
  return holder ? holder->child(index % shape_.across) : nullptr;
}

float ListView::travelled() const {
  // A vertical list starts at its least y offset, a horizontal one at its greatest x offset.
  return isVertical() ? offset().y - minOffset().y : maxOffset().x - offset().x;
}

void ListView::travelTo(float distance) {
  const Point least = minOffset(), most = maxOffset();
  distance = std::max(distance, 0.0f);
  setOffset(isVertical() ? Point(offset().x, std::min(least.y + distance, most.y))
                         : Point(std::max(most.x - distance, least.x), offset().y));
}

void ListView::refresh() {
  // Measured before the reload, since the limits that it is measured from may move with the
  // content size.
  const float distance = travelled();
  const Size before = contentSize();
  reload(KeepOffset);
  if (contentSize() != before) travelTo(distance);
}

void ListView::scrollTo(int index) {
  const int row = index / shape_.across;
  travelTo(static_cast<float>(row) * (isVertical() ? shape_.entrySize.height : shape_.entrySize.width));
}

void ListView::tapped(Touch& touch) {
  TableView::tapped(touch);
  const int row = rowAt(container()->toLocal(touch.location));
  if (!onTap_ || row == TableCell::kNoRow) return;
  // The row's end is capped by the count, as a last row may be short. The first entry under the
  // finger ends the search, whether or not a control in it keeps the tap from the listener.
  for (int index = row * shape_.across; index < std::min((row + 1) * shape_.across, count_()); ++index) {
    const Node* node = entry(index);
    if (!node || !node->isHitAt(touch.location)) continue;
    if (!hasControlAt(*node, touch.location)) onTap_(index);
    return;
  }
}

}  // namespace game
