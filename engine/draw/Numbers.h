#pragma once

#include <charconv>
#include <optional>
#include <string_view>
#include <vector>

namespace engine {

// The whole numbers of a text like "0 0 40 200"; nothing when anything else stands in it.
inline std::optional<std::vector<int>> readNumbers(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n";
  std::vector<int> numbers;
  for (size_t at = text.find_first_not_of(kBlanks); at != text.npos;
       at = text.find_first_not_of(kBlanks, at)) {
    const auto [end, error] = std::from_chars(&text[at], text.data() + text.size(), numbers.emplace_back());
    if (error != std::errc()) return std::nullopt;
    at = end - text.data();
  }
  return numbers;
}

}  // namespace engine
