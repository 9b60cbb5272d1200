#pragma once

#include <cstdint>
#include <string>

namespace game {

// What the details panel says of an item. Texts are UTF-8.
struct PropDetails {
  enum Source { kNone = -1, kItemId = 0, kBagItem = 1 };

  // Both give a source of `kNone` for an item that the table or the bag does not have.
  static PropDetails ofBagItem(int bagType, int64_t uuid);
  static PropDetails ofItem(int itemId);

  bool isFromBag() const { return source == kBagItem; }
  bool isEquipment() const;
  // A soul piece that stands in for others.
  bool isUniversalPiece() const;
  // The universal piece of this piece's quality, or -1.
  int universalPiece() const;

  Source source = kNone;
  int bagType = -1;
  int64_t uuid = -1;
  int quality = 0;
  int itemId = 0, itemType = 0;
  std::string name, levelLine, attributes, description, extra;
  // Of a soul piece: how many the player has, how many composing takes, and his universal ones.
  int owned = 0, needed = 0, universalOwned = -1;
};

}  // namespace game
