#pragma once
// What features ask of the bars around the reels, where the screen has some. While they are locked,
// whoever asks for them asks in vain.

namespace ControlBars {
void HideAndLock();
void UnlockAndShow();
void OfferDoubleOrNothing(bool offer);  // or take the offer back
}  // namespace ControlBars
