#include "runtime/app/AppLife.h"

#include <set>

#include "runtime/scene/Frame.h"

static std::set<AppLife::Reason> pauseReasons;

void AppLife::SetPaused(Reason reason, bool holds) {
  bool was = IsPaused();
  if (holds) {
    pauseReasons.insert(reason);
  } else {
    pauseReasons.erase(reason);
  }
  if (IsPaused() != was) Frame::Pause(!was);
}

bool AppLife::IsPaused() { return !pauseReasons.empty(); }

bool AppLife::IsOutOfSight() { return pauseReasons.size() > pauseReasons.count(Reason::Unfocused); }
