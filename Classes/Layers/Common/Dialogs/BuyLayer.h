#pragma once

#include <string_view>

#include "Classes/Layers/Common/Dialogs/PurchaseLayer.h"

namespace game {

// Asks whether the player wants to pay. The title says for what and how much; without one the dialog offers
// action points, or says that today's purchases are used up.
class BuyLayer : public PurchaseLayer {
 public:
  static engine::Ref<BuyLayer> create(const My_Buy& purchase, std::string_view title) {
    return engine::make<BuyLayer>(purchase, title);
  }
  bool init(const My_Buy& purchase, std::string_view title);

 private:
  void showTitle(const My_Buy& purchase, std::string_view title);
  void showUsedUp();
  void showActionPoints(const My_Buy& purchase);
};

// Opens a BuyLayer.
void create_buy(const My_Buy& purchase, std::string_view title);

}  // namespace game
