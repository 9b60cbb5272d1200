#include "peer/World.h"

#include "engine/base/Clock.h"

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
  if (!inPlay_) inPlay_ = unclaimed_ = &added;
  return added;
}

PlayerState& World::createCharacter(Account& account, const std::string& name, int gender) {
  while (players.contains(++lastPlayerId_)) continue;
  inPlay_ = account.player = &enrol(lastPlayerId_, name, starter);
  inPlay_->record.set_gender(gender);
  return *inPlay_;
}

PlayerState& World::enrol(uint64_t id, const std::string& name, const PlayerState& pattern) {
  PlayerState& added = players.emplace(id, pattern).first->second;
  added.record.set_id(id);
  added.record.set_name(name);
  added.record.set_lastlogintime(now());
  added.record.set_lastrecoverphytime(now());
  return added;
}

void World::signIn(Account& account) {
  if (!account.player) account.player = unclaimed_;
  if (account.player == unclaimed_) unclaimed_ = nullptr;
  if (account.player) inPlay_ = account.player;
}

int64_t World::now() const { return engine::clock().seconds() + clockOffset; }

int64_t World::nextChatTime() { return lastChatTime_ = std::max(lastChatTime_ + 1, now()); }

}  // namespace peer
