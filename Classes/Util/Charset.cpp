/*
 * Converts text between GBK and UTF-8 with iconv, and counts and cuts text without splitting a
 * character. A conversion gives the whole text or none of it: one bad byte leaves the result
 * empty. The functions for UTF-8 convert nothing; they step by the length that each lead byte
 * announces and don't check the bytes behind it.
 */
#include "Classes/Util/Charset.h"

#include <iconv.h>

#include <algorithm>
#include <bit>
#include <cstdint>
#include <optional>

namespace game {
namespace {

constexpr size_t kMostBytesPerByte = 4;
constexpr int kLongestUtf8Character = 6;
// Kept as a char, so that comparing it with a char of the text works whether that type is signed
// or not.
constexpr char kNeverInGBK = '\xFF';

class Converter {
 public:
  Converter(const char* from, const char* to) : handle_(iconv_open(to, from)) {}
  ~Converter() {
    if (isOpen()) iconv_close(handle_);
  }
  Converter(const Converter&) = delete;
  Converter& operator=(const Converter&) = delete;

  // The number of bytes written; nothing when the text does not convert or does not fit.
  std::optional<size_t> convert(std::string_view text, char* out, size_t capacity) {
    if (!isOpen()) return std::nullopt;
    char* in = const_cast<char*>(text.data());
    size_t inLeft = text.size();
    size_t outLeft = capacity;
    // Fails for a bad or cut character and for a full buffer alike. On success `outLeft` has
    // shrunk by the bytes written.
    if (iconv(handle_, &in, &inLeft, &out, &outLeft) == static_cast<size_t>(-1)) return std::nullopt;
    return capacity - outLeft;
  }

  std::string convert(std::string_view text) {
    // ASCII is the same in both encodings, so it gets through even if the converter could not be
    // opened.
    if (isAscii(text)) return std::string(text);
    // Room for 44 bytes when the text has 10. Too little would make iconv fail and lose the whole
    // text.
    std::string out(kMostBytesPerByte * (text.size() + 1), '\0');
    out.resize(convert(text, out.data(), out.size()).value_or(0));
    return out;
  }

 private:
  // `iconv_open` reports a failure as -1, not as null.
  bool isOpen() const { return reinterpret_cast<intptr_t>(handle_) != -1; }

  iconv_t handle_;
};

bool isGBKLead(unsigned char byte) { return byte >= 0x81 && byte != 0xFF; }
bool isGBKTrail(unsigned char byte) { return byte >= 0x40 && byte != 0x7F && byte != 0xFF; }

// A lead byte opens with as many set bits as its character has bytes.
size_t lengthFromLead(unsigned char lead) {
  // 0xE4 is 11100100 and gives 3. A continuation byte has one leading bit and counts as 1, so the
  // result is never 0 and loops always advance.
  const int setBits = std::countl_one(lead);
  return setBits >= 2 && setBits <= kLongestUtf8Character ? setBits : 1;
}

size_t skipCharacters(std::string_view text, size_t position, int64_t count) {
  for (; count > 0 && position < text.size(); --count) position += lengthFromLead(text[position]);
  // A cut last character may announce more bytes than are left, and `substr` would throw for a
  // start beyond the end.
  return std::min(position, text.size());
}

}  // namespace

int code_convert(const char* from, const char* to, const char* in, size_t inLength, char* out,
                 size_t outCapacity) {
  std::fill_n(out, outCapacity, '\0');
  // A result that fills the buffer has no zero behind it.
  return Converter(from, to).convert({in, inLength}, out, outCapacity) ? 0 : -1;
}

// Opening a converter costs more than converting a label's text, so each thread keeps its own.
std::string GBK2Utf8(std::string_view text) {
  thread_local Converter converter("GBK", "UTF-8");
  return converter.convert(text);
}

std::string Utf8ToGBK(std::string_view text) {
  thread_local Converter converter("UTF-8", "GBK");
  return converter.convert(text);
}

std::string GBK2Utf8(const char* text) { return text ? GBK2Utf8(std::string_view(text)) : std::string(); }

std::string Utf8ToGBK(const char* text) { return text ? Utf8ToGBK(std::string_view(text)) : std::string(); }

bool isAscii(std::string_view text) {
  return std::all_of(text.begin(), text.end(), [](unsigned char byte) { return byte < 0x80; });
}

bool isWellFormedGBK(std::string_view text) {
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == kNeverInGBK) return false;
    // A lead byte at the very end fails on the size check, before its missing partner is read.
    if (isGBKLead(text[i]) && (++i == text.size() || !isGBKTrail(text[i]))) return false;
  }
  return true;
}

std::string_view cutGBK(std::string_view text, size_t maxBytes) {
  if (text.size() <= maxBytes) return text;
  size_t end = 0;
  // `end` stays one character behind `next`. For two pairs and a limit of 3, `next` goes 0, 2, 4
  // and `end` stops at 2.
  for (size_t next = 0; next <= maxBytes; next += isGBKLead(text[next]) ? 2 : 1) end = next;
  return text.substr(0, end);
}

int calculateUtf8StringLength(const char* text, int* multiByteCount) {
  const std::string_view bytes = text ? text : "";
  int characters = 0;
  int multiByte = 0;
  for (size_t position = 0; position < bytes.size(); ++characters) {
    const unsigned char lead = bytes[position];
    // A stray continuation byte counts like the lead byte with the same lower bits.
    const size_t length = lead < 0x80 ? 1 : lengthFromLead(lead | 0xC0);
    if (length > 1) ++multiByte;
    position += length;
  }
  if (multiByteCount) *multiByteCount = multiByte;
  return characters;
}

std::string utf8_substr(std::string_view text, unsigned start, int count) {
  const size_t first = skipCharacters(text, 0, start);
  return std::string(text.substr(first, skipCharacters(text, first, count) - first));
}

std::string utf8_substr_by_charlength(std::string_view text, int maxBytes) {
  // A negative limit becomes 0 before the change to an unsigned type, where it would be huge.
  const size_t limit = std::min<size_t>(std::max(maxBytes, 0), text.size());
  size_t end = 0;
  while (end < limit && end + lengthFromLead(text[end]) <= limit) end += lengthFromLead(text[end]);
  return std::string(text.substr(0, end));
}

}  // namespace game
