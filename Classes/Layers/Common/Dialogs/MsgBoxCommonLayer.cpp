/*
 * Builds a small dialog out of table rows. `init` sets the size from the background picture and
 * creates the menu; the text and buttons come later from the caller and are placed by fractions of
 * that size. Each button goes into `buttons_` in the order of adding, and that index is what
 * `setCallBack` takes.
 */
#include "Classes/Layers/Common/Dialogs/MsgBoxCommonLayer.h"

#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

struct ButtonRows {
  int item, title;
};

constexpr int kBackground = 398;
constexpr ButtonRows kUsualButton{5000, 5001}, kSpareButton{39801, 39802};
constexpr Size kSizeWithoutBackground{460, 200};
constexpr char kFont[] = "STXINWEI";
constexpr float kFontSize = 25;
constexpr Point kCenter{0.5, 0.5};
// In parts of the box.
constexpr float kMiddle = 0.5f, kTextHeight = 0.7f, kButtonHeight = 0.3f, kButtonInset = 0.3f;

// A table that has the system menu uses the usual rows for its pages.
ButtonRows buttonRows() {
  // A missing row, or one that is not a picture item, selects the spare pair.
  const UIComponentRecord* usual = GetTable().component.find(kUsualButton.item);
  return usual && usual->type == UIComponent::kPictureItem ? kUsualButton : kSpareButton;
}

}  // namespace

Ref<MsgBoxCommonLayer> MsgBoxCommonLayer::create(int priority) { return make<MsgBoxCommonLayer>(priority); }

bool MsgBoxCommonLayer::init(int priority) {
  setTouchPriority(priority);
  const Size background = rows_.add(kBackground)->size();
  // The size has to be set before the box is centred, and before `placeAt` is used. Without a
  // picture, the fixed size keeps the fractions meaningful.
  setSize(background == Size() ? kSizeWithoutBackground : background);
  centerOnScreen(*this);
  menu_ = addMenu(this, priority);
  return true;
}

Point MsgBoxCommonLayer::placeAt(float partOfWidth, float partOfHeight) const {
  // With the size 460 by 200, a left button at 0.3 and 0.3 lands at (138, 60) from the visible
  // origin, and the right one at (322, 60).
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
  // The left button is added first, so in an empty box it has index 0 and the right one index 1.
  addButton(leftText, kButtonInset);
  addButton(rightText, 1 - kButtonInset);
}

void MsgBoxCommonLayer::addButton(std::string_view text, float partOfWidth) {
  const ButtonRows row = buttonRows();
  const auto button = rows_.add<PictureItem>(
      row.item, menu_,
      {.anchor = kCenter, .position = placeAt(partOfWidth, kButtonHeight), .onTap = [this] { remove(); }});
  rows_.add<Label>(row.title, button, {.text = text, .anchor = kCenter, .position = button->size().center()});
  buttons_.push_back(button);
}

bool MsgBoxCommonLayer::setCallBack(size_t index, MenuItem::Handler handler) {
  if (index >= buttons_.size()) return false;
  buttons_[index]->setHandler(std::move(handler));
  return true;
}

}  // namespace game
