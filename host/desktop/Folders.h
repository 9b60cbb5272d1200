// Where the program finds its pack and keeps what it writes. The functions throw `std::runtime_error` with
// what the user can do about it.
#pragma once

#include <optional>
#include <string>

namespace desktop {

// The folder "pack" beside the program or in one of the two folders above, wherever it was started from.
std::string findPack();

// The folder that was asked for, or else the game's own in the user's data folder. Makes it when it is new.
std::string prepareHome(const std::optional<std::string>& asked);
// Keeps other games out of that home while this process lives; throws when one is there already.
void claimHome(const std::string& home);

}  // namespace desktop
