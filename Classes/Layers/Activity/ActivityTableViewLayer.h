// The two lists of heroes that the activity centre shows in place of the recruiting page.
#pragma once

#include <functional>
#include <vector>

#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "engine/scene/Layer.h"

namespace game {

// The row of the recruit table that a hero's item names; negative for none.
int recruitKeyOf(int itemId);

// A scrolling grid of heroes, six to a row.
class ActivityTableViewLayer : public engine::Layer {
 public:
  // Goes back to the recruiting page.
  void onClose();

 protected:
  // One of the player's heroes, or with an id of 0 one whom only a table names.
  struct Entry {
    uint64_t id;
    int itemId;
  };

  void initUILayer(engine::Size cellSize);
  virtual void TouchCell(BagItem& cell) = 0;

  std::vector<Entry> entries_;
  engine::Ref<ListView> list_;

 private:
  void fillCell(engine::Node& cell, const Entry& entry);
};

// The player's heroes who can vouch for a recruit, those of the line-up first. A tap chooses one.
class ActivitySelHeroLayer : public ActivityTableViewLayer {
 public:
  static engine::Ref<ActivitySelHeroLayer> create() { return engine::make<ActivitySelHeroLayer>(); }
  bool init() override;

  std::function<void(const BagItem&)> onSelect;

 private:
  void readHeroes();
  void readHero(int bag);
  void TouchCell(BagItem& cell) override;
};

// The heroes whom a row of the recruit table can bring. A tap shows one's card.
class ActivityCanGetHeroLayer : public ActivityTableViewLayer {
 public:
  static engine::Ref<ActivityCanGetHeroLayer> create(int key) {
    return engine::make<ActivityCanGetHeroLayer>(key);
  }
  bool init(int key);

 private:
  void initData(int key);
  void TouchCell(BagItem& cell) override;
};

}  // namespace game
