#pragma once
// The game is paused, like a phone's app in the background, while there is any reason for it.
// OnAppPause tells components when the first reason comes and when the last one goes; frames go on.

namespace AppLife {
enum class Reason {
  Hidden,     // the window is minimised, or on another desk
  Unfocused,  // the player works in another window
  Locked,     // the whole screen
  Left,       // for long, and nobody can tell whether he still sees the game
  Covered     // by an advert or a purchase, which on a phone are apps of their own
};
void SetPaused(Reason reason, bool holds);
bool IsPaused();
bool IsOutOfSight();  // for any reason but that the player works beside it
}  // namespace AppLife
