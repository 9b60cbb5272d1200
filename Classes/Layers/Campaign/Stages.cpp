#include "Classes/Layers/Campaign/Stages.h"

#include "Classes/Data/Table.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Stages.h"

namespace game {
namespace {

bool isOpen(const fubenRecord& stage) { return GetPlayer()->meetsCondition(stage.openCondition); }

int counterOf(const fubenRecord& stage) { return GetPlayer()->GetExData(stage.entriesExData); }

}  // namespace

EntryOffer IsFubenCanBuy(int stage) {
  const fubenRecord& row = GetTable().stage.row(stage);
  if (!hasEntryLimit(row) || entriesLeft(row) >= 1) return kNothingToBuy;
  const GamePlayer& player = *GetPlayer();
  return player.GetFubenMaxBuyCount() > player.GetExData(DayBuyResetThreeStarFubenCount) ? kEntryForSale
                                                                                         : kNoPurchaseLeft;
}

int get_jump_fuben(int stage) {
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

bool hasEntryLimit(const fubenRecord& stage) { return stage.entriesExData >= 0; }

int entriesLeft(const fubenRecord& stage) { return stage.dailyEntries - entriesToday(counterOf(stage)); }

bool maySweep(const fubenRecord& stage) {
  return GetPlayer()->meetsCondition(stage.sweepCondition) ||
         (GetPlayer()->GetAttribute(PDT_VIPLEVEL) >= kVipLevelThatSweeps && isCleared(stage));
}

EntryState entryState(const fubenRecord& stage) {
  if (hasEntryLimit(stage) && entriesLeft(stage) < 1) return EntryState::NoEntriesLeft;
  if (GetPlayer()->level() < stage.minLevel) return EntryState::LevelTooLow;
  if (GetPlayer()->GetAttribute(PDT_PHYSICAL) < stage.staminaCost) return EntryState::StaminaShort;
  return EntryState::Ready;
}

}  // namespace game
