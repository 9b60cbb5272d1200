// Small things that several topics of the player model need.
#pragma once

#include <algorithm>

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"

namespace game {

// Shows a dictionary text as a toast.
template <typename... Arguments>
void toastText(int textId, const Arguments&... arguments) {
  hook::showToast(TableHelper::GetLocalDictUtf8Content(textId, arguments...));
}

// To a moment on the server's clock; 0 once it has come.
inline int secondsUntil(int64_t time) { return std::max(global().getDiffSecond(time), 0); }

// As a request's time-out handler: a late reply is still taken.
inline bool keepWaiting() { return false; }

// Silver, gold and the like travel as items but lie in no bag; `bagMask` is then their PlayerDataType.
inline bool isAttributeItem(const itemRecord& item) { return item.bag < 0; }

// In UTF-8. A resource is the item whose id is its PlayerDataType.
std::string itemName(int itemId);

// Shows a text of the string table as a toast.
void toastLocal(const char* key);

// How much wood or stone the city holds; 0 for any other PlayerDataType.
int storageLimitOf(int attribute);

// Paying. Every lack is told in these words.
void toastNotEnough(int attribute);
// Whether the player has that much of an attribute; if not, he is told.
bool affordsOrToast(int attribute, int price);
// Takes it and refreshes the resource bar.
void spend(int attribute, int price);
// Both: false, and nothing is taken, when he has less.
bool payOrToast(int attribute, int price);

}  // namespace game
