// The hooks that are filled by the player model.
#pragma once

#include <memory>
#include <string_view>

#include "Classes/Core/Hook.h"

namespace net {
class Connection;
enum class Deed;
}  // namespace net

namespace game {
class ServerLink;
}

namespace game::hook {

inline Hook<std::unique_ptr<ServerLink>(net::Connection*)> createServerProxy;
inline Hook<void()> clearPlayerForRelogin;
// The network's events, from which the model sees when what it has booked may be wrong.
inline Hook<void(net::Deed)> noteDeed;
inline Hook<void()> doubtState;
inline Hook<void()> doubtSignIn;
// Runs once a frame.
inline Hook<void()> readDoubtfulState;
// Shows a toast of success when nothing that the player did is under way any more, unless some of it has
// failed.
inline Hook<void(std::string_view words)> tellOnceDone;
inline Hook<void()> initWinHouseActivityLottory;
inline Hook<void(float latitude, float longitude)> setPlayerLocation;
inline Hook<bool(int flag)> playerHasExFlag;
// Frees what the model holds when the game shuts down; the next use starts with an empty one.
inline Hook<void()> releasePlayer;

}  // namespace game::hook
