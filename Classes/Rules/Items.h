// Who may wear a piece of equipment, and how far universal pieces stand in for others.
#pragma once

#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"

namespace game {

constexpr bool isEquipment(int itemType) { return itemType >= WEAPON && itemType <= ASSIST; }

// `itemType` is WEAPON, ARMOR or ASSIST; nobody wears anything else.
inline bool mayWear(const heroRecord& hero, int itemType, const equipmentsRecord& piece) {
  if (!isEquipment(itemType)) return false;
  const int kinds = itemType == WEAPON  ? hero.weaponKinds
                    : itemType == ARMOR ? hero.armorKinds
                                        : hero.assistKinds;
  return hasBit(kinds, piece.kind);
}

// At most half of a hero or a piece of equipment can be made of universal pieces.
constexpr int mostUniversalPieces(int piecesNeeded) { return piecesNeeded / 2; }

}  // namespace game
