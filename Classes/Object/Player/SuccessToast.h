#pragma once

#include <string_view>

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Success.h"
#include "Classes/Data/TableHelper.h"

namespace game {

// Tells the player that what he wanted is done: the toast bears a tick, which none with a refusal has.
inline void toastSuccess(std::string_view text) {
  hook::showToast(text);
  hook::tickToast();
}

// The same with a dictionary text.
template <typename... Arguments>
void toastSuccess(int textId, const Arguments&... arguments) {
  toastSuccess(std::string_view(TableHelper::GetLocalDictUtf8Content(textId, arguments...)));
}

}  // namespace game
