/*
 * Shows players who have told their position to one another and carries short messages between
 * them. SetLocation stores the position that GetNearData later lists and that messages take along.
 * A message goes straight to an addressee with a link; otherwise it waits in his record until his
 * next GetNearData sends it.
 */
#include "peer/calls/NearbyCalls.h"

#include "peer/Server.h"

namespace peer {
namespace {

constexpr const char* kGameName = "三国";

}  // namespace

std::string NearbyCalls::serverName() {
  // With no server listed the name is empty, as servers(0) may not be read then.
  return world().servers.servers().empty() ? "" : world().servers.servers(0).name();
}

void NearbyCalls::SetLocation(const float& latitude, const float& longitude) {
  player().latitude = latitude;
  player().longitude = longitude;
}

// The world is small enough for everyone to count as near. Messages that waited follow the list.
void NearbyCalls::GetNearData(Int) {
  NearPlayerList list;
  list.add_gamelist(kGameName);
  list.add_serverlist(serverName());
  for (const auto& [id, other] : world().players) {
    // Latitude and longitude both at 0 stand for a player who has not told his position.
    if (other.latitude == 0 && other.longitude == 0) continue;
    NearPlayer& shown = *list.add_pl();
    shown.set_name(other.name());
    shown.set_id(id);
    shown.set_lat(other.latitude);
    shown.set_lng(other.longitude);
    shown.set_fight(other.fightPower());
    shown.set_level(other.attribute(PDT_LEVEL));
    shown.set_faceid(other.record.avatarid());
    shown.set_time(other.record.lastlogintime());
    // Both numbers are places in the lists filled above, which hold one entry each, at 0.
    shown.set_gamename(0);
    shown.set_servername(0);
    shown.set_sex(other.record.gender());
  }
  SendNearData(list);

  Area_Message_List waiting;
  // The swap moves the messages out and leaves the record's list empty, so they are not sent again
  // next time.
  waiting.mutable_areamessagelist()->Swap(player().record.mutable_areamessagelist());
  if (waiting.areamessagelist_size() > 0) SendAreaMessageList(waiting);
}

void NearbyCalls::SendMessage2WorkerByAreaPlayer(const long long& id, Text text) {
  PlayerState* addressee = world().findPlayer(id);
  // The call returns nothing, so a message without a known addressee or without text is dropped
  // silently.
  if (!addressee || text.empty()) return;
  Area_Message_One message;
  message.set_fromplayername(player().name());
  message.set_fromplayerid(player().id());
  message.set_gamename(kGameName);
  message.set_servername(serverName());
  message.set_content(text);
  message.set_time(world().now());
  message.set_face(player().record.avatarid());
  message.set_lat(player().latitude);
  message.set_lng(player().longitude);
  message.set_fight(player().fightPower());
  message.set_level(player().attribute(PDT_LEVEL));
  message.set_sex(player().record.gender());
  if (PlayerLink* link = server().linkOf(*addressee)) return link->PushMessage2ClientByAreaPlayer(message);
  *addressee->record.add_areamessagelist() = message;
}

}  // namespace peer
