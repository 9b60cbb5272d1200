/*
 * Lines labels up from left to right; the running size gives each label its place and, after the
 * last, the row its size.
 */
#include "Classes/Layers/Common/Texts/WordRow.h"

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/draw/ColorLayer.h"

namespace game {

using namespace engine;

Ref<Node> createWordRow(std::span<const Words> stretches, float fontSize) {
  const auto row = Node::create();
  Size whole;
  for (const Words& words : stretches) {
    const auto label =
        Label::create(words.text, {.size = fontSize, .color = words.color, .outline = {.width = 1}});
    // The width so far is this label's left edge: after labels of 30 and 20, the third stands at
    // 50.
    addAt(*row, label, {whole.width, 0}, {0, 0});
    if (words.underline > 0)
      label->add(ColorLayer::create(words.color, 255, {label->size().width, words.underline}));
    whole = {whole.width + label->size().width, std::max(whole.height, label->size().height)};
  }
  row->setSize(whole);
  row->setAnchor({0, 0.5});
  return row;
}

}  // namespace game
