// How a row of the building table looks, wherever it is shown: in a city, in a frame or in a raid.
#pragma once

#include "engine/draw/Animation.h"
#include "engine/draw/Sprite.h"

namespace game {

// The side of one cell of a city's grid, and the size of the whole grid.
inline constexpr float kCityCell = 48;
inline constexpr engine::Size kCityGridSize{1440, 960};

// Icons that mark cells of a grid, in a city and in a fight.
enum GridMark { kGreenMark = 2430, kRedMark = 2431 };

// Null for an unknown row or a missing picture.
engine::Ref<engine::Picture> buildingPicture(int tableId);

// Starts the smoke, the fire and the like of a row of the look table on the sprite, in place of earlier ones.
void addBuildingEffects(engine::Sprite* sprite, int resId);

// Gives the sprite the building's picture and effects; it keeps its anchor, position and scale.
void showBuildingOn(engine::Sprite& sprite, int tableId);

// The picture with its effects, at its own size. Null when there is no picture.
engine::Ref<engine::Sprite> createBuildingSprite(int tableId);

// The side of the building's footprint in cells, from 1 to the height of the grid.
int footprintCells(int tableId);

// Scales and places the sprite for a parent that is as large as the building's footprint.
void standOnFootprint(engine::Sprite& sprite, int tableId);

// The animation that is cached under `path`, or else the one cut from that picture.
engine::Ref<engine::Animation> stripAnimation(std::string_view path, int frameCount, int columns, float delay,
                                              bool cache);

}  // namespace game
