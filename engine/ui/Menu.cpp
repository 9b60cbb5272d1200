/*
 * Follows one finger at a time from the item it lands on until it lifts, is cancelled or starts a
 * scroll. Sliding off and back unselects and selects that same item; other items are not entered.
 * Each way out goes through `cancelPress`, which clears the shared press state.
 */
#include "engine/ui/Menu.h"

namespace engine {

Menu::Menu() {
  inheritTouchPriority();
  setTouch(TouchMode::Single);
}

Ref<Menu> Menu::create(const std::vector<Ref<MenuItem>>& items) {
  Ref<Menu> menu = make<Menu>();
  for (const Ref<MenuItem>& item : items) menu->add(item);
  return menu;
}

bool Menu::init() {
  setPosition(kDesignSize.center());
  return Layer::init();
}

void Menu::setEnabled(bool enabled) {
  enabled_ = enabled;
  if (!enabled) cancelPress();
}

void Menu::cancelPress() {
  const Ref<MenuItem> item = std::exchange(pressed_, nullptr).lock();
  // An item the finger has slid off is unselected already, so it is not told twice.
  if (std::exchange(fingerOnItem_, false) && item) item->unselected();
}

void Menu::onExit() {
  Layer::onExit();
  cancelPress();
}

MenuItem* Menu::itemAt(Point world) const {
  // Goes backwards, so where items overlap the later child wins.
  for (auto child = children().rbegin(); child != children().rend(); ++child) {
    MenuItem* item = as<MenuItem>(*child);
    if (item && item->isEnabled() && item->isHitAt(world)) return item;
  }
  return nullptr;
}

bool Menu::onTouchBegan(Touch& touch) {
  const Ref<MenuItem> item = enabled_ ? itemAt(touch.location) : nullptr;
  if (!item) return false;
  // The newest finger takes over, so one whose end got lost never blocks the menu.
  cancelPress();
  pressed_ = item;
  finger_ = touch.id;
  fingerOnItem_ = true;
  item->selected();
  return true;
}

void Menu::onTouchMoved(Touch& touch) {
  if (!follows(touch)) return;
  const Ref<MenuItem> item = pressed_.lock();
  const bool onItem = item->isHitAt(touch.location);
  // The exchange yields the former value, so the item hears only of changes.
  if (onItem != std::exchange(fingerOnItem_, onItem)) onItem ? item->selected() : item->unselected();
}

void Menu::onTouchEnded(Touch& touch) {
  if (!follows(touch)) return;
  const Ref<MenuItem> item = pressed_.lock();
  const bool onItem = item->isHitAt(touch.location);
  // The press is over before the handler runs; `item` keeps the item alive through it.
  cancelPress();
  if (onItem) item->activate();
}

void Menu::onTouchCancelled(Touch& touch) {
  if (follows(touch)) cancelPress();
}

void Menu::onScrollBegan(Node& view, Touch& touch) {
  if (follows(touch) && isWithin(view)) cancelPress();
}

}  // namespace engine
