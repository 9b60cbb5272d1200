#pragma once

#include <functional>
#include <vector>

#include "Classes/Object/Player/PlayerData.h"

namespace game {

// The heroes on the field and what they gain from other cards. Each request changes the bags at once. A
// refusal of the model's own comes before any change, with a toast where the player can do something about
// it.
class PlayerLineup {
 public:
  static constexpr int kTextLacksItems = 1419;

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

  // Whether the hero can become his next form, for a second card of him out of the hero bag and the items
  // that his row asks for.
  bool canEvolve(uint64_t heroId, uint64_t materialId) const;
  // Whether he must then leave the field, where his next form takes more leadership than there is.
  bool leavesFieldToEvolve(uint64_t heroId) const;
  // `onAnswer` hears whether the server agreed.
  bool evolveHero(uint64_t heroId, uint64_t materialId, std::function<void(bool accepted)> onAnswer);

  struct SkillAttempt {
    uint64_t heroId;
    int slot, targetSkillId;
    // Cards of the hero bag, which are used up whether or not the attempt succeeds.
    std::vector<uint64_t> materials;
    int price;
  };
  // Tries to raise a skill by a level. What comes of it is booked when the server has drawn.
  void raiseSkill(const SkillAttempt& attempt, std::function<void(int error)> onAnswer);

  // The hero whose face stands for the player.
  void appointDefaultHero(const DBItem& hero);
};

}  // namespace game
