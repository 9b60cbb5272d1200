// A new player's opening, which ends with the naming of his character.
#include "Classes/Core/Screens.h"
#include "Classes/Layers/Common/PopUps.h"
#include "Classes/Layers/Login/NameLayer.h"

namespace game {
namespace {

constexpr int kNamingZ = 10000;

void FirstLoginEnterFight() { showOnScene(NameLayer::create(0), kNamingZ); }

const FillScreens fill([](Screens& screens) { screens.firstLoginEnterFight = FirstLoginEnterFight; });

}  // namespace
}  // namespace game
