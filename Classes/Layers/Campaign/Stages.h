// Where the player stands in the campaign, and what the tables and his counters allow him there.
#pragma once

#include <vector>

namespace game {

struct fubenRecord;

// The chapter in view and the stage last chosen; -1 for none. Both outlast the screens.
inline int now_look = -1;
inline int now_fuben = -1;

enum EntryOffer : int { kNothingToBuy = 0, kEntryForSale = 1, kNoPurchaseLeft = 2 };
// Whether the stage's entries are used up today, and if so, whether another can be bought.
EntryOffer IsFubenCanBuy(int stage);
// The stage to open for a jump: this one if it is open, else the first uncleared one of the last open
// chapter, else -1.
int get_jump_fuben(int stage);

bool isChapterOpen(int chapter);
// -1 when none is open.
int lastOpenChapter();
// In the order of their ids.
std::vector<int> openStagesOf(int chapter);

bool hasStar(const fubenRecord& stage, int star);
inline bool isCleared(const fubenRecord& stage) { return hasStar(stage, 0); }
bool hasEntryLimit(const fubenRecord& stage);
int entriesLeft(const fubenRecord& stage);
bool maySweep(const fubenRecord& stage);

// What keeps the player out of a stage; of several, the last in this list.
enum class EntryState { Ready, StaminaShort, LevelTooLow, NoEntriesLeft };
EntryState entryState(const fubenRecord& stage);

}  // namespace game
