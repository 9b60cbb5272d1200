#pragma once

#include <vector>

#include "Classes/Object/Player/PlayerData.h"

namespace game {

// The heroes on the field and their strengthening. Each request changes the bags at once; when the server
// refuses, they are fetched again. A refusal of the model's own comes before any change, with a toast where
// the player can do something about it.
class PlayerLineup {
 public:
  static constexpr int kFormationRows = 3;
  static constexpr int kFormationColumns = 4;

  // What Qianghua answers.
  enum StrengthenResult : int {
    kStrengthenSent = 0,
    kStrengthenWrongBag = -1,
    kStrengthenNoHero = -2,
    kStrengthenCardMissing = -4,
    kStrengthenFedItself = -5,
    kStrengthenCardTwice = -6,
    kStrengthenNoCards = -7,
    kStrengthenNoSilver = -9,
    kStrengthenAtHighestLevel = -10,
  };

  // The heroes on the field with the equipment bag, as a fight wants them.
  const Lineup& lineup() const { return playerData().lineup; }
  // The leadership that the player has, from his level and his camps.
  int GetCost() const;
  // The leadership that the heroes on the field take; 0 while their bag is stale.
  int GetTotleCost() const;

  // Puts a card of the hero bag on a cell; a hero who stands there goes back into the bag.
  bool Up_Hero(int heroSlot, int row, int col);
  // Takes a hero off the field; those behind him close up. Without `send` the server is not told.
  bool Down_Hero(int usedSlot, bool send);
  // Moves a hero to a cell; a hero who stands there takes his place.
  bool Swap_Hero(int usedSlot, int row, int col);
  // Feeds cards of the hero bag to a hero, for silver.
  StrengthenResult Qianghua(int bag, int slot, const std::vector<int>& fedSlots);
};

}  // namespace game
