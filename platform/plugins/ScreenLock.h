#pragma once
// Pauses the game while the player's screen is locked, which an X11 window isn't told.

namespace ScreenLock {
void Watch();
}  // namespace ScreenLock
