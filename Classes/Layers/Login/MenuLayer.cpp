/*
 * Puts together the system menu: a settings panel, a column of page buttons and the exit button.
 * Taps go to MenuCreator, which finds the open menu by its scene tag and adds the page or the
 * question to it.
 */
#include "Classes/Layers/Login/MenuLayer.h"

#include "Classes/Layers/Login/MenuCreator.h"

namespace game {
namespace {

using namespace engine;

using enum MenuLayer::Row;

constexpr float kSettingsHeight = 130;
// From the page's top to the panel's foot.
constexpr float kSettingsDepth = 260;

constexpr Point kColumnCorner{120, 70};
constexpr Size kColumnSize{240, 200};
constexpr float kColumnShift = 200;
constexpr int kDisabledOpacity = 110;
// A page's button has the place of its number.
constexpr float kColumnPlaces = 4;
constexpr std::pair<MenuLayer::Row, MenuCreator::MenuType> kPageButtons[] = {
    {kHelpButton, MenuCreator::kHelp},
    {kHeroBookButton, MenuCreator::kHeroBook},
    {kEquipmentBookButton, MenuCreator::kEquipmentBook}};

// Spreads four places evenly over the column, with equal gaps above, between and below. For a
// button 140 by 40 the gap is (200 - 160) / 5 = 8, so place 0 has its top left at (250, 192) and
// place 1 at (250, 144).
Point topLeftInColumn(Size button, float place) {
  const float gap = (kColumnSize.height - kColumnPlaces * button.height) / (kColumnPlaces + 1);
  return {(kColumnSize.width - button.width) / 2 + kColumnShift,
          kColumnSize.height - (gap * (place + 1) + place * button.height)};
}

}  // namespace

bool MenuLayer::init(int priority) {
  MenuBaseLayer::init(priority);
  settingsPanel_ = SystemMenuLayer::create(priority);
  settingsPanel_->setSize({size().width, kSettingsHeight});
  settingsPanel_->setY(size().height - kSettingsDepth);
  add(settingsPanel_);
  add(init91Button());
  rows_.add(kExitButton, menu_, {.onTap = [] { MenuCreator::Create(MenuCreator::kExit); }});
  return true;
}

Ref<Node> MenuLayer::initBK() { return rows_.add(kBackground); }

void MenuLayer::initCloseButton() { addCloseItem(kClose); }

Ref<Node> MenuLayer::init91Button() {
  const auto column = Node::create();
  column->setSize(kColumnSize);
  column->setPosition(kColumnCorner);
  const auto menu = addMenu(column, controlPriority());
  for (const auto& [row, page] : kPageButtons) {
    const auto button = rows_.add<MenuItem>(
        row, menu, {.anchor = Point(0, 1), .onTap = [type = page] { MenuCreator::Create(type); }});
    // The page's number is the place: help takes 0, the hero book 1 and the equipment book 3.
    // Place 2 belongs to kAccountBinding, which has no button here, and stays empty.
    button->setPosition(topLeftInColumn(button->size(), static_cast<float>(page)));
    // A book without a hook keeps its button and place, but dimmed and disabled, so that no tap
    // asks createPage for it.
    if (MenuCreator::hasPage(page)) continue;
    button->setEnabled(false);
    button->setFadeChildren(true);
    button->setOpacity(kDisabledOpacity);
  }
  return column;
}

}  // namespace game
