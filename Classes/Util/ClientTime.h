// The device's clock and the local calendar, in the 32-bit seconds that the servers use.
#pragma once

namespace game {

// Whole seconds since the Unix epoch.
int getCurrentClientTime();

// Breaks `time` into local time (full year, month from 1, day from 1) and writes every part whose pointer is
// not null. A negative time writes nothing.
void getDetailTime(int time, int* year, int* month, int* day, int* hour, int* minute, int* second);

// Whether both times fall on one local calendar day.
bool isInSameDay(int first, int second);

}  // namespace game
