// The tent's research of raid technologies.
#pragma once

#include <functional>
#include <vector>

#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "DataContract.pb.h"

namespace game {

// The cards of one branch, attack or defence, which researches one technology at a time.
class PlungerTecLayer : public engine::Layer {
 public:
  static engine::Ref<PlungerTecLayer> create() { return engine::make<PlungerTecLayer>(); }
  // Set the priority first. A tent without the slots for research leaves the page empty.
  void loadData(const DBBuild& tent);

  void showList(PlungerTecType branch);
  void update(float) override;

 private:
  void resetTecKey();
  void addCard(engine::Node& entry, int key);
  void showDialog(engine::Node* dialog);
  // The answer counts only while that research still runs.
  void askAbout(int key, std::string_view question, std::function<void()> onOk);

  void beginUpgrade(int key);
  void onConfirmUpgrade(engine::Node& dialog, int key);

  int createId_ = -1;
  PlungerTecType branch_ = PT_ATTACK;
  // Rows of the technology table: the level that each technology of the branch stands at.
  std::vector<int> keys_;
  engine::Ref<LayoutLayer> layout_;
  engine::Ref<ListView> list_;
};

// One technology at its present level.
class PlungerTecItemLayer : public engine::Layer {
 public:
  enum EUpgradeState { kCanResearch = 0, kResearching = 1, kTentTooLow = 2, kHighestLevel = 3 };
  enum EventType { kUpgrade = 0, kFinishWithGold = 3, kCancel = 4 };

  static engine::Ref<PlungerTecItemLayer> create(int key, std::function<void(EventType)> onEvent) {
    return engine::make<PlungerTecItemLayer>(key, std::move(onEvent));
  }
  bool init(int key, std::function<void(EventType)> onEvent);

  void setUpgradeState(EUpgradeState state);
  // Counts down to that moment on the server's clock.
  void setUpgrading(int64_t endTime);

 private:
  int key_ = -1;
  engine::Ref<LayoutLayer> layout_;
};

// The question before a research starts: what the next level brings, and what it costs.
class PlungerTecUpgradeLayer : public engine::Layer {
 public:
  using Confirm = std::function<void(engine::Node& dialog)>;

  static engine::Ref<PlungerTecUpgradeLayer> create(int key, int priority, Confirm onConfirm) {
    return engine::make<PlungerTecUpgradeLayer>(key, priority, std::move(onConfirm));
  }
  bool init(int key, int priority, Confirm onConfirm);
};

}  // namespace game
