#pragma once

#include <functional>

#include "engine/scene/Layer.h"

class DBBuild;

namespace game {

// Asks whether the player pays gold to end a builder's rest, and lets him use one of the day's favours, which
// lowers the price.
class HouseRelationDialog : public engine::Layer {
 public:
  enum Row { kOk = 193, kCancel = 194, kSwitchPlace = 548, kPrice = 549, kFavours = 550, kBackground = 559 };
  enum OperatorType { kLevelUp = 0, kNewBuilding = 1, kReset = 2 };

  // The caller adds it. The prices are those of this moment.
  static engine::Ref<HouseRelationDialog> create(OperatorType type, const DBBuild* house, int priority) {
    return engine::make<HouseRelationDialog>(type, house, priority);
  }
  bool init(OperatorType type, const DBBuild* house, int priority);

  void setOkCallback(std::function<void(bool useFavour)> run) { onOk_ = std::move(run); }
  void setCancelCallback(std::function<void()> run) { onCancel_ = std::move(run); }
  void setIsUseFavCount(bool use) { useFavour_ = use; }

  // Each runs its callback, then the dialog goes.
  void onOkClick();
  void onCancelClick();
  void onChangeIsUseFavCount(engine::Node& toggle);

 private:
  void addFavourSwitch();
  void showPrice();

  std::function<void(bool)> onOk_;
  std::function<void()> onCancel_;
  OperatorType type_ = kLevelUp;
  bool useFavour_ = false;
  int normalPrice_ = 0, favourPrice_ = 0;
};

}  // namespace game
