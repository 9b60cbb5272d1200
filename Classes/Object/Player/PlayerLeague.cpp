/*
 * Keeps the player's league in playerData(), books donations to its technologies and reacts to the
 * server's pushes. InitLeague stores a fresh copy and clears the update flag; leagueChanged and
 * leaguePostChanged set it again and post a notice. A donation is sent and then booked at once,
 * and its answer brings the toast.
 */
#include "Classes/Object/Player/PlayerLeague.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Rules/LeagueLevels.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

void onDonationReply(ErrorCodes error, int scoreBefore) {
  // The last one only says that the technology can rise no further: the donation stands.
  if (error != ERR_OK && error != ERR_LEAGUE_DONATE_MAX_LEVEL_ERR) return toastError(error);
  // The gain is the score now less the score before the request: 100 before and 120 now shows 20.
  // Anything else that changed the score meanwhile is included.
  toastSuccess(PlayerLeague::kTextScoreGained,
               saturate(int64_t{GetPlayer()->GetAttribute(PDT_LEAGUESCORE)} - scoreBefore));
}

// The league's technology of the same kind; null without one.
LeagueScience* scienceLike(const leaguetecRecord& technology) {
  return firstWhere(*playerData().league.mutable_sciences(), [&](const LeagueScience& science) {
    // An entry whose id has no row in the table is skipped.
    const leaguetecRecord* row = GetTable().technology[science.id()];
    return row && row->tecType == technology.tecType;
  });
}

// Another member's donation may have been the last that it needed.
bool isAtTop(int technologyId) {
  const leaguetecRecord* technology = GetTable().technology.find(technologyId);
  const LeagueScience* reached = technology ? scienceLike(*technology) : nullptr;
  // The level the league has reached decides, not the one asked for: a screen may still offer an
  // older row while the league is at the top.
  return reached && isTopLevel(GetTable().technology.row(reached->id()));
}

}  // namespace

void PlayerLeague::InitLeague(const LeagueDetailMsg& reply) {
  playerData().league = reply.league();
  GetPlayer()->SetUpdate(kUpdateLeague, false);
}

int PlayerLeague::GetLeagueTecId(int position) const {
  const LeagueScience* science = entryAt(playerData().league.sciences(), position);
  return science ? science->id() : kNone;
}

void PlayerLeague::leagueChanged(int id) {
  GetPlayer()->SetUpdate(kUpdateLeague, true);
  // The new id is in place before the notice goes out, so listeners do not read the old one.
  SetLeagueId(id);
  engine::notices().post(notice::kLeagueMembers);
  // Without a league there are no bonuses to fetch.
  if (id <= 0) return;
  // The server grants the new league's bonuses from now on, and the model must book the same amounts.
  GetPlayer()->stateReader.doubt(kFetchLeague);
}

void PlayerLeague::leaguePostChanged() {
  GetPlayer()->SetUpdate(kUpdateLeague, true);
  engine::notices().post(notice::kLeagueMembers);
}

void PlayerLeague::leagueScienceLevelup(int technologyId) {
  const leaguetecRecord* reached = GetTable().technology[technologyId];
  if (!reached) return;
  // The pushed id replaces the one of the same type: if row 12 is the next level of row 11, the
  // entry with 11 now holds 12. If the league has no technology of that type none is added, but
  // the notice still goes out.
  if (LeagueScience* science = scienceLike(*reached)) science->set_id(technologyId);
  engine::notices().post(notice::kLeagueMembers);
}

void PlayerLeague::onLeagueDonation(int technologyId, int silver, int gold, int scoreGain) {
  // One of the two amounts is enough; with neither there is nothing to send.
  if (silver < 1 && gold < 1) return;
  if (isAtTop(technologyId)) return toastError(ERR_LEAGUE_DONATE_MAX_LEVEL_ERR);
  if (!mayPay()) return;
  GamePlayer& player = *GetPlayer();
  // Read before the gain is booked below, or the toast would miss it.
  const int scoreBefore = player.GetAttribute(PDT_LEAGUESCORE);
  server().LeagueDonation(technologyId, silver, gold, [=](const ErrorCodes& error) {
    onDonationReply(error, scoreBefore);
    analytics::AnalyticsSdk::onEvent("league-donation",
                                     {{"silver", std::to_string(silver)}, {"gold", std::to_string(gold)}});
  });
  // Booked without waiting for the answer, so score, daily totals and purse change together as
  // soon as the request is out.
  player.addAttribute(PDT_LEAGUESCORE, scoreGain);
  player.addExData(DayDonateSilver, silver);
  player.addExData(DayDonateGold, gold);
  spend(PDT_MONEY, silver);
  spend(PDT_GOLD, gold);
}

}  // namespace game
