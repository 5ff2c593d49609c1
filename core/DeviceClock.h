#pragma once
// The computer's clock, as a program goes by it from its start to its end.
//
// Somebody may set the clock meanwhile, or the computer learns the right time only minutes after it
// has started. No time has passed by that: the program counts on, so that no wait lasts for years
// and nothing runs out, and goes by the new time when it starts again. Whoever reads what was
// stored bears that (game/storage/DaysAndMoments.h). What the computer has slept through does pass.
#include "core/DateTime.h"

namespace DeviceClock {
DateTime UtcNow();
DateTime Shown();          // by the computer now, for a program that runs for weeks
void Set(TimeSpan ahead);  // for tests: as if somebody had set it so far ahead of the right time
}  // namespace DeviceClock
