#pragma once

#include <vector>

#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"

namespace game {

class ExchangePieceLayer;
struct storeRecord;

// One offer: the item, the pieces that it costs, and the button.
class ExchangePieceCell : public engine::Node {
 public:
  static engine::Ref<ExchangePieceCell> create(const storeRecord& offer, ExchangePieceLayer* page) {
    return engine::make<ExchangePieceCell>(offer, page);
  }
  bool init(const storeRecord& offer, ExchangePieceLayer* page);
  void Exchange();

 private:
  bool isAffordable() const;

  const storeRecord* offer_ = nullptr;
  ExchangePieceLayer* page_ = nullptr;
};

// Where the observatory's pieces are exchanged. The activity centre shows it in place of that page.
class ExchangePieceLayer : public engine::Layer {
 public:
  static engine::Ref<ExchangePieceLayer> create() { return engine::make<ExchangePieceLayer>(); }
  bool init() override;

  // Shows the counts and the offers as they are now; the list stays where it is.
  void updatePieceNum();
  void onBackClick();

 private:
  void initData();

  std::vector<const storeRecord*> offers_;
  engine::Ref<LayoutLayer> layout_;
  engine::Ref<ListView> list_;
};

}  // namespace game
