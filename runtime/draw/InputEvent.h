#pragma once
// What the player does, as the window reports it.
#include <string>

#include "runtime/math/Geometry.h"

struct InputEvent {
  enum class Kind {
    PointerDown,  // the left mouse button, or the first finger
    PointerMove,
    PointerUp,
    Wheel,
    KeyDown,
    KeyUp,
    Text,       // letters to put into an input field
    Composing,  // the same, but an input method may still change them; replaces the last
    Resized,
    Focused,
    Unfocused,
    Quit,
  };
  Kind kind;
  Vec2 position;    // in the window's pixels, from its upper left; Resized: the new size
  Vec2 wheel;       // notches, right and up
  std::string key;  // "Escape", "Return", "Space", "Left", "A"; with the two of text: the letters
  bool repeated = false, shift = false, control = false, alt = false;  // with KeyDown
};
