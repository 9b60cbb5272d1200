/*
 * Plays what the player does among others and for his daily rewards: gifts, friend requests,
 * visits, mail, missions, chests, donations, leagues and his name. Where a move depends on a group
 * that may be stale, it has that group read first and only then picks an entry. It then checks the
 * conditions that a screen would check, and returns false if they do not hold. Otherwise it sends
 * the request and leaves it to the caller to settle and to compare both sides.
 */
#include "Classes/Object/Player/SocialDeeds.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/LeagueLevels.h"
#include "Classes/Rules/Limits.h"
#include "Classes/Rules/Prices.h"
#include "tests/agreement/RandomPlayer.h"

namespace game {
namespace {

constexpr int kTypeGrowth = 1;
// He leads the scenario's other league.
constexpr uint64_t kRivalChief = 5000000007;

// As a screen does before it shows a group that the model knows to be stale.
void readIfStale(RandomPlayer& player, NetWorkDataDefine bit, NETWORKMESSAGEBAGTYPE group) {
  // settle() steps the game until nothing is in doubt any more, so callers must pick their entry
  // after this call, not before it.
  if (!player.model.NeedUpdate(bit)) return;
  player.model.stateReader.doubt(group);
  player.settle();
}

// 0 without friends.
uint64_t aFriend(RandomPlayer& player) {
  readIfStale(player, kUpdateFriends, kFetchFriends);
  const FriendInfo* entry = player.oneOf(player.model.getFriends().info());
  return entry ? entry->info().id() : 0;
}

bool sendGift(RandomPlayer& player) {
  const uint64_t id = aFriend(player);
  if (!id || player.model.CheckHasSendPhysical(id)) return false;
  SendFriendPhysical(id);
  return true;
}

bool receiveGift(RandomPlayer& player) {
  const uint64_t id = aFriend(player);
  if (!player.model.CheckHasReceivePhysical(id) || !checkReceiveCount()) return false;
  // Three times in ten he takes all gifts at once. The check above still asks for a gift from the
  // drawn friend, so there is something to take.
  player.chance(30) ? HandleAllFriendPhysical() : ReceiveFriendPhysical(id);
  return true;
}

bool answerRequest(RandomPlayer& player) {
  readIfStale(player, kUpdateFriendRequests, kFetchFriendRequests);
  const FriendInfo* entry = player.oneOf(player.model.getFriendRequest().info());
  if (!entry) return false;
  AcceptFriendRequest(entry->info().id(), player.chance(80));
  return true;
}

bool dropFriend(RandomPlayer& player) {
  const uint64_t id = aFriend(player);
  // With four friends one may go, with three none, so this move leaves somebody for the gifts and
  // visits.
  if (player.model.GetFriendsCount() < 4) return false;
  DeleteFriend(id);
  return true;
}

bool visitFriend(RandomPlayer& player) {
  GamePlayer& model = player.model;
  const uint64_t id = aFriend(player);
  if (!id || model.GetCanCollectFriendCount() < 1) return false;
  DBCity city;
  // The handler writes to a local variable, so settle() must let the reply arrive before this
  // function returns. If no city comes back, the building list stays empty and the move does not
  // count.
  server().GetCityInfo(0, id, [&](const CityInfoResult& reply) { city = reply.citydata(); });
  player.settle();
  if (city.buildings().empty()) return false;
  const DBBuild& building = *player.oneOf(city.buildings());
  // Only these two types are collected from, and a result of 0 or less counts as a move not
  // played.
  return (buildTypeOf(building) == BT_MINES || buildTypeOf(building) == BT_LUMBERYARD) &&
         model.FriendCollect(id, building) > 0;
}

bool handleMail(RandomPlayer& player) {
  readIfStale(player, kUpdateMail, kFetchMail);
  const Email* mail = player.oneOf(player.model.getMailList().mails());
  if (!mail) return false;
  const int items = mail->attachments().objects_size();
  // An unread mail is opened, a read one with attachments is emptied, and a read one without them
  // is deleted, so one mail takes several moves. With two attachments below(3) - 1 gives -1, 0 or
  // 1, where -1 is no index of a single one.
  if (mail->readed() && items > 0)
    ReceiveMailItem(mail->id(), player.below(items + 1) - 1, [](const ReceiveMailItemsResult&) {});
  else
    ProcessMail(mail->readed() ? Delete : Open, mail->id());
  return true;
}

bool handInMission(RandomPlayer& player) {
  readIfStale(player, kUpdateMissions, kFetchMissions);
  for (const MissionInfo& mission : playerData().missions) {
    const missionRecord& row = GetTable().mission.row(mission.missionid());
    // Missions of other types are passed over even when they are completed.
    if (row.type != kTypeGrowth || !mission.iscompleted()) continue;
    player.model.submitMission(row.id,
                               [](bool accepted) { EXPECT_TRUE(accepted || refusalsAreDueToFaults); });
    return true;
  }
  return false;
}

bool refreshDailyMissions(RandomPlayer& player) {
  GamePlayer& model = player.model;
  readIfStale(player, kUpdateMissions, kFetchMissions);
  // Goes ahead at a count of 0 or 1, and only while a daily mission is open and the gold suffices.
  if (model.GetExData(DailyMissionRefreshCount) > 1 || !model.hasOpenDayMission() ||
      !player.canPay(PDT_GOLD, model.dailyRefreshPrice())) {
    return false;
  }
  model.refreshDayMissions();
  return true;
}

bool openActivityChest(RandomPlayer& player) {
  GamePlayer& model = player.model;
  const int chest = 1 + player.below(kActivityChests);
  // Chests count from 1, and the third needs three times kPointsPerChest.
  if (model.GetExData(DayMissionScore) < kPointsPerChest * chest || model.isActivityChestOpened(chest)) {
    return false;
  }
  model.openActivityChest(chest, [](bool granted) { EXPECT_TRUE(granted || refusalsAreDueToFaults); });
  return true;
}

bool donate(RandomPlayer& player) {
  GamePlayer& model = player.model;
  // The technologies are missing while the league could not be read.
  if (model.GetLeagueId() < 1 || model.GetLeagueTecIdsCount() < 1) return false;
  // The chief and the members have different daily limits, so the row must fit his rank before the
  // amounts are checked.
  const bool leads = model.getLeague().chiefid() == player.game.peer().player().id();
  const leagueqxRecord& rights = GetTable().leagueRights.row(leads ? LeagueChief : LeagueMember);
  const int silver = 10000 * player.below(4), gold = 10 * player.below(20);
  // Silver is 0 to 30000 in steps of 10000, gold 0 to 190 in steps of 10. A draw without gold is
  // dropped, while one without silver may pass.
  if (silver > rights.daySilverDonation - model.GetExData(DayDonateSilver) ||
      !player.canPay(PDT_MONEY, silver) || gold > rights.dayGoldDonation - model.GetExData(DayDonateGold) ||
      !player.canPay(PDT_GOLD, gold) || !gold) {
    return false;
  }
  // The steps make both divisions exact: 20000 silver and 50 gold score twice the silver rate plus
  // five times the gold rate.
  const int score = silver / 10000 * GetTable().consumption.row(DonateMoneyChangeToScore).param1 +
                    gold / 10 * GetTable().consumption.row(DonateGoldChangeToScore).param1;
  model.onLeagueDonation(model.GetLeagueTecId(player.below(model.GetLeagueTecIdsCount())), silver, gold,
                         score);
  return true;
}

bool changeLeague(RandomPlayer& player) {
  if (player.model.GetLeagueId() > 0) {
    // He leaves rarely, as donations are possible only inside a league.
    if (!player.chance(5)) return false;
    server().QuitLeague(0, expectAccepted);
  } else if (player.chance(50)) {
    // This is a command to the server and not a request of the client, unlike leaving and
    // founding.
    player.command("join", kRivalChief);
  } else {
    if (!player.canPay(foundingTerms().foundCostType, foundingTerms().foundCostAmount)) return false;
    CreateLeague(std::to_string(player.below(1'000'000)), "For the realm", [] {});
  }
  return true;
}

bool rename(RandomPlayer& player) {
  if (!player.chance(20) || !player.canPay(PDT_GOLD, kRenamingGold)) return false;
  // The handler ignores the code, so a refused name is no failure in itself; both sides must still
  // agree afterwards.
  SetCharacterName(std::to_string(player.below(1'000'000)), [](int) {});
  return true;
}

// Only the donation names a request, so it alone is tried with a refusal here. kReadsAll exempts a
// move from the check for repeated reads.
constexpr Move kMoves[] = {
    {"send a gift", sendGift},
    {"receive gifts", receiveGift, kFree, nullptr, kReadsAttributes},
    {"answer a request", answerRequest, kFree, nullptr, kReadsAll},
    {"drop a friend", dropFriend},
    {"visit a friend", visitFriend},
    {"handle mail", handleMail},
    {"hand in a mission", handInMission},
    {"refresh the daily missions", refreshDailyMissions, costs(PDT_GOLD), nullptr, kReadsAttributes},
    {"open an activity chest", openActivityChest, kFree, nullptr, kReadsBags | kReadsAttributes},
    {"donate", donate, costs(PDT_MONEY, PDT_GOLD), "LeagueDonation", kReadsAll},
    {"found, join or leave a league", changeLeague, costs(PDT_MONEY, PDT_GOLD, PDT_LEAGUESCORE)},
    {"rename", rename, costs(PDT_GOLD)},
};

}  // namespace

std::span<const Move> socialMoves() { return kMoves; }

}  // namespace game
