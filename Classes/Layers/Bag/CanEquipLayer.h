#pragma once

#include <functional>

#include "Classes/Layers/Bag/PropDetails.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"

namespace game {

// The player's heroes who may wear a piece of equipment, each with what he wears in its place now. A tap on
// that puts the piece on him.
class CanEquipLayer : public engine::Layer {
 public:
  static constexpr int kWornTag = 1;
  using Owner = std::function<void(int error)>;

  // Null without details, and for what is no equipment.
  static engine::Ref<CanEquipLayer> CreateCanEquipLayer(const PropDetails* details, int priority,
                                                        engine::Size size) {
    return engine::make<CanEquipLayer>(details, priority, size);
  }
  bool init(const PropDetails* details, int priority, engine::Size size);
  // It hears each answer.
  void setOwner(Owner owner) { owner_ = std::move(owner); }

  // Their uuids, in the list's order.
  const std::vector<uint64_t>& heroes() const { return heroes_; }
  ListView& list() const { return *list_; }

  bool onTouchBegan(engine::Touch& touch) override;

 private:
  void initData();
  void fillCell(engine::Node& cell, int index) const;
  void onCellTapped(int index);
  // Gives the dictionary text that tells the outcome.
  int _equiping(uint64_t heroId);

  PropDetails details_;
  // The hero's extra value that holds this kind of equipment.
  int heroSlot_ = -1;
  std::vector<uint64_t> heroes_;
  engine::Ref<ListView> list_;
  engine::Point touchStart_;
  Owner owner_;
};

}  // namespace game
