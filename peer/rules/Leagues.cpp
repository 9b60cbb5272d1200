/*
 * Holds the leagues by id and keeps both sides of a membership in step: the league's member list,
 * and the league id and name that each member carries. admit and dismiss change the two sides
 * together, so joining and leaving must go through them. Technologies are stored as ids of table
 * rows, and the functions at the end turn these into kinds, levels and limits.
 */
#include "peer/rules/Leagues.h"

#include "Classes/Rules/LeagueLevels.h"
#include "Classes/Rules/Privileges.h"
#include "Protocol/DefaultReply.h"

namespace peer {
namespace {

const game::leaguetecRecord* technologyAt(int kind, int level) {
  for (const game::leaguetecRecord& row : GetTable().technology) {
    // Rows whose branch is a valid PlungerTecType are passed over, even if kind and level match.
    if (!PlungerTecType_IsValid(row.branch) && row.tecType == kind && row.level == level) return &row;
  }
  return nullptr;
}

}  // namespace

DBLeague* Leagues::find(int id) {
  const auto found = all.find(id);
  return found == all.end() ? nullptr : &found->second;
}

DBLeague* Leagues::find(const std::string& name) {
  for (auto& [id, league] : all) {
    if (league.name() == name) return &league;
  }
  return nullptr;
}

DBLeague& Leagues::found(PlayerState& chief, const std::string& name, const std::string& declaration) {
  // The map is sorted by id, so its last key is the highest: after 1, 2 and 5 comes 6, and gaps
  // are not filled.
  const int id = all.empty() ? 1 : all.rbegin()->first + 1;
  DBLeague& league = all[id] = net::leastRecord<DBLeague>();
  league.set_id(id);
  league.set_name(name);
  league.set_declaration(declaration);
  league.set_chiefid(chief.id());
  if (!GetTable().league.empty()) league.set_level(GetTable().league.begin()->id);
  for (int kind = LS_LEAGUE_SHOP; kind < LS_COUNT; ++kind) {
    const game::leaguetecRecord* first = technologyAt(kind, 0);
    // Some kinds may start at level 1 in the table. A kind with neither row is left out, and
    // scienceOf then gives null for it.
    if (!first) first = technologyAt(kind, 1);
    if (!first) continue;
    LeagueScience& science = *league.add_sciences();
    science.set_id(first->id);
    science.set_hasdonatedfunds(0);
  }
  // Comes after the name is set, because admit copies it to the chief.
  admit(league, chief, LeagueChief);
  return league;
}

// Neither memberLimit nor a present membership is looked at here; that is up to the caller.
void Leagues::admit(DBLeague& league, PlayerState& player, int post) {
  for (auto& [id, other] : all) withdrawApplication(other, player);
  DBLeagueMember& member = *league.add_members() = net::leastRecord<DBLeagueMember>();
  member.set_id(player.id());
  member.set_post(post);
  player.record.set_leagueid(league.id());
  player.leagueName = league.name();
}

void Leagues::dismiss(PlayerState& player) {
  if (DBLeague* league = of(player)) {
    eraseBy(*league->mutable_members(), player.id(), &DBLeagueMember::id);
    if (league->members().empty()) {
      // The league is gone after this and must not be touched again. The player's league id is the
      // key, so it may be cleared only afterwards.
      all.erase(player.record.leagueid());
    } else if (league->chiefid() == player.id()) {
      // The smallest post number is the highest post; among equals the first in the list succeeds.
      DBLeagueMember& successor =
          *std::ranges::min_element(*league->mutable_members(), {}, &DBLeagueMember::post);
      successor.set_post(LeagueChief);
      league->set_chiefid(successor.id());
    }
  }
  player.record.set_leagueid(0);
  player.leagueName.clear();
}

void Leagues::withdrawApplication(DBLeague& league, PlayerState& player) {
  eraseBy(*league.mutable_applicants()->mutable_ids(), player.id());
}

std::vector<const DBLeague*> Leagues::ranked() const {
  std::vector<const DBLeague*> leagues;
  for (const auto& [id, league] : all) leagues.push_back(&league);
  // Level decides before experience: level 3 with 10 ranks above level 2 with 900. Equals stay in
  // the order of their ids.
  std::ranges::stable_sort(leagues, std::greater(),
                           [](const DBLeague* league) { return std::pair(league->level(), league->exp()); });
  return leagues;
}

int Leagues::rankOf(const DBLeague& league) const {
  const std::vector<const DBLeague*> leagues = ranked();
  // Compares addresses, so the league must be the one held in `all` and not a copy.
  return std::ranges::find(leagues, &league) - leagues.begin() + 1;
}

int Leagues::raised(const PlayerState& player, LeagueScienceType kind, int amount) {
  const DBLeague* league = of(player);
  return league ? game::raisedByLeague(league->sciences(), kind, amount) : amount;
}

DBLeagueMember* memberOf(DBLeague& league, uint64_t playerId) {
  return findBy(*league.mutable_members(), playerId, &DBLeagueMember::id);
}

int memberLimit(const DBLeague& league) {
  return game::memberLimit(rowOf(GetTable().league, league.level()));
}

LeagueScience* scienceOf(DBLeague& league, int kind) {
  // A science knows only its row, so its kind has to be looked up in the table.
  return findBy(*league.mutable_sciences(), kind, [](const LeagueScience& science) {
    return rowOf(GetTable().technology, science.id()).tecType;
  });
}

const game::leaguetecRecord* nextLevelOf(const DBLeague& league, const LeagueScience& science) {
  const game::leaguetecRecord& present = rowOf(GetTable().technology, science.id());
  const game::leagueRecord& terms = rowOf(GetTable().league, league.level());
  // With a limit of 5, level 4 leads to the row for level 5, and level 5 to null.
  const bool mayRise = present.level < game::technologyLimit(terms, present.tecType);
  return mayRise ? technologyAt(present.tecType, present.level + 1) : nullptr;
}

}  // namespace peer
