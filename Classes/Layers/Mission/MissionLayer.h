#pragma once

#include <array>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Mission/MissionPage.h"

namespace game {

// The mission screen: a tab each for the story, the growth awards and, from level 20, the day's missions.
// Its opener claims the main page scene_tag::kMissions and adds it to the scene under that tag.
class MissionLayer : public engine::Layer {
 public:
  enum Row {
    kFrame = 199,
    kClose = 2215,
    kStoryButton = 6500,
    kGrowthButton = 6501,
    kDailyButton = 6502,
    kBadge = 6509,
  };

  // The numbers are also the tags of the pages.
  enum Tab { kStoryTab = 1, kGrowthTab = 2, kDailyTab = 3 };

  // Hides the main screen's buttons.
  static engine::Ref<MissionLayer> create(int touchPriority);
  bool init(int touchPriority);
  // Null while the screen is closed.
  static MissionLayer* shown();

  int GetSelectedFlag() const { return selectedFlag_; }
  void SetSelectedFlag(int tab) { selectedFlag_ = tab; }

  // Counts the badges again and redraws the open page. It happens by itself when the server reports on a
  // mission.
  void RefreshLayer();
  void OpenChildLayer();

  void OnStoryMissionClick() { chooseTab(kStoryTab); }
  void OnGrowthAwardClick() { chooseTab(kGrowthTab); }
  void OnEveryDayMissionClick() { chooseTab(kDailyTab); }
  void Close();

 private:
  void addTab(Tab tab, engine::Menu& menu);
  engine::Ref<engine::Node> addBadge(engine::Node* tab) const;
  void chooseTab(Tab tab);
  void showBadges();

  const Rows rows_{this};
  int selectedFlag_ = kStoryTab;
  // The daily tab and its badge are null for a player of a low level.
  std::array<engine::Ref<engine::ToggleItem>, 3> tabs_;
  engine::Ref<engine::Node> growthBadge_, dailyBadge_;
  engine::Ref<MissionPage> page_;
};

}  // namespace game
