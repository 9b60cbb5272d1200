// What other players have typed may be empty, endless, no UTF-8, or full of line breaks. These keep it in its
// frame.
#pragma once

#include <string>
#include <string_view>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/draw/Label.h"

namespace game {

// Line breaks and other control characters become blanks, broken bytes question marks.
std::string asOneLine(std::string_view text);

// Shows as much of the text as the label's box holds, then an ellipsis. A box without height holds one line;
// a label without a box, any width.
void showWithinBox(engine::Label& label, std::string_view text);

// Builds a label row that shows the text in that way.
engine::Ref<engine::Label> addWithinBox(int row, engine::Node* parent, std::string_view text,
                                        const RowOptions& options = {});
// The same with the text behind the row's own.
engine::Ref<engine::Label> addAfterCaption(int row, engine::Node* parent, std::string_view text,
                                           const RowOptions& options = {});

// The text without the colour tags of rich text: each "{" goes with the nine characters after it, and each
// "}".
std::string withoutColorTags(std::string_view text);

}  // namespace game
