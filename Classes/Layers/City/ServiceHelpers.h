// Small things that the service buildings and their pages share.
#pragma once

#include <string>

#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Rules/Constants.h"

namespace game {

// A question over the running scene.
void askOnScene(std::string_view question, std::function<void()> onOk);

// The badge at a button's upper right corner with how often the player can pay for it. Null is ignored.
void showCountOn(engine::Node* button, int count, int tag, int z = 0);

}  // namespace game
