#pragma once

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

struct fubenRecord;

// The stage panel's pages, one for each open stage of the chapter. A swipe turns to the neighbour, which
// becomes `now_fuben`.
class Gate2Tableview : public engine::Layer {
 public:
  static engine::Ref<Gate2Tableview> create() { return engine::make<Gate2Tableview>(); }
  bool init() override;

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchMoved(engine::Touch& touch) override { pages_->onTouchMoved(touch); }
  void onTouchEnded(engine::Touch& touch) override;
  void onTouchCancelled(engine::Touch& touch) override;

 private:
  void fillPage(engine::Node& cell, const fubenRecord& stage) const;
  void CreateHardLevelInfo(engine::Node& page, const fubenRecord& stage, int star) const;
  void turnTo(int page);

  const Rows rows_{this};
  std::vector<int> stages_;
  engine::Ref<ListView> pages_;
  bool dragging_ = false;
};

}  // namespace game
