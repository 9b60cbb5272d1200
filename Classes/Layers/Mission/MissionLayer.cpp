#include "Classes/Layers/Mission/MissionLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/PopUps.h"
#include "Classes/Layers/Mission/EveryDayMission.h"
#include "Classes/Layers/Mission/GrowthAward.h"
#include "Classes/Layers/Mission/StoryMission.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/draw/GlyphLabel.h"

namespace game {
namespace {

using namespace engine;

enum Row { kFrame = 199, kClose = 2215, kFirstTab = 6500, kBadge = 6509 };
constexpr int kFrameTag = 100;
constexpr int kControlPriority = -2;
constexpr int kMenuZ = 100;
constexpr int kDailyMissionLevel = 20;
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

int waitingGrowthAwards() {
  return static_cast<int>(std::ranges::count_if(playerData().missions, [](const MissionInfo& mission) {
    const missionRecord* row = GetTable().mission.find(mission.missionid());
    return mission.iscompleted() && row && row->type == kGrowthAwardType;
  }));
}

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
  setPosition(director().visibleOrigin() + Point{0, director().visibleSize().height / 2} + kPlace);
  setScale(kScale);

  const auto menu = addMenu(this, kControlPriority, kMenuZ);
  addTab(kStoryTab, *menu);
  addTab(kGrowthTab, *menu);
  if (GetPlayer()->level() >= kDailyMissionLevel) addTab(kDailyTab, *menu);
  growthBadge_ = addBadge(tabs_[kGrowthTab - kStoryTab]);
  dailyBadge_ = addBadge(tabs_[kDailyTab - kStoryTab]);
  // Above the pages, whose corner reaches under it.
  rows_.add(kClose, {.z = kMenuZ, .priority = kControlPriority, .onTap = [this] { Close(); }});
  RefreshLayer();
  return true;
}

void MissionLayer::addTab(Tab tab, Menu& menu) {
  const int index = tab - kStoryTab;
  tabs_[index] = rows_.add<ToggleItem>(kFirstTab + index, &menu);
  tabs_[index]->setIndex(tab == selectedFlag_);
  tabs_[index]->setHandler([this, tab] { chooseTab(tab); });
}

Ref<Node> MissionLayer::addBadge(Node* tab) const {
  if (!tab) return nullptr;
  return rows_.add(kBadge, tab,
                   {.position = Point{tab->size().width, tab->size().height} + kBadgePlace, .z = 1});
}

void MissionLayer::RefreshLayer() {
  if (const auto* page = child<GrowthAward>(kGrowthTab))
    growthListPlace_ = {page->offset(), page->rowCount()};
  showCount(growthBadge_, waitingGrowthAwards());
  showCount(dailyBadge_, EveryDayMission::waitingChests());
  OpenChildLayer();
}

void MissionLayer::OpenChildLayer() {
  for (const Tab tab : {kStoryTab, kGrowthTab, kDailyTab}) removeChild(tab);
  if (selectedFlag_ == kStoryTab) add(StoryMission::create(), 0, kStoryTab);
  if (selectedFlag_ == kGrowthTab) openGrowthAwards();
  if (selectedFlag_ == kDailyTab) add(EveryDayMission::create(), 0, kDailyTab);
}

// The offset counts from the list's end, so each row that has left the list moves it.
void MissionLayer::openGrowthAwards() {
  const auto page = GrowthAward::create();
  add(page, 0, kGrowthTab);
  if (!growthListPlace_) return;
  const float shortened = (growthListPlace_->rows - page->rowCount()) * GrowthAward::kRowHeight;
  page->SetTableViewOffset(growthListPlace_->offset + Point{0, shortened});
}

void MissionLayer::chooseTab(Tab tab) {
  for (int each = kStoryTab; const Ref<ToggleItem>& toggle : tabs_) {
    const bool isChosen = each++ == tab;
    if (!toggle) continue;
    toggle->setIndex(isChosen);
    toggle->setEnabled(!isChosen);
  }
  SetSelectedFlag(tab);
  OpenChildLayer();
}

void MissionLayer::Close() { hook::closeMainPage(scene_tag::kMissions); }

}  // namespace game
