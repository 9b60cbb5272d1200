#include "Classes/Core/Screens.h"

namespace game {

// Never destroyed: screens that die at exit still call it.
Screens& screens() {
  static Screens* const instance = new Screens;
  return *instance;
}

}  // namespace game
