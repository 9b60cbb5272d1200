/*
 * Compares the client's player model with the state that the server holds, and returns a line for
 * each difference found, or an empty string when there is none. modelDifferences passes one Report
 * through the compare functions, which add to its text. Bags, mail, missions and friends are left
 * out while the client itself reports that they need an update. Lists become multisets of lines,
 * so their order does not count but repeated entries do. Values that the two sides may rightly
 * hold in different forms, such as a forge's heat or the stock of warehouses, are first brought to
 * a common form.
 */
#include "host/driver/ModelDifferences.h"

#include <set>

#include "Classes/Core/Global.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/Kinds.h"
#include "peer/Server.h"
#include "peer/rules/City.h"
#include "peer/rules/Missions.h"

namespace game {
namespace {

// For lists whose order does not matter.
using Lines = std::multiset<std::string>;

// No count or id among a building's values is this large.
constexpr int64_t kEarliestMoment = 1'000'000'000;

// Collects the differences; equal values leave no trace, so an empty text means that all compared
// so far agrees.
class Report {
 public:
  void compare(const std::string& what, int64_t client, int64_t server) {
    if (client == server) return;
    text += what + ": client " + std::to_string(client) + ", server " + std::to_string(server) + '\n';
  }

  // Builds the label only for a difference, as this runs for each attribute, counter and flag. The
  // inner brackets matter: without them the space would be added to the pointer as a number
  // instead of being joined to the text.
  void compare(const char* what, int index, int64_t client, int64_t server) {
    if (client != server) compare(what + (' ' + std::to_string(index)), client, server);
  }

  void compare(const std::string& what, const Lines& client, const Lines& server) {
    listSurplus(what + ", only the client: ", client, server);
    listSurplus(what + ", only the server: ", server, client);
  }

  std::string text;

