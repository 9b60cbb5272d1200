// What the button of the details panel does with an item of the bag. Forging and composing change the bags at
// once; after a refusal they are fetched again.
#pragma once

#include <vector>

#include "Classes/Layers/Bag/PropDetails.h"

class DBItem;

namespace game {

// The flying items whose start is the icon of the details panel, and the tag of that entry.
inline constexpr int kDetailsFlyGroup = 0, kDetailsFlyTag = 0;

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

// These answer false, after a toast that says why, when nothing was sent.
bool forge(const PropDetails& formula);
bool composePiece(const PropDetails& piece, int universalPieces);

// Items that start a little game.
inline constexpr int kPairsGameItem = 5000, kKiteGameItem = 5001;
void startGame(const PropDetails& item);

}  // namespace game
