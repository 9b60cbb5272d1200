/*
 * Computes MD5 digests, in one go or piecewise: md5_starts, then md5_update as often as needed,
 * then md5_finish. The context collects input in a 64-byte block, and its bit count alone tells
 * how full that block is. When the block is full, md5_process folds it into the four state words,
 * which md5_finish copies out as the digest. md5Pwd hashes the password between its two salts.
 */
#include "Classes/Util/MD5.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "PasswordSalts.h"

namespace game {
namespace {

static_assert(std::endian::native == std::endian::little, "words are copied to and from bytes as they are");
// sizeof counts the terminating zero too, hence the 1 on top of the length.
static_assert(sizeof kLeadingSalt == 101 + 1, "PASSWORD_LEADING_SALT must have 101 characters");
static_assert(sizeof kTrailingSalt == 67 + 1, "PASSWORD_TRAILING_SALT must have 67 characters");

constexpr size_t kBlockBytes = 64;
constexpr int kStepsPerRound = 16;
constexpr int kShifts[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
constexpr uint32_t kSines[] = {
    0xd76aa478, 0xe8c7b756, 0x242070db, 0xc1bdceee, 0xf57c0faf, 0x4787c62a, 0xa8304613, 0xfd469501,
    0x698098d8, 0x8b44f7af, 0xffff5bb1, 0x895cd7be, 0x6b901122, 0xfd987193, 0xa679438e, 0x49b40821,
    0xf61e2562, 0xc040b340, 0x265e5a51, 0xe9b6c7aa, 0xd62f105d, 0x02441453, 0xd8a1e681, 0xe7d3fbc8,
    0x21e1cde6, 0xc33707d6, 0xf4d50d87, 0x455a14ed, 0xa9e3e905, 0xfcefa3f8, 0x676f02d9, 0x8d2a4c8a,
    0xfffa3942, 0x8771f681, 0x6d9d6122, 0xfde5380c, 0xa4beea44, 0x4bdecfa9, 0xf6bb4b60, 0xbebfbc70,
    0x289b7ec6, 0xeaa127fa, 0xd4ef3085, 0x04881d05, 0xd9d4d039, 0xe6db99e5, 0x1fa27cf8, 0xc4ac5665,
    0xf4292244, 0x432aff97, 0xab9423a7, 0xfc93a039, 0x655b59c3, 0x8f0ccc92, 0xffeff47d, 0x85845dd1,
    0x6fa87e4f, 0xfe2ce6e0, 0xa3014314, 0x4e0811a1, 0xf7537e82, 0xbd3af235, 0x2ad7d2bb, 0xeb86d391};

size_t bytesInBlock(const MD5::md5_context& context) { return context.bitLength / 8 % kBlockBytes; }

// What a step adds: its round's function of three chaining words, and one word of the block.
uint32_t mix(int step, uint32_t b, uint32_t c, uint32_t d, const uint32_t* words) {
  switch (step / kStepsPerRound) {
    case 0:
      return ((b & c) | (~b & d)) + words[step];
    case 1:
      // This round visits the words in strides of five: step 16 takes (5 * 16 + 1) % 16 = 1, step
      // 17 takes 6.
      return ((d & b) | (~d & c)) + words[(5 * step + 1) % kStepsPerRound];
    case 2:
      return (b ^ c ^ d) + words[(3 * step + 5) % kStepsPerRound];
    default:
      return (c ^ (b | ~d)) + words[7 * step % kStepsPerRound];
  }
}

}  // namespace

MD5::MD5(const unsigned long* words) { std::memcpy(digest_.data(), words, digest_.size()); }

MD5::MD5(std::string_view bytes) {
  GenerateMD5(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
}

void MD5::GenerateMD5(const unsigned char* data, size_t length) {
  md5_context context;
  md5_starts(&context);
  md5_update(&context, data, length);
  md5_finish(&context, digest_.data());
}

void MD5::md5_starts(md5_context* context) {
  *context = {.state = {0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476}};
}

void MD5::md5_update(md5_context* context, const unsigned char* data, size_t length) {
  while (length > 0) {
    const size_t filled = bytesInBlock(*context);
    // With 60 bytes waiting and 10 coming, 4 complete the block, which is processed, and the other
    // 6 start the next one.
    const size_t taken = std::min(length, kBlockBytes - filled);
    std::memcpy(context->block.data() + filled, data, taken);
    context->bitLength += taken * 8;
    data += taken;
    length -= taken;
    if (filled + taken == kBlockBytes) md5_process(context, context->block.data());
  }
}

void MD5::md5_finish(md5_context* context, unsigned char* out16) {
  static constexpr unsigned char kPadding[kBlockBytes] = {0x80};
  // Taken before the padding goes through md5_update, which adds to bitLength.
  const auto length = std::bit_cast<std::array<unsigned char, 8>>(context->bitLength);
  // Pads to 8 bytes short of a block's end, with at least the one byte 0x80. After 3 bytes come 64
  // - 11 = 53, and 3 + 53 + 8 = 64. After 56 bytes comes a full 64, since the length no longer
  // fits, and the input ends at 128.
  md5_update(context, kPadding, kBlockBytes - (bytesInBlock(*context) + length.size()) % kBlockBytes);
  md5_update(context, length.data(), length.size());
  std::memcpy(out16, context->state.data(), sizeof context->state);
}

void MD5::md5_process(md5_context* context, const unsigned char* block64) {
  uint32_t words[kStepsPerRound];
  std::memcpy(words, block64, kBlockBytes);
  auto [a, b, c, d] = context->state;
#pragma GCC unroll 64
  for (int step = 0; step < 4 * kStepsPerRound; ++step) {
    // Must be computed before the words move on by one place, as it needs the old values of all
    // four.
    const uint32_t sum = a + mix(step, b, c, d, words) + kSines[step];
    a = d;
    d = c;
    c = b;
    b += std::rotl(sum, kShifts[step / kStepsPerRound][step % 4]);
  }
  auto& state = context->state;
  // a to d are copies, so the result is added to the state that the block started from.
  state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d};
}

MD5 MD5::operator+(const MD5& other) const {
  MD5 sum;
  for (size_t i = 0; i < digest_.size(); ++i) sum.digest_[i] = digest_[i] ^ other.digest_[i];
  return sum;
}

std::string MD5::ToString() const {
  constexpr char kHexDigits[] = "0123456789abcdef";
  std::string text;
  for (const unsigned char byte : digest_) {
    text += kHexDigits[byte >> 4];
    text += kHexDigits[byte & 0xF];
  }
  return text;
}

std::string md5Pwd(std::string_view password) {
  return MD5(std::string(kLeadingSalt).append(password).append(kTrailingSalt)).ToString();
}

}  // namespace game
