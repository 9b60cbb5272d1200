// Compares what a player sees of the controls on the screen with what they do under a finger.
#pragma once

#include <string>
#include <vector>

namespace desktop {

// One line for each control of the running scene that answers although a panel or a shade lies over it, and
// for each that looks alive but is dead.
//
// Every control is pressed, and the press cancelled. Some screens change at that, so look in a copy of the
// process.
std::vector<std::string> fingerFaults();

}  // namespace desktop
