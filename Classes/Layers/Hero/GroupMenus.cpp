/*
 * Opens a modal panel of choices over the hero screen and writes the pick straight into
 * groupState(). PaixuLayer and ShaixuanLayer gather the choices, each a value with its row, and
 * GroupMenu::build shows them and handles the pick. A pick closes the menu and rebuilds the
 * screen, while a tap outside leaves the choice as it was.
 */
#include "Classes/Layers/Hero/GroupMenus.h"

#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/GroupState.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Rules/Levels.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kSortPanel = 431,
  kFirstSortChoice = 1400,
  kFilterPanel = 432,
  kFirstFilterChoice = 1500,
  kGrowthOrderLocked = 62340,
};
constexpr Size kChoiceSize{300, 60};
constexpr float kSortHeight = 240, kFilterHeight = 300;
constexpr Point kListPlace{0, 10};

}  // namespace

// `chosen` is held by reference until an entry is tapped, so it must outlive the menu, as the
// fields of groupState() do.
void GroupMenu::build(int priority, Button* opener, int panelRow, float height, std::vector<Choice> choices,
                      int& chosen) {
  Layer::init();
  makeModal(*this, priority);
  setTouch(TouchMode::Single);
  opener_ = opener;
  if (opener) opener->setEnabled(false);
  choices_ = std::move(choices);

  panel_ = Rows(this).add(panelRow);
  const auto list = ListView::create(
      {.size = {kChoiceSize.width, height}, .entrySize = kChoiceSize, .priority = priority},
      [this] { return std::ssize(choices_); },
      [this](Node& entry, int index) {
        const auto label = Rows().add<Label>(choices_[index].row, &entry);
        label->setText(label->text() + choices_[index].suffix);
      });
  list->onEntryTapped([this, &chosen](int index) {
    chosen = choices_[index].value;
    remove();
    // The rebuild makes new buttons, so the disabled opener needs no enabling here.
    refresh_group(false);
  });
  list->setPosition(kListPlace);
  panel_->add(list);
}

void GroupMenu::onTouchEnded(Touch& touch) {
  // Both ends of the touch must lie outside, so a swipe that leaves or enters the panel closes
  // nothing.
  if (panel_->isHitAt(touch.start) || panel_->isHitAt(touch.location)) return;
  if (opener_) opener_->setEnabled(true);
  remove();
}

bool PaixuLayer::init(int priority, Button* opener) {
  const int last = GetPlayer()->level() >= kEvolutionLevel ? kByGrowth : kByLevel;
  std::vector<Choice> choices;
  // Orders start at -1, so kUnsorted has row 1400 and kByGrowth has 1400 + 2 + 1 = 1403.
  for (int order = kUnsorted; order <= last; ++order)
    choices.push_back({order, kFirstSortChoice + order - kUnsorted});
  build(priority, opener, kSortPanel, kSortHeight, std::move(choices), groupState().now_sorttype);
  // The panel has room for all orders, and says there when the last one opens.
  if (last == kByLevel) Rows(this).add(kGrowthOrderLocked, panel_);
  return true;
}

bool ShaixuanLayer::init(int priority, Button* opener) {
  std::vector<Choice> choices;
  for (const auto& [filter, count] : groupState().now_GroupData.filterCounts())
    choices.push_back(
        {filter, kFirstFilterChoice + filterRowOffset(filter), "  (" + std::to_string(count) + ")"});
  build(priority, opener, kFilterPanel, kFilterHeight, std::move(choices), groupState().now_filter);
  return true;
}

}  // namespace game
