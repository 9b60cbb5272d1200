/*
 * Runs a star attempt round by round and reports its outcome to the host. The constructor places
 * the friend, the stage's units and the player's formation, then plays the opening and round one;
 * NextRound() adds reinforcements and plays on. The step that finishes the fight settles whether
 * the star was met, releases the friend and reports victory or defeat. The reply to a victory
 * arrives in a StarReport shared with its handler.
 */
#include "Classes/Object/Fight/Fight_Star.h"

#include "Classes/Object/Fight/BuffEvents.h"
#include "Classes/Object/Fight/HeroTraining.h"

namespace game {
namespace {
constexpr int kLeastLevelFactor = 2;

bool isStarMode(int mode) { return mode == 2 || mode == 3; }
}  // namespace

Fight_Star::Fight_Star(int stageId, int starMode, std::shared_ptr<const FriendInfo> fightFriend,
                       int friendPosition, std::shared_ptr<const Lineup> lineup,
                       std::shared_ptr<StarFightHost> host)
    : Fight_Base(GetTable().stage.row(stageId).fightId),
      stageId(stageId),
      starMode(starMode),
      fightFriend(std::move(fightFriend)),
      friendPosition(friendPosition),
      stage_(GetTable().stage.row(stageId)),
      lineup_(std::move(lineup)),
      host_(std::move(host)),
      placedHeroIds_(&memory().lists) {
  // The parameter of the same name has been moved from, so the member must be read here.
  if (this->fightFriend) FriendsHeroInit(*this->fightFriend, kPlayerArea, friendPosition);
  // Scene 1 with mode 3 gives max(1, 2) * 3 = 6; the product is formed in 64 bits and then
  // saturated.
  Scene_Hero_Init(saturate(int64_t{std::max(stage_.sceneId, kLeastLevelFactor)} * starMode));
  const size_t firstOwn = heroes.size();
  if (isStarMode(starMode)) Player_Hero_Init(*lineup_, Player, kPlayerArea, kMostFormationHeroes);
  // Only the units from firstOwn on came from the player's formation; the friend and the stage's
  // units stand before them.
  for (size_t i = firstOwn; i < heroes.size(); ++i) placedHeroIds_.push_back(heroes[i]->heroId());
  begin();
  _do_state();  // the opening
  _do_state();
}

eFightState Fight_Star::NextRound(std::span<const Reinforcement> placed) {
  HeroList joined(heroes.get_allocator());
  for (const Reinforcement& hero : placed) {
    if (HeroFight* unit = _add_hero(hero)) joined.push_back(unit);
  }
  // Opening effects fire only after all newcomers have been placed, so they find the whole group
  // on the battlefield.
  for (HeroFight* unit : joined) Fight_Begin(*currentRound->mutable_roundbegin1(), *unit);
  return _do_state();
}

HeroFight* Fight_Star::_add_hero(const Reinforcement& hero) {
  HeroFight* unit = join(hero, Player, *lineup_);
  if (!unit) return nullptr;
  if (hero.item) placedHeroIds_.push_back(hero.heroId);
  // The newcomer acts before the player's other units.
  const auto firstOwn = std::ranges::find(heroes, Player, &HeroFight::owner);
  // Turns [E, P1, P2, N] into [E, N, P1, P2]. Of several newcomers the last one placed therefore
  // acts first.
  std::rotate(firstOwn, heroes.end() - 1, heroes.end());
  return unit;
}

eFightState Fight_Star::_do_state() {
  // The exchange is reached only once the fight is finished, and it lets finish() run a single
  // time however often this is called.
  if (playToNextStop() == kFightFinished && !std::exchange(reported_, true)) finish();
  return state();
}

bool Fight_Star::IsHaveHeroClass(int heroId) const {
  // Both sides are reduced to the same form of id, so an evolved hero matches its earlier stage.
  return std::ranges::find(placedHeroIds_, idInAllForms(heroId), idInAllForms) != placedHeroIds_.end();
}

void Fight_Star::finish() {
  // Settled before the host is looked at, so starMet() is valid without one. The mode test also
  // guards the index: mode 2 reads entry 1, mode 3 entry 2.
  starMet_ = won() && isStarMode(starMode) && fightCount.meets(stage_.starCondition[starMode - 1]);
  if (!host_) return;
  releaseFriend();
  if (won()) {
    reportVictory();
  } else {
    host_->onStage(stageId, kFightLost);
  }
}

void Fight_Star::releaseFriend() {
  FightFriends friends;
  if (fightFriend && fightFriend->info().id() != 0) {
    FightFriendUnit& unit = *friends.add_friends();
    unit.set_id(fightFriend->info().id());
    unit.set_row(cellOfKey(friendPosition).row);
    unit.set_col(cellOfKey(friendPosition).col);
  }
  host_->RemoveFightFriend(friends);
}

void Fight_Star::reportVictory() {
  if (starMet_) host_->SetExFlag(stage_.starFlag[starMode - 1]);
  report_ = std::make_shared<StarReport>();
  host_->Client_DoFuben(stageId, starMode, starMet_,
                        [report = report_, host = host_, stageId = stageId](const FubenResult& reply) {
                          report->applyFubenResult(reply, stageId, *host);
                        });
}

}  // namespace game
