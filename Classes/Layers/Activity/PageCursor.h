#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Node.h"

namespace game {

// The strip below a PageView: two arrows, and between them a dot for each page with a marker on one.
class PageCursor : public engine::Node {
 public:
  enum Row { kLeftArrow = 10133, kRightArrow = 10134 };

  static engine::Ref<PageCursor> create() { return engine::make<PageCursor>(); }

  void loadData(int pageCount, int dotCount);
  // A page that does not exist is ignored.
  void setCurPage(int page);

  std::function<void()> onLeftClick, onRightClick;

 private:
  int pageCount_ = 0;
  engine::Ref<engine::Node> left_, right_, marker_;
  std::vector<float> dotPlaces_;
};

}  // namespace game
