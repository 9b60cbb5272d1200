// The names of the notices that the model and the screens post through engine::notices().
#pragma once

#include <string>

namespace game::notice {

// The sign-in was renewed, for whatever reason.
inline constexpr char kSignedInAgain[] = "n_login_game";
// The player's state, or some of it, was read again: what a page shows or has chosen may have changed or
// gone.
inline constexpr char kStateRead[] = "n_state_read";
// The server has reported on one of the player's missions.
inline constexpr char kMissions[] = "n_missions";
inline constexpr char kLeagueMembers[] = "league_member";
inline constexpr char kMail[] = "n_mail";
inline constexpr char kFriendRequest[] = "n_friend_request";
// The friends, or the gifts exchanged with them, have changed or are to be fetched.
inline constexpr char kFriends[] = "n_friend";
inline constexpr char kNearbyMessage[] = "n_nearfriend_message";
inline constexpr char kCityRaided[] = "n_plunger";
inline constexpr char kMissionStatus[] = "RefreshMainLayerMissionStatus";
// The player did what the guide's step asks.
inline constexpr char kGuideClose[] = "YindaoLayer_Close";
inline constexpr char kGuideShow[] = "YindaoLayer_Show";
inline constexpr char kFightContinue[] = "FightMenuLayer_Continue";
inline constexpr char kSkillUpComplete[] = "skill_up_complete";
inline constexpr char kLadderRank[] = "ChallengeSetRankInfo";
inline constexpr char kLadderNearRanks[] = "ChallengeSetNearRanks";
inline constexpr char kLadderRecords[] = "reloadChallengeRecord";

// A purchase of this BuyTypeDefine went through.
inline std::string bought(int buyType) { return "BuyCallBackType=" + std::to_string(buyType); }

}  // namespace game::notice
