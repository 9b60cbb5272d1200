/*
 * Shows heroes in columns that scroll as one, lets the player mark up to a limit and hands the
 * marked ones over on OK. The heroes are taken over once in init; marks are indices into that
 * list, so its order has to stay as it is. Each column is a list of its own, and a change of mark
 * redraws just the cells concerned.
 */
#include "Classes/Layers/Hero/SelectHeroLayer.h"

#include <algorithm>

#include "Classes/Core/Toast.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {
namespace {

using namespace engine;

constexpr char kLayout[] = "ui/layers/CommonRes/select_hero_layer.json";
constexpr int kTextTooManyMarks = 1478;
constexpr float kRowHeight = 150;
// Lets a cell's marks reach over into the next column.
constexpr float kColumnOverlap = 10;

}  // namespace

bool SelectHeroLayer::init(Heroes heroes, const Heroes& marked, int max, int priority) {
  heroes_ = std::move(heroes);
  max_ = max;
  for (int index = 0; index < std::ssize(heroes_); ++index) {
    // Marks are matched by id; heroes not among those offered fall away.
    if (std::ranges::count(marked, heroes_[index].id(), &DBItem::id) > 0) marked_.push_back(index);
  }

  makeModal(*this, priority);
  const auto layout = LayoutLayer::create(kLayout, priority);
  layout->onClick("ok_button", [this] { confirm(); });
  layout->onClick("close_button", [this] { remove(); });
  add(layout);
  setSize(layout->size());
  centerOnScreen(*this);
  addShade(*this);

  layout->widget("empty_hint").setVisible(heroes_.empty());
  Node& panel = layout->widget("tableview_panel");
  for (int column = 0; column < kColumns; ++column) addColumn(panel, column);
  return true;
}

void SelectHeroLayer::addColumn(Node& panel, int column) {
  const float pitch = panel.size().width / kColumns;
  const float width = pitch + kColumnOverlap;
  // The row count is rounded up and the same for all columns, which lets them share an offset: 7
  // heroes in 3 columns would make (7 + 2) / 3 = 3 rows.
  const auto view = ListView::create(
      {.size = {width, panel.size().height}, .entrySize = {width, kRowHeight}},
      [this] { return (std::ssize(heroes_) + kColumns - 1) / kColumns; },
      [this, column](Node& entry, int row) { fillCell(entry, getDataSourceIndex(column, row)); });
  view->setTouchPriority(touchPriority());
  // Otherwise a tap where two columns overlap would mark two heroes.
  view->setTouchClaim(Swallow);
  view->onEntryTapped([this, column](int row) { toggleMark(getDataSourceIndex(column, row)); });
  view->onScroll([this](ScrollView& leader) { followScroll(leader); });
  view->setX(pitch * static_cast<float>(column));
  // Columns further left lie higher, so their overlapping marks are not covered by the next one.
  panel.add(view, kColumns - column);
  views_[column] = view;
}

void SelectHeroLayer::fillCell(Node& entry, int index) {
  // The last row may have fewer heroes than columns.
  if (index >= std::ssize(heroes_)) return;
  const auto cell = BagItem::createWithHeroItem(&heroes_[index]);
  if (std::ranges::count(marked_, index) > 0) {
    cell->setIsChosen(true);
    cell->updateInfo();
  }
  addAt(entry, cell, entry.size().center());
  if (onCell_) onCell_(*cell, heroes_[index]);
}

void SelectHeroLayer::setHandleCellCallback(CellCallback callback) {
  onCell_ = std::move(callback);
  reloadTableView();
}

void SelectHeroLayer::reloadTableView() {
  for (const auto& view : views_) view->reload();
}

void SelectHeroLayer::followScroll(const ScrollView& leader) {
  for (const auto& view : views_) {
    // Setting an offset may report a scroll in turn; views already level are left alone, which
    // ends the round.
    if (view && view->offset() != leader.offset()) view->setOffset(leader.offset());
  }
}

void SelectHeroLayer::toggleMark(int index) {
  if (index >= std::ssize(heroes_)) return;
  if (std::erase(marked_, index) == 0) {
    if (max_ == 1) {
      // With a limit of 1 a new mark replaces the old one. The list is emptied before the redraw,
      // since fillCell reads it.
      for (const int dropped : std::exchange(marked_, {})) redraw(dropped);
    }
    if (std::ssize(marked_) >= max_) return toast(kTextTooManyMarks, max_);
    marked_.push_back(index);
  }
  redraw(index);
}

void SelectHeroLayer::confirm() {
  // The chosen go out in list order, not in the order of the taps: marks 5, 2 give 2, 5.
  std::ranges::sort(marked_);
  Heroes chosen;
  for (const int index : marked_) chosen.push_back(heroes_[index]);
  if (onOk_) onOk_(chosen);
  remove();
}

}  // namespace game
