// Reduces a web page to what a reader needs of it: its headings and paragraphs as plain text.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace desktop {

struct TextBlock {
  enum Kind { Paragraph, Heading };

  Kind kind;
  std::string text;

  bool operator==(const TextBlock&) const = default;
};

// Takes any bytes: UTF-8, or else GBK. No block is empty.
std::vector<TextBlock> readPage(std::string_view html);

}  // namespace desktop
