/*
 * Splits spans of seconds into units by division and remainder and puts them into dictionary texts
 * or clock formats. Moments are first turned into spans by the global state's getDiffSecond, which
 * is positive for the future.
 */
#include "Classes/Core/Durations.h"

#include <algorithm>

#include "Classes/Core/Global.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Rules/Constants.h"

namespace game {
namespace {

// Dictionary texts. The first five follow a number, the others hold the numbers of one or two units.
enum Text {
  kTextYearsAgo = 1457,
  kTextMonthsAgo = 1458,
  kTextHoursAgo = 1459,
  kTextMinutesAgo = 1460,
  kTextDaysAgo = 1471,
  kTextDaysHours = 2068,
  kTextDays = 2069,
  kTextSeconds = 2070,
  kTextHoursMinutes = 2071,
  kTextHours = 2072,
  kTextMinutesSeconds = 2073,
  kTextMinutes = 2074,
};

// Fixed lengths, not the calendar's: 364 days count as 12 months, 365 as one year.
constexpr int kSecondsInMonth = 30 * kSecondsInDay, kSecondsInYear = 365 * kSecondsInDay;

}  // namespace

int secondsUntil(int64_t time) { return std::max(global().getDiffSecond(time), 0); }

std::string durationText(int seconds) {
  const int days = seconds / kSecondsInDay, hours = seconds % kSecondsInDay / kSecondsInHour;
  const int minutes = seconds % kSecondsInHour / kSecondsInMinute, rest = seconds % kSecondsInMinute;
  // Smaller units are dropped: 88200 seconds are a day and 30 minutes, but read as one day. A
  // second unit of zero selects the text with one unit, so 7200 gives hours alone and 7500 gives 2
  // hours and 5 minutes.
  if (days > 0) return hours == 0 ? localText(kTextDays, days, rest) : localText(kTextDaysHours, days, hours);
  if (seconds < kSecondsInMinute) return localText(kTextSeconds, seconds, rest);
  if (seconds < kSecondsInHour)
    return localText(rest == 0 ? kTextMinutes : kTextMinutesSeconds, minutes, rest);
  return localText(minutes == 0 ? kTextHours : kTextHoursMinutes, hours, minutes);
}

std::string ageText(int64_t time) {
  // The sign is turned, so that a past moment has a positive age.
  const int age = -global().getDiffSecond(time);
  const auto inUnits = [age](int unit, int textId) {
    // At least 1, so an age of 20 seconds, or a moment still to come, reads as one minute.
    return std::to_string(std::max(age / unit, 1)) + localText(textId);
  };
  if (age >= kSecondsInYear) return inUnits(kSecondsInYear, kTextYearsAgo);
  if (age >= kSecondsInMonth) return inUnits(kSecondsInMonth, kTextMonthsAgo);
  if (age >= kSecondsInDay) return inUnits(kSecondsInDay, kTextDaysAgo);
  if (age >= kSecondsInHour) return inUnits(kSecondsInHour, kTextHoursAgo);
  return inUnits(kSecondsInMinute, kTextMinutesAgo);
}

std::string countdownText(int64_t time) {
  const int left = secondsUntil(time), minutes = left / kSecondsInMinute, seconds = left % kSecondsInMinute;
  if (left < kSecondsInHour) return formatText("%02d:%02d", minutes, seconds);
  // Hours are not split into days; 100 hours show as "100:00:00".
  return formatText("%02d:%02d:%02d", left / kSecondsInHour, left % kSecondsInHour / kSecondsInMinute,
                    seconds);
}

std::string clockText(int64_t seconds, int textId) {
  // A negative span shows as zero.
  const int left = std::max(saturate(seconds), 0);
  return localText(textId, left / kSecondsInHour, left % kSecondsInHour / kSecondsInMinute,
                   left % kSecondsInMinute);
}

std::string longClockText(int64_t seconds, int clockTextId, int daysTextId) {
  const int left = saturate(seconds);
  // A negative span takes this branch too, and clockText raises it to zero. 93600 seconds go on to
  // the other text, as 1 day and 2 hours.
  if (left < kSecondsInDay) return clockText(left, clockTextId);
  return localText(daysTextId, left / kSecondsInDay, left % kSecondsInDay / kSecondsInHour);
}

std::string minutesText(int seconds, int textId) {
  // Minutes run on past the hour: 3725 seconds give 62 and 5.
  return localText(textId, seconds / kSecondsInMinute, seconds % kSecondsInMinute);
}

}  // namespace game
