#pragma once
// The time, as a program sees it from its start to its end.
//
// Somebody may set the computer's clock meanwhile, or the computer may learn the right time only
// minutes after it has started. Neither makes time pass: the program goes on counting from the time
// that it had, so that no wait lasts for years and nothing runs out, and takes the new time when it
// next starts. What was stored by the old one is put right when it is read
// (game/storage/DaysAndMoments.h). Time that the computer sleeps does pass.
#include "core/DateTime.h"

namespace DeviceClock {
DateTime UtcNow();
DateTime Shown();          // by the computer now, for a program that runs for weeks
void Set(TimeSpan ahead);  // for tests: as if somebody had set it so far ahead of the right time
}  // namespace DeviceClock
