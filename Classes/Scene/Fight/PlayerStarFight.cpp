// What ties a star fight to the signed-in player and his server.
#include "Classes/Bridge/AnalyticsHelper.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Object/Fight/NewFight.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/Fight/EnterFight.h"

namespace game {
namespace {

// Answers what the star fight asks of its host through the global player and server link, fetched
// anew at each call, so the host holds no state.
class PlayerStarFightHost final : public StarFightHost {
 public:
  void RemoveFightFriend(const FightFriends& friends) override {
    // The empty callback drops the error code, so the caller goes on without an answer.
    server().RemoveFightFriend(friends, [](const ErrorCodes&) {});
  }
  void Client_DoFuben(int stageId, int starMode, bool starMet,
                      std::function<void(const FubenResult&)> onReply) override {
    server().Client_DoFuben(stageId, starMode, starMet, std::move(onReply));
  }
  bool GetExFlag(int flag) override { return GetPlayer()->hasExFlag(flag); }
  void SetExFlag(int flag) override { GetPlayer()->SetExFlag(flag, true); }
  void countExData(int index) override { GetPlayer()->addExData(index, 1); }
  // Widening comes before the minus sign, so even the lowest int has a valid opposite; an amount
  // of 6 is booked as -6.
  void spendStamina(int amount) override { GetPlayer()->addAttribute(PDT_PHYSICAL, -int64_t{amount}); }
  void receiveAward(const AwardList& award) override { GetPlayer()->Do_Award(&award); }
  void onStage(int stageId, int result) override {
    AnalyticsHelper::onStage(0, stageId, GetPlayer()->level(), result);
  }
};

}  // namespace

void star_fight(int stageId, const FriendInfo* fightFriend, int friendPosition) {
  // The inner call is another overload, told apart by its five arguments; it builds the fight that
  // the scene is then entered with.
  EnterStarFight(stageId, star_fight(stageId, fightFriend, friendPosition, GetPlayer()->lineup(),
                                     std::make_shared<PlayerStarFightHost>()));
}

}  // namespace game