 private:
  // Goes through every copy, so a line that is there three times against once is listed three
  // times, not twice.
  void listSurplus(const std::string& head, const Lines& own, const Lines& other) {
    for (const std::string& line : own) {
      if (own.count(line) > other.count(line)) text += head + line + '\n';
    }
  }
};

template <typename List, typename Describe>
Lines linesOf(const List& list, Describe describe) {
  Lines lines;
  for (const auto& entry : list) lines.insert(describe(entry));
  return lines;
}

template <typename List>
Lines recordLines(const List& list) {
  return linesOf(list, [](const auto& record) { return record.ShortDebugString(); });
}

template <typename List>
Lines numberLines(const List& list) {
  return linesOf(list, [](auto number) { return std::to_string(number); });
}

// Compares the bytes first: making the lines takes far longer.
template <typename List>
void compareRecords(Report& report, const std::string& what, const List& client, const List& server) {
  // The partial form also serialises a record whose required fields are not all set. If the bytes
  // differ but the texts made afterwards are alike, nothing is reported.
  const auto bytes = [](const auto& record) { return record.SerializePartialAsString(); };
  if (linesOf(client, bytes) != linesOf(server, bytes))
    report.compare(what, recordLines(client), recordLines(server));
}

void compareNumbers(Report& report, const GamePlayer& client, const peer::PlayerState& server) {
  for (int type = 0; type < PDT_COUNT; ++type) {
    report.compare("attribute", type, client.GetAttribute(type),
                   server.attribute(static_cast<PlayerDataType>(type)));
  }
  for (int slot = 0; slot < MaxExDataCount; ++slot) {
    report.compare("counter", slot, client.GetExData(slot), server.exData(slot));
  }
  for (int flag = 0; flag < MaxExFlagCount; ++flag) {
    report.compare("flag", flag, client.GetExFlag(flag), server.flag(flag));
  }
}

void compareIdentity(Report& report, const GamePlayer& client, const peer::PlayerState& server) {
  // Wrapped as lists of one line each, since the plain comparison takes numbers only.
  report.compare("name", Lines{client.GetName()}, Lines{server.name()});
  report.compare("default hero", client.GetDefaultHeroUID(), server.record.defaultheroid());
  report.compare("avatar", client.GetAvatarId(), server.record.avatarid());
  report.compare("league", client.GetLeagueId(), server.record.leagueid());
}

void compareBags(Report& report, const GamePlayer& client, const peer::PlayerState& server) {
  for (const DBBag& bag : server.record.bags()) {
    // The client will fetch this bag again before it relies on it, so its present content says
    // nothing.
    if (client.NeedUpdateBag(bag.type())) continue;
    const std::string& name = PlayerBagType_Name(bag.type());
    report.compare(name + " slots", client.GetBagNowCount(bag.type()), bag.count());
    compareRecords(report, name, client.getBag(bag.type())->items(), bag.items());
  }
}

// Each side takes the heat that has gone off its forge only when it looks at it. 0 for a cold one.
int64_t coldAt(const DBBuild& smithy) {
  // Heat begun at 1000 with a total of 300 gives 1300 while the clock is below that, and 0 from
  // 1300 on. Old values left on one side only thus compare as equal.
  const int64_t moment =
      peer::slotOf(smithy, ExDataFirstStrengthenTime) + peer::slotOf(smithy, ExDataTotalTime);
  return moment > global().now() ? moment : 0;
}

void compareBuilding(Report& report, const DBBuild& client, const DBBuild& server) {
  const auto compare = [&](const char* what, int64_t own, int64_t other) {
    // Moments may differ by one, as each side reads its own clock: 1500000001 against 1500000000
    // passes. Smaller values must match exactly, so 4 against 5 is reported.
    const bool sameMoment = other > kEarliestMoment && std::abs(own - other) <= 1;
    if (own == other || sameMoment) return;
    report.compare("building " + std::to_string(server.createid()) + ' ' + what, own, other);
  };
  compare("row of the table", client.id(), server.id());
  compare("cell", buildingKeyOf(client), buildingKeyOf(server));
  compare("time", client.lasttime(), server.lasttime());
  // Row, cell and time have been compared for every building by now; what else counts depends on
  // the type.
  const int type = peer::buildingRow(server).buildType;
  // Equal warehouses may share a resource in any order: their sum is compared.
  if (type == BT_WOODS || type == BT_STONES) return;
  if (type == BT_SMITHY) {
    compare("forge cold at", coldAt(client), coldAt(server));
    const auto isLocked = [](const DBBuild& smithy) {
      // A count left over on a cold forge does not lock it, so the heat is asked for as well.
      return coldAt(smithy) != 0 && peer::slotOf(smithy, ExDataStrengthenCount) != 0;
    };
    // Leaves here so that the forge's raw slots, which may rightly differ, do not reach the loop
    // below.
    return compare("forge locked", isLocked(client), isLocked(server));
  }
  // Runs to the longer of the two lists, so that a slot which only one side has is looked at too.
  for (int slot = 0; slot < std::max(client.exdata_size(), server.exdata_size()); ++slot) {
    compare(("slot " + std::to_string(slot)).c_str(), peer::slotOf(client, slot), peer::slotOf(server, slot));
  }
}

int64_t stockOf(const std::vector<DBBuild*>& warehouses) {
  int64_t stock = 0;
  for (const DBBuild* warehouse : warehouses) stock += peer::slotOf(*warehouse, peer::kStockSlot);
  return stock;
}

void compareCity(Report& report, const GamePlayer& client, peer::PlayerState& server) {
  report.compare("buildings", client.GetBuildingCount(), server.record.city().buildings_size());
  for (const DBBuild& building : server.record.city().buildings()) {
    const DBBuild* own = client.GetBuildingByCreateId(building.createid());
    // A building that the client lacks is compared with an empty record, so its absence shows up
    // value by value. One that only the client has shows in the number of buildings above.
    compareBuilding(report, own ? *own : DBBuild(), building);
  }
  // compareBuilding leaves the slots of these types out, so their stock is checked here as one sum
  // for each type.
  for (const BuildType type : {BT_WOODS, BT_STONES}) {
    report.compare("stock of warehouse type", type, stockOf(client.getBuildByTypeAll(type)),
                   stockOf(peer::buildingsOf(server, type)));
  }
}

Lines idsOf(const FriendListMsg& list) {
  return linesOf(list.info(), [](const FriendInfo& entry) { return std::to_string(entry.info().id()); });
}

void compareFriends(Report& report, const GamePlayer& client, const DBPlayer& server) {
  if (!client.NeedUpdate(kUpdateFriendRequests)) {
    report.compare("friend requests", idsOf(playerData().friendRequests),
                   numberLines(server.friendreqlist()));
  }
  // Gifts and visits come in the same message as the friends, so one mark covers them all. The
  // requests have a mark of their own and are compared before this.
  if (client.NeedUpdate(kUpdateFriends)) return;
  const FriendListMsg& friends = playerData().friends;
  report.compare("friends", idsOf(friends), numberLines(server.friends()));
  report.compare("gifts sent", numberLines(friends.sendgiftidlist()), numberLines(server.sendgiftidlist()));
  report.compare("gifts waiting", numberLines(friends.receivegiftidlist()),
                 numberLines(server.receivegiftidlist()));
  compareRecords(report, "visits", friends.friendcollectidlist(), server.friendcollectidlist());
}

// The client goes on listing a story mission that has paid, until it fetches the list again.
template <typename List>
std::vector<MissionInfo> withoutPaidStory(const List& missions) {
  std::vector<MissionInfo> kept(missions.begin(), missions.end());
  // Run over both sides, so a completed story mission drops out of the comparison wherever it is
  // still listed.
  std::erase_if(kept, [](const MissionInfo& mission) {
    return mission.iscompleted() &&
           peer::rowOf(GetTable().mission, mission.missionid()).type == game::kStoryMissionType;
  });
  return kept;
}

void compareMissions(Report& report, const MissionMsg& server) {
  compareRecords(report, "missions", withoutPaidStory(playerData().missions),
                 withoutPaidStory(server.missions()));
  report.compare("daily missions", numberLines(playerData().dayMissionIds),
                 numberLines(server.daymissionidlist()));
}

// The funds are not compared: only a fetch tells them.
Lines technologiesOf(const google::protobuf::RepeatedPtrField<LeagueScience>& sciences) {
  return linesOf(sciences, [](const LeagueScience& science) { return std::to_string(science.id()); });
}

}  // namespace

std::string modelDifferences(peer::Server& server) {
  // The player must exist already; the pointer is used unchecked.
  const GamePlayer& client = *GetPlayer();
  peer::PlayerState& player = server.player();
  Report report;
  compareNumbers(report, client, player);
  compareIdentity(report, client, player);
  compareBags(report, client, player);
  compareCity(report, client, player);
  compareFriends(report, client, player.record);
  if (!client.NeedUpdate(kUpdateMail)) {
    compareRecords(report, "mail", playerData().mailBox.mails(), player.mailbox.mails());
  }
  if (!client.NeedUpdate(kUpdateMissions)) compareMissions(report, player.missions);
  // Both sides are truth values here and are reported as 1 or 0.
  report.compare("world boss", client.worldBossOpen,
                 server.world().boss.checkUp(server.world().now()) == ERR_OK);
  // Without a league on the server's side there is nothing to compare; a client that still
  // believes in one is caught by the league id in compareIdentity.
  if (const DBLeague* league = server.world().leagues.of(player)) {
    report.compare("technologies", technologiesOf(playerData().league.sciences()),
                   technologiesOf(league->sciences()));
  }
  return report.text;
}

}  // namespace game
