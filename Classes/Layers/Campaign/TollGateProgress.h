#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

struct sceneRecord;

// The bar that fills with a chapter's stars. Its awards stand along it, and one that is reached is taken by
// a tap.
class TollGateProgress : public engine::Layer {
 public:
  enum Row { kRowTotal = 9000, kRowFrame = 9001, kRowFill = 9002, kRowStar = 9003, kRowReceived = 9004 };
  static constexpr int kFirstBoxTag = 100;

  static engine::Ref<TollGateProgress> create(int chapter) { return engine::make<TollGateProgress>(chapter); }
  bool init(int chapter);

  // The sender is a box's menu item.
  void DoAward(engine::Node& sender);

 private:
  const sceneRecord& chapter() const;
  int stars() const;
  void addBox(engine::Node& frame, int box, int mostStars);
  void markReceived(engine::Node& icon) const;
  void offer(engine::Node& icon, int box);

  const Rows rows_{this};
  int chapter_ = -1;
};

}  // namespace game
