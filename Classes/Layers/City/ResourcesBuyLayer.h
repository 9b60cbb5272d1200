// The panels on which gold tops up wood, stone or builder strength.
#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "DataContract.pb.h"

namespace game {

// Three amounts of one resource to choose from. Fingers beside the panel reach what lies beneath.
class ResourcesBuyLayer : public engine::Layer {
 public:
  enum Row { kPanel = 702, kClose = 703, kFirstAmount = 707, kLeftToday = 716 };

  // What the three panels differ in. The rows of the pictures and texts alternate, from `firstRow` on.
  struct Goods {
    PlayerDataType attribute;
    int firstRow, firstText, sceneTag;
  };

  bool init(int priority, const Goods& goods);

  // Never more than there is room for.
  int getBuyCount(RecoverDefine kind) const;
  bool checkFull() const { return getBuyCount(RecoverAll) <= 0; }
  // Asks for the price, unless the store is full.
  virtual void buyResources(RecoverDefine kind);
  void ControlButtonCallBackBuyResourcesClose() const;

 protected:
  const Rows rows_{this};
  engine::Ref<engine::Node> panel_;

 private:
  Goods goods_{};
};

class WoodsBuyLayer : public ResourcesBuyLayer {
 public:
  static engine::Ref<WoodsBuyLayer> create(int priority);
};

class StoneBuyLayer : public ResourcesBuyLayer {
 public:
  static engine::Ref<StoneBuyLayer> create(int priority);
};

// It also tells how much may still be bought today.
class WorkerStrengthBuyLayer : public ResourcesBuyLayer {
 public:
  static engine::Ref<WorkerStrengthBuyLayer> create(int priority) {
    return engine::make<WorkerStrengthBuyLayer>(priority);
  }
  bool init(int priority);

  void buyResources(RecoverDefine kind) override;
  void update(float) override;

 private:
  engine::Ref<engine::Label> leftToday_;
};

}  // namespace game
