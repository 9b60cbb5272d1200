/*
 * Searches a node tree for the control that carries a mission's name and puts a blinking sprite on
 * it. The sprite's tag also shows that a node has its pointer already, so repeated calls add no
 * second one.
 */
#include "Classes/Layers/Common/ResourceBar/MissionMark.h"

#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

// By MissionMarkerKind.
constexpr int kMarkerRows[] = {kStageMarker, kBuildListMarker, kHeroScreenMarker, kBagMarker};
constexpr double kBlinkSeconds = 2;
constexpr int kBlinks = 2;

bool carries(const Node& node, std::string_view name) {
  // `std::get_if` returns null for a null pointer or a value of another type, and both count as no
  // match.
  const std::string* mark = std::get_if<std::string>(node.attribute(kMissionMark));
  return mark && *mark == name;
}

}  // namespace

Node* findChildByMissionMark(const Node* node, std::string_view name) {
  if (!node) return nullptr;
  for (const Ref<Node>& child : node->children()) {
    if (carries(*child, name)) return child;
  }
  // Each branch is searched to its end before the next, so a deep match under the first child wins
  // over a shallower one under the second.
  for (const Ref<Node>& child : node->children()) {
    if (Node* found = findChildByMissionMark(child, name)) return found;
  }
  return nullptr;
}

void attachMissionIcon(Node* node, int markerKind, std::optional<std::string_view> markName) {
  if (markName) node = findChildByMissionMark(node, *markName);
  if (!node || node->child(kMissionMarkerTag) || markerKind < 0 || markerKind >= std::ssize(kMarkerRows))
    return;
  const Ref<Node> marker =
      UIComponent::CreateNodeByUIComponentConfig(kMarkerRows[markerKind], node, node, false);
  // Nothing is added unless the row yields a sprite, so a later call can try again.
  if (!as<Sprite>(marker.get())) return;
  marker->run(act::forever(act::blink(kBlinkSeconds, kBlinks)));
  node->add(marker, kMissionMarkerTag, kMissionMarkerTag);
}

}  // namespace game
