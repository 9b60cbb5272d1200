/*
 * Answers questions about the campaign by joining table rows with the player's conditions, flags
 * and figures; it keeps no state of its own, so an answer holds for the moment of the call.
 */
#include "Classes/Layers/Campaign/Stages.h"

#include "Classes/Core/Global.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

bool isOpen(const fubenRecord& stage) { return GetPlayer()->meetsCondition(stage.openCondition); }

}  // namespace

EntryOffer IsFubenCanBuy(int stage) {
  return entryOffer(GetTable().stage.row(stage), GetPlayer()->figures());
}

int get_jump_fuben(int stage) {
  // An id without a row falls through to the search below, just like a closed stage.
  if (const fubenRecord* wanted = GetTable().stage[stage]; wanted && isOpen(*wanted)) return stage;
  for (const int id : openStagesOf(lastOpenChapter()))
    if (!isCleared(GetTable().stage.row(id))) return id;
  return -1;
}

bool isChapterOpen(int chapter) {
  const sceneRecord* row = GetTable().chapter.find(chapter);
  return row && GetPlayer()->meetsCondition(row->openCondition);
}

int lastOpenChapter() {
  // Counts down, so a closed chapter in between does not matter: with 0, 1 and 3 open of five, it
  // tries 4 and returns 3.
  int chapter = static_cast<int>(GetTable().chapter.size()) - 1;
  while (chapter >= 0 && !isChapterOpen(chapter)) --chapter;
  return chapter;
}

std::vector<int> openStagesOf(int chapter) {
  std::vector<int> stages;
  for (const fubenRecord& stage : GetTable().stage)
    if (stage.sceneId == chapter && isOpen(stage)) stages.push_back(stage.id);
  return stages;
}

bool hasStar(const fubenRecord& stage, int star) { return GetPlayer()->hasExFlag(stage.starFlag[star]); }

EntryState entryState(const fubenRecord& stage) { return entryState(stage, GetPlayer()->figures()); }

// The three-argument overload does the work, so this does not call itself.
bool maySweep(const fubenRecord& stage) { return maySweep(stage, GetPlayer()->figures(), global().now()); }

}  // namespace game
