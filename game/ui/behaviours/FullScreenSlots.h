#pragma once
// The full-screen view of the machine screen, as windows and bars see it.
#include "core/Slot.h"
#include "runtime/motion/Ease.h"

struct FullScreenSlots {
  // The reels take the whole screen while at least one requester holds it.
  static inline constinit Slot<void(const char* requester, bool on, bool hideReels)> GoFullScreen;
  static inline constinit Slot<void()> FireFullScreen;  // only announces it
  static inline constinit Slot<bool()> isHidingReels;
  // How the bars fade and slide meanwhile.
  static inline constinit Slot<float()> controlsFadeDuration;
  static inline constinit Slot<float()> controlsMovementDuration;
  static inline constinit Slot<Ease()> controlsInMovementMethod;
  static inline constinit Slot<Ease()> controlsOutMovementMethod;
};
