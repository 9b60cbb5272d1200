#pragma once

#include <string_view>

#include "Classes/Layers/Common/Dialogs/PurchaseLayer.h"

namespace game {

// Offers an attribute for money in one line: the cost, the currency's icon and the gain, with a note beneath.
// For any other kind of purchase it has only its buttons.
class CommonBuyLayer : public PurchaseLayer {
 public:
  // Cost and gain are rich text.
  static engine::Ref<CommonBuyLayer> create(const My_Buy& purchase, std::string_view cost,
                                            std::string_view gain, std::string_view note) {
    return engine::make<CommonBuyLayer>(purchase, cost, gain, note);
  }
  bool init(const My_Buy& purchase, std::string_view cost, std::string_view gain, std::string_view note);

 private:
  void initValueContent(std::string_view cost, std::string_view gain, std::string_view note);
  engine::Ref<engine::Node> createCost(std::string_view cost) const;
  static engine::Ref<engine::Node> createGet(std::string_view gain);
};

}  // namespace game
