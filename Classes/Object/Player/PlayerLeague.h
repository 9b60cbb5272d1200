#pragma once

#include <string>

#include "Classes/Object/Player/PlayerData.h"

namespace game {

// The league that the player belongs to, its technologies and his donations to them.
class PlayerLeague {
 public:
  static constexpr int kTextScoreGained = 2152;

  void InitLeague(const LeagueDetailMsg& reply);
  LeagueDetailInfo& getLeague() { return playerData().league; }
  // 0 or less without a league.
  int GetLeagueId() const { return playerData().userInfo.info().leagueid(); }
  void SetLeagueId(int id) { playerData().userInfo.mutable_info()->set_leagueid(id); }
  const std::string& GetLeagueName() const { return playerData().userInfo.info().leaguename(); }

  // The rows of the technology table that the league has reached, one of each kind; -1 beyond them.
  int GetLeagueTecIdsCount() const { return playerData().league.sciences_size(); }
  int GetLeagueTecId(int position) const;

  // The server's pushes. A new league is fetched at once.
  void leagueChanged(int id);
  void leaguePostChanged();
  void leagueScienceLevelup(int technologyId);

  // Pays and gains the score at once; a refusal takes both back.
  void onLeagueDonation(int technologyId, int silver, int gold, int scoreGain);
};

}  // namespace game
