#pragma once

#include <vector>

#include "engine/scene/Layer.h"

namespace game {

struct storeRecord;

// One hero on sale: his card, which opens his details, the price and the button.
class ActiveStoreItemLayer : public engine::Layer {
 public:
  static engine::Ref<ActiveStoreItemLayer> create() { return engine::make<ActiveStoreItemLayer>(); }
  // `key` is of the store table.
  void loadData(int key);
  void onBuy();
  void onHero();

 private:
  const storeRecord& offer() const;

  int key_ = -1;
};

// The store that sells heroes for gold or silver, in the activity centre and in the daily hub.
class ActiveStoreLayer : public engine::Layer {
 public:
  static engine::Ref<ActiveStoreLayer> create() { return engine::make<ActiveStoreLayer>(); }
  // Give it its priority first.
  void loadData();

 private:
  std::vector<int> keys_;
};

}  // namespace game
