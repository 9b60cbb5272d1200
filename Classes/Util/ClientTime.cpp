/*
 * Splits epoch seconds into parts of the local calendar, to hand them out or to compare two days.
 */
#include "Classes/Util/ClientTime.h"

#include <ctime>

#include "engine/base/Clock.h"

namespace game {
namespace {

constexpr int kFirstYear = 1900;

std::tm localTime(std::time_t time) {
  // `localtime_r` fills this struct, while `localtime` would use one that threads share.
  std::tm parts{};
  localtime_r(&time, &parts);
  return parts;
}

void store(int* place, int value) {
  if (place) *place = value;
}

}  // namespace

int getCurrentClientTime() { return static_cast<int>(engine::clock().seconds()); }

void getDetailTime(int time, int* year, int* month, int* day, int* hour, int* minute, int* second) {
  if (time < 0) return;
  const std::tm parts = localTime(time);
  store(year, parts.tm_year + kFirstYear);
  // `tm` counts months from 0.
  store(month, parts.tm_mon + 1);
  store(day, parts.tm_mday);
  store(hour, parts.tm_hour);
  store(minute, parts.tm_min);
  store(second, parts.tm_sec);
}

bool isInSameDay(int first, int second) {
  const std::tm a = localTime(first);
  const std::tm b = localTime(second);
  // The day of the year alone would match the same day in another year.
  return a.tm_year == b.tm_year && a.tm_yday == b.tm_yday;
}

}  // namespace game
