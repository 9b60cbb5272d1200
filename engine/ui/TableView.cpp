/*
 * Holds cells for the rows in the window and recycles those that leave it. `reload` retires all
 * cells, has `measureRows` add up the row sizes in `edges_`, and lets `showRows` fetch what is in
 * view; each change of offset runs `showRows` again. The source may change the table while it is
 * being asked, so `pass_` tells an outer pass that a newer one has run and that it must stop.
 */
#include "engine/ui/TableView.h"

#include <algorithm>

namespace engine {

bool TableView::init(Size viewSize, TableSource* source, Direction direction, Fill fill) {
  // The base's setters are named because the overrides would reload before the new source is in
  // place.
  ScrollView::setSize(viewSize);
  ScrollView::setDirection(direction);
  fill_ = fill;
  setSource(source);
  return true;
}

void TableView::setSource(TableSource* source) {
  source_ = source;
  sourceOwner_.reset();
  if (Object* owner = dynamic_cast<Object*>(source)) sourceOwner_ = Weak<Object>(owner);
  reload();
}

TableSource* TableView::source() const { return sourceOwner_ && !*sourceOwner_ ? nullptr : source_; }

void TableView::setDirection(Direction direction) {
  if (direction == this->direction()) return;
  ScrollView::setDirection(direction);
  reload();
}

void TableView::setSize(Size viewSize) {
  if (viewSize == size()) return;
  ScrollView::setSize(viewSize);
  reload();
}

void TableView::reload(Reload mode) {
  while (!cells_.empty()) retire(cells_.begin()->first);
  measureRows();
  if (mode == ShowStart) setOffset({0, !isHorizontal() && hangsFromTop() ? minOffset().y : 0});
  // `setOffset` shows rows only if the offset changes, so this covers the other cases. Rows
  // already held are not fetched twice.
  showRows();
}

void TableView::reloadRow(int row) {
  if (cells_.contains(row)) retire(row);
  showRows();
}

void TableView::measureRows() {
  std::vector<float> edges{0};
  const int count = source() ? source()->rowCount(*this) : 0;
  for (int row = 0; row < count && source(); ++row) {
    const Size size = source()->rowSize(*this, row);
    // Heights of 40 and 60 give the edges 0, 40, 100. A negative size counts as 0, because the
    // binary searches need edges that never descend.
    edges.push_back(edges.back() + std::max(0.0f, isHorizontal() ? size.width : size.height));
  }
  edges_ = std::move(edges);
  setContentSize(isHorizontal() ? Size(edges_.back(), size().height) : Size(size().width, edges_.back()));
}

float TableView::distanceOf(Point point) const {
  if (isHorizontal()) return point.x;
  return hangsFromTop() ? edges_.back() - point.y : point.y;
}

Point TableView::originOf(int row) const {
  if (isHorizontal()) return {edges_[row], 0};
  // The origin is the lower corner, so a hanging row is measured by its far edge: with edges 0,
  // 40, 100, row 0 starts at y = 60.
  return {0, hangsFromTop() ? edges_.back() - edges_[row + 1] : edges_[row]};
}

int TableView::rowAt(Point point) const {
  if (rowCount() == 0 || !Rect({}, contentSize()).contains(point)) return TableCell::kNoRow;
  // The outermost edges are left out of the search, so the result is always a valid row. With
  // edges 0, 40, 100, a distance of 40 belongs to row 1.
  const auto beyond = std::upper_bound(edges_.begin() + 1, edges_.end() - 1, distanceOf(point));
  return static_cast<int>(beyond - edges_.begin()) - 1;
}

TableCell* TableView::cell(int row) const {
  const auto found = cells_.find(row);
  return found == cells_.end() ? nullptr : found->second.get();
}

void TableView::showRows() {
  ++pass_;
  const float cornerA = distanceOf(-offset());
  const float cornerB = distanceOf(Point(size().width, size().height) - offset());
  // A row that only touches the window's edge is not in it.
  const auto ends = edges_.begin() + 1;
  // With edges 0, 40, 100, a window from 40 to 100 gives `first` 1 and `end` 2, so only row 1
  // shows.
  const auto first = std::upper_bound(ends, edges_.end(), std::min(cornerA, cornerB)) - ends;
  const auto end =
      std::lower_bound(edges_.begin(), edges_.end() - 1, std::max(cornerA, cornerB)) - edges_.begin();

  while (!cells_.empty() && cells_.begin()->first < first) retire(cells_.begin()->first);
  while (!cells_.empty() && cells_.rbegin()->first >= end) retire(cells_.rbegin()->first);
  for (int row = static_cast<int>(first); row < std::min<int>(end, rowCount()); ++row)
    if (!cells_.contains(row) && !showRow(row)) return;
}

bool TableView::showRow(int row) {
  if (!source()) return false;
  // Keeps a source that is an `Object` alive until its cell has been placed.
  const Ref<Object> owner = sourceOwner_ ? sourceOwner_->lock() : nullptr;
  Ref<TableCell> spare;
  if (!spares_.empty()) {
    spare = std::move(spares_.back());
    spares_.pop_back();
  }
  const unsigned pass = pass_;
  const Ref<TableCell> cell = source()->cellFor(*this, row, spare);
  if (pass != pass_) return false;

  // A cell that the source keeps may be waiting as a spare, or still stand for another row.
  if (cell) {
    std::erase(spares_, cell);
    std::erase_if(cells_, [&cell](const auto& shown) { return shown.second == cell; });
  }
  // A null cell is stored too, or the empty row would be asked for again in the next pass.
  cells_[row] = cell;
  if (!cell) return true;
  cell->row_ = row;
  cell->setAnchor({0, 0});
  cell->setPosition(originOf(row));
  add(cell);
  return pass == pass_;
}

void TableView::retire(int row) {
  // The row must be in `cells_`. It leaves the map before the node is removed, so code run by the
  // removal no longer finds it.
  const Ref<TableCell> cell = std::move(cells_.extract(row).mapped());
  // Its source may have handed it to another table since.
  if (!cell || cell->parent() != container()) return;
  cell->row_ = TableCell::kNoRow;
  cell->remove();
  spares_.push_back(cell);
}

void TableView::tapped(Touch& touch) {
  // The reference keeps the cell alive if the listener reloads the table.
  if (const Ref<TableCell> touched = cell(rowAt(touch.in(container())))) touchListener_(*touched);
}

}  // namespace engine
