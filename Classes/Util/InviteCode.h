// A player's id as the short code that friends type in: base 24, without vowels or look-alike characters.
#pragma once

#include <cstdint>

namespace game {

// Writes min(width, 8) bytes: the digits, most significant first, then zero bytes; no terminating zero of its
// own. A value of more than 8 digits has no code and gives zero bytes only. Returns `out`.
char* itob24(uint64_t value, char* out, unsigned width);

// The value of a code in either case, -1 for an empty one. A character that is no digit counts as -1.
// The code ends at its terminating zero; `length` is not used.
int64_t b24toi(const char* code, unsigned length = 0);

}  // namespace game
