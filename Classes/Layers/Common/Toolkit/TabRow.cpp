/*
 * Keeps toggle items in step with the shown page: `addTab` tags each with its page number, and
 * `choose` compares those tags.
 */
#include "Classes/Layers/Common/Toolkit/TabRow.h"

namespace game {

using namespace engine;

void TabRow::addTab(int row, int page, Menu& menu, std::function<void(int)> onTap) {
  tabs_.push_back(Rows().add<ToggleItem>(row, &menu, {.tag = page, .onTap = [page, onTap] { onTap(page); }}));
}

void TabRow::clear() {
  // The list is already empty while the tabs are being removed.
  for (const Ref<ToggleItem>& tab : std::exchange(tabs_, {})) tab->remove();
}

void TabRow::choose(int page, bool lock) {
  for (const Ref<ToggleItem>& tab : tabs_) {
    const bool isChosen = tab->tag() == page;
    tab->setIndex(isChosen);
    tab->setEnabled(!(isChosen && lock));
  }
}

}  // namespace game
