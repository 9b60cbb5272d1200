/*
 * Walks the visible nodes below a root and reports at most one fault for each text. Whether a text
 * must lie on the screen is handed down the walk: it holds at the root and is lost below a node
 * that may reach beyond the screen. What a text says is checked either way.
 */
#include "engine/test/TextCheck.h"

#include <regex>

#include "engine/base/Utf8.h"
#include "engine/draw/ClipNode.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/draw/Label.h"
#include "engine/draw/Typeface.h"
#include "engine/scene/Director.h"
#include "engine/test/NodeSearch.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/ScrollView.h"

namespace engine {
namespace {

// A label's box has some air around its letters.
constexpr float kSlack = 4;
// Backdrops may be a little larger than the screen; a map is much larger.
constexpr float kMapFactor = 1.15f;

bool isOffScreen(const Node& node) {
  const Rect box = node.worldBox();
  // With a slack of 4, a box at x = -4 still passes and one at x = -5 does not.
  return box.x < -kSlack || box.y < -kSlack || box.x + box.width > kDesignSize.width + kSlack ||
         box.y + box.height > kDesignSize.height + kSlack;
}

bool mayReachBeyondScreen(const Node& node) {
  const Rect box = node.worldBox();
  return as<ScrollView>(&node) || as<ClipNode>(&node) || box.width > kDesignSize.width * kMapFactor ||
         box.height > kDesignSize.height * kMapFactor;
}

bool lacksGlyph(const Label& label) {
  const Ref<Typeface> face = Typeface::get(label.style().font, label.style().size);
  for (size_t position = 0; position < label.text().size();) {
    const char32_t character = utf8::next(label.text(), position);
    // Control characters such as a line break need no glyph.
    if (character >= ' ' && !face->has(character)) return true;
  }
  return false;
}

const char* faultOf(const Node& node, const std::string& text, bool mustBeOnScreen) {
  // The first finds %d, %.2f or %ld anywhere in a text, but not 50%; the second must match the
  // whole text and needs an underscore, as in shop_title.
  static const std::regex conversion("%[0-9.]*l*[dsfu]"), key("[A-Za-z]+(_[A-Za-z0-9]+)+");
  if (std::regex_search(text, conversion)) return "an unfilled conversion";
  if (std::regex_match(text, key)) return "a raw key";
  if (const auto* label = as<Label>(&node); label && lacksGlyph(*label)) return "a missing glyph";
  return mustBeOnScreen && isOffScreen(node) ? "off the screen" : nullptr;
}

void check(const Node& node, bool mustBeOnScreen, const std::function<bool(const Node&)>& isExcused,
           std::vector<std::string>& faults) {
  if (!node.isVisible() || as<EditBox>(&node) || isExcused(node)) return;
  if (as<Label>(&node) || as<GlyphLabel>(&node)) {
    // textOf has a value for both label classes, so value() does not throw.
    const std::string text = textOf(node).value();
    if (const char* fault = text.empty() ? nullptr : faultOf(node, text, mustBeOnScreen))
      faults.push_back(fault + (": " + describe(node)));
  }
  // The node itself was judged by its parent's flag; only what lies below it is let off.
  for (const Ref<Node>& child : node.children())
    check(*child, mustBeOnScreen && !mayReachBeyondScreen(node), isExcused, faults);
}

}  // namespace

std::vector<std::string> textFaults(const Node& root, const std::function<bool(const Node&)>& isExcused) {
  std::vector<std::string> faults;
  check(root, true, isExcused, faults);
  return faults;
}

}  // namespace engine
