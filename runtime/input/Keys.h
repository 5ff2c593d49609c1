#pragma once
// The keyboard. Keys go by their names: "Escape", "A", "Left Ctrl", "F11". While a text field has
// the focus, they are for it alone, and nothing here tells of them.
#include <string>
#include <string_view>

// One key that goes down, with what was held beside it at that moment.
struct KeyStroke {
  std::string key;
  bool repeated = false;  // it is held, and the system strikes it again
  bool shift = false, control = false, alt = false;
};

namespace Keys {
// From the window or a test; heard at the start of the next frame.
void Press(const KeyStroke& stroke);
inline void Press(std::string_view key) { Press(KeyStroke{std::string(key)}); }
void Release(std::string_view key);
void Type(std::string_view text);     // for the text field
void Compose(std::string_view text);  // the same, not yet decided; each time the whole of it

bool WasPressed(std::string_view key);  // in this frame, and not before
bool AnyWasPressed();
bool WasReleased(std::string_view key);
bool IsHeld(std::string_view key);
// A phone's back key and a desktop's Escape.
inline bool BackWasPressed() { return WasPressed("Escape") || WasPressed("AC Back"); }
}  // namespace Keys
