#pragma once
// The bars around the reels make room for a feature, and come back after it. Whoever asks for them
// meanwhile asks in vain.

namespace ControlBars {
void HideAndLock();
void UnlockAndShow();
}  // namespace ControlBars
