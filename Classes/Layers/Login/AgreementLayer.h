#pragma once

#include "engine/draw/Label.h"
#include "engine/scene/Layer.h"
#include "engine/ui/TableView.h"

namespace game {

// The user agreement, to scroll through and accept or reject. It is a child of the registration screen, whose
// consent switch it sets, and lies around its own origin.
class AgreementLayer : public engine::Layer, public engine::TableSource {
 public:
  static engine::Ref<AgreementLayer> create() { return engine::make<AgreementLayer>(); }
  bool init() override;

  void ControlButtonCallBackAgree() { answer(true); }
  void ControlButtonCallBackReject() { answer(false); }

  int rowCount(engine::TableView&) override { return 1; }
  engine::Size rowSize(engine::TableView&, int) override { return text_->size(); }
  engine::Ref<engine::TableCell> cellFor(engine::TableView&, int row, engine::TableCell* spare) override;

 private:
  void answer(bool agreed);

  engine::Ref<engine::Label> text_;
};

}  // namespace game
