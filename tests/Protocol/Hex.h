// Bytes written as "08 AC 02", so that tests can show them.
#pragma once

#include <cstdio>
#include <sstream>
#include <string>
#include <string_view>

namespace net {

inline std::string toHex(std::string_view bytes) {
  std::string text;
  for (const unsigned char byte : bytes) {
    char digits[4];
    std::snprintf(digits, sizeof digits, text.empty() ? "%02X" : " %02X", byte);
    text += digits;
  }
  return text;
}

inline std::string fromHex(const std::string& text) {
  std::istringstream digits(text);
  std::string bytes;
  for (int byte; digits >> std::hex >> byte;) bytes += static_cast<char>(byte);
  return bytes;
}

}  // namespace net
