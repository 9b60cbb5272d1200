/*
 * Lays pages out in a row inside a scroll view that ignores touches, and moves it by whole
 * windows. Callers use addTo once, then reset, then put for each node, since reset empties the
 * view; page_ and pageCount_ determine the offset, the label and the arrows.
 */
#include "Classes/Layers/League/ArrowPages.h"

#include "Classes/Util/Format.h"

namespace game {
namespace {

using namespace engine;

constexpr double kTurnSeconds = 0.1;

}  // namespace

ArrowPages* ArrowPages::addTo(Node& parent, Size window, Controls controls) {
  const Ref<ArrowPages> made = make<ArrowPages>();
  // The arrows hold a plain pointer, since they belong to this node and a counted reference would
  // keep it alive in a circle.
  ArrowPages* const pages = made;
  parent.add(pages);
  pages->setSize(parent.size());
  pages->view_ = ScrollView::create(window);
  pages->view_->setDirection(Direction::Horizontal);
  pages->view_->setTouch(TouchMode::Off);
  const Rows rows(pages);
  pages->left_ = rows.add<Button>(controls.leftRow, {.onTap = [pages] { pages->turn(-1); }});
  pages->right_ = rows.add<Button>(controls.rightRow, {.onTap = [pages] { pages->turn(1); }});
  pages->label_ = rows.add<Label>(controls.labelRow);
  pages->add(pages->view_);
  return pages;
}

void ArrowPages::reset(int entries, int entriesPerPage) {
  // Rounds up: 7 entries at 6 a page give (7 + 5) / 6 = 2 pages.
  pageCount_ = std::max((entries + entriesPerPage - 1) / entriesPerPage, 1);
  page_ = std::min(page_, pageCount_ - 1);
  view_->container()->removeAll();
  view_->setContentSize({view_->size().width * static_cast<float>(pageCount_), view_->size().height});
  view_->setOffset(offsetOfPage());
  setPageState();
}

void ArrowPages::put(Node* node, int page, Point position) {
  addAt(*view_, node, position + Point(view_->size().width * static_cast<float>(page), 0), {});
}

void ArrowPages::turn(int by) {
  // There is no range check here; setPageState keeps page_ in range by disabling the arrow at
  // either end.
  page_ += by;
  view_->setOffset(offsetOfPage(), kTurnSeconds);
  setPageState();
}

Point ArrowPages::offsetOfPage() const { return {-view_->size().width * static_cast<float>(page_), 0}; }

void ArrowPages::setPageState() {
  label_->setText(formatText("%d/%d", page_ + 1, pageCount_));
  left_->setEnabled(page_ > 0);
  right_->setEnabled(page_ + 1 < pageCount_);
}

}  // namespace game
