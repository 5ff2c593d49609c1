/*
 * Tells whether a shortcut is held, was just pressed or was just released, by testing the
 * modifiers in Holding and then the key itself. Nothing is stored here; Keys is asked each time.
 */
#pragma once
// The staff's shortcuts: a key, with Control or Shift where that is asked for.
#include <string_view>

#include "runtime/input/Keys.h"

namespace TMRInput {
inline constexpr std::string_view failPurchase = "X", escape = "Escape", emitParticles = "U",
                                  spinShortcut = "Tab", levelSelector = "`", languageSelector = "L";

inline bool holdingControl() { return Keys::IsHeld("Left Ctrl") || Keys::IsHeld("Right Ctrl"); }
inline bool holdingShift() { return Keys::IsHeld("Left Shift") || Keys::IsHeld("Right Shift"); }
// A modifier that isn't asked for is ignored, not forbidden: GetKeyDown("X") also answers while
// Control is held.
inline bool Holding(bool ctrl, bool shift) {
  return (!ctrl || holdingControl()) && (!shift || holdingShift());
}

inline bool GetKey(std::string_view key, bool ctrl = false, bool shift = false) {
  return Holding(ctrl, shift) && Keys::IsHeld(key);
}
inline bool GetKeyDown(std::string_view key, bool ctrl = false, bool shift = false) {
  return Holding(ctrl, shift) && Keys::WasPressed(key);
}
// The modifiers must still be held when the key is let go.
inline bool GetKeyUp(std::string_view key, bool ctrl = false, bool shift = false) {
  return Holding(ctrl, shift) && Keys::WasReleased(key);
}
}  // namespace TMRInput
