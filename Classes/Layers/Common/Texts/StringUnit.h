#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Label.h"

namespace game {

// The length of the first character: its first byte and the continuation bytes after it. 0 for an empty text
// and for a zero byte.
int count_utf8_data_bytes_num(std::string_view text);
// The same, with the character's code point. A byte that stands alone gives its own value.
int utf8_to_unicode(std::string_view text, char32_t& code);

// Turns rich text into labels and pictures, piece by piece:
//
//   {#00rrggbb...}  a coloured run     {pFILE}  a picture     {v...} {e...}  hidden     a line feed
//
// What is no tag is shown as it stands. A tag that a text leaves open is still open for the next text.
class StringUnit {
 public:
  enum TOKEN_TYPE {
    kNothing = 0,
    kText = 1,
    kBreakTag = 2,
    kColorOpened = 3,
    kColorClosed = 4,
    kPictureOpened = 5,
    kPictureClosed = 6,
    kHiddenVOpened = 7,
    kHiddenEOpened = 9,
    kHiddenEClosed = 10,
  };

  struct Character {
    std::string_view bytes;
    char32_t code = 0;
  };

  static Character getCode(std::string_view text);
  static int getWordWidth(std::string_view character, std::string_view font, int fontSize);
  // Takes as many characters off the front of `text` as fit into the width, and gives them.
  static std::string_view cutStringByWidth(std::string_view& text, float maxWidth, std::string_view font,
                                           int fontSize);

  // The look of the pieces to come.
  void setStyle(const engine::TextStyle& style) { style_ = style; }
  // Takes the next piece, of at most 51 characters, off the front of `text`.
  TOKEN_TYPE getString(std::string_view& text, std::string& piece);
  // Takes pieces off until one is to be shown or hidden. Null does not mean the end: an empty text does.
  engine::Ref<engine::Node> parseString(std::string_view& text);

 private:
  TOKEN_TYPE closeTag();
  engine::Ref<engine::Node> makePicture(std::string_view file) const;

  std::vector<TOKEN_TYPE> openTags_;
  std::vector<engine::Color> outerColors_;
  engine::TextStyle style_;
};

}  // namespace game
