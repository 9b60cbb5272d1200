// Walking UTF-8 text character by character. A broken byte counts as one character.
#pragma once

#include <cstddef>
#include <string_view>

namespace engine::utf8 {

inline constexpr char32_t kBroken = 0xFFFD;

// The character at `position`, which must lie inside the text; moves `position` past it.
char32_t next(std::string_view text, size_t& position);
size_t length(std::string_view text);
// The first `count` characters.
std::string_view prefix(std::string_view text, size_t count);

}  // namespace engine::utf8
