// The hooks that are filled by the city and its buildings.
#pragma once

#include "Classes/Core/Hook.h"
#include "engine/base/Geometry.h"

class CityInfoResult;
class FriendInfo;

namespace game::hook {

// All act on the running scene, if it shows the player's city.
inline Hook<void()> closeBuildingFrames;
inline Hook<void()> forgetCityMapTouches;
inline Hook<void()> refreshBuildingFrame;
inline Hook<void()> refreshBuildList;
// The running city opens the first building of that BuildType: its main frame, or its special one.
inline Hook<void(int type)> openBuildNodeUIByType;
inline Hook<void(int type)> openBuildNodeSpecialUI;
// Whether the running city shows the ghost of a new building, which the player has yet to place.
inline Hook<bool()> isPlacingBuilding;
// Whether the running scene shows a city, the player's or a friend's, and there a building that takes a
// finger at this point of the screen.
inline Hook<bool(engine::Point place)> isBuildingAt;
// The buttons of the selected building come up again.
inline Hook<void()> showBuildingPanel;

// The picture of the land is no longer kept loaded.
inline Hook<void()> releaseCityMap;
// A friend's city replaces the running scene.
inline Hook<void(const FriendInfo&, const CityInfoResult&)> visitFriendCity;

}  // namespace game::hook
