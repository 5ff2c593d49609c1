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
  static inline constinit Slot<float()> controlsFadeDuration{[] { return 0.25f; }};
  static inline constinit Slot<float()> controlsMovementDuration{[] { return 0.35f; }};
  static inline constinit Slot<Ease()> controlsInMovementMethod{[] { return Ease::CubicOut; }};
  static inline constinit Slot<Ease()> controlsOutMovementMethod{[] { return Ease::CubicIn; }};
};
