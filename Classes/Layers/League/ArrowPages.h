#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/ui/ScrollView.h"

namespace game {

// Pages side by side in a window, which only two arrows turn; a label says which is shown.
class ArrowPages : public engine::Node {
 public:
  struct Controls {
    int leftRow, rightRow, labelRow;
  };

  // Its controls count from the corner of `parent`, which it covers.
  static ArrowPages* addTo(engine::Node& parent, engine::Size window, Controls controls);

  // Empties the pages and makes as many as the entries fill, at least one. The shown page stays, if it can.
  void reset(int entries, int entriesPerPage);
  // `position` is that of the node's lower left corner on its page; pages count from 0.
  void put(engine::Node* node, int page, engine::Point position);

 private:
  void turn(int by);
  engine::Point offsetOfPage() const;
  void setPageState();

  engine::Ref<engine::ScrollView> view_;
  engine::Ref<engine::Button> left_, right_;
  engine::Ref<engine::Label> label_;
  int page_ = 0, pageCount_ = 1;
};

}  // namespace game
