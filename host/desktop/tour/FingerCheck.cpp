#include "host/desktop/tour/FingerCheck.h"

#include <algorithm>

#include "Classes/Core/RowMark.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "engine/base/Clock.h"
#include "engine/draw/ColorLayer.h"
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
  enum Kind { Other, Control, Target, Panel, Shade } kind;
};

bool isControl(const Node& node) {
  if (const auto* button = as<Button>(&node)) return button->isEnabled();
  if (const auto* item = as<MenuItem>(&node)) return item->isEnabled();
  if (const auto* widget = as<ButtonWidget>(&node)) return widget->isEnabled() && widget->isTouchable();
  return false;
}

int rowOf(const Node& node) {
  const Node::Attribute* row = node.attribute(game::kRowAttribute);
  return row ? std::get<int>(*row) : -1;
}

// The sample's shades are pictures, drawn at full opacity.
bool isShade(const Node& node) {
  const auto* row = game::GetTable().component[rowOf(node)];
  return row && row->image.utf8().find("shade") != std::string::npos;
}

Drawn::Kind kindOf(const Node& node) {
  if (isControl(node)) return Drawn::Control;
  if (as<game::YindaoLayer>(&node)) return Drawn::Shade;
  if (node.touchMode() == TouchMode::Single && !as<Layer>(&node)) return Drawn::Target;
  const Rect box = node.worldBox();
  if (box.width < kSmallestPanel.width || box.height < kSmallestPanel.height) return Drawn::Other;
  if (isShade(node)) return Drawn::Shade;
  const bool isLayer = as<ColorLayer>(&node);
  if (!isLayer && !as<Sprite>(&node) && !as<NineSlice>(&node)) return Drawn::Other;
  if (node.drawnOpacity() >= kOpaque) return Drawn::Panel;
  return isLayer && node.drawnOpacity() >= kFaintestShade ? Drawn::Shade : Drawn::Other;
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
  // The uppermost of what lies over it; null where nothing does.
  Weak<Node> cover;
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
    Control control{&node, drawn[i].kind == Drawn::Control, place, nameOf(node), nullptr};
    for (size_t j = i + 1; j < drawn.size(); ++j) {
      const auto& [later, kind] = drawn[j];
      if ((kind == Drawn::Panel || kind == Drawn::Shade) && !later->isWithin(node) && !isInGuide(*later) &&
          liesAt(*later, place))
        control.cover = later;
    }
    controls.push_back(std::move(control));
  }
  return controls;
}

// Who takes the finger, if a player would not expect it there.
const Node* strangerAmong(const std::vector<Node*>& holders, const Node& cover) {
  const auto stranger = std::ranges::find_if(
      holders, [&](const Node* holder) { return !holder->isInFrontOf(cover) && !cover.isWithin(*holder); });
  return stranger == holders.end() ? nullptr : *stranger;
}

// A view holds every finger on it, in case that it scrolls.
bool isAnswered(const std::vector<Node*>& holders) {
  return std::ranges::any_of(holders, [](const Node* holder) { return !as<ScrollView>(holder); });
}

}  // namespace

std::vector<std::string> fingerFaults() {
  // The leg's last tap is past, also for a stop that came at once.
  engine::clock().advance(1);
  std::vector<std::string> faults;
  for (const Control& control : findControls()) {
    if (!control.node || !control.node->isOnStage()) continue;
    const Finger finger{kFinger, control.place};
    touches().began({&finger, 1});
    const std::vector<Node*> holders = touches().holdersOf(kFinger);
    if (!control.cover) {
      if (control.hasPressedLook && !isAnswered(holders))
        faults.push_back(control.name + " looks alive but takes no finger");
    } else if (const Node* stranger = strangerAmong(holders, *control.cover.get())) {
      faults.push_back(nameOf(*stranger) + " answers a finger on " + control.name + " under " +
                       nameOf(*control.cover.get()));
    }
    touches().cancelled({&finger, 1});
  }
  return faults;
}

}  // namespace desktop
