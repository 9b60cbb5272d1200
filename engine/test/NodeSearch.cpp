/*
 * Walks the shown node tree, either to find a node or to print it. A hidden node takes all below
 * it out of both walks, while a part of a Composite is passed over itself but its children are
 * still visited. The printed lines come from describe, which takes its quoted text from textOf.
 */
#include "engine/test/NodeSearch.h"

#include <sstream>

#include "engine/draw/GlyphLabel.h"
#include "engine/draw/Label.h"
#include "engine/ui/Widget.h"

namespace engine {
namespace {

// The search goes back from the first '<', so a namespace among template arguments is left alone:
// engine::Box<engine::Node> gives Box<engine::Node>.
std::string withoutNamespaces(const std::string& name) {
  const size_t scope = name.rfind("::", name.find('<'));
  return scope == std::string::npos ? name : name.substr(scope + 2);
}

bool isControlPart(const Node& node) {
  const Composite* control = as<Composite>(node.parent());
  return control && control->isPart(node);
}

void appendTree(const Node& node, size_t depth, std::string& text) {
  if (!node.isVisible()) return;
  // Only a printed node deepens its children, so what lies in a part is indented straight under
  // the control.
  if (!isControlPart(node)) text.append(2 * depth++, ' ').append(describe(node)).push_back('\n');
  for (const Ref<Node>& child : node.children()) appendTree(*child, depth, text);
}

}  // namespace

Node* findShown(Node* root, const std::function<bool(Node&)>& matches) {
  if (!root || !root->isVisible()) return nullptr;
  for (auto child = root->children().rbegin(); child != root->children().rend(); ++child) {
    if (Node* found = findShown(*child, matches)) return found;
  }
  return !isControlPart(*root) && matches(*root) ? root : nullptr;
}

std::optional<std::string> textOf(const Node& node) {
  if (const Label* label = as<Label>(&node)) return label->text();
  if (const GlyphLabel* label = as<GlyphLabel>(&node)) return label->text();
  for (const Ref<Node>& child : node.children()) {
    // Plain children do not lend their text to a node, or a panel would be described by whatever
    // label it holds.
    if (!child->isVisible() || !isControlPart(*child)) continue;
    if (auto text = textOf(*child)) return text;
  }
  return std::nullopt;
}

std::string describe(const Node& node) {
  std::ostringstream line;
  line << withoutNamespaces(classNameOf(node));
  if (const Widget* widget = as<Widget>(&node); widget && !widget->name().empty())
    line << ' ' << widget->name();
  if (node.tag() != Node::kNoTag) line << " tag=" << node.tag();
  if (node.z() != 0) line << " z=" << node.z();
  const Rect box = node.worldBox();
  line << " [" << std::lround(box.x) << ' ' << std::lround(box.y) << ' ' << std::lround(box.width) << ' '
       << std::lround(box.height) << ']';
  if (const auto text = textOf(node)) line << " \"" << *text << '"';
  return line.str();
}

std::string describeTree(const Node* root) {
  std::string text;
  if (root) appendTree(*root, 0, text);
  return text;
}

}  // namespace engine
