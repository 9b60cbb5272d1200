// The pages of a defence tower. They know their tower by its create id.
#pragma once

#include <functional>
#include <vector>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/HeroValues.h"
#include "engine/draw/Gauge.h"

namespace game {

// What follows from a tower's record and its level.
class TowerHelper {
 public:
  TowerHelper() = delete;

  static bool isArrowTower(int tableId);
  // The guard's item id, or -1.
  static int64_t getNowHero(const DBBuild& tower);
  // The ammunition in stock.
  static int getNowResource(const DBBuild& tower);
  // The PlayerDataType that it shoots.
  static int getResourceType(const DBBuild& tower);
  static HeroDataType getAttackUpType(int tableId);
  // The tower's own attack.
  static int getForce(int tableId);
  // What that hero, as its guard, adds to the value; 0 for one whom the player doesn't have.
  static int getUp(const DBBuild& tower, HeroDataType type, int64_t heroId);
};

// The tower's picture, attack and ammunition, with the button that refills it.
class TowerMainLayer : public engine::Layer {
 public:
  enum Row {
    kPicture = 750,
    kDescription = 751,
    kListPlace = 10049,
    kEntrySize = 10051,
    kChosenPlace = 10052,
    kOk = 10053,
    kGuardRule = 10054,
    kBonusHeading = 10055,
    kHealthCaption = 10057,
    kAttackBonus = 10058,
    kHealthBonus = 10059,
    kAttack = 10061,
    kNextAttack = 10064,
    kNextBonus = 10065,
    kStock = 10070,
    kListGround = 10073,
    kBonusGround = 10074,
    kNextHealth = 10123,
    kStockCaption = 10132,
  };

  static engine::Ref<TowerMainLayer> create(const DBBuild& tower, int priority) {
    return engine::make<TowerMainLayer>(tower, priority);
  }
  bool init(const DBBuild& tower, int priority);

  void refreshAttack();
  void touchResource();

 private:
  void follow();
  void setResource(const DBBuild& tower);
  void showStock(const DBBuild& tower);

  const Rows rows_{this};
  int createId_ = -1;
  engine::Ref<engine::Label> attack_, stock_;
  engine::Ref<engine::Gauge> bar_;
};

// What the next level brings.
class TowerLevelLayer : public engine::Layer {
 public:
  static engine::Ref<TowerLevelLayer> create(const DBBuild& tower) {
    return engine::make<TowerLevelLayer>(tower);
  }
  bool init(const DBBuild& tower);
};

// The heroes who may guard the tower, and what the chosen one would add.
class TowerHeroLayer : public engine::Layer {
 public:
  static engine::Ref<TowerHeroLayer> create(const DBBuild& tower, int priority) {
    return engine::make<TowerHeroLayer>(tower, priority);
  }
  bool init(const DBBuild& tower, int priority);

  void setOkCallBack(std::function<void()> onOk) { onOk_ = std::move(onOk); }
  // Makes the chosen hero the guard; without one the guard is relieved.
  void touchOk();

 private:
  static constexpr int64_t kNobody = -1;

  void follow();
  void readHero(PlayerBagType bag);
  void fillEntry(engine::Node& entry, int64_t heroId) const;
  void setCurHero(int64_t heroId);
  void touchHead() const;

  const Rows rows_{this};
  int createId_ = -1;
  std::vector<int64_t> heroIds_;
  int64_t chosenId_ = kNobody;
  engine::Ref<ListView> list_;
  engine::Ref<engine::Label> attackBonus_, healthBonus_;
  std::function<void()> onOk_;
};

}  // namespace game
