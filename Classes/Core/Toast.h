// Toasts: the short lines over the screen that tell the player what came of his tap. `LogLayer` shows them.
#pragma once

#include <string_view>

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/Hooks/Success.h"
#include "Classes/Data/LocalText.h"
#include "DataContract.pb.h"

namespace game {

// Each takes words for the screen, as `localText` gives them, or the id of a dictionary text and what goes
// into it.
inline void toast(std::string_view words) { hook::showToast(words); }

template <typename... Arguments>
void toast(int textId, const Arguments&... arguments) {
  toast(std::string_view(localText(textId, arguments...)));
}

// Tells that what the player wanted is done: this toast bears a tick, which none with a refusal has.
inline void toastSuccess(std::string_view words) {
  toast(words);
  hook::tickToast();
}

template <typename... Arguments>
void toastSuccess(int textId, const Arguments&... arguments) {
  toastSuccess(std::string_view(localText(textId, arguments...)));
}

// Tells a success that the game has booked, once the server has confirmed it; nothing if it refuses.
inline void toastOnceDone(std::string_view words) { hook::tellOnceDone(words); }

template <typename... Arguments>
void toastOnceDone(int textId, const Arguments&... arguments) {
  toastOnceDone(std::string_view(localText(textId, arguments...)));
}

// Tells figures, a line each: this toast stays long enough to compare them.
inline void toastFigures(std::string_view lines) {
  toast(lines);
  hook::keepToast();
}

// Tells why not: the text of an ErrorCodes value, or else its number.
inline void toastError(int errorCode) { hook::showError(errorCode); }

// Whether a reply says ERR_OK. Any other code is shown as a toast, so ask once for each reply.
inline bool acceptedOrToast(int error) {
  if (error != ERR_OK) toastError(error);
  return error == ERR_OK;
}

}  // namespace game
