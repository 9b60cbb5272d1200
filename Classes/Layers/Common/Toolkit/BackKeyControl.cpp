/*
 * Key events are switched on at creation, and the back key then goes to the Android bridge.
 */
#include "Classes/Layers/Common/Toolkit/BackKeyControl.h"

#include "Classes/Bridge/AndroidInterface.h"

namespace game {

bool BackKeyControl::init() {
  setKeys(true);
  return true;
}

void BackKeyControl::keyBackClicked() { AndroidInterface::getInstane()->exitUC(); }

}  // namespace game
