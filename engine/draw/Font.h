#pragma once

#include <string>
#include <string_view>

namespace engine {

// The font of labels that name none, a system font, or a file that can't be opened.
void setDefaultFont(std::string_view file);
const std::string& defaultFont();

// The width of one line of text: a whole number, the sum of its characters' widths.
float measure(std::string_view text, std::string_view font, float size);
// The height of one line.
float lineHeight(std::string_view font, float size);

}  // namespace engine
