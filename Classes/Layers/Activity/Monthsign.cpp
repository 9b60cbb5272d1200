/*
 * Lays the awards of the month's table out as a scrolling grid and stamps as many days as the
 * player has signed. showDays reads the signed count into daysSigned_, which showSummary and
 * addDay then use, so it has to run before both. When new player state is read, the grid is
 * rebuilt if that count has changed, and the summary is written again in either case. A tapped
 * icon leads back to its record through its tag.
 */
#include "Classes/Layers/Activity/Monthsign.h"

#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/Hooks/Hero.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/FixedIds.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"
#include "engine/ui/ScrollView.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kBackground = 2071,
  kStamp = 2074,
  kHeading = 62010,
  kSummary = 62011,
  kDayGround = 62012,
  kDayNumber = 62013
};
enum Text { kTextDaysSigned = 62010, kTextDay = 62011, kTextAwardComes = 62012 };
constexpr int kBackgroundTag = 1;
constexpr int kColumns = 5, kRowsInView = 4, kLongestMonth = 31;
constexpr int kIconPriority = -2;
constexpr float kIconScale = 0.8f, kIconMargin = 5, kDetailsY = 320;

const MenuHandlers<Monthsign> handlers{{"Monthsign::AwardTouch", &Monthsign::AwardTouch}};

// Days outside 1 to 31 are dropped before rowOf sees them, so a stray record can't stretch the
// grid.
bool isShown(const monthactiveRecord& day) {
  return day.id >= 0 && day.day >= 1 && day.day <= kLongestMonth &&
         GetPlayer()->meetsCondition(day.condition);
}

// Rounds up, so that rows count from 1: day 5 gives 9 / 5 = 1, day 6 gives 10 / 5 = 2 and day 31
// gives 35 / 5 = 7.
int rowOf(int day) { return (day + kColumns - 1) / kColumns; }

Action stamping() {
  return act::seq{act::together{act::scaleTo(0.2, 1), act::fadeIn(0.2)}, act::scaleTo(0.1, 0.8f),
                  act::scaleTo(0.1, 1.2f), act::scaleTo(0.1, 1)};
}

}  // namespace

bool Monthsign::init() {
  Layer::init();
  const Rows rows(this);
  rows.add(kHeading);
  summary_ = rows.add<Label>(kSummary);
  background_ = rows.add(kBackground, {.tag = kBackgroundTag});
  showDays();
  showSummary();
  notices().observe(this, notice::kStateRead, [this] {
    // A rebuild scrolls back to the first row and plays the stamps again, so an unchanged count
    // leaves the grid alone.
    if (GetPlayer()->GetExData(ex_data::kDaysSignedInThisMonth) != daysSigned_) showDays();
    showSummary();
  });
  return true;
}

void Monthsign::showSummary() {
  const bool isDue = GetPlayer()->hasExFlag(ex_flag::kSignInAwardDue);
  summary_->setText(localText(isDue ? kTextAwardComes : kTextDaysSigned, daysSigned_));
}

void Monthsign::showDays() {
  daysSigned_ = GetPlayer()->GetExData(ex_data::kDaysSignedInThisMonth);
  std::vector<const monthactiveRecord*> days;
  int rowCount = kRowsInView;
  for (const monthactiveRecord& day : GetTable().monthDay) {
    if (!game::isShown(day)) continue;
    days.push_back(&day);
    rowCount = std::max(rowCount, rowOf(day.day));
  }
  const Size window = background_->size();
  const auto view = ScrollView::create(window);
  view->setDirection(Direction::Vertical);
  view->setTouchPriority(kIconPriority - 1);
  // Day 31 needs 7 rows, which makes the content 7 / 4 of the window's height; with fewer than
  // four rows it still fills the window.
  view->setContentSize({window.width, window.height / kRowsInView * static_cast<float>(rowCount)});
  view->setOffset(view->minOffset());
  if (view_) view_->remove();
  view_ = view;
  background_->add(view);
  for (const monthactiveRecord* day : days) addDay(*view->container(), *day);
}

void Monthsign::addDay(Node& grid, const monthactiveRecord& day) {
  const Rows rows(this);
  const Size cell(background_->size().width / kColumns, background_->size().height / kRowsInView);
  // Columns count from 1 too: day 7 is in row 2, column 7 - 5 = 2, so its lower right corner is
  // two cells from the left and two below the top.
  const int row = rowOf(day.day), column = day.day - kColumns * (row - 1);
  const Point lowerRight(cell.width * static_cast<float>(column),
                         grid.size().height - cell.height * static_cast<float>(row));

  const auto ground =
      rows.add(kDayGround, &grid, {.position = lowerRight + Point(-cell.width / 2, cell.height / 2)});
  rows.add(kDayNumber, ground, {.text = localText(kTextDay, day.day)});
  const auto icon = ItemNodeWithTouch::create(day.itemId, kIconPriority, day.itemCount);
  icon->setScale(kIconScale);
  addAt(grid, icon, lowerRight + Point(-kIconMargin, kIconMargin), {1, 0}, 0, day.id);
  // Days are compared with the number of signings, not with the calendar: after 3 signings, days 1
  // to 3 get the stamp.
  if (day.day > daysSigned_) return;

  const auto stamp = rows.add(kStamp, &grid, {.anchor = Point(0.5, 0.5), .z = 1});
  stamp->setPosition(lowerRight + Point(-stamp->size().width / 2, stamp->size().height / 2));
  // It starts twice as large and unseen; stamping() shrinks it to full size while it fades in,
  // then lets it bounce.
  stamp->setScale(2);
  stamp->setOpacity(0);
  stamp->run(stamping());
}

void Monthsign::AwardTouch(Node& sender) {
  const monthactiveRecord& day = GetTable().monthDay.row(sender.tag());
  if (day.showDetails != 1) return;
  const int type = GetTable().item.row(day.itemId).type;
  if (type <= COMMON) return;
  if (type == HEROITEM) return hook::showHeroDetails(day.itemId, 1);
  addAt(*this, hook::createItemDetails(day.itemId, parent() ? parent()->touchPriority() : 0),
        {background_->size().width / 2, kDetailsY});
}

}  // namespace game
