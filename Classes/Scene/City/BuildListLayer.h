// The screen from which the player picks a new building.
#pragma once

#include <set>
#include <vector>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "engine/scene/Layer.h"

namespace game {

// Whether one more of a row of the building table may be built. With `notify` the player is told why not.
class BuildListLayerFunction {
 public:
  enum Condition { kMayBuild = 0, kAtMaximum = 1, kNeedsHigherHall = 2, kLacksResources = 4 };

  BuildListLayerFunction() = delete;

  static bool isAchieveBuildCount(int tableId);
  // The level of the hall that allows the next one, if the present level does not; else -1.
  static int newBuildCheckBaseLevel(int tableId, bool notify);
  // Resources are looked at only with `notify`.
  static Condition newBuildConditionCheck(int tableId, bool notify);
};

// One card: the building with its price or its lock, or on the back what it is for.
class BuildNodeUI : public engine::Node {
 public:
  static constexpr engine::Size kSize{240, 160};

  // `onMark` hears of the info button.
  static engine::Ref<BuildNodeUI> create(int tableId, std::function<void()> onMark) {
    return engine::make<BuildNodeUI>(tableId, std::move(onMark));
  }
  bool init(int tableId, std::function<void()> onMark);

  void setBuildUIInfo(bool flipped);
  // Turns the card over, to show that side.
  void rotateBuildNode(bool flipped);
  bool isTurning() const;

 private:
  void showFront();
  void showCost();
  engine::Node* showLock();

  int tableId_ = -1;
  std::function<void()> onMark_;
  engine::Ref<engine::Node> face_;
};

// The cards of all kinds of building, two to a column.
class BuildListLayer : public engine::Layer {
 public:
  enum Row {
    kRoot = 702,
    kCategory = 919,
    kCostGround = 920,
    kCostIcon = 921,
    kCostAmount = 922,
    kClock = 923,
    kTime = 924,
    kPicture = 925,
    kName = 926,
    kCount = 927,
    kLockText = 928,
    kMark = 929,
    kNameOnBack = 930,
    kDescription = 931,
    kClose = 932,
    kDecoration = 933,
    kTitle = 934,
  };

  // The card of the row `missionTarget` is marked; -1 marks none.
  static engine::Ref<BuildListLayer> create(int missionTarget) {
    return engine::make<BuildListLayer>(missionTarget);
  }
  bool init(int missionTarget);

  // The rows of the building table, in the order of the list.
  const std::vector<int>& tableIds() const { return tableIds_; }
  // Builds the cards again and stays where it is.
  void fresh() { list_->refresh(); }

  void callBackBuildListNodeClick(int index);
  // Puts the building's ghost on the grid and closes the list, if it may be built.
  void _clickBuildNode(int tableId);

 private:
  void initData();
  void addCard(engine::Node& entry, int index);
  BuildNodeUI* cardAt(int index) const;
  void turnCard(int index);

  std::vector<int> tableIds_;
  // The rows whose cards show their backs.
  std::set<int> flipped_;
  int missionTarget_ = -1;
  engine::Ref<ListView> list_;
};

// The frame around the list, which takes every finger.
class BuildListMainLayer : public engine::Layer {
 public:
  static engine::Ref<BuildListMainLayer> create(int priority, int missionTarget) {
    return engine::make<BuildListMainLayer>(priority, missionTarget);
  }
  bool init(int priority, int missionTarget);

  // Lets the running scene's list, if it has one, follow the player's attributes.
  static void fresh();

  void ControlButtonCallBackBuildListMainClose();

 private:
  engine::Ref<BuildListLayer> list_;
};

}  // namespace game
