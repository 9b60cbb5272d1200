#pragma once

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Mission/MissionModel.h"
#include "Classes/Layers/Mission/MissionPage.h"

namespace game {

// One growth award: its goal, how far the player has come, what it pays, and the button that claims it.
class GrowthAwardInfoLayer : public engine::Layer {
 public:
  static engine::Ref<GrowthAwardInfoLayer> create(const MissionModel* model, int touchPriority) {
    return engine::make<GrowthAwardInfoLayer>(model, touchPriority);
  }
  bool init(const MissionModel* model, int touchPriority);

  void resetGrowAward(const MissionModel* model);
  const MissionModel& getInfo() const { return model_; }
  int GetCurValue() const { return model_.curValue; }
  int GetNeedValue() const { return model_.needValue; }

  void touchReceiveAward();
  // Takes the id, since the row may have been rebuilt while a question was up.
  static void onReceiveAward(int missionId);

 private:
  // Gives the bar's width.
  float addProgress(bool hasGoal);
  void addAwards(float x);

  const Rows rows_{this};
  MissionModel model_;
  engine::Ref<engine::Node> container_;
};

// The mission screen's second page: the long-running goals, those that can be claimed first.
class GrowthAward : public MissionPage {
 public:
  enum Row { kTrough = 2213, kFill = 2214, kPage = 6503, kEntry = 6504, kClaim = 6505, kEmptyHint = 62304 };
  static constexpr float kRowHeight = 100;

  static engine::Ref<GrowthAward> create() { return engine::make<GrowthAward>(); }
  bool init() override;
  void refresh() override;

  int rowCount() const { return static_cast<int>(models_.size()); }

 private:
  void updateGrowthAwardMission();

  std::vector<MissionModel> models_;
  engine::Ref<ListView> list_;
};

}  // namespace game
