/*
 * Turns a chat line into coloured text and lays a tap area over the speaker's name. displayText
 * cuts the line into tag, speaker and words and colours each for its channel. init lays the result
 * out and keeps its size, from which addNameLink places the area, measuring the plain text up to
 * the end of the name. A tap asks the open chat window for the pop-up of that name.
 */
#include "Classes/Layers/Chat/ChatCell.h"

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Chat/ChatLayer.h"
#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/base/Utf8.h"

namespace game {
namespace {

using namespace engine;

// Dictionary texts, each of which opens a colour.
enum Ink {
  kSystemTag = 1908,
  kVipMark = 1909,
  kSpeaker = 1910,
  kSystemWords = 1911,
  kWorldWords = 1912,
  kPrivateWords = 1913,
  kLeagueWords = 1914,
  kWorldTag = 1915,
  kPrivateTag = 1916,
  kLeagueTag = 1917,
};
constexpr int kTextTag = 1;
constexpr float kLineWidth = 770;
constexpr Point kTextPlace{20, 10};
constexpr std::string_view kColon = ": ";
// The model cuts the words short, but not the name before them.
constexpr size_t kMostCharacters = 300;

// The brace closes the colour that the dictionary text opens, so inked pieces can be strung
// together.
std::string inked(Ink ink, std::string_view text) { return localText(ink).append(text).append("}"); }

std::string vipPrefix(const ChatLine& line) {
  if (line.vipLevel <= 0) return {};
  const std::string level = std::to_string(line.vipLevel);
  // Level 5 reads "5" in a private line and "[Vip.5]" elsewhere.
  return line.channel == CHANNEL_PRIVATE ? level : "[Vip." + level + "]";
}

// What the player reads from the line's start on, at least as far as the speaker.
std::string plainLine(const ChatLine& line) {
  if (line.channel != CHANNEL_PRIVATE) return vipPrefix(line) + line.text;
  if (!line.hasSpeaker) return line.text;
  // Colour tags are taken out only before the first colon; what follows is left as it was written.
  // Without a colon the whole text counts as the part before it.
  const size_t colon = std::min(line.secondText.find(kColon), line.secondText.size());
  return withoutColorTags(line.secondText.substr(0, colon)) + line.secondText.substr(colon);
}

}  // namespace

std::string ChatCell::displayText(const ChatLine& line) {
  const std::string_view received = utf8::prefix(line.text, kMostCharacters);
  // With line breaks a player could fill the window, or forge a line of the system's.
  const std::string text = line.channel == CHANNEL_SYSTEM ? std::string(received) : asOneLine(received);
  // Without a bracket, find gives npos, and adding 1 wraps it to 0, so the tag is empty. "[A]Bob:
  // hi" falls into "[A]", "Bob" and ": hi".
  const size_t tagEnd = text.find(']') + 1;
  // Sought behind the tag, so that a colon within it doesn't count. With no colon the rest is all
  // speaker and the words are empty.
  const size_t colon = std::min(text.find(kColon, tagEnd), text.size());
  const std::string tag = text.substr(0, tagEnd), words = text.substr(colon);
  const std::string speaker = inked(kSpeaker, text.substr(tagEnd, colon - tagEnd));
  const std::string markedSpeaker = inked(kVipMark, vipPrefix(line)) + speaker;
  switch (line.channel) {
    case CHANNEL_SYSTEM:
      return inked(kSystemTag, tag) + speaker + inked(kSystemWords, words);
    case CHANNEL_PRIVATE:
      // With no speaker, a colon has no meaning, and all that follows the tag is coloured as
      // words.
      if (!line.hasSpeaker) return inked(kPrivateTag, tag) + inked(kPrivateWords, text.substr(tagEnd));
      return inked(kPrivateTag, tag) + markedSpeaker + inked(kPrivateWords, words);
    case CHANNEL_GUILD:
      return inked(kLeagueTag, tag) + markedSpeaker + inked(kLeagueWords, words);
    default:
      return inked(kWorldTag, tag) + markedSpeaker + inked(kWorldWords, words);
  }
}

Color ChatCell::colorOf(int channel) {
  switch (channel) {
    case CHANNEL_SYSTEM:
      return {255, 0, 0};
    case CHANNEL_PRIVATE:
      return {197, 37, 191};
    case CHANNEL_GUILD:
      return {0, 255, 0};
    default:
      return {};
  }
}

bool ChatCell::init(const ChatLine& line, int linkPriority) {
  line_ = line;
  const auto text = LinearLayout::paragraph(displayText(line), kLineWidth, kFontSize, colorOf(line.channel),
                                            LinearLayout::kLeft);
  // addNameLink needs this height, so it is stored before the link is added.
  textSize_ = text->size();
  addAt(*this, text, kTextPlace, {}, 0, kTextTag);
  if (line.channel != CHANNEL_SYSTEM) addNameLink(linkPriority);
  return true;
}

void ChatCell::addNameLink(int priority) {
  const std::string plain = plainLine(line_);
  const size_t name = plain.find(line_.name);
  // An empty name would be found at 0 and give a link to nobody.
  if (line_.name.empty() || name == std::string::npos) return;
  const float width = measure(plain.substr(0, name + line_.name.size()), getDefaultFont(), kFontSize);
  const auto link = PictureItem::create([this] { ClickName(); });
  // The area runs from the cell's left edge to the end of the name, so a tap on the tag before it
  // counts too. It is no wider than a line and one line high.
  link->setSize({std::min(width, kLineWidth) + kTextPlace.x, lineHeight(getDefaultFont(), kFontSize)});
  addAt(*addMenu(this, priority), link, {0, textSize_.height + kTextPlace.y}, {0, 1});
}

void ChatCell::ClickName() {
  auto* window = sceneChild<ChatLayer>(scene_tag::kChat);
  // The player's own name opens nothing, nor does a tap when the chat window is gone.
  if (window && line_.name != GetPlayer()->GetName()) window->showNamePopUp(line_.name);
}

}  // namespace game
