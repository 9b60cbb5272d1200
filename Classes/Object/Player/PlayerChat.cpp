/*
 * Keeps the chat's lines and the conversations with nearby players in memory, and stores each
 * conversation in a log of its own on the device. A new message comes in through Add_Message,
 * which cuts it to length, files it with Add_Message2 and appends it to the partner's log. The
 * first nearby list sets `areaLogsLoaded` and reads the logs back through replayLogs, which also
 * files with Add_Message2, so that nothing is written to a log twice. The free functions work on
 * the player that GetPlayer() returns, and thus on the same maps as the methods.
 */
#include "Classes/Object/Player/PlayerChat.h"

#include <filesystem>

#include "Classes/Core/Hooks/Chat.h"
#include "Classes/Core/Hooks/Social.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Rules/Constants.h"
#include "Classes/Util/Strings.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Notices.h"
#include "engine/base/Utf8.h"

namespace game {
namespace {

// Else a flood of messages would fill the device. No bubble shows more characters.
constexpr size_t kMostConversations = 100, kMostCharacters = 1000;
// What is beyond them goes in one piece, as the open conversation is laid out anew then.
constexpr size_t kMostMessages = 100, kMostSpareMessages = 100;
// In bytes: 131072, so that shortenLog keeps about the last 65536.
constexpr size_t kLongestLog = 1 << 17;

// A log holds one message a line, each behind its mark.
constexpr std::string_view kReceivedMark = "#1";
constexpr std::string_view kSentMark = "#2";

// The folder bears the player's own id, so that two accounts on one device keep their logs apart.
std::string logFolder() { return engine::files().writableFolder() + std::to_string(GetPlayer()->GetUUID()); }

std::string logPath(int64_t otherId) {
  const std::string path = logFolder() + '/' + std::to_string(otherId) + ".log";
  engine::log(engine::LogLevel::Debug, "player", "%s", path.c_str());
  return path;
}

// Keeps the newer half of a log that has grown too long.
void shortenLog(int64_t otherId) {
  const std::string path = logPath(otherId), log = engine::files().read(path).value_or("");
  // The cut falls behind a line break, so that the first line kept is whole and still has its
  // mark. In a log of 140000 bytes the search for the break starts at 74464.
  if (log.size() > kLongestLog)
    engine::files().write(path,
                          std::string_view(log).substr(log.find('\n', log.size() - kLongestLog / 2) + 1));
}

// Keeps as many logs as there may be conversations: those that were written last.
void dropOldLogs() {
  std::vector<std::filesystem::directory_entry> logs;
  std::error_code failed;
  // With `failed` a folder that does not exist yet ends the loop at once instead of throwing.
  for (const auto& file : std::filesystem::directory_iterator(logFolder(), failed)) {
    if (file.path().extension() == ".log") logs.push_back(file);
  }
  // A log that vanishes meanwhile gets the earliest possible time instead of an exception, and so
  // sorts last.
  const auto age = [](const auto& log) {
    std::error_code gone;
    return log.last_write_time(gone);
  };
  std::ranges::sort(logs, std::ranges::greater(), age);
  // Newest first, so that of 103 logs those at 100, 101 and 102 go.
  for (size_t i = kMostConversations; i < logs.size(); ++i) std::filesystem::remove(logs[i].path(), failed);
}

bool appendToLog(int64_t otherId, AreaMessage::Kind kind, std::string text) {
  // Else the sender could add lines of his own making, such as one that the player is said to have written.
  std::ranges::replace(text, '\n', ' ');
  const std::string line = std::string(kind == AreaMessage::kSent ? kSentMark : kReceivedMark) + text + '\n';
  // The folder has to exist before the append. False tells the caller that the message is not on
  // the device.
  return engine::files().makeFolder(logFolder()) && engine::files().append(logPath(otherId), line);
}

void replayLog(const PlayerAreaData& other) {
  std::vector<std::string> lines;
  split(lines, engine::files().read(logPath(other.id)).value_or(""), "\n");
  for (const std::string& line : lines) {
    // A line with neither mark is skipped. Both marks have two characters, so one length cuts off
    // either. Logs hold no times, hence the 0.
    const bool received = line.starts_with(kReceivedMark);
    if (!received && !line.starts_with(kSentMark)) continue;
    Add_Message2(received ? AreaMessage::kReceived : AreaMessage::kSent, line.substr(kSentMark.size()), 0,
                 other);
  }
}

std::string nameAt(const google::protobuf::RepeatedPtrField<std::string>& names, int index) {
  const std::string* name = entryAt(names, index);
  return name ? *name : std::string();
}

// The name's place in the list, to which it is added if need be.
int placeOf(google::protobuf::RepeatedPtrField<std::string>& names, const std::string& name) {
  // An unknown name gives the list's size, which is just the place that Add() then fills.
  const int place = static_cast<int>(std::find(names.begin(), names.end(), name) - names.begin());
  if (place == names.size()) *names.Add() = name;
  return place;
}

// The reverse of areaDataOf. Names are stored as places in the list's own tables, so the entry is
// valid only in the list passed here.
NearPlayer entryOf(const PlayerAreaData& data, NearPlayerList& list) {
  NearPlayer entry;
  entry.set_name(data.name);
  entry.set_id(data.id);
  entry.set_lat(data.lat);
  entry.set_lng(data.lng);
  entry.set_fight(data.fight);
  entry.set_level(data.level);
  entry.set_faceid(data.face);
  entry.set_time(data.time);
  entry.set_gamename(placeOf(*list.mutable_gamelist(), data.gameName));
  entry.set_servername(placeOf(*list.mutable_serverlist(), data.serverName));
  entry.set_sex(data.sex);
  return entry;
}

}  // namespace

void PlayerChat::addChatLine(ChatLine line) {
  countLine(line.channel, 1);
  commonChatData.push_back(std::move(line));
  // The new line is counted before the oldest is dropped, so `channelCounts` keeps matching the
  // deque. With a limit of 50, the 51st line pushes out the first.
  if (std::ssize(commonChatData) > TableHelper::getConstValue(kChatLinesKept)) {
    countLine(commonChatData.front().channel, -1);
    commonChatData.pop_front();
  }
  hook::refreshChat();
}

void PlayerChat::countLine(int channel, int change) {
  // The check guards the array's index. A line of an unknown channel is kept but not counted.
  if (ChatChannelType_IsValid(channel)) channelCounts[channel] += change;
}

void PlayerChat::clear_CommonChatData() {
  commonChatData.clear();
  channelCounts = {};
}

void PlayerChat::clearAllChatData() {
  clear_CommonChatData();
  areaMessageLists.clear();
}

void PlayerChat::setNearPlayers(const NearPlayerList& list) {
  nearPlayers = list;
  eraseFirst(*nearPlayers.mutable_pl(),
             [](const NearPlayer& entry) { return entry.id() == GetPlayer()->GetUUID(); });
  // This has to come before replayLogs, which goes through `nearPlayers`: a partner who is no
  // longer nearby would otherwise miss his log.
  listEveryPartner();
  if (!std::exchange(areaLogsLoaded, true)) {
    // Old logs go first, so that none of them is replayed.
    dropOldLogs();
    replayLogs();
  }
  hook::refreshNearbyList();
}

void PlayerChat::listEveryPartner() {
  for (const auto& [id, conversation] : areaMessageLists) {
    if (std::ranges::count(nearPlayers.pl(), id, &NearPlayer::id) == 0)
      *nearPlayers.add_pl() = entryOf(conversation.data, nearPlayers);
  }
}

void PlayerChat::replayLogs() {
  for (const NearPlayer& entry : nearPlayers.pl()) {
    // What arrived earlier in this login is in the log too, at its end. It is kept as it came, with its time.
    AreaMessageList* conversation = GetAreaMessageListById(entry.id());
    // Emptying the list lets the older messages from the log take their place in front. The
    // pointer stays good while replayLog adds conversations, as a map does not move its entries.
    const auto live = conversation ? std::exchange(conversation->messages, {}) : std::vector<AreaMessage>();
    replayLog(areaDataOf(entry));
    if (!conversation) continue;
    auto& messages = conversation->messages;
    // With two live messages and five from the log, the log's last two go and the live two follow
    // the other three. The minimum covers a log that holds fewer lines than are live, as after a
    // failed append.
    messages.erase(messages.end() - std::min(std::ssize(live), std::ssize(messages)), messages.end());
    messages.insert(messages.end(), live.begin(), live.end());
  }
}

PlayerAreaData PlayerChat::areaDataOf(const NearPlayer& entry) const {
  return {.name = entry.name(),
          .id = entry.id(),
          .lat = entry.lat(),
          .lng = entry.lng(),
          .fight = entry.fight(),
          .level = entry.level(),
          .face = entry.faceid(),
          .time = entry.time(),
          .gameName = nameAt(nearPlayers.gamelist(), entry.gamename()),
          .serverName = nameAt(nearPlayers.serverlist(), entry.servername()),
          .sex = entry.sex()};
}

bool PlayerChat::AreaIsHaveNewMessage() const {
  return std::ranges::any_of(areaMessageLists, [](const auto& entry) { return entry.second.unread; });
}

AreaMessageList* PlayerChat::GetAreaMessageListById(int64_t id) {
  const auto found = areaMessageLists.find(id);
  return found == areaMessageLists.end() ? nullptr : &found->second;
}

void Add_Message(AreaMessage::Kind kind, const std::string& received, int64_t time,
                 const PlayerAreaData& other) {
  auto& conversations = GetPlayer()->areaMessageLists;
  // The player may still open a conversation beyond the limit himself; only a stranger's message
  // is dropped, before memory or log is touched.
  if (kind != AreaMessage::kSent && conversations.size() >= kMostConversations &&
      !conversations.contains(other.id))
    return;
  const std::string text(engine::utf8::prefix(received, kMostCharacters));
  // This must come before the lookup below. Add_Message2 stores the partner's data only for a new
  // conversation, and `[]` would create one with empty data.
  Add_Message2(kind, text, time, other);
  AreaMessageList& conversation = conversations[other.id];
  if (kind != AreaMessage::kSent) {
    if (other.id != GetPlayer()->areaChatPartner) conversation.unread = true;
    engine::notices().post(notice::kNearbyMessage);
  }
  if (appendToLog(other.id, kind, text)) hook::refreshNearbyList();
  // Add_Message2 cuts 200 messages back to 100, so the size passes through this value about once
  // in a hundred messages, and the log is not read for each one.
  if (conversation.messages.size() == kMostMessages) shortenLog(other.id);
}

void Add_Message2(AreaMessage::Kind kind, const std::string& text, int64_t time,
                  const PlayerAreaData& other) {
  const auto [place, isNew] = GetPlayer()->areaMessageLists.try_emplace(other.id);
  // The partner's data stays as it was at the first message; later messages bring only their own
  // face.
  if (isNew) place->second.data = other;
  std::vector<AreaMessage>& messages = place->second.messages;
  messages.push_back({kind, time, text, other.face});
  if (messages.size() == kMostMessages + kMostSpareMessages)
    messages.erase(messages.begin(), messages.begin() + kMostSpareMessages);
  hook::refreshAreaMessages(other);
}

}  // namespace game
