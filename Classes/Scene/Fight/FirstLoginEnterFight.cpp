// A new player's opening, which ends with the naming of his character.
#include "Classes/Core/Hooks/Fight.h"
#include "Classes/Core/Hooks/Login.h"
#include "Classes/Layers/Common/PopUps.h"

namespace game {
namespace {

constexpr int kNamingZ = 10000;

void FirstLoginEnterFight() { showOnScene(hook::createNameLayer(), kNamingZ); }

const FillHooks fill([] { hook::firstLoginEnterFight = FirstLoginEnterFight; });

}  // namespace
}  // namespace game
