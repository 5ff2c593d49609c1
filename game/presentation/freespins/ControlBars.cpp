/*
 * Posts one notice to hide the five kinds of bar listed here or another to show them, keeping no
 * state of its own, so each HideAndLock needs an UnlockAndShow after it.
 */
#include "game/presentation/freespins/ControlBars.h"

#include <vector>

#include "game/app/NotificationCenter.h"
#include "game/ui/behaviours/StatusBars.h"

namespace {

// Names its bars, and so locks and unlocks them.
void Post(const char* notice) {
  std::vector<ControlsType> all{ControlsType::BottomStatusBar, ControlsType::TopStatusBar,
                                ControlsType::RightStatusBar, ControlsType::LeftStatusBar,
                                ControlsType::BetControls};
  NotificationCenter::PostNotification(nullptr, notice, {{"ControlsType", all}});
}

}  // namespace

void ControlBars::HideAndLock() { Post("OnHideStatusBar"); }
void ControlBars::UnlockAndShow() { Post("OnShowStatusBar"); }
