// Spans of time, as the player reads them.
#pragma once

#include <cstdint>
#include <string>

namespace game {

// To a moment on the server's clock; 0 once it has come.
int secondsUntil(int64_t time);

// In the two largest units, as in "2 hours 5 minutes".
std::string durationText(int seconds);
// How long ago that moment was, in its largest unit.
std::string ageText(int64_t time);

// The countdowns, which stop at zero. "01:02:03", or "02:03" in the last hour before that moment.
std::string countdownText(int64_t time);
// In a dictionary text that takes hours, minutes and seconds.
inline constexpr int kTextClock = 1475;
std::string clockText(int64_t seconds, int textId = kTextClock);
// The same below one day, and from there on the text that takes days and hours.
std::string longClockText(int64_t seconds, int clockTextId, int daysTextId);
// In a dictionary text that takes minutes and seconds.
std::string minutesText(int seconds, int textId);

}  // namespace game
