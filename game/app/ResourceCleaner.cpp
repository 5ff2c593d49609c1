#include "game/app/ResourceCleaner.h"

#include <malloc.h>

#include "core/DateTime.h"
#include "game/app/time/GameClock.h"
#include "runtime/scene/Frame.h"

void ResourceCleaner::Release() {
  static DateTime lastExecuted;
  const TimeSpan age = GameClock::UtcNow() - lastExecuted;  // below 0: the clock was set back
  if (Frame::IsQuitting() || (age >= TimeSpan() && age < TimeSpan::Seconds(5))) return;
  malloc_trim(0);
  lastExecuted = GameClock::UtcNow();
}
