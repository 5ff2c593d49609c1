#include "runtime/app/AppLife.h"

#include <bitset>

#include "runtime/scene/Frame.h"

static std::bitset<3> pauseReasons;

void AppLife::SetPaused(Reason reason, bool holds) {
  bool was = IsPaused();
  pauseReasons[static_cast<std::size_t>(reason)] = holds;
  if (IsPaused() != was) Frame::Pause(!was);
}

bool AppLife::IsPaused() { return pauseReasons.any(); }

bool AppLife::IsOutOfSight() {
  auto holds = [](Reason reason) { return pauseReasons[static_cast<std::size_t>(reason)]; };
  return holds(Reason::Hidden) || holds(Reason::Covered);
}
