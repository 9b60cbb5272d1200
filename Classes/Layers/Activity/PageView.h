#pragma once

#include "engine/ui/ScrollView.h"

namespace game {

// Pages side by side, each as wide as the view. A long swipe turns one page; a short one springs back.
class PageView : public engine::ScrollView {
 public:
  static engine::Ref<PageView> create(engine::Size viewSize = {}, engine::Node* container = nullptr) {
    return engine::make<PageView>(viewSize, container);
  }

  void setPageNum(int count) { pageCount_ = count; }
  // -1 until the first `setCurPage`.
  int getCurPage() const { return page_; }
  void setPageChangeCallback(engine::Listener<PageView&> listener) { onPageChange_ = std::move(listener); }
  // Glides to that page. The callback runs only if it is another one.
  void setCurPage(int page);
  // Turns one page against the direction of a swipe, as far as there are pages.
  void adjustScrollView(float dx);

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchMoved(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;
  void onTouchCancelled(engine::Touch& touch) override { onTouchEnded(touch); }

 private:
  float swipeOf(const engine::Touch& touch) const { return touch.in(this).x - touchStart_.x; }

  int pageCount_ = 0;
  int page_ = -1;
  engine::Point touchStart_, offsetAtStart_;
  engine::Listener<PageView&> onPageChange_;
};

}  // namespace game
