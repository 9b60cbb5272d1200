#pragma once

#include "engine/draw/Label.h"
#include "engine/scene/Layer.h"

namespace game {

struct monthactiveRecord;

// The month's sign-in awards, five to a row, with a stamp on each day that is signed. Four rows are in view;
// those of a longer month scroll.
class Monthsign : public engine::Layer {
 public:
  static engine::Ref<Monthsign> create() { return engine::make<Monthsign>(); }
  bool init() override;

  // The sender's tag is a key of the month's table.
  void AwardTouch(engine::Node& sender);

 private:
  void showSummary();
  void showDays();
  void addDay(engine::Node& grid, const monthactiveRecord& day);

  engine::Ref<engine::Node> background_, view_;
  engine::Ref<engine::Label> summary_;
  int daysSigned_ = 0;
};

}  // namespace game
