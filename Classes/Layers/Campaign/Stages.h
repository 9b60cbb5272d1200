// Where the player stands in the campaign, and what the tables and his counters allow him there.
#pragma once

#include <vector>

#include "Classes/Rules/Stages.h"

namespace game {

// The chapter in view and the stage last chosen; -1 for none. Both outlast the screens.
inline int now_look = -1;
inline int now_fuben = -1;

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
EntryState entryState(const fubenRecord& stage);
bool maySweep(const fubenRecord& stage);

}  // namespace game
