/*
 * Builds a message box from table rows: a background, a text and buttons that take the box away
 * when tapped. `init` has to run first, because text and buttons are placed by the size it sets.
 * Buttons are kept in the order they were added, and `setCallBack` finds them by that index.
 */
#include "Classes/Layers/Common/MsgBoxCommonLayer.h"

#include "Classes/Layers/Common/PopUps.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

enum Row { kBackground = 398, kButton = 5000, kButtonTitle = 5001 };
constexpr Size kSizeWithoutBackground{460, 200};
constexpr char kFont[] = "STXINWEI";
constexpr float kFontSize = 25;
constexpr Point kCenter{0.5, 0.5};
// In parts of the box.
constexpr float kMiddle = 0.5f, kTextHeight = 0.7f, kButtonHeight = 0.3f, kButtonInset = 0.3f;

}  // namespace

Ref<MsgBoxCommonLayer> MsgBoxCommonLayer::create(int priority) { return make<MsgBoxCommonLayer>(priority); }

bool MsgBoxCommonLayer::init(int priority) {
  setTouchPriority(priority);
  const Size background = rows_.add(kBackground)->size();
  // Without a size from the background, the fractions below would put text and buttons all on one
  // point, so a fixed size steps in.
  setSize(background == Size() ? kSizeWithoutBackground : background);
  centerOnScreen(*this);
  menu_ = addMenu(this, priority);
  return true;
}

// With the size 460 by 200, the parts 0.5 and 0.7 give the visible origin plus (230, 140).
Point MsgBoxCommonLayer::placeAt(float partOfWidth, float partOfHeight) const {
  return director().visibleOrigin() + Point(size().width * partOfWidth, size().height * partOfHeight);
}

void MsgBoxCommonLayer::setMsg(std::string_view text) {
  if (text.empty()) return;
  const auto label = Label::create(text, {.font = kFont, .size = kFontSize});
  label->setPosition(placeAt(kMiddle, kTextHeight));
  add(label);
}

void MsgBoxCommonLayer::addMenuItem(std::string_view text) { addButton(text, kMiddle); }

void MsgBoxCommonLayer::addMenuItem(std::string_view leftText, std::string_view rightText) {
  addButton(leftText, kButtonInset);
  addButton(rightText, 1 - kButtonInset);
}

void MsgBoxCommonLayer::addButton(std::string_view text, float partOfWidth) {
  const auto button = rows_.add<PictureItem>(
      kButton, menu_,
      {.anchor = kCenter, .position = placeAt(partOfWidth, kButtonHeight), .onTap = [this] { remove(); }});
  rows_.add<Label>(kButtonTitle, button,
                   {.text = text, .anchor = kCenter, .position = button->size().center()});
  buttons_.push_back(button);
}

// After one `addMenuItem` with two texts, index 0 is the left button and 1 the right. An index
// past the end changes nothing and returns false.
bool MsgBoxCommonLayer::setCallBack(size_t index, MenuItem::Handler handler) {
  if (index >= buttons_.size()) return false;
  buttons_[index]->setHandler(std::move(handler));
  return true;
}

}  // namespace game
