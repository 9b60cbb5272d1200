#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// Items that turn into others: forging by a formula, composing from souls, decomposing a hero.
class CraftCalls : public virtual PlayerLink {
 public:
  int UseItem(Int bag, Int slot) override;
  ErrorCodes UsePiece(Int slot, Int universalPieces) override;
  HeroDecompositionMsg HeroDecomposition(const long long& heroId) override;

 private:
  ErrorCodes decompose(uint64_t heroId, AwardList& remains);
  // Over all its stacks, or for an attribute its value.
  int64_t owned(int itemId);
  void take(int itemId, int64_t count);
  // The most enhanced one, or null.
  DBItem* bestPiece(int itemId);
};

}  // namespace peer
