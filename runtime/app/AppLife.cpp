#include "runtime/app/AppLife.h"

#include <bitset>

#include "runtime/scene/Frame.h"

static std::bitset<4> pauseReasons;

void AppLife::SetPaused(Reason reason, bool holds) {
  bool was = IsPaused();
  pauseReasons[static_cast<std::size_t>(reason)] = holds;
  if (IsPaused() != was) Frame::Pause(!was);
}

bool AppLife::IsPaused() { return pauseReasons.any(); }

bool AppLife::IsOutOfSight() {
  auto others = pauseReasons;
  return others.reset(static_cast<std::size_t>(Reason::Unfocused)).any();
}
