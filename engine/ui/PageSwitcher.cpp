/*
 * Swaps the one attached page for another of the list; the index changes before the old page is
 * removed, so its `onExit` already reads the new one.
 */
#include "engine/ui/PageSwitcher.h"

namespace engine {

bool PageSwitcher::init(std::vector<Ref<Node>> pages) {
  pages_ = std::move(pages);
  add(page(index_));
  return Layer::init();
}

Node* PageSwitcher::page(int index) const {
  return index >= 0 && index < pageCount() ? pages_[index].get() : nullptr;
}

void PageSwitcher::switchTo(int index) {
  if (index == index_ || !page(index)) return;
  if (Node* old = page(std::exchange(index_, index))) old->remove(KeepRunning);
  add(page(index_));
}

}  // namespace engine
