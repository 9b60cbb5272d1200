#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/MenuItem.h"
#include "engine/ui/PageSwitcher.h"

namespace game {

// Lists what the ranks near the player's pay, at most five.
class NearAwardLayer : public engine::Layer {
 public:
  static engine::Ref<NearAwardLayer> create(const std::vector<int>& ranks) {
    return engine::make<NearAwardLayer>(ranks);
  }
  bool init(const std::vector<int>& ranks);
};

// The ladder screen: the player's own rank, the top list and the records behind three tabs, and a line that
// says what a rank pays. Ranks count from 1 on these screens.
class ChallengeContainLayer : public engine::PageSwitcher {
 public:
  enum Row { kOwnRankTab = 776, kTopListTab = 777, kRecordTab = 778 };

  // For the arena with that create id; the caller adds it to a building frame.
  static engine::Ref<ChallengeContainLayer> create(int createId, int touchPriority) {
    return engine::make<ChallengeContainLayer>(createId, touchPriority);
  }
  bool init(int createId, int touchPriority);

  static std::string getRankInfo(int rank);

  void onTabClick(const engine::Node& item);
  void setRankInfo(int rank);
  void setNearRanks(std::vector<int> ranks) { nearRanks_ = std::move(ranks); }
  // Shows the near ranks' awards for as long as a finger rests on the line.
  void onNearAwardClick(int event);

  void onEnter() override;
  void onExit() override;

 private:
  enum Page { kMyRankPage, kTopListPage, kRecordPage, kPageCount };

  std::array<engine::Ref<engine::ToggleItem>, kPageCount> tabs_;
  engine::Ref<engine::Button> rankButton_;
  engine::Weak<engine::Node> nearAwards_;
  std::vector<int> nearRanks_;
};

}  // namespace game
