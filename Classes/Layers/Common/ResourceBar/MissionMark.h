// The blinking pointer that leads a player to where his mission is done.
#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/Node.h"

namespace game {

// Each screen has a pointer of its own.
enum MissionMarkerKind { kMarkStage = 0, kMarkBuildList = 1, kMarkHeroScreen = 2, kMarkBag = 3 };
enum MissionMarkerRow {
  kStageMarker = 299,
  kBuildListMarker = 195,
  kHeroScreenMarker = 196,
  kBagMarker = 197,
};

// A control that a mission may point at carries its name in this attribute.
inline constexpr char kMissionMark[] = "MissionMark";
// A screen that rebuilds its controls finds the name of the one to mark again in this attribute of its own.
inline constexpr char kMissionMarkName[] = "MissionMarkName";
// The pointer's tag and z.
inline constexpr int kMissionMarkerTag = std::numeric_limits<int>::max();

// The node below `node` that carries this name, direct children first; null when there is none.
engine::Node* findChildByMissionMark(const engine::Node* node, std::string_view name);

// Puts the pointer on the node or, given a name, on the one below it that carries the name. Nothing happens
// for null, an unknown kind or a node that has one.
void attachMissionIcon(engine::Node* node, int markerKind, std::optional<std::string_view> markName = {});

}  // namespace game
