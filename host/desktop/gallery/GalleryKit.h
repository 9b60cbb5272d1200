// The colours, text styles and small builders that the gallery's pages share.
#pragma once

#include <string>
#include <string_view>

#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Button.h"
#include "engine/ui/MenuItem.h"

namespace desktop::gallery {

inline constexpr const char* kLandscape = "gallery/backdrop.jpg";

inline constexpr engine::Color kInk{0x2E, 0x11, 0x00};
inline constexpr engine::Color kStress{0xA3, 0x28, 0x1A};
inline constexpr engine::Color kOnLacquer{0xFF, 0xE7, 0xB0};
inline constexpr engine::Color kCream{0xFF, 0xF6, 0xDC};

inline const engine::TextStyle kPlaqueText{.size = 28, .color = {0xFF, 0xDF, 0x8C}, .outline = {kInk, 2}};
inline const engine::TextStyle kButtonText{.size = 22, .color = kCream, .outline = {kInk, 2}};
inline const engine::TextStyle kWorldText{.size = 18, .color = kCream, .outline = {kInk, 3}};
inline const engine::TextStyle kBodyText{.size = 20, .color = {0x55, 0x25, 0x1D}};
inline const engine::TextStyle kCaptionText{.size = 18, .color = {0x7A, 0x4C, 0x22}};

// The room on a card below its heading.
inline constexpr engine::Size kExhibit{264, 180};
// What the bronze rim of a tray of that size leaves free.
inline constexpr engine::Rect kTrayWindow{8, 12, 248, 160};

// Adds a card in the page's next free place and gives its room, of the size `kExhibit`. `classes` are those
// that the card shows.
engine::Node& addCard(engine::Node& page, std::string_view title, std::string_view classes);

// Adds the node, unless it is null, and gives it.
template <class T>
T* place(engine::Node& parent, const engine::Ref<T>& node, engine::Point position) {
  if (node) node->setPosition(position);
  parent.add(node);
  return node;
}

// Fills a card's room with a tray.
void addTray(engine::Node& room);

// These take the names of the pack's shared interface pictures, such as "panel".
std::string kitFile(std::string_view name);
engine::Ref<engine::NineSlice> slice(std::string_view name, engine::Size size);
engine::Ref<engine::Button> kitButton(std::string_view name, std::string_view title, engine::Size size);
engine::Ref<engine::PictureItem> kitItem(std::string_view name, engine::MenuItem::Handler handler);

}  // namespace desktop::gallery
