#pragma once

#include <span>

#include "Classes/Object/Fight/Fight_Base.h"
#include "Classes/Object/Fight/StarReport.h"

namespace game {

// A cleared stage, fought again for its second or third star against stronger units. The constructor computes
// the first round; before each later one the player may send reinforcements. It reports its end once.
class Fight_Star : public Fight_Base {
 public:
  // `starMode` is the star tried for, 2 or 3. `fightFriend` may be null, and so may `host`: then nobody is
  // told.
  Fight_Star(int stageId, int starMode, std::shared_ptr<const FriendInfo> fightFriend, int friendPosition,
             std::shared_ptr<const Lineup> lineup, std::shared_ptr<StarFightHost> host);

  // The heroes join, their opening effects fire, and the next round is computed.
  eFightState NextRound(std::span<const Reinforcement> placed);
  // Computes one round.
  eFightState _do_state();

  // Whether this hero, in whatever stage of evolution, has been placed from the player's cards.
  bool IsHaveHeroClass(int heroId) const;

  bool starMet() const { return starMet_; }
  bool replyReceived() const { return report_ && report_->replyReceived; }
  // Whether no reply will come any more: the handler for it, which shares the report, has gone.
  bool replyLost() const { return report_ && !report_->replyReceived && report_.use_count() == 1; }
  // Why the server does not accept the victory, or ERR_OK.
  ErrorCodes refusal() const { return report_ ? report_->error : ERR_OK; }
  const AwardList& award() const { return report_ ? report_->award : AwardList::default_instance(); }

  const int stageId;
  const int starMode;
  const std::shared_ptr<const FriendInfo> fightFriend;
  // A cell key, counted from the origin of the formation.
  const int friendPosition;

 private:
  HeroFight* _add_hero(const Reinforcement& hero);
  void finish();
  void releaseFriend();
  void reportVictory();

  const fubenRecord& stage_;
  std::shared_ptr<const Lineup> lineup_;
  std::shared_ptr<StarFightHost> host_;
  std::shared_ptr<StarReport> report_;
  std::pmr::vector<int> placedHeroIds_;
  bool starMet_ = false;
  bool reported_ = false;
};

}  // namespace game
