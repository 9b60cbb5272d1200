/*
 * Builds nodes from rows of the component table, children included, and places them. `build` finds
 * the row, lets `makeNode` pick a maker by its type, then scales, places and wires up the node
 * before it goes on to the child rows, which are placed against the node just made. Taps are found
 * by the row's handler key in one registry for menu items and another for buttons, and bound to
 * the target that is passed down the whole tree. The placing functions also work alone, for nodes
 * made elsewhere.
 */
#include "Classes/Layers/Common/Toolkit/UIComponent.h"

#include <algorithm>
#include <limits>

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/RowMark.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Util/Charset.h"
#include "Classes/Util/WarnOnce.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/scene/Director.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/TextField.h"

namespace game {
namespace {

using namespace engine;
using Row = UIComponentRecord;
using OptionalText = std::optional<std::string_view>;

constexpr Color kDisabledTint{100, 100, 100};

// The target is not used here, yet a row with this key must be built with one, since `handlerOf`
// gives no handler without it.
const MenuHandlers<Object> menuHandlers{
    {"UIComponent::onMenuQuitGame", [](Object&) { UIComponent::onMenuQuitGame(); }}};

// A type above the last known one counts as no row, for building, placing and measuring alike.
const Row* findRow(int id) {
  const Row* row = GetTable().component[id];
  return row && row->type <= UIComponent::kRichText ? row : nullptr;
}

Color colorOf(const Row& row) { return {row.colorR, row.colorG, row.colorB}; }
Size sizeOf(const Row& row) { return {row.width, row.height}; }
// Below 1 in either direction, a nine-slice or button keeps the size it was created with.
bool hasPreferredSize(const Row& row) { return row.width >= 1 && row.height >= 1; }
// One negative side drops the whole box: 200 by -1 becomes 0 by 0, while 200 by 0 stays.
Size textBoxOf(const Row& row) { return row.width >= 0 && row.height >= 0 ? sizeOf(row) : Size(); }

// A cell outside 0 to 2 falls back to 0, so the cast cannot give a value beyond the three.
template <class Align>
Align alignment(int cell) {
  constexpr int kLast = 2;
  return static_cast<Align>(cell >= 0 && cell <= kLast ? cell : 0);
}

TextStyle plainStyleOf(const Row& row) {
  return {.font = getDefaultFont(), .size = static_cast<float>(row.fontSize), .color = colorOf(row)};
}

TextStyle labelStyleOf(const Row& row, Size box) {
  TextStyle style = plainStyleOf(row);
  style.outline = {{row.strokeR, row.strokeG, row.strokeB}, static_cast<float>(std::max(row.strokeSize, 0))};
  style.box = box;
  style.hAlign = alignment<HAlign>(row.hAlign);
  style.vAlign = alignment<VAlign>(row.vAlign);
  return style;
}

// Without a picture the item is created empty instead of with an empty path.
Ref<PictureItem> makePictureItem(std::string_view normal, std::string_view selected) {
  return normal.empty() ? PictureItem::create() : PictureItem::create(normal, selected);
}

Ref<Node> makeTextItem(const Row& row) {
  const auto item = TextItem::create(row.text.utf8());
  item->setColor(colorOf(row));
  return item;
}

// An empty text counts as none and leaves the row's own. A given box replaces the row's width and
// height.
Ref<Node> makeLabel(const Row& row, OptionalText text, std::optional<Size> box) {
  const TextStyle style = labelStyleOf(row, box.value_or(textBoxOf(row)));
  return text && !text->empty() ? Label::create(*text, style) : Label::create(row.text.utf8(), style);
}

// The title is converted from GBK, whether it is the row's or the caller's, so a caller's UTF-8
// must not come in this way.
Ref<Node> makeButton(const Row& row, OptionalText title) {
  const auto button = Button::create(GBK2Utf8(title.value_or(row.text)), row.image, labelStyleOf(row, {}));
  if (!row.image2.empty()) button->setBackground(row.image2, Button::Highlighted);
  const auto dimmed = NineSlice::create(row.image);
  dimmed->setColor(kDisabledTint);
  button->setBackground(dimmed, Button::Disabled);
  button->setZoomOnPress(false);
  // `build` does not scale buttons, so the scale goes in here: 100 by 40 at 1.5 becomes 150 by 60.
  if (hasPreferredSize(row)) button->setSize(sizeOf(row) * row.scale);
  return button;
}

Ref<Node> makeEditBox(const Row& row) {
  const auto box = EditBox::create(sizeOf(row), row.image, plainStyleOf(row));
  box->setPlaceholder(row.text.utf8());
  box->setReturnKind(ReturnKind::Send);
  return box;
}

Ref<Node> makeNineSlice(const Row& row) {
  const auto slice = NineSlice::create(row.image);
  if (hasPreferredSize(row)) slice->setSize(sizeOf(row));
  return slice;
}

Ref<Node> makeGlyphLabel(const Row& row) {
  const auto label = GlyphLabel::create(row.text.utf8(), row.image);
  // One negative colour part means no tint, and the glyphs keep their own colours.
  if (label && std::min({row.colorR, row.colorG, row.colorB}) >= 0) label->setColor(colorOf(row));
  return label;
}

Ref<Node> makeTextField(const Row& row) {
  TextStyle style = plainStyleOf(row);
  style.box = textBoxOf(row);
  style.hAlign = alignment<HAlign>(row.hAlign);
  return TextField::create(row.text.utf8(), style);
}

Ref<Node> makeRichText(const Row& row, OptionalText text) {
  return LinearLayout::paragraph(text.value_or(""), static_cast<float>(row.width), row.fontSize, Color(),
                                 row.hAlign);
}

Ref<Node> makeNode(const Row& row, OptionalText text, std::optional<Size> box) {
  switch (row.type) {
    case UIComponent::kPictureItem:
      return makePictureItem(row.image, row.image2);
    case UIComponent::kTextItem:
      return makeTextItem(row);
    case UIComponent::kLabel:
      return makeLabel(row, text, box);
    case UIComponent::kSprite:
      return row.image.empty() ? Sprite::create() : Sprite::create(row.image);
    case UIComponent::kToggle:
      // The two faces use the same pictures the other way round, so the one that is on looks at
      // rest as the other does when pressed.
      return ToggleItem::create(
          {PictureItem::create(row.image, row.image2), PictureItem::create(row.image2, row.image)});
    case UIComponent::kButton:
      return makeButton(row, text);
    case UIComponent::kEditBox:
      return makeEditBox(row);
    case UIComponent::kNineSlice:
      return makeNineSlice(row);
    case UIComponent::kGlyphLabel:
      return makeGlyphLabel(row);
    case UIComponent::kTextField:
      return makeTextField(row);
    case UIComponent::kRichText:
      return makeRichText(row, text);
    default:
      return nullptr;
  }
}

// A registry entry is no handler yet: called with the target, it returns the listener bound to it.
// Null comes back for no target or an unknown key.
template <class Sender>
Listener<Sender&> handlerOf(const Row& row, Object* target, const HandlerRegistry<Sender>& registry) {
  const auto entry = registry.find(std::string_view(row.handler));
  return target && entry != registry.end() ? entry->second(*target) : nullptr;
}

int soundOf(const Row& row) { return row.soundId < 0 ? SoundSystem::kSilent : row.soundId; }

void wireUp(MenuItem& item, const Row& row, Object* target) {
  item.setSoundId(soundOf(row));
  // The handler is kept by the item itself, so it holds a plain reference; a counted one would
  // make the item keep itself alive.
  if (const auto handler = handlerOf(row, target, g_CallbackList()))
    item.setHandler([handler, &item] { handler(item); });
}

void wireUp(Button& button, const Row& row, Object* target) {
  button.setSoundId(soundOf(row));
  if (const auto handler = handlerOf(row, target, g_ControlCallbackList()))
    button.on(
        Button::Release, [handler](Button& sender, int) { handler(sender); }, row.handler);
}

// The rows whose children are being built, innermost first.
struct Ancestry {
  // The links live in the stack frames of the nested `build` calls, so a link must not be kept
  // beyond its call.
  int id;
  const Ancestry* outer;
};

bool isAmong(int id, const Ancestry* rows) { return rows && (rows->id == id || isAmong(id, rows->outer)); }

// Text and box reach only the outermost row; children are built with their own. If row 5 has the
// child 7 and that has the child 5, the second 5 is found among its ancestors, logged and not
// built, which ends the recursion.
Ref<Node> build(int id, Object* target, const Node* parent, const Ancestry* outer, OptionalText text = {},
                std::optional<Size> box = {}) {
  if (isAmong(id, outer)) {
    warnOnce("components", "UIComponent.txt: row " + std::to_string(id) + " is among its own children");
    return nullptr;
  }
  const Row* row = findRow(id);
  Ref<Node> node = row ? makeNode(*row, text, box) : nullptr;
  if (!node) return nullptr;

  markWithRow(*node, id);
  // A button takes the scale into its size, so that its title stays sharp.
  if (row->type != UIComponent::kButton) node->setScale(row->scale);
  UIComponent::SetNodePostion(*row, parent, node);
  if (auto* item = as<MenuItem>(node.get())) wireUp(*item, *row, target);
  if (auto* button = as<Button>(node.get())) wireUp(*button, *row, target);

  const Ancestry ancestry{id, outer};
  // The node's size must be settled by now, as the children's positions are shares of it.
  for (const int childId : row->children) node->add(build(childId, target, node, &ancestry));
  return node;
}

}  // namespace

// `parent` serves for placing even when the node is not added to it.
Ref<Node> UIComponent::CreateNodeByUIComponentConfig(int id, Object* target, Node* parent, bool addToParent,
                                                     OptionalText text, std::optional<Size> size) {
  Ref<Node> node = build(id, target, parent, nullptr, text, size);
  if (addToParent && parent) parent->add(node);
  return node;
}

// Only a scale between 0 and 1 is applied: 0.8 is, while 1.5 leaves the node's scale alone. The
// overload for a row never touches the scale, which `build` has set by then.
void UIComponent::SetNodePostion(int id, const Node* parent, Node* node) {
  constexpr float kEpsilon = std::numeric_limits<float>::epsilon();
  const Row* row = node ? findRow(id) : nullptr;
  if (!row) return;
  if (row->scale > kEpsilon && row->scale < 1 - kEpsilon) node->setScale(row->scale);
  SetNodePostion(*row, parent, node);
}

// The percent columns are fractions of the area, 1 being all of it. In an area 960 wide, 0.5 with
// an offset of -20 gives x = 460.
void UIComponent::SetNodePostion(const Row& row, const Node* parent, Node* node) {
  if (!node) return;
  const Size area = parent ? parent->size() : director().visibleSize();
  node->setAnchor({row.anchorX, row.anchorY});
  node->setPosition({area.width * row.xPercent + row.xOffset, area.height * row.yPercent + row.yOffset});
}

Size UIComponent::GetUISize(int id) {
  const Row* row = findRow(id);
  return row ? sizeOf(*row) : Size();
}

// The bare offsets, without the share of a parent's size that placing would add.
Point UIComponent::GetUIPoint(int id) {
  const Row* row = findRow(id);
  return row ? Point(row->xOffset, row->yOffset) : Point();
}

void UIComponent::onMenuQuitGame() { director().end(); }

// The position is copied as it is, so both nodes need parents with the same origin and scale to
// coincide.
void UIWidgetHelper::setNodePos(const Node* widget, Node* node) {
  if (!widget || !node) return;
  node->setPosition(widget->position());
  node->setAnchor(widget->anchor());
}

}  // namespace game
