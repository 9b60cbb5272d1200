/*
 * Runs a modal window with four tabs that shows one page at a time. A tab press goes through
 * select(), which stores the page number, lets OpenChildLayer() drop the old page and build the
 * new one, and then moves the marker to the pressed tab. Pages are children of the hub, tagged
 * with their page number. A hook filled at start-up lets other code open the hub directly on its
 * store page.
 */
#include "Classes/Layers/Activity/ActiveLayer.h"

#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Activity/ActiveNotify.h"
#include "Classes/Layers/Activity/ActiveStoreLayer.h"
#include "Classes/Layers/Activity/Monthsign.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {
namespace {

using namespace engine;

enum Tag { kBackgroundTag = 100, kMarkerTag = 123, kMenuTag = 200 };
constexpr int kControlPriority = -2;
constexpr Point kPagePlace{33, 96};

// The tag is how select() finds a tab again in the menu, so it must be unique there.
constexpr struct Tab {
  ActiveLayer::Page page;
  int row, tag, markerRow;
} kTabs[] = {{ActiveLayer::kNotices, ActiveLayer::kNoticesTab, 10, 2500},
             {ActiveLayer::kLoginAwards, ActiveLayer::kLoginAwardsTab, 20, 2501},
             {ActiveLayer::kMonthSign, ActiveLayer::kMonthSignTab, 30, 2502},
             {ActiveLayer::kStore, ActiveLayer::kStoreTab, 40, 2503}};

const Handlers<ActiveLayer> handlers{{"ActiveLayer::Close", &ActiveLayer::Close}};
const MenuHandlers<ActiveLayer> menuHandlers{
    {"ActiveLayer::Notify", &ActiveLayer::Notify},
    {"ActiveLayer::LoginAwards", &ActiveLayer::LoginAwards},
    {"ActiveLayer::MonthSign", &ActiveLayer::MonthSign},
    {"ActiveLayer::EveryDayMission_Callback", &ActiveLayer::EveryDayMission_Callback}};

const FillHooks fill([] {
  hook::createDailyHub = []() -> Ref<Node> {
    const auto hub = ActiveLayer::create(0);
    // init() has already put up the notices page; this press swaps it for the store.
    hub->EveryDayMission_Callback();
    return hub;
  };
});

void addPage(Node& hub, Node* page, int tag) {
  page->setPosition(kPagePlace);
  hub.add(page, 0, tag);
}

}  // namespace

bool ActiveLayer::init(int priority) {
  Layer::init();
  makeModal(*this, priority);
  addShade(*this);
  const Rows rows(this);
  const auto background = rows.add(kBackground, {.tag = kBackgroundTag});
  rows.add(kClose, background, {.priority = kControlPriority});
  tabs_ = addMenu(background, kControlPriority, 0, kMenuTag);
  for (const Tab& tab : kTabs) rows.add(tab.row, tabs_, {.tag = tab.tag});
  // Notices stand here from the start although no tab counts as pressed: selectedFlag_ stays 0 and
  // no marker shows until select() runs.
  addPage(*this, ActiveNotify::create(), kNotices);
  return true;
}

// The main screen has noted the hub as its open page, and would otherwise go on taking it for open.
void ActiveLayer::Close() {
  hook::closeMainPage(scene_tag::kActivityCentre);
  remove();
}

void ActiveLayer::select(Page page) {
  // The flag must be set first, because OpenChildLayer() takes no argument and reads it.
  SetSelectedFlag(page);
  OpenChildLayer();
  for (const Tab& tab : kTabs) {
    Node* item = tabs_->child(tab.tag);
    item->removeChild(kMarkerTag);
    if (tab.page == page) Rows(this).add(tab.markerRow, item, {.z = 1, .tag = kMarkerTag});
  }
}

// A page's tag is its number.
void ActiveLayer::OpenChildLayer() {
  // Pressing the current tab again therefore rebuilds its page instead of stacking a second one.
  for (const Tab& tab : kTabs) removeChild(tab.page);
  if (selectedFlag_ == kNotices) addPage(*this, ActiveNotify::create(), kNotices);
  if (selectedFlag_ == kMonthSign) addPage(*this, Monthsign::create(), kMonthSign);
  if (selectedFlag_ == kLoginAwards) Rows(this).add(kLoginAwardsHint, {.tag = kLoginAwards});
  if (selectedFlag_ != kStore) return;
  const auto store = ActiveStoreLayer::create();
  // Must precede loadData(), which hands the priority on to the store's layout and list.
  store->setTouchPriority(touchPriority());
  store->loadData();
  addPage(*this, store, kStore);
}

}  // namespace game
