#pragma once

#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"

class AwardList;

namespace game {

// Shows what a decomposed hero has turned into, in four cells.
class DecompositionResultLayer : public engine::Layer {
 public:
  static engine::Ref<DecompositionResultLayer> create() { return engine::make<DecompositionResultLayer>(); }
  bool init() override;

  void Update(const AwardList& items);
  void OnClickOK() { remove(); }

 private:
  engine::Ref<LayoutLayer> layout_;
};

}  // namespace game
