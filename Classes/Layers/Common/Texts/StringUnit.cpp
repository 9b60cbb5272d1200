/*
 * Cuts rich text into tokens and turns them into labels and pictures. `parseString` drives the
 * work: it has `getString` take one token off the front of the view, then changes the style and
 * goes on, or gives a node or null. Open tags, outer colours and the style live in the object, so
 * a closing brace belongs to the tag opened last. The tokens and the cutting by width both rest on
 * `getCode`, which keeps the bytes of a character together.
 */
#include "Classes/Layers/Common/Texts/StringUnit.h"

#include <charconv>

#include "engine/base/Files.h"
#include "engine/draw/Sprite.h"

namespace game {
namespace {

using namespace engine;

constexpr size_t kLongestCharacter = 6;
constexpr int kLongestPiece = 51;
constexpr int kColorDigits = 8;
constexpr int kPictureAboveFontSize = 2;
constexpr std::string_view kLineFeed = "\n";
constexpr std::string_view kBreak = "{n}";
constexpr size_t kOpeningLength = 2;

bool isAsciiByte(char byte) { return static_cast<unsigned char>(byte) < 0x80; }
// True for 0x80 to 0xBF, the bytes whose top two bits are 10.
bool isContinuation(char byte) { return (byte & 0xC0) == 0x80; }

// The tag with which the text begins.
StringUnit::TOKEN_TYPE openingTag(std::string_view text) {
  if (text.starts_with("{#")) return StringUnit::kColorOpened;
  if (text.starts_with("{p")) return StringUnit::kPictureOpened;
  if (text.starts_with("{v")) return StringUnit::kHiddenVOpened;
  if (text.starts_with("{e")) return StringUnit::kHiddenEOpened;
  return StringUnit::kNothing;
}

bool takeFront(std::string_view& text, std::string_view front) {
  if (!text.starts_with(front)) return false;
  text.remove_prefix(front.size());
  return true;
}

Color readColor(std::string_view digits) {
  uint32_t value = 0;
  // The value stays 0, which is black, when no hex digit leads. The first two of eight digits are
  // dropped below: 00ff8000 gives 255, 128, 0.
  std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
  return Color(value >> 16 & 0xFF, value >> 8 & 0xFF, value & 0xFF);
}

// Other players write rich text too: it may show the game's pictures, but no other file of the device.
bool isPictureOfTheGame(std::string_view file) {
  return !file.starts_with('/') && file.find("..") == std::string_view::npos &&
         (file.ends_with(".png") || file.ends_with(".jpg")) && files().exists(file);
}

}  // namespace

int count_utf8_data_bytes_num(std::string_view text) {
  if (text.empty() || text[0] == '\0') return 0;
  if (isAsciiByte(text[0])) return 1;
  // Counts the bytes that are really there instead of the length that the first byte announces, so
  // a character cut off by the end of the view is not read past it.
  size_t count = 1;
  while (count < std::min(text.size(), kLongestCharacter) && isContinuation(text[count])) ++count;
  return static_cast<int>(count);
}

int utf8_to_unicode(std::string_view text, char32_t& code) {
  const int count = count_utf8_data_bytes_num(text);
  code = count > 0 ? static_cast<unsigned char>(text[0]) : 0;
  // Keeps the first byte's share of the code point. For E4 B8 AD the mask is 0x7F >> 3 = 0x0F,
  // which leaves 4; the loop then makes 0x138 and 0x4E2D.
  if (count > 1) code &= 0x7F >> count;
  for (int index = 1; index < count; ++index) code = code << 6 | (text[index] & 0x3F);
  return count;
}

StringUnit::Character StringUnit::getCode(std::string_view text) {
  Character character;
  character.bytes = text.substr(0, utf8_to_unicode(text, character.code));
  return character;
}

// The engine keeps the widths that it has measured.
int StringUnit::getWordWidth(std::string_view character, std::string_view font, int fontSize) {
  return static_cast<int>(measure(character, font, static_cast<float>(fontSize)));
}

std::string_view StringUnit::cutStringByWidth(std::string_view& text, float maxWidth, std::string_view font,
                                              int fontSize) {
  const std::string_view whole = text;
  float width = 0;
  while (width < maxWidth) {
    const std::string_view character = getCode(text).bytes;
    width += static_cast<float>(getWordWidth(character, font, fontSize));
    // Tested before the character is taken off, so one that would overshoot stays in `text`: with
    // characters 10 wide and a limit of 25, two are taken. An empty character means the end or a
    // zero byte, where the loop could not move on.
    if (character.empty() || width > maxWidth) break;
    text.remove_prefix(character.size());
  }
  // The result is a view into the caller's text and must not outlive it.
  return whole.substr(0, whole.size() - text.size());
}

StringUnit::TOKEN_TYPE StringUnit::closeTag() {
  // The caller has to make sure that a tag is open; `back` on an empty vector is undefined.
  const TOKEN_TYPE opened = openTags_.back();
  openTags_.pop_back();
  switch (opened) {
    case kColorOpened:
      return kColorClosed;
    case kPictureOpened:
      return kPictureClosed;
    case kHiddenEOpened:
      return kHiddenEClosed;
    default:
      return kNothing;
  }
}

StringUnit::TOKEN_TYPE StringUnit::getString(std::string_view& text, std::string& piece) {
  piece.clear();
  // A line feed is a piece of its own, so a label holds either that alone or text without any.
  if (takeFront(text, kLineFeed)) {
    piece = kLineFeed;
    return kText;
  }
  if (takeFront(text, kBreak)) return kBreakTag;
  // With no tag open, the brace falls through to the loop below and is kept as text.
  if (!openTags_.empty() && takeFront(text, "}")) return closeTag();

  const TOKEN_TYPE tag = openingTag(text);
  if (tag != kNothing) {
    openTags_.push_back(tag);
    text.remove_prefix(kOpeningLength);
  }
  // A colour takes its digits only, which leaves the run itself for the next calls: {#00ff0000Hi}
  // gives the colour, then Hi as text, then the closing.
  const int longest = tag == kColorOpened ? kColorDigits : kLongestPiece;
  for (int count = 0; count < longest && !text.empty(); ++count) {
    // Swallowed, and ends the piece. A zero byte has no length for `getCode`, so without this it
    // would stay at the front, and a caller that loops until the text is empty would not finish.
    if (text[0] == '\r' || text[0] == '\0') {
      text.remove_prefix(1);
      break;
    }
    const bool closes = text[0] == '}' && !openTags_.empty();
    // Whatever the next call has to recognise at the front must end the piece here, or it would be
    // shown as plain text.
    if (closes || text.starts_with(kLineFeed) || text.starts_with(kBreak) || openingTag(text) != kNothing)
      break;
    const std::string_view character = getCode(text).bytes;
    piece += character;
    text.remove_prefix(character.size());
  }
  // A lone carriage return leaves neither a tag nor a piece, and so gives `kNothing`.
  return tag == kNothing && !piece.empty() ? kText : tag;
}

Ref<Node> StringUnit::parseString(std::string_view& text) {
  std::string piece;
  while (true) {
    switch (getString(text, piece)) {
      case kText:
        return Label::create(piece, style_);
      case kPictureOpened:
        return makePicture(piece);
      case kColorOpened:
        // The colour in force is saved as it is replaced, so nested runs return to the one around
        // them.
        outerColors_.push_back(std::exchange(style_.color, readColor(piece)));
        break;
      case kColorClosed:
        if (outerColors_.empty()) break;
        style_.color = outerColors_.back();
        outerColors_.pop_back();
        break;
      case kPictureClosed:
      case kHiddenEClosed:
        break;
      default:
        // The token is already off the text, so a caller's loop moves on in spite of the null.
        return nullptr;
    }
  }
}

Ref<Node> StringUnit::makePicture(std::string_view file) const {
  const Ref<Sprite> picture = isPictureOfTheGame(file) ? Sprite::create(file) : nullptr;
  // Scales the picture to a little more than the height of the letters: at font size 20, one that
  // is 44 high gets (20 + 2) / 44 = 0.5.
  if (picture) picture->setScale((style_.size + kPictureAboveFontSize) / picture->size().height);
  return picture;
}

}  // namespace game
