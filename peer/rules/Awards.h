#pragma once

// What the tables' awards hold, and what is drawn by lot.

#include <random>

#include "DataContract.pb.h"
#include "peer/rules/Tuning.h"

namespace peer {

using Dice = std::mt19937;

// A negative id or count adds nothing.
void addAward(AwardList& list, int itemId, int count);

// The items of a row of the award table.
AwardList awardsOf(int awardId);

// An index, each as likely as its weight; -1 when nothing has any.
int drawIndex(Dice& dice, std::span<const int> weights);

// All of a gift pack's entries, or one of them.
AwardList openGift(Dice& dice, const game::dropSonRecord& contents);

// Adds one item out of a card's pools; nothing when they hold none of that quality or better.
void drawCard(Dice& dice, const game::maincardRecord& card, AwardList& into, int leastQuality = 0);

// Adds the spoils of a won stage, out of the items that name it as their source: a card that gives
// experience, and every other time one more thing. A hero who has souls leaves a few of those in place of his
// card.
void drawSpoils(Dice& dice, int stageId, AwardList& into);

}  // namespace peer
