/*
 * Passes requests on to the screen's GameControlUI, and does nothing where there is none.
 */
#include "game/reels/controls/ControlBars.h"

#include "game/lobby/bars/GameControlUI.h"

void ControlBars::HideAndLock() {
  GameControlUI* controls = GameControlUI::Instance();
  if (!controls) return;
  controls->HideAllControls();
  controls->LockAllStatusBars(true);
}

void ControlBars::UnlockAndShow() {
  GameControlUI* controls = GameControlUI::Instance();
  if (!controls) return;
  // The lock has to come off first, since locked bars ignore a request to show.
  controls->LockAllStatusBars(false);
  controls->ShowAllControls();
}

void ControlBars::OfferDoubleOrNothing(bool offer) {
  if (GameControlUI* controls = GameControlUI::Instance()) controls->ToggleTwinvaleButton(offer);
}
