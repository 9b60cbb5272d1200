#include "host/desktop/gallery/GalleryKit.h"

namespace desktop::gallery {

using namespace engine;

namespace {

constexpr int kCardsInARow = 3;
constexpr Size kCard{288, 240};
constexpr Point kFirstCard{180, 406};
constexpr Point kCardPitch{300, -250};
constexpr float kCardMargin = 12;
constexpr float kHeadingY = 217, kRuleY = 199;

std::string pressedFile(std::string_view name) { return kitFile(std::string(name) + "_down"); }

}  // namespace

Node& addCard(Node& page, std::string_view title, std::string_view classes) {
  const int index = static_cast<int>(page.children().size());
  const Point shift{index % kCardsInARow * kCardPitch.x, index / kCardsInARow * kCardPitch.y};
  Node& card = *place(page, slice("row", kCard), kFirstCard + shift);

  place(card, Label::create(title, {.size = 22, .color = kStress}), {kCardMargin + 2, kHeadingY})
      ->setAnchor({0, 0.5f});
  place(card, Label::create(classes, kCaptionText), {kCard.width - kCardMargin - 2, kHeadingY})
      ->setAnchor({1, 0.5f});
  place(card, slice("rule", {kExhibit.width, 6}), {kCard.width / 2, kRuleY});

  Node& room = *place(card, Node::create(), {kCardMargin, kCardMargin});
  room.setSize(kExhibit);
  return room;
}

void addTray(Node& room) { place(room, slice("tray", kExhibit), kExhibit.center()); }

std::string kitFile(std::string_view name) { return "ui/kit/" + std::string(name) + ".png"; }

Ref<NineSlice> slice(std::string_view name, Size size) {
  const Ref<NineSlice> picture = NineSlice::create(kitFile(name));
  picture->setSize(size);
  return picture;
}

Ref<Button> kitButton(std::string_view name, std::string_view title, Size size) {
  const Ref<Button> button = Button::create(title, kitFile(name), kButtonText);
  button->setBackground(pressedFile(name), Button::Highlighted);
  button->setBackground(kitFile("dim"), Button::Disabled);
  button->setSize(size);
  return button;
}

Ref<PictureItem> kitItem(std::string_view name, MenuItem::Handler handler) {
  return PictureItem::create(kitFile(name), pressedFile(name), std::move(handler));
}

}  // namespace desktop::gallery
