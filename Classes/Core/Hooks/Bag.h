// The hooks that are filled by the bag and the collection books.
#pragma once

#include "Classes/Core/Hook.h"
#include "engine/scene/Scene.h"

namespace game::hook {

// Pages of the system menu.
inline Hook<engine::Ref<engine::Node>(int priority)> createHeroBook;
inline Hook<engine::Ref<engine::Node>(int priority)> createEquipmentBook;
inline Hook<void(int itemId)> addToHeroBook;
inline Hook<void(int itemId)> addToEquipmentBook;
inline Hook<void()> clearBooksForRelogin;
// The open bag screen reloads the category that it shows, or turns to a bag; false when none is open.
inline Hook<void()> reloadBag;
inline Hook<bool(int bagType)> reloadBagPage;
// Whether this is the bag screen, and it is selling.
inline Hook<bool(const engine::Object&)> isSellingBag;
// The shared pop-up with an item's details, for the caller to add; and its closing.
inline Hook<engine::Ref<engine::Node>(int itemId, int priority)> createItemDetails;
inline Hook<void()> closeItemDetails;

}  // namespace game::hook
