#pragma once
// How far play has come, for what must interrupt neither a spin nor a feature:
//
//   co_await Until(IsPlayAtRest);  // then a window may come up unasked
//
// game/reels/controls/ComeToRest.h also ends an autospin, which leaves no gap by itself.
#include "core/Slot.h"

bool IsPlayAtRest();   // no spin runs, waits or is still shown; always so outside of machines
bool IsFeatureNext();  // a free spin or a respin follows by itself

struct AtRestSlots {
  // The reels move, their win is celebrated, or free spins have windows to show.
  static inline constinit Slot<bool()> IsPlayShown;
  // What the reels have won is still to be told, chosen, played or celebrated.
  static inline constinit Slot<bool()> IsResultShown;
};
