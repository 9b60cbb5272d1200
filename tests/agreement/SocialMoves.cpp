#include "tests/agreement/RandomPlayer.h"

namespace game {
namespace {

constexpr int kTypeGrowth = 1;
// He leads the scenario's other league.
constexpr uint64_t kRivalChief = 5000000007;

// As a screen does before it shows a group that the model knows to be stale.
void fetchIfStale(RandomPlayer& player, NetWorkDataDefine bit) {
  GamePlayer& model = player.model;
  if (!model.NeedUpdate(bit)) return;
  if (bit == kUpdateFriends) server().GetFriendList(0, std::bind_front(&GamePlayer::InitFriends, &model));
  if (bit == kUpdateFriendRequests) {
    server().GetFriendRequestList(0, std::bind_front(&GamePlayer::InitFriendRequest, &model));
  }
  if (bit == kUpdateMail) server().RecieveMail(0, std::bind_front(&GamePlayer::InitMail, &model));
  if (bit == kUpdateMissions) model.getMyMissions({});
  player.settle();
}

// 0 without friends.
uint64_t aFriend(RandomPlayer& player) {
  fetchIfStale(player, kUpdateFriends);
  const FriendInfo* entry = player.oneOf(player.model.getFriends().info());
  return entry ? entry->info().id() : 0;
}

bool sendGift(RandomPlayer& player) {
  const uint64_t id = aFriend(player);
  if (!id || player.model.CheckHasSendPhysical(id)) return false;
  server().SendFriendPhysical(id, expectAccepted);
  player.model.AddFriendSendPhysical(id);
  player.model.addExData(DaySendPhysical, 1);
  return true;
}

bool receiveGift(RandomPlayer& player) {
  GamePlayer& model = player.model;
  const uint64_t id = aFriend(player);
  if (!model.CheckHasReceivePhysical(id) || model.GetExData(DayReceivePhysical) >= MaxDayReceiveCount)
    return false;
  if (player.chance(30)) {
    server().HandleAllFriendPhysical(0, expectAccepted);
    model.SetUpdate(kUpdateFriends, true);
    return true;
  }
  server().ReceiveFriendPhysical(id, expectAccepted);
  model.addAttribute(PDT_PHYSICAL, 1);
  model.DeleteFriendReceivePhysical(id);
  model.addExData(DayReceivePhysical, 1);
  return true;
}

bool answerRequest(RandomPlayer& player) {
  fetchIfStale(player, kUpdateFriendRequests);
  const FriendInfo* entry = player.oneOf(player.model.getFriendRequest().info());
  if (!entry) return false;
  const bool accept = player.chance(80);
  server().AcceptFriendRequest(entry->info().id(), accept, [accept, asker = *entry](const ErrorCodes& error) {
    if (error != ERR_FRIEND_EXIST) expectAccepted(error);
    if (error != ERR_OK && error != ERR_FRIEND_EXIST) return;
    if (accept) GetPlayer()->AddFriend(&asker);
    GetPlayer()->DeleteRequestFriend(asker.info().id());
  });
  return true;
}

bool dropFriend(RandomPlayer& player) {
  const uint64_t id = aFriend(player);
  if (player.model.GetFriendsCount() < 4) return false;
  server().DeleteFriend(id, expectAccepted);
  player.model.DeleteFriend(id);
  return true;
}

bool visitFriend(RandomPlayer& player) {
  GamePlayer& model = player.model;
  const uint64_t id = aFriend(player);
  if (!id || model.GetCanCollectFriendCount() < 1) return false;
  DBCity city;
  server().GetCityInfo(0, id, [&](const CityInfoResult& reply) { city = reply.citydata(); });
  player.settle();
  if (city.buildings().empty()) return false;
  const DBBuild& building = *player.oneOf(city.buildings());
  const buildingfuncRecord& function = functionRow(building.id());
  if (buildTypeOf(building) != BT_MINES && buildTypeOf(building) != BT_LUMBERYARD) return false;
  if (model.CheckBuildingHasCollected(id, building.createid()) || player.roomFor(function.param1) < 1)
    return false;
  model.addAttribute(function.param1, function.storeAmount[0] * TableHelper::getConstValue(12) / 100, true);
  model.freshFriendCollectListMsg(id, building.createid());
  server().FriendCollect(id, buildingKeyOf(building), expectAccepted);
  return true;
}

bool handleMail(RandomPlayer& player) {
  GamePlayer& model = player.model;
  fetchIfStale(player, kUpdateMail);
  const Email* mail = player.oneOf(model.getMailList().mails());
  if (!mail) return false;
  const uint64_t id = mail->id();
  const auto& items = mail->attachments().objects();
  if (mail->readed() && !items.empty()) {
    const int index = player.below(items.size() + 1) - 1;
    for (int k = 0; k < items.size(); ++k) {
      if (index < 0 || index == k) model.AddAttributeItem(items[k].objectid(), items[k].count(), false);
    }
    server().ReceiveMailItem(id, index, std::bind_front(&GamePlayer::ResetMailItems, &model, id));
    return true;
  }
  MailOperations operations;
  MailOperationItem& operation = *operations.add_ops();
  operation.set_id(id);
  operation.set_param(-1);
  operation.set_op(mail->readed() ? Delete : Open);
  server().ProcessMail(operations, expectAccepted);
  mail->readed() ? model.DeleteMail(id) : model.MailReaded(id);
  return true;
}

bool handInMission(RandomPlayer& player) {
  fetchIfStale(player, kUpdateMissions);
  for (const MissionInfo& mission : playerData().missions) {
    const missionRecord& row = GetTable().mission.row(mission.missionid());
    if (row.type != kTypeGrowth || !mission.iscompleted()) continue;
    player.model.submitMission(row.id,
                               [](bool accepted) { EXPECT_TRUE(accepted || refusalsAreDueToFaults); });
    return true;
  }
  return false;
}

bool refreshDailyMissions(RandomPlayer& player) {
  GamePlayer& model = player.model;
  fetchIfStale(player, kUpdateMissions);
  if (model.GetExData(DailyMissionRefreshCount) > 1 || !model.hasOpenDayMission() ||
      !player.canPay(PDT_GOLD, model.dailyRefreshPrice())) {
    return false;
  }
  model.refreshDayMissions();
  return true;
}

bool openActivityChest(RandomPlayer& player) {
  GamePlayer& model = player.model;
  const int chest = 1 + player.below(PlayerMissions::kActivityChests);
  if (model.GetExData(DayMissionScore) < PlayerMissions::kPointsPerChest * chest ||
      model.isActivityChestOpened(chest)) {
    return false;
  }
  model.openActivityChest(chest, [](bool granted) { EXPECT_TRUE(granted || refusalsAreDueToFaults); });
  return true;
}

bool donate(RandomPlayer& player) {
  GamePlayer& model = player.model;
  if (model.GetLeagueId() < 1) return false;
  const bool leads = model.getLeague().chiefid() == player.game.peer().player().id();
  const leagueqxRecord& rights = GetTable().leagueRights.row(leads ? LeagueChief : LeagueMember);
  const int silver = 10000 * player.below(4), gold = 10 * player.below(20);
  if (silver > rights.daySilverDonation - model.GetExData(DayDonateSilver) ||
      !player.canPay(PDT_MONEY, silver) || gold > rights.dayGoldDonation - model.GetExData(DayDonateGold) ||
      !player.canPay(PDT_GOLD, gold) || !gold) {
    return false;
  }
  const int score = silver / 10000 * GetTable().consumption.row(DonateMoneyChangeToScore).param1 +
                    gold / 10 * GetTable().consumption.row(DonateGoldChangeToScore).param1;
  model.onLeagueDonation(model.GetLeagueTecId(player.below(model.GetLeagueTecIdsCount())), silver, gold,
                         score);
  return true;
}

bool changeLeague(RandomPlayer& player) {
  const leagueRecord& terms = *GetTable().league.begin();
  if (player.model.GetLeagueId() > 0) {
    if (!player.chance(5)) return false;
    server().QuitLeague(0, expectAccepted);
  } else if (player.chance(50)) {
    player.command("join", kRivalChief);
  } else {
    if (!player.pay(terms.foundCostType, terms.foundCostAmount)) return false;
    server().CreateLeague(std::to_string(player.below(1'000'000)), "For the realm", expectAccepted);
  }
  return true;
}

bool rename(RandomPlayer& player) {
  if (!player.chance(20) || !player.pay(PDT_GOLD, 100)) return false;
  server().SetCharacterName(std::to_string(player.below(1'000'000)), [](const SetCharNameResult& reply) {
    if (reply.error() != ERR_OK) return;
    GetPlayer()->SetName(reply.strcharname());
  });
  return true;
}

constexpr Move kMoves[] = {
    {"send a gift", sendGift},
    {"receive gifts", receiveGift},
    {"answer a request", answerRequest},
    {"drop a friend", dropFriend},
    {"visit a friend", visitFriend},
    {"handle mail", handleMail},
    {"hand in a mission", handInMission},
    {"refresh the daily missions", refreshDailyMissions, costs(PDT_GOLD), nullptr, kReadsAttributes},
    {"open an activity chest", openActivityChest, kFree, nullptr, kReadsBags | kReadsAttributes},
    {"donate", donate, costs(PDT_MONEY, PDT_GOLD), "LeagueDonation"},
    {"found, join or leave a league", changeLeague, costs(PDT_MONEY, PDT_GOLD, PDT_LEAGUESCORE)},
    {"rename", rename, costs(PDT_GOLD)},
};

}  // namespace

std::span<const Move> socialMoves() { return kMoves; }

}  // namespace game
