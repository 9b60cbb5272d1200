/*
 * Builds the lines that the chat shows. broadcastLine puts a heading chosen by channel before the
 * text; spokenLine does so only for private talk, where the wording depends on who speaks. Both
 * cut long texts first, so headings and names are never shortened.
 */
#include "Classes/Object/Player/ChatLines.h"

#include "Classes/Data/LocalText.h"
#include "Classes/Rules/Kinds.h"
#include "engine/base/Utf8.h"

namespace game {
namespace {

// Dictionary texts.
constexpr int kTextNotOnline = 1745;
constexpr int kTextVipTagStart = 1909;

// A text of more bytes than this is cut to so many characters.
constexpr size_t kLongestWholeText = 150;
constexpr size_t kBroadcastCharacters = 150;
constexpr size_t kSpokenCharacters = 50;

// The test counts bytes but the cut counts characters. A spoken text of 120 plain letters stays
// whole, while one of 151 is cut to 50.
std::string shortened(std::string_view text, size_t characters) {
  return std::string(text.size() > kLongestWholeText ? engine::utf8::prefix(text, characters) : text);
}

// A level outside the VIP range leaves the bare name. Level 3 gives the dictionary text, then
// "[Vip.3]}", then the name.
std::string withVipTag(const Speaker& speaker) {
  if (speaker.vipLevel < VIPLevel_1 || speaker.vipLevel > VIPLevel_10) return speaker.name;
  return localText(kTextVipTagStart) + "[Vip." + std::to_string(speaker.vipLevel) + "]}" + speaker.name;
}

std::string youSayTo(const std::string& name) {
  return localText("privatechanel") + localText("nindui") + name + localText("shuo") + ": ";
}

std::string saysToYou(const std::string& name) {
  return localText("privatechanel") + name + localText("duinin") + localText("shuo") + ": ";
}

std::string broadcastHeading(int channel, const std::string& from) {
  switch (channel) {
    case CHANNEL_SYSTEM:
      return localText("systemchanel") + from + ": ";
    case CHANNEL_WORLD:
      return localText("wordchanel") + from + ": ";
    case CHANNEL_PRIVATE:
      return youSayTo(from);
    case CHANNEL_GUILD:
      return localText("guildchanel") + from + ": ";
    // An unknown channel gets no heading at all, so its line shows the text without the sender's
    // name.
    default:
      return {};
  }
}

}  // namespace

ChatLine broadcastLine(int channel, int64_t time, const Speaker& from, std::string_view text) {
  const std::string shown = broadcastHeading(channel, from.name) + shortened(text, kBroadcastCharacters);
  return {channel, time, from.name, from.vipLevel, shown, false, {}};
}

ChatLine spokenLine(int channel, int64_t time, const Speaker& from, const Speaker& to, bool isOwn,
                    std::string_view text) {
  // `other` is the person whose name the line carries: the speaker, or in the player's own private
  // lines the one spoken to.
  const auto line = [&](const Speaker& other, const std::string& shown, bool hasSpeaker) {
    return ChatLine{channel, time, other.name, ChatLine::kNoVipMark, shown, hasSpeaker, shown};
  };
  const std::string said = shortened(text, kSpokenCharacters);
  if (channel != CHANNEL_PRIVATE) return line(from, said, true);
  if (!isOwn) return line(from, saysToYou(withVipTag(from)) + said, true);
  // A text equal to kNotOnline is a notice and not something said. It is replaced by a dictionary
  // text with the listener's name, and the line counts as having no speaker.
  if (said != kNotOnline) return line(to, youSayTo(withVipTag(to)) + said, true);
  return line(to, localText("privatechanel") + localText(kTextNotOnline, to.name), false);
}

}  // namespace game
