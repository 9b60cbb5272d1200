#pragma once

#include <vector>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/scene/Layer.h"

namespace game {

// The observatory. One of five stars is lit and sets the price of the next draw; every draw gives an item
// and moves the light. The model sends the request and hands the reply to `Animate`.
class Astrology : public engine::Layer {
 public:
  static engine::Ref<Astrology> create() { return engine::make<Astrology>(); }
  bool init() override;

  void One() { askFor(1); }
  void Ten() { askFor(10); }
  void ExChangePiece();
  void Click_Close();

  // Shows the draws one by one: each item, then the star that is lit after it.
  void Animate(const std::vector<int>& items, const std::vector<int>& positions);
  // Where the item of that draw comes to rest.
  static engine::Point getpositionByindex(int index);

 private:
  void askFor(int count);
  static void ErrorTishi(int code);
  void reset_face(int position);
  void followModel();
  void showDraw(int index);
  void PushItem(int index);
  void finish();

  const Rows rows_{this};
  engine::Ref<engine::Node> root_;
  std::vector<int> items_, positions_;
  int requested_ = 0;
  int lit_ = 0;
};

// Opens the observatory by itself, as the main screen's open page.
void refresh_Astrology();

}  // namespace game
