/*
 * Lines up an arrow, the dots and a second arrow from left to right, and moves a marker between
 * the dots. loadData records where the dots stand, and setCurPage looks the marker's place up
 * there. loadData is for one call on a fresh cursor, because it appends to whatever is already
 * there.
 */
#include "Classes/Layers/Activity/PageCursor.h"

#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {
namespace {

using namespace engine;

enum Icon { kDot = 2467, kMarker = 2468 };
constexpr int kMarkerZ = 200;

}  // namespace

void PageCursor::loadData(int pageCount, int dotCount) {
  const auto addArrow = [this](int row, float x, const std::function<void()>& click) {
    // This refers to the member itself and not to a copy, so a handler set after loadData still
    // runs.
    const auto arrow = Rows(this).add(row, {.anchor = Point(), .onTap = [&click] {
                                              if (click) click();
                                            }});
    arrow->setX(x);
    return arrow;
  };
  pageCount_ = pageCount;
  left_ = addArrow(kLeftArrow, 0, onLeftClick);
  float x = std::trunc(left_->size().width);
  marker_ = createIconSprite(kMarker);
  addAt(*this, marker_, {x, 0}, {}, kMarkerZ);
  for (int k = 0; k < dotCount; ++k) {
    const auto dot = createIconSprite(kDot);
    addAt(*this, dot, {x, 0}, {});
    dotPlaces_.push_back(x);
    if (dot) x = std::trunc(x + dot->size().width);
  }
  right_ = addArrow(kRightArrow, x, onRightClick);
}

void PageCursor::setCurPage(int page) {
  // Without dots, the remainder below would divide by zero.
  if (page < 0 || page >= pageCount_ || dotPlaces_.empty()) return;
  const int dots = static_cast<int>(dotPlaces_.size());
  if (marker_) marker_->setX(dotPlaces_[page % dots]);
  right_->setVisible(page < pageCount_ - pageCount_ % dots - 1);
  left_->setVisible(page > 0);
}

}  // namespace game
