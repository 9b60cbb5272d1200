// Wood and stone: what a city produces, how much its stores hold, and where it lies.
#pragma once

#include "Classes/Rules/Buildings.h"

namespace game {

// PDT_WOOD for lumber yards, wood stores and the towers that shoot arrows, PDT_STONE for their counterparts.
PlayerDataType resourceOf(const DBBuild& building);

// How much the hall and the stores hold.
int storageLimit(const Buildings& city, PlayerDataType resource);
// How much of an attribute a player can gather: of stamina, builder strength, wood and stone. Awards may take
// him beyond it.
int attributeLimit(const Buildings& city, int type);
// Shares out all that the player has: the hall is filled first, the stores take equal parts. What a small one
// can't hold goes to the larger ones, and the largest takes the rest.
void spreadOverStores(Buildings& city, PlayerDataType resource, int total);
// The same, but only where the stores hold another total: the city may have been read before that changed.
void matchStores(Buildings& city, PlayerDataType resource, int total);

// What waits in a mine or lumber yard, before the league's bonus.
int readyToCollect(const DBBuild& producer, int64_t now);
// How much wood or stone fits into a tower.
int missingAmmunition(const DBBuild& tower);
void addAmmunition(DBBuild& tower, int amount);
// What a friend may take from it as he visits. The lord loses nothing.
int visitorsShare(const DBBuild& producer);

}  // namespace game
