#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace game {

// An MD5 digest (RFC 1321), by which downloads are checked and passwords are sent.
class MD5 {
 public:
  // The running state of one computation.
  struct md5_context {
    uint64_t bitLength;
    std::array<uint32_t, 4> state;
    std::array<unsigned char, 64> block;
  };

  // The digest is all zeros.
  MD5() = default;
  // Takes the 16 bytes at `words` as the digest.
  explicit MD5(const unsigned long* words);
  // The digest of these bytes.
  explicit MD5(std::string_view bytes);

  void GenerateMD5(const unsigned char* data, size_t length);

  static void md5_starts(md5_context* context);
  static void md5_update(md5_context* context, const unsigned char* data, size_t length);
  static void md5_finish(md5_context* context, unsigned char* out16);
  static void md5_process(md5_context* context, const unsigned char* block64);

  // The exclusive or of both digests.
  MD5 operator+(const MD5& other) const;
  bool operator==(const MD5& other) const = default;

  // 32 lower-case hexadecimal digits.
  std::string ToString() const;

 private:
  std::array<unsigned char, 16> digest_{};
};

// What the login service receives in place of the password. Its salts are the build settings
// PASSWORD_LEADING_SALT and PASSWORD_TRAILING_SALT.
std::string md5Pwd(std::string_view password);

}  // namespace game
