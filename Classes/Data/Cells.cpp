/*
 * Converts a table's GBK text to UTF-8 anew on each call.
 */
#include "Classes/Data/Cells.h"

#include "Classes/Util/Charset.h"

namespace game {

std::string Text::utf8() const { return GBK2Utf8(std::string_view(*this)); }

}  // namespace game
