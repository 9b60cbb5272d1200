/*
 * Builds the mission screen: a frame, its tabs with their badges, and one page at a time.
 * chooseTab() sets the toggles and stores the tab in selectedFlag_, from which OpenChildLayer()
 * decides which page replaces the old one. News about missions arrives as notices and leads to
 * RefreshLayer(), which counts the badges again and lets the open page refresh itself.
 */
#include "Classes/Layers/Mission/MissionLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Mission/EveryDayMission.h"
#include "Classes/Layers/Mission/GrowthAward.h"
#include "Classes/Layers/Mission/StoryMission.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Levels.h"
#include "engine/base/Notices.h"
#include "engine/draw/GlyphLabel.h"

namespace game {
namespace {

using namespace engine;

constexpr int kFrameTag = 100;
constexpr int kControlPriority = -2;
constexpr int kMenuZ = 100;
constexpr int kLargestBadge = 99;
constexpr float kScale = 1.1f;
// From the middle of the screen's left edge.
constexpr Point kPlace{17, -80};
// From a tab's upper right corner.
constexpr Point kBadgePlace{-40, -20};
constexpr char kBadgeFont[] = "Number/Number-20.fnt";

const MenuHandlers<MissionLayer> menuHandlers{
    {"MissionLayer::OnStoryMissionClick", &MissionLayer::OnStoryMissionClick},
    {"MissionLayer::OnGrowthAwardClick", &MissionLayer::OnGrowthAwardClick},
    {"MissionLayer::OnEveryDayMissionClick", &MissionLayer::OnEveryDayMissionClick}};

// The old number is removed each time, so labels don't pile up. A count of 0 hides the badge, and
// 250 is shown as 99.
void showCount(Node* badge, int count) {
  if (!badge) return;
  badge->setVisible(count > 0);
  badge->removeAll();
  if (count > 0)
    addAt(*badge, GlyphLabel::create(std::to_string(std::min(count, kLargestBadge)), kBadgeFont),
          badge->size().center());
}

}  // namespace

Ref<MissionLayer> MissionLayer::create(int touchPriority) {
  const auto screen = make<MissionLayer>(touchPriority);
  global().SetFunBtnVisible(false);
  return screen;
}

MissionLayer* MissionLayer::shown() { return sceneChild<MissionLayer>(scene_tag::kMissions); }

bool MissionLayer::init(int touchPriority) {
  Layer::init();
  makeModal(*this, touchPriority);
  const auto frame = rows_.add(kFrame, {.tag = kFrameTag});
  setSize(frame->size());
  setPositionByAnchor(true);
  setAnchor({0, 0.5});
  // The anchor is the middle of the frame's left edge. With the visible area at (0, 0) and 640
  // high, that point lands on (17, 240).
  setPosition(director().visibleOrigin() + Point{0, director().visibleSize().height / 2} + kPlace);
  setScale(kScale);

  const auto menu = addMenu(this, kControlPriority, kMenuZ);
  addTab(kStoryTab, *menu);
  addTab(kGrowthTab, *menu);
  // Below this level the third entry of tabs_ stays null. addBadge() then returns null and
  // showCount() skips it, so a new use of the daily tab or its badge needs the same check.
  if (GetPlayer()->level() >= kDailyMissionLevel) addTab(kDailyTab, *menu);
  growthBadge_ = addBadge(tabs_[kGrowthTab - kStoryTab]);
  dailyBadge_ = addBadge(tabs_[kDailyTab - kStoryTab]);
  // Above the pages, whose corner reaches under it.
  rows_.add(kClose, {.z = kMenuZ, .priority = kControlPriority, .onTap = [this] { Close(); }});
  OpenChildLayer();
  showBadges();
  // Observed last, when the badges and the page that RefreshLayer() touches are in place.
  for (const char* news : {notice::kStateRead, notice::kMissions})
    notices().observe(this, news, [this] { RefreshLayer(); });
  return true;
}

void MissionLayer::addTab(Tab tab, Menu& menu) {
  // Tabs count from 1, the array and the rows from 0: kDailyTab gives index 2 and row 6502, so the
  // three button rows must stay consecutive.
  const int index = tab - kStoryTab;
  tabs_[index] = rows_.add<ToggleItem>(kStoryButton + index, &menu);
  tabs_[index]->setIndex(tab == selectedFlag_);
  tabs_[index]->setHandler([this, tab] { chooseTab(tab); });
}

Ref<Node> MissionLayer::addBadge(Node* tab) const {
  if (!tab) return nullptr;
  // For a tab of 150 by 60 the badge stands at (110, 40).
  return rows_.add(kBadge, tab,
                   {.position = Point{tab->size().width, tab->size().height} + kBadgePlace, .z = 1});
}

void MissionLayer::showBadges() {
  showCount(growthBadge_, waitingGrowthAwards());
  showCount(dailyBadge_, EveryDayMission::waitingChests());
}

void MissionLayer::RefreshLayer() {
  showBadges();
  // The page object stays, and with it the player's choice. OpenChildLayer() would build a new
  // one.
  if (page_) page_->refresh();
}

void MissionLayer::OpenChildLayer() {
  // page_ is cleared as the old page goes, so a flag that names no page leaves it null and the
  // frame empty.
  if (page_) std::exchange(page_, nullptr)->remove();
  if (selectedFlag_ == kStoryTab) page_ = StoryMission::create();
  if (selectedFlag_ == kGrowthTab) page_ = GrowthAward::create();
  if (selectedFlag_ == kDailyTab) page_ = EveryDayMission::create();
  if (page_) add(page_, 0, selectedFlag_);
}

void MissionLayer::chooseTab(Tab tab) {
  for (int each = kStoryTab; const Ref<ToggleItem>& toggle : tabs_) {
    // Counted before the null check, so that a missing tab still uses up its number and the others
    // keep theirs.
    const bool isChosen = each++ == tab;
    if (!toggle) continue;
    toggle->setIndex(isChosen);
    // The chosen tab takes no further taps, which would only rebuild its page.
    toggle->setEnabled(!isChosen);
  }
  // OpenChildLayer() reads this flag, so it must be set first.
  SetSelectedFlag(tab);
  OpenChildLayer();
}

void MissionLayer::Close() { hook::closeMainPage(scene_tag::kMissions); }

}  // namespace game
