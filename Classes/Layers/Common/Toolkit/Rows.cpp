#include "Classes/Layers/Common/Toolkit/Rows.h"

#include <bit>

#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "Classes/Util/WarnOnce.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/TextField.h"

namespace game {
namespace {

using namespace engine;

// An empty node for a row that could not give a `T`. The types with a branch of their own cannot
// go through a plain `T::create()`, so a new one among them needs its branch here.
template <class T>
Ref<T> makeStandIn() {
  if constexpr (std::same_as<T, MenuItem>)
    return PictureItem::create();
  else if constexpr (std::same_as<T, TextItem>)
    return TextItem::create("");
  else if constexpr (std::same_as<T, EditBox>)
    return EditBox::create({});
  else if constexpr (std::same_as<T, GlyphLabel>)
    return make<GlyphLabel>("", construct<GlyphFont>());
  else
    return T::create();
}

// A missing row or picture has been logged by whoever missed it.
void reportWrongType(int id, const Node* built) {
  // A row that exists but built nothing is still reported when its type is, say, `kPlace`, because
  // no `T` can come of it.
  const UIComponentRecord* row = GetTable().component.find(id);
  if (!row || (!built && (row->type == UIComponent::kSprite || row->type == UIComponent::kGlyphLabel)))
    return;
  warnOnce("components", "UIComponent.txt: row " + std::to_string(id) + " has type " +
                             std::to_string(row->type) + ", which its screen cannot use");
}

// The factory has already used the text for a label or rich text. Buttons and glyph labels get it
// only here, as UTF-8.
void applyLook(Node& node, const RowOptions& options) {
  if (options.text) {
    if (auto* button = as<Button>(&node)) button->setTitle(*options.text);
    if (auto* digits = as<GlyphLabel>(&node)) digits->setText(*options.text);
  }
  if (options.picture) {
    if (auto* sprite = as<Sprite>(&node)) sprite->setPicture(pictures().get(*options.picture));
  }
  if (options.color) node.setColor(*options.color);
  if (options.anchor) node.setAnchor(*options.anchor);
  if (options.position) node.setPosition(*options.position);
}

// With an owner the tap goes through `guard`, which ties it to the owner's life; without one it is
// used as it is.
void applyTouch(Node& node, const RowOptions& options, const Object* owner) {
  if (options.priority) node.setTouchPriority(*options.priority);
  if (!options.onTap) return;
  const std::function<void()> onTap = owner ? guard(owner, options.onTap) : options.onTap;
  if (auto* button = as<Button>(&node)) button->on(Button::Release, onTap, options.onTapKey);
  if (auto* item = as<MenuItem>(&node)) item->setHandler(onTap);
}

Ref<Node> buildRow(int id, Object* owner, Node* parent, const RowOptions& options) {
  // The factory would read a button's title as GBK.
  const UIComponentRecord* row = GetTable().component.find(id);
  const bool isButton = row && row->type == UIComponent::kButton;
  return UIComponent::CreateNodeByUIComponentConfig(id, owner, parent, false,
                                                    isButton ? std::nullopt : options.text, options.box);
}

}  // namespace

template <class T>
Ref<T> Rows::make(int id, Node* parent, const RowOptions& options) const {
  // The row is placed against `parent` but not yet added to it.
  const Ref<Node> built = buildRow(id, owner_, parent, options);
  Ref<T> node = as<T>(built.get());
  if (!node) {
    reportWrongType(id, built);
    node = makeStandIn<T>();
    UIComponent::SetNodePostion(id, parent, node);
  }
  node->setTag(options.tag);
  applyLook(*node, options);
  applyTouch(*node, options, owner_);
  return node;
}

// The template's body is in this file, so a `T` that is not listed here fails to link.
template Ref<Node> Rows::make(int, Node*, const RowOptions&) const;
template Ref<Label> Rows::make(int, Node*, const RowOptions&) const;
template Ref<Sprite> Rows::make(int, Node*, const RowOptions&) const;
template Ref<NineSlice> Rows::make(int, Node*, const RowOptions&) const;
template Ref<GlyphLabel> Rows::make(int, Node*, const RowOptions&) const;
template Ref<Button> Rows::make(int, Node*, const RowOptions&) const;
template Ref<MenuItem> Rows::make(int, Node*, const RowOptions&) const;
template Ref<PictureItem> Rows::make(int, Node*, const RowOptions&) const;
template Ref<TextItem> Rows::make(int, Node*, const RowOptions&) const;
template Ref<ToggleItem> Rows::make(int, Node*, const RowOptions&) const;
template Ref<EditBox> Rows::make(int, Node*, const RowOptions&) const;
template Ref<TextField> Rows::make(int, Node*, const RowOptions&) const;
template Ref<LinearLayout> Rows::make(int, Node*, const RowOptions&) const;

// All rows share the same options, the tag and z included.
void Rows::addAll(std::initializer_list<int> ids, Node* parent, const RowOptions& options) const {
  for (const int id : ids) add(id, parent, options);
}

void addAtRow(int id, Node* parent, Node* node, int z, int tag) {
  UIComponent::SetNodePostion(id, parent, node);
  if (parent) parent->add(node, z, tag);
}

// The first call keeps the node's own scale as an attribute, its float bits stored in an int, and
// later calls measure from that and not from a shrunken scale. With an own scale of 1 and a frame
// of 100, a text 200 wide gets 0.5; changed to one 80 wide, it gets 1 again. Call it after each
// change of text. A width of 0 or less restores the own scale.
void shrinkToFit(Node& node, float width) {
  constexpr std::string_view kOwnScale = "unshrunk";
  if (!node.attribute(kOwnScale)) node.setAttribute(kOwnScale, std::bit_cast<int>(node.scaleX()));
  const auto own = std::bit_cast<float>(std::get<int>(*node.attribute(kOwnScale)));
  node.setScale(width > 0 && node.size().width * own > width ? width / node.size().width : own);
}

// A node of 50 by 20 stretched to 100 by 60 gets the scales 2 and 3.
void stretchTo(Node& node, Size size) {
  const Size own = node.size();
  if (own.width > 0 && own.height > 0) node.setScale(size.width / own.width, size.height / own.height);
}

void addAt(Node& parent, Node* node, Point position, Point anchor, int z, int tag) {
  if (!node) return;
  node->setPositionByAnchor(true);
  node->setAnchor(anchor);
  node->setPosition(position);
  parent.add(node, z, tag);
}

Ref<Menu> addMenu(Node* parent, std::optional<int> priority, int z, int tag) {
  Ref<Menu> menu = Menu::create();
  menu->setAnchor({});
  menu->setPosition({});
  if (priority) menu->setTouchPriority(*priority);
  if (!parent) return menu;
  // Rows place themselves by a share of their parent's size, so the menu needs the panel's size
  // before items are built into it. A later change of the panel's size is not followed.
  menu->setSize(parent->size());
  parent->add(menu, z, tag);
  return menu;
}

}  // namespace game
