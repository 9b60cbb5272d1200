/*
 * Keeps the players in a map by id and settles which of them an account plays. inPlay_, unclaimed_
 * and account.player point into that map, whose nodes stay put as it grows, so they hold until
 * restore clears it. A new player passes through enrol, and signIn then ties an account to its
 * player and brings him up to date. save and restore mirror each other, with pointers written as
 * ids.
 */
#include "peer/World.h"

#include "Saved.pb.h"
#include "engine/base/Clock.h"
#include "peer/rules/Clocks.h"
#include "peer/rules/Missions.h"

namespace peer {

PlayerState* World::findPlayer(uint64_t id) {
  const auto found = players.find(id);
  return found == players.end() ? nullptr : &found->second;
}

PlayerState* World::findPlayer(const std::string& name) {
  for (auto& [id, candidate] : players) {
    if (candidate.name() == name) return &candidate;
  }
  return nullptr;
}

PlayerState& World::addPlayer(uint64_t id, const std::string& name) {
  PlayerState& added = enrol(id, name, PlayerState());
  // The first player added becomes both the one in play and the one on offer; later ones change
  // neither.
  if (!inPlay_) inPlay_ = unclaimed_ = &added;
  return added;
}

PlayerState& World::createCharacter(Account& account, const std::string& name, int gender) {
  while (players.contains(++lastPlayerId_)) continue;
  // account.player is set before signIn runs, so a new character never uses up the player on
  // offer. The id counter is not saved, hence the loop above that steps over ids already taken.
  inPlay_ = account.player = &enrol(lastPlayerId_, name, starter);
  inPlay_->record.set_gender(gender);
  startDay(*this, *inPlay_, nullptr);
  signIn(account);
  return *inPlay_;
}

PlayerState& World::enrol(uint64_t id, const std::string& name, const PlayerState& pattern) {
  PlayerState& added = players.emplace(id, pattern).first->second;
  // The copy carries the pattern's own id, name and times, so these are replaced here.
  added.record.set_id(id);
  added.record.set_name(name);
  added.record.set_lastlogintime(now());
  added.record.set_lastrecoverphytime(now());
  added.record.set_lastapupdatedtime(now());
  added.dayStarted = now();
  return added;
}

void World::signIn(Account& account) {
  if (!account.player) account.player = unclaimed_;
  // This also withdraws the offer when the account already owned the offered player.
  if (account.player == unclaimed_) unclaimed_ = nullptr;
  if (!account.player) return;
  inPlay_ = account.player;
  inPlay_->record.set_lastlogintime(now());
  keepTime(*this, *inPlay_, nullptr);
  Missions(*this, *inPlay_, nullptr).review();
}

void World::save(saved::World& saved) const {
  for (const auto& [id, each] : players) each.save(*saved.add_players());
  for (const auto& [id, league] : leagues.all) *saved.add_leagues() = league;
  ladder.save(*saved.mutable_ladder());
  raids.save(*saved.mutable_raids());
  boss.save(*saved.mutable_boss());
  for (const auto& [id, game] : miniGames) {
    saved::MiniGame& kept = *saved.add_mini_games();
    kept.set_player_id(id);
    kept.mutable_board()->Assign(game.board.begin(), game.board.end());
    kept.set_tries(game.tries);
    kept.mutable_flight()->Assign(game.flight.begin(), game.flight.end());
  }
  accounts.save(saved);
  activities.save(*saved.mutable_activities());
  saved.set_unclaimed_id(unclaimed_ ? unclaimed_->id() : 0);
  saved.set_last_device_number(lastDeviceNumber_);
}

void World::restore(const saved::World& saved) {
  players.clear();
  leagues.all.clear();
  // Players come first, because the accounts and the unclaimed id below are resolved by
  // findPlayer.
  for (const saved::Player& each : saved.players()) players.emplace(each.record().id(), each);
  for (const DBLeague& league : saved.leagues()) leagues.all[league.id()] = league;
  ladder.restore(saved.ladder());
  raids.restore(saved.raids());
  boss.restore(saved.boss());
  miniGames.clear();
  for (const saved::MiniGame& kept : saved.mini_games()) {
    miniGames[kept.player_id()] = {.board = {kept.board().begin(), kept.board().end()},
                                   .tries = kept.tries(),
                                   .flight = {kept.flight().begin(), kept.flight().end()}};
  }
  accounts.restore(saved, [this](uint64_t id) { return findPlayer(id); });
  activities.restore(saved.activities());
  inPlay_ = unclaimed_ = findPlayer(saved.unclaimed_id());
  lastDeviceNumber_ = saved.last_device_number();
}

int64_t World::now() const { return engine::clock().seconds() + clockOffset; }

// Two lines within second 100 get 100 and 101; after a pause the clock takes over again.
int64_t World::nextChatTime() { return lastChatTime_ = std::max(lastChatTime_ + 1, now()); }

}  // namespace peer
