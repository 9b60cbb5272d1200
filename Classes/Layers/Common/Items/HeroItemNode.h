#pragma once

#include "DataContract.pb.h"
#include "engine/scene/Node.h"

namespace game {

// One of the player's heroes as a bag cell, with the marks that the line-up and hero screens put on him.
class HeroItemNode : public engine::Node {
 public:
  enum Row {
    kInBattleMark = 2104,
    kLeadingMark = 2105,
    kStrongestMark = 2106,
    kSelectedMark = 2107,
    kGuardingMark = 10060,
  };
  static constexpr int kCellTag = 1;

  // Null for null.
  static engine::Ref<HeroItemNode> create(const DBItem* item) { return engine::make<HeroItemNode>(item); }
  bool init(const DBItem* item);

  // The hero as he was when the node was made.
  const DBItem* getItem() const { return &item_; }
  // For the owner's own use; BAGTYPECOUNT until it is set.
  PlayerBagType getBagType() const { return bagType_; }
  void setBagType(PlayerBagType type) { bagType_ = type; }

  void setBattleTag(bool on);
  // Marks the player's default hero.
  void setDefTag(bool on);
  void setStrongTag(bool on);
  void setSelTag(bool on);
  void setGuardTag(bool on);

 private:
  DBItem item_;
  PlayerBagType bagType_ = BAGTYPECOUNT;
};

}  // namespace game
