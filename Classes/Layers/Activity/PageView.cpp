/*
 * Moves the content by the finger's distance from where it landed, and on release glides to the
 * current page or a neighbour.
 */
#include "Classes/Layers/Activity/PageView.h"

#include <algorithm>

namespace game {
namespace {

using namespace engine;

constexpr float kLongestSpringBack = 50;
constexpr double kGlideSeconds = 0.1;

}  // namespace

void PageView::setCurPage(int page) {
  // page_ is already the new page when the callback runs, so the listener can read it through
  // getCurPage.
  if (std::exchange(page_, page) != page) onPageChange_(*this);
  setOffset({-viewSize().width * static_cast<float>(page_), 0}, kGlideSeconds);
}

void PageView::adjustScrollView(float dx) {
  const int target = page_ + (dx < 0) - (dx > 0);
  // The lower bound comes last, so a view without pages ends at 0, not -1.
  setCurPage(std::max(std::min(target, pageCount_ - 1), 0));
}

bool PageView::onTouchBegan(Touch& touch) {
  if (!isHitAt(touch.location)) return false;
  touchStart_ = touch.in(this);
  offsetAtStart_ = offset();
  return true;
}

void PageView::onTouchMoved(Touch& touch) { setOffset({offsetAtStart_.x + swipeOf(touch), 0}); }

// A tap settles the page too: its finger may have stopped a glide halfway.
void PageView::onTouchEnded(Touch& touch) {
  const float dx = swipeOf(touch);
  adjustScrollView(std::abs(dx) > kLongestSpringBack ? dx : 0);
}

}  // namespace game
