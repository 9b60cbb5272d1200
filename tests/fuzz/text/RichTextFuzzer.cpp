// Any bytes as another player's chat line; the first is the width. Wrapping must lose no text.
#include <cstdlib>

#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "engine/base/Files.h"

namespace {

constexpr int kFontSize = 20;

std::string textOf(const engine::Node& layout) {
  std::string text;
  for (const auto& child : layout.children()) {
    if (const auto* label = engine::as<engine::Label>(child.get())) text += label->text();
  }
  return text;
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size == 0) return 0;
  engine::files().setPackageRoot("build/pack/");
  const std::string_view text(reinterpret_cast<const char*>(data) + 1, size - 1);
  const auto wrapped = game::LinearLayout::paragraph(text, data[0], kFontSize);
  if (textOf(*wrapped) != textOf(*game::LinearLayout::line(text, kFontSize))) std::abort();
  return 0;
}
