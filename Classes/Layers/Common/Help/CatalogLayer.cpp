/*
 * Lists the help categories as pairs of pictures, of which one is visible, and tells the page what
 * to show on the right. A tap on a cell goes through `choose` to `showRightContent`; the search
 * box goes through `search` to `showSearchResult`. `selectedRow_` ties the two together: cells are
 * drawn from it, and a search clears it.
 */
#include "Classes/Layers/Common/Help/CatalogLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Help/HelpLayer.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"

namespace game {
namespace {

using namespace engine;

constexpr int kRowSearchBox = 5063, kRowSearchButton = 5064;
constexpr int kNormalTag = 11;
constexpr float kMargin = 5;
// The chosen category stands out to the left.
constexpr float kSelectedShift = 10;

const Handlers<CatalogLayer> handlers{{"CatalogLayer::search", &CatalogLayer::search}};

}  // namespace

bool CatalogLayer::init(HelpLayer* page, int priority) {
  page_ = page;
  setSize(s_LayerSize);
  setTouchPriority(priority - 1);
  const Rows rows(this);
  searchBox_ = rows.add<EditBox>(kRowSearchBox);
  searchBox_->onReturn([this] { search(); });
  rows.add(kRowSearchButton);

  table_ = TableView::create(
      {s_LayerSize.width - 2 * kMargin, s_LayerSize.height - 2 * kMargin - searchBox_->size().height}, this);
  table_->setPosition({kMargin, kMargin});
  table_->onCellTouched([this](TableCell& cell) { choose(cell); });
  add(table_);
  return true;
}

void CatalogLayer::search() {
  // With no row selected, the reload draws all categories as normal, and a tap on the former one
  // works again instead of being ignored by `choose`.
  selectedRow_ = TableCell::kNoRow;
  table_->reload();
  page_->showSearchResult(searchBox_->text());
}

int CatalogLayer::rowCount(TableView&) { return static_cast<int>(global().helpCatalogue.size()); }

Ref<TableCell> CatalogLayer::cellFor(TableView&, int row, TableCell*) {
  Ref<TableCell> cell = TableCell::create();
  // The row number is itself the category number, so categories have to count up from 0 without
  // gaps. A number that is not in the catalogue gives an empty cell.
  const auto category = global().helpCatalogue.find(row);
  if (category == global().helpCatalogue.end()) return cell;
  const helpRecord& first = GetTable().help.row(category->second.front());
  const auto normal = createIconSprite(first.categoryPicture);
  const auto selected = createIconSprite(first.categoryPictureSelected);
  if (!normal || !selected) return cell;
  cell->add(normal, 0, kNormalTag);
  cell->add(selected, 0, kSelectedTag);
  selectCell(cell, row == selectedRow_);
  return cell;
}

void CatalogLayer::selectCell(TableCell* cell, bool on) {
  if (!cell) return;
  for (Node* picture : cell->children()) {
    // In a cell of 220 by 60 the pictures stand at (110, 30), or at (100, 30) when chosen.
    picture->setPosition(s_CellSize.center() - Point(on ? kSelectedShift : 0, 0));
    picture->setVisible(picture->tag() == (on ? kSelectedTag : kNormalTag));
  }
}

void CatalogLayer::choose(TableCell& cell) {
  if (cell.row() == selectedRow_) return;
  // The old cell may be null, which `selectCell` accepts. `cellFor` draws the right state when
  // that row is made anew.
  selectCell(table_->cell(selectedRow_), false);
  selectCell(&cell, true);
  selectedRow_ = cell.row();
  page_->showRightContent(selectedRow_);
}

}  // namespace game
