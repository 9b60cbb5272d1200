#include "host/desktop/tour/FingerCheck.h"

#include <algorithm>

#include "Classes/Core/RowMark.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Dialogs/NoTouchLayer_Image.h"
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/Image.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/test/NodeSearch.h"
#include "engine/ui/Button.h"
#include "engine/ui/MenuItem.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Widgets.h"

namespace desktop {
namespace {

using namespace engine;

// What is smaller is an ornament, which may lie on a button.
constexpr Size kSmallestPanel{220, 110};
constexpr int kOpaque = 230, kFaintestShade = 50, kFaintestControl = 30;
constexpr int kFinger = 1000;

// In the order of drawing. A target takes fingers but has no pressed look.
struct Drawn {
  Node* node;
  enum Kind { Other, Control, Target, Cover } kind;
};

bool isControl(const Node& node) {
  // The city's map takes the fingers for the signs on it.
  if (const auto* button = as<Button>(&node))
    return button->isEnabled() && button->touchMode() != TouchMode::Off;
  if (const auto* item = as<MenuItem>(&node)) return item->isEnabled();
  if (const auto* widget = as<ButtonWidget>(&node)) return widget->isEnabled() && widget->isTouchable();
  return false;
}

int rowOf(const Node& node) {
  const Node::Attribute* row = node.attribute(game::kRowAttribute);
  return row ? std::get<int>(*row) : -1;
}

// The pixel that a picture shows at a fraction of a length, when its outer thirds keep their size if
// `sliced`.
int pixelAt(float place, float length, int pixels, bool sliced) {
  const float cap = static_cast<float>(pixels) / 3;
  float pixel = place / length * static_cast<float>(pixels);
  if (sliced && length > static_cast<float>(pixels))
    pixel = place < cap ? place : length - place < cap ? pixels - (length - place) : pixels / 2.0f;
  return std::clamp(static_cast<int>(pixel), 0, pixels - 1);
}

// Frames have holes, and backdrops end in ornaments. Only pictures of the component table are known by file.
bool isTransparentAt(const Node& node, Point place) {
  const auto* row = game::GetTable().component[rowOf(node)];
  const auto file = row ? files().read(row->image.utf8()) : std::nullopt;
  const auto image = file ? Image::decode(*file) : std::nullopt;
  if (!image) return false;
  const Point at = node.toLocal(place);
  const Size size = node.size();
  const bool sliced = as<NineSlice>(&node);
  return image
             ->at(pixelAt(at.x, size.width, image->width, sliced),
                  pixelAt(size.height - at.y, size.height, image->height, sliced))
             .a < kFaintestShade;
}

Drawn::Kind kindOf(const Node& node) {
  if (isControl(node)) return Drawn::Control;
  if (as<game::YindaoLayer>(&node) || as<game::NoTouchLayer_Image>(&node)) return Drawn::Cover;
  if (node.touchMode() == TouchMode::Single && !as<Layer>(&node)) return Drawn::Target;
  const Rect box = node.worldBox();
  if (box.width < kSmallestPanel.width || box.height < kSmallestPanel.height) return Drawn::Other;
  const bool isColor = as<ColorLayer>(&node), isPicture = as<Sprite>(&node) || as<NineSlice>(&node);
  const bool covers =
      (isColor && node.drawnOpacity() >= kFaintestShade) || (isPicture && node.drawnOpacity() >= kOpaque);
  return covers ? Drawn::Cover : Drawn::Other;
}

void collect(Node& node, std::vector<Drawn>& drawn) {
  if (!node.isVisible()) return;
  size_t next = 0;
  const auto& children = node.children();
  for (; next < children.size() && children[next]->z() < 0; ++next) collect(*children[next], drawn);
  if (const Drawn::Kind kind = kindOf(node); kind != Drawn::Other) drawn.push_back({&node, kind});
  for (; next < children.size(); ++next) collect(*children[next], drawn);
}

// With the screens that it lies in.
std::string nameOf(const Node& node) {
  std::string name =
      rowOf(node) < 0 ? describe(node) : "row " + std::to_string(rowOf(node)) + ' ' + describe(node);
  int screens = 0;
  for (const Node* above = node.parent(); above && screens < 3; above = above->parent()) {
    const std::string kind = classNameOf(*above);
    if (kind.starts_with("engine::")) continue;
    name += " in " + kind.substr(kind.rfind("::") + 2);
    ++screens;
  }
  return name;
}

struct Control {
  Weak<Node> node;
  bool hasPressedLook;
  Point place;
  std::string name;
  // What lies over it, from below.
  std::vector<Weak<Node>> covers;
};

bool liesAt(const Node& node, Point place) {
  // The guide's picture has a hole.
  if (const auto* guide = as<game::YindaoLayer>(&node)) return guide->coversAt(place);
  return node.isHitAt(place);
}

bool isInGuide(const Node& node) {
  const Node* above = node.parent();
  return above && (as<game::YindaoLayer>(above) || isInGuide(*above));
}

std::vector<Control> findControls() {
  std::vector<Drawn> drawn;
  collect(*director().running(), drawn);
  std::vector<Control> controls;
  for (size_t i = 0; i < drawn.size(); ++i) {
    Node& node = *drawn[i].node;
    const Point place = node.worldBox().center();
    const bool takesFingers = drawn[i].kind == Drawn::Control || drawn[i].kind == Drawn::Target;
    if (!takesFingers || node.drawnOpacity() < kFaintestControl || !Rect({}, kDesignSize).contains(place) ||
        !node.isHitAt(place))
      continue;
    Control control{&node, drawn[i].kind == Drawn::Control, place, nameOf(node), {}};
    for (size_t j = i + 1; j < drawn.size(); ++j) {
      const auto& [later, kind] = drawn[j];
      if (kind == Drawn::Cover && !later->isWithin(node) && !isInGuide(*later) && liesAt(*later, place))
        control.covers.emplace_back(later);
    }
    controls.push_back(std::move(control));
  }
  return controls;
}

// Who takes the finger, if a player would not expect it there.
const Node* strangerAmong(const std::vector<Node*>& holders, const Node& cover) {
  const auto stranger = std::ranges::find_if(holders, [&](const Node* holder) {
    return !holder->isInFrontOf(cover) && !cover.isWithin(*holder) && !as<game::BlockLayer>(holder);
  });
  return stranger == holders.end() ? nullptr : *stranger;
}

// A view holds every finger on it, in case that it scrolls.
bool isAnswered(const std::vector<Node*>& holders) {
  return std::ranges::any_of(holders, [](const Node* holder) { return !as<ScrollView>(holder); });
}

std::string pageNameAt(Point place) {
  const Node* page = touches().pageAt(place);
  return page ? " because of " + nameOf(*page) : "";
}

}  // namespace

std::vector<std::string> fingerFaults() {
  // The leg's last tap is past, also for a stop that came at once.
  engine::clock().advance(1);
  std::vector<std::string> faults;
  for (const Control& control : findControls()) {
    // An earlier press may have closed its page, or the one over it.
    const auto isThere = [](const Weak<Node>& node) { return node && node->isOnStage(); };
    if (!isThere(control.node) || !std::ranges::all_of(control.covers, isThere)) continue;
    const Finger finger{kFinger, control.place};
    const Ref<Node> page = touches().pageAt(control.place);
    touches().began({&finger, 1});
    const std::vector<Node*> holders = touches().holdersOf(kFinger);
    // A finger beside an open menu closes it, and does no more.
    const bool hasClosedPage = page && !page->isOnStage();
    if (control.covers.empty() && control.hasPressedLook && !hasClosedPage && !isAnswered(holders))
      faults.push_back(control.name + " looks alive but takes no finger" + pageNameAt(control.place));
    for (const Weak<Node>& cover : control.covers) {
      const Node* stranger = isThere(cover) ? strangerAmong(holders, *cover.get()) : nullptr;
      if (!stranger || isTransparentAt(*cover.get(), control.place)) continue;
      faults.push_back(nameOf(*stranger) + " answers a finger on " + control.name + " under " +
                       nameOf(*cover.get()));
      break;
    }
    touches().cancelled({&finger, 1});
  }
  return faults;
}

}  // namespace desktop
