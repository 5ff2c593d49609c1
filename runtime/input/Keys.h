#pragma once
// The keyboard. Keys go by their names: "Escape", "A", "Left Ctrl", "F11".
#include <string>
#include <string_view>

namespace Keys {
// From the window or a test; heard at the start of the next frame.
void Press(std::string_view key);
void Release(std::string_view key);
void Type(std::string_view text);

bool WasPressed(std::string_view key);   // in this frame
bool WasReleased(std::string_view key);
bool IsHeld(std::string_view key);
const std::string& Typed();              // in this frame
// A phone's back key and a desktop's Escape.
inline bool BackWasPressed() { return WasPressed("Escape") || WasPressed("AC Back"); }
}  // namespace Keys
