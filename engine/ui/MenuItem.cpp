/*
 * Implements the items that a menu selects, unselects and activates: some drawn as pictures or
 * text, and one that steps through other items. Changes of state end in `showState`, where each
 * kind derives its look from the enabled and selected flags. Activation runs the handler and then
 * the click sound. An item that is disabled or leaves the scene first takes itself out of the
 * menu's current press.
 */
#include "engine/ui/MenuItem.h"

#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Menu.h"

namespace engine {
namespace {

constexpr float kTextItemFontSize = 32;
constexpr float kPressedTextZoom = 1.2f;

}  // namespace

void MenuItem::setEnabled(bool enabled) {
  enabled_ = enabled;
  if (!enabled) leaveFinger();
  showState();
}

void MenuItem::setColor(Color color) {
  Composite::setColor(color);
  for (const Ref<Node>& part : parts()) part->setColor(color);
}

void MenuItem::activate() {
  if (!enabled_) return;
  // The handler may drop the last other reference to this item, whose sound id is still read
  // afterwards.
  const Ref<MenuItem> held = this;
  handler_(*this);
  playClickSound(soundId_);
}

void MenuItem::selected() {
  selected_ = true;
  showState();
}

void MenuItem::unselected() {
  selected_ = false;
  showState();
}

void MenuItem::onExit() {
  Composite::onExit();
  leaveFinger();
}

void MenuItem::leaveFinger() {
  // An item inside a toggle has the toggle as its parent, not a menu, so nothing happens for it
  // here.
  Menu* menu = as<Menu>(parent());
  if (menu && menu->pressedItem() == this) menu->cancelPress();
}

Ref<PictureItem> PictureItem::create(Handler handler) {
  return make<PictureItem>(std::string_view(), std::string_view(), std::move(handler));
}

Ref<PictureItem> PictureItem::create(std::string_view normal, std::string_view selected, Handler handler) {
  return make<PictureItem>(normal, selected, std::move(handler));
}

Ref<PictureItem> PictureItem::create(Node* normal, Node* selected, Handler handler) {
  return make<PictureItem>(normal, selected, std::move(handler));
}

bool PictureItem::init(std::string_view normal, std::string_view selected, Handler handler) {
  return init(Sprite::create(normal), Sprite::create(selected), std::move(handler));
}

bool PictureItem::init(Node* normal, Node* selected, Handler handler) {
  setNormalPicture(normal);
  setSelectedPicture(selected);
  setHandler(std::move(handler));
  return true;
}

void PictureItem::setNormalPicture(Node* picture) {
  setPicture(normal_, picture);
  // The normal picture alone sets the item's size; removing it leaves the size as it was.
  if (picture) setSize(picture->boundingBox().size());
}

void PictureItem::setSelectedPicture(Node* picture) { setPicture(selected_, picture); }

void PictureItem::setDisabledPicture(Node* picture) { setPicture(disabled_, picture); }

void PictureItem::setPicture(Ref<Node>& slot, Node* picture) {
  replacePart(slot, Ref<Node>(picture), Depth::Picture);
  if (picture) picture->setAnchor({0, 0});
  // Hides the new picture at once if it does not belong to the current state.
  showState();
}

void PictureItem::showState() {
  const Node* shown = !isEnabled() ? disabled_.get() : isSelected() ? selected_.get() : nullptr;
  // A disabled or selected state without a picture of its own shows the normal one.
  if (!shown) shown = normal_;
  for (const Ref<Node>& picture : parts()) picture->setVisible(picture == shown);
}

TextItem::TextItem() = default;
TextItem::~TextItem() = default;

Ref<TextItem> TextItem::create(std::string_view text, Handler handler) {
  return make<TextItem>(text, std::move(handler));
}

bool TextItem::init(std::string_view text, Handler handler) {
  replacePart(label_, Label::create(text, {.size = kTextItemFontSize}), Depth::Text);
  fitText();
  setHandler(std::move(handler));
  return true;
}

const std::string& TextItem::text() const { return label_->text(); }

void TextItem::setText(std::string_view text) {
  label_->setText(text);
  fitText();
}

void TextItem::setFontSize(float size) {
  label_->setFontSize(size);
  fitText();
}

// Needed after each change of text or font size, as the touch area and the middle both depend on
// the label's size.
void TextItem::fitText() {
  setSize(label_->size());
  center(label_);
}

void TextItem::showState() {
  label_->setScale(isSelected() ? kPressedTextZoom : 1);
  // Grey set on the item itself must survive enabling, so both causes are combined.
  label_->setGrey(isGrey() || !isEnabled());
}

Ref<ToggleItem> ToggleItem::create(const std::vector<Ref<MenuItem>>& items, Handler handler) {
  return make<ToggleItem>(items, std::move(handler));
}

bool ToggleItem::init(const std::vector<Ref<MenuItem>>& items, Handler handler) {
  for (const Ref<MenuItem>& item : items) addItem(item);
  setHandler(std::move(handler));
  return true;
}

void ToggleItem::addItem(MenuItem* item) {
  if (!item) return;
  items_.emplace_back(item);
  addPart(item, Depth::Picture);
  showState();
}

// Null for an index outside the list, which `setIndex` and `activate` use as their range check.
MenuItem* ToggleItem::item(int index) const {
  return index >= 0 && index < std::ssize(items_) ? items_[index].get() : nullptr;
}

void ToggleItem::setIndex(int index) {
  if (!item(index)) return;
  index_ = index;
  showState();
}

void ToggleItem::activate() {
  // Steps before the handler runs, so that it sees the new index. With three items, index 2 finds
  // no item 3 and returns to 0. A disabled toggle does not step.
  if (isEnabled()) setIndex(item(index_ + 1) ? index_ + 1 : 0);
  MenuItem::activate();
}

void ToggleItem::showState() {
  MenuItem* const shown = item(index_);
  for (const Ref<MenuItem>& item : items_) {
    item->setVisible(item == shown);
    // All items follow the toggle's enabled state, so the one shown next already looks right.
    item->setEnabled(isEnabled());
    const bool pressed = item == shown && isSelected();
    // Told only on a change; an item that gets hidden while pressed is unselected here.
    if (pressed != item->isSelected()) pressed ? item->selected() : item->unselected();
  }
  // A toggle without items keeps its size.
  if (!shown) return;
  setSize(shown->size());
  center(shown);
}

}  // namespace engine
