// Small things that the service buildings and their pages share.
#pragma once

#include <string>

#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Rules/Constants.h"

namespace game {

// A dictionary text for the screen.
template <class... Arguments>
std::string dictionaryText(int id, const Arguments&... arguments) {
  return TableHelper::GetLocalDictUtf8Content(id, arguments...);
}

// A countdown in a dictionary text that takes hours, minutes and seconds. It stops at zero.
inline constexpr int kTextClock = 1475;
std::string clockText(int64_t seconds, int textId = kTextClock);
// The same below one day, and from there on the text that takes days and hours.
std::string longClockText(int64_t seconds, int clockTextId, int daysTextId);

// A question over the running scene.
void askOnScene(std::string_view question, std::function<void()> onOk);

// The badge at a button's upper right corner with how often the player can pay for it. Null is ignored.
void showCountOn(engine::Node* button, int count, int tag, int z = 0);

}  // namespace game
