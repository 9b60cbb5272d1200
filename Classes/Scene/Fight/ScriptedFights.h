#pragma once

// The rows of the fight table whose records are staged, with music and sounds of their own.
namespace game::scripted_fight {

inline constexpr int kFirst = 800;
inline constexpr int kSecond = 801;
inline constexpr int kLast = 803;

constexpr bool isScripted(int fightId) { return fightId >= kFirst && fightId <= kLast; }
// The three that a new player watches one after the other, to one piece of music.
constexpr bool isOfIntroduction(int fightId) { return isScripted(fightId) && fightId != kLast; }

}  // namespace game::scripted_fight
