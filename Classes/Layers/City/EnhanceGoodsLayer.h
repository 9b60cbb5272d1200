#pragma once

#include <functional>
#include <vector>

#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

// The smithy's list of the player's equipment, by type, from which he picks the piece to strengthen.
class EnhanceGoodsLayer : public engine::Layer {
 public:
  enum Row {
    kWeaponTab = 667,
    kArmourTab = 668,
    kGround = 671,
    kPick = 672,
    kValues = 673,
    kCellPlace = 674,
    kWearer = 676,
    kEmptyNote = 66701
  };

  using Picked = std::function<void(const DBItem& piece)>;

  // `type` is the ItemType of the first tab shown.
  static engine::Ref<EnhanceGoodsLayer> create(int type, Picked onPicked) {
    return engine::make<EnhanceGoodsLayer>(type, std::move(onPicked));
  }
  bool init(int type, Picked onPicked);

  void showEnhanceGoods(int type);
  // Nothing happens for a piece that has left the bag.
  void clickEnhanceButton(uint64_t pieceId);

 private:
  void fillEntry(engine::Node& entry, uint64_t pieceId);

  const Rows rows_{this};
  Picked onPicked_;
  std::vector<engine::Ref<engine::ToggleItem>> tabs_;
  engine::Ref<ListView> list_;
  engine::Ref<engine::Node> emptyNote_;
  std::vector<uint64_t> pieceIds_;
  int type_ = 0;
};

// A piece's tile, without its name.
engine::Ref<BagItem> createPieceCell(int itemId);
// "Worn by" and the hero's name; empty for a piece that nobody wears.
std::string wearerText(const DBItem& piece);
int enhanceLevelOf(const DBItem& piece);

}  // namespace game
