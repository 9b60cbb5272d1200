#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// Leagues: founding, joining and leaving, the posts, donations to the technologies, the shop.
class LeagueCalls : public virtual PlayerLink {
 public:
  LeagueMsg GetLeagueMsg(Int) override;
  LeagueDetailMsg GetLeagueDetailMsg(Int) override;

  ErrorCodes CreateLeague(Text name, Text declaration) override;
  // Applies, or takes an application back.
  ErrorCodes RequestJoinLeague(Int leagueId) override;
  ErrorCodes AcceptLeagueRequest(PlayerId id, Int accept) override;
  ErrorCodes ModifyLeagueDeclaration(Text declaration) override;
  ErrorCodes QuitLeague(Int) override;
  ErrorCodes KickoutLeague(PlayerId id) override;
  ErrorCodes LeaguePromotion(PlayerId id) override;
  ErrorCodes LeagueDemotion(PlayerId id) override;
  ErrorCodes LeagueDonation(Int technologyId, Int silver, Int gold) override;
  ErrorCodes LeagueShopBuy(Int offerId) override;

 private:
  // Null outside a league.
  DBLeague* league() { return world().leagues.of(player()); }
  // Only for a member.
  int post();
  // Whether the player may do to another member what `right` grants for their posts.
  ErrorCodes checkAuthority(uint64_t id, bool (*right)(int viewer, int target));
  ErrorCodes checkDonation(int silver, int gold);
  void research(LeagueScience& science, int funds);
  // Admits the player in the name of a chief whom nobody plays.
  void welcome(DBLeague& chosen, const PlayerState& chief);
  std::vector<int> applications();
  void tellLeague(const PlayerState& member);
};

}  // namespace peer
