#pragma once

#include <vector>

#include "engine/scene/Layer.h"

namespace engine {

// Holds several pages and shows one. Only that one is a child, so every switch runs `onExit` and `onEnter`;
// the schedules and actions of the others wait.
class PageSwitcher : public Layer {
 public:
  // Shows the first page.
  static Ref<PageSwitcher> create(std::vector<Ref<Node>> pages) {
    return make<PageSwitcher>(std::move(pages));
  }
  using Layer::init;
  bool init(std::vector<Ref<Node>> pages);

  int pageCount() const { return static_cast<int>(pages_.size()); }
  // Null for an index that no page has.
  Node* page(int index) const;
  int pageIndex() const { return index_; }
  // Nothing happens for the page that is shown, or an index that no page has.
  void switchTo(int index);

 private:
  std::vector<Ref<Node>> pages_;
  int index_ = 0;
};

}  // namespace engine
