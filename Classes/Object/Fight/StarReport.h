#pragma once

#include <functional>
#include <memory>

#include "DataContract.pb.h"

namespace game {

// The player and the server, as far as a star fight has to do with them.
class StarFightHost {
 public:
  virtual ~StarFightHost() = default;

  virtual void RemoveFightFriend(const FightFriends& friends) = 0;
  // `onReply` may run at any later time, or never.
  virtual void Client_DoFuben(int stageId, int starMode, bool starMet,
                              std::function<void(const FubenResult&)> onReply) = 0;

  virtual bool GetExFlag(int flag) = 0;
  virtual void SetExFlag(int flag) = 0;
  // Adds 1 to an extra-data counter.
  virtual void countExData(int index) = 0;
  // Lowers the stamina without the clamp.
  virtual void spendStamina(int amount) = 0;
  virtual void receiveAward(const AwardList& award) = 0;

  // For the analytics: `result` is 1 after an accepted report and -1 after a lost fight.
  virtual void onStage(int stageId, int result) = 0;
};

// What the server says to a won star fight. The reply may come after the fight and its screen are gone, so
// the reply handler shares in owning this and never touches the fight.
struct StarReport {
  // Keeps the award, and settles the stage's stamina, entry count and star flags. A refusal settles nothing.
  void applyFubenResult(const FubenResult& reply, int stageId, StarFightHost& host);

  AwardList award;
  bool replyReceived = false;
  ErrorCodes error = ERR_OK;
};

}  // namespace game
