#pragma once

#include "peer/rules/Ledger.h"
#include "peer/rules/Tuning.h"

namespace peer {

// One player's missions. Their progress is read off his state, so no call needs to know which missions it
// serves. Story and daily missions pay as soon as they are fulfilled; growth missions wait to be handed in.
class Missions {
 public:
  // `link` hears of every change; null: nobody does.
  Missions(World& world, PlayerState& player, PlayerLink* link)
      : world_(world), player_(player), link_(link) {}

  // Counts the progress, pays what is due and takes up the missions that follow.
  void review();
  ErrorCodes handIn(int missionId);
  // Counts all that the player's state fulfils as long done, without awards.
  void skipFulfilled();

  // Replaces the daily missions that are still open by others.
  void drawDaily();
  bool hasOpenDaily();
  // Opens the daily missions again. They stay the same ones: no push can tell a client of others.
  void restartDaily();

 private:
  struct Progress {
    int reached;
    int needed;
  };

  Progress progressOf(const game::missionRecord& mission) const;
  MissionInfo infoOf(const game::missionRecord& mission) const;
  MissionInfo* held(int missionId);
  // Each says whether a mission was handed in, so that another may follow.
  bool countProgress();
  bool takeUpOffered();
  bool announce(const MissionInfo& info, DataChangedType event);
  void payOut(const game::missionRecord& mission, Ledger::Limits limits);
  void drop(int missionId);
  bool isOffered(const game::missionRecord& mission) const;
  Ledger ledger(Ledger::Telling telling) { return {world_, player_, link_, telling}; }

  World& world_;
  PlayerState& player_;
  PlayerLink* link_;
};

}  // namespace peer
