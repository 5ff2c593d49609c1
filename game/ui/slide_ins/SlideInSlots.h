#pragma once
// What the slide-ins of a new level ask of features.
#include "core/Slot.h"

struct SlideInSlots {
  static inline constinit Slot<void()> ShowSecretGiftTeaser;  // once a level's reward is collected
};
