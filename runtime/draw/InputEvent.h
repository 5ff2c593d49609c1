#pragma once
// What the player does, as the window reports it.
#include <string>

#include "runtime/math/Geometry.h"

struct InputEvent {
  enum class Kind {
    PointerDown,
    PointerMove,
    PointerUp,
    Wheel,
    KeyDown,
    KeyUp,
    Text,  // letters to put into an input field
    Resized,
    Focused,
    Unfocused,
    Quit,
  };
  Kind kind;
  Vec2 position;    // in the window's pixels, from its upper left; Resized: the new size
  int pointer = 0;  // 0 the mouse, else a finger
  int button = 0;   // 0 left, 1 right, 2 middle
  int clicks = 0;   // 2 for a double click
  Vec2 wheel;       // notches, up and right
  std::string key;  // "Escape", "Return", "Space", "Left", "A"; with Text: what was typed
  bool repeated = false, shift = false, control = false, alt = false;
};
