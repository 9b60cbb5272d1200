// Making things out of others: forging by a formula, and composing a hero or a piece of equipment of its
// souls.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

class DBItem;

namespace game {

// One thing that a formula asks for.
struct Ingredient {
  int itemId;
  bool isEquipment;
  // Both are counts, or for equipment enhance levels.
  int required, owned;
  // The player's best piece of that equipment; null without one. It is good until the next reply.
  const DBItem* piece;

  bool isMet() const { return (!isEquipment || piece) && owned >= required; }
};
std::vector<Ingredient> ingredientsOf(int formulaItemId);

// Each changes the bags at once, and answers false, after a toast that says why, when nothing was sent.
// `onMade` gets the new thing's item id when the server has agreed. As the server is told a slot, both belong
// into StateReader::onceSettled.
using OnMade = std::function<void(int itemId)>;
bool forge(int bag, uint64_t formulaId, const OnMade& onMade);
// Universal pieces stand in for so many of the pieces that it takes.
bool composePiece(uint64_t pieceId, int universalPieces, const OnMade& onMade);

}  // namespace game
