/*
 * Decodes UTF-8 strictly, one character at a time. `length` and `prefix` walk with `next`, so they
 * agree with it on what one character is, broken bytes included.
 */
#include "engine/base/Utf8.h"

namespace engine::utf8 {

char32_t next(std::string_view text, size_t& position) {
  const auto lead = static_cast<unsigned char>(text[position++]);
  if (lead < 0x80) return lead;
  const size_t following = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
  if (lead < 0xC2 || lead > 0xF4 || following > text.size() - position) return kBroken;

  // The mask keeps the lead's own bits: E2 82 AC has two following bytes, so 0x0F leaves 2, and
  // the loop makes it 0x82, then 0x20AC.
  char32_t character = lead & (0x3F >> following);
  for (const char c : text.substr(position, following)) {
    if ((c & 0xC0) != 0x80) return kBroken;
    character = character << 6 | (c & 0x3F);
  }
  constexpr char32_t kLowest[] = {0, 0x80, 0x800, 0x10000};
  const bool surrogate = character >= 0xD800 && character <= 0xDFFF;
  // Refuses overlong forms such as E0 80 80. `position` is then just past the lead, so the next
  // call looks at the byte after it.
  if (character < kLowest[following] || character > 0x10FFFF || surrogate) return kBroken;
  position += following;
  return character;
}

size_t length(std::string_view text) {
  size_t count = 0;
  for (size_t position = 0; position < text.size(); ++count) next(text, position);
  return count;
}

std::string_view prefix(std::string_view text, size_t count) {
  size_t position = 0;
  for (; position < text.size() && count > 0; --count) next(text, position);
  return text.substr(0, position);
}

}  // namespace engine::utf8
