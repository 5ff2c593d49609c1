#pragma once
// What the VIP screens ask of the floors above them.
#include <optional>

#include "core/Slot.h"

struct VipScreenSlots {
  // --- the store
  static inline constinit Slot<void(bool withVIPTiers)> ShowVipWindow;  // and closes itself
  static inline constinit Slot<bool()> UseOldStore{[] { return true; }};
  static inline constinit Slot<bool()> IsStoreShowing;
  static inline constinit Slot<bool()> HasOOCFlow;

  // --- the social profile that is on show, if there is one
  struct Profile {
    int vipPoints = 0;
    bool isOwn = false;
  };
  static inline constinit Slot<std::optional<Profile>()> currentProfile;
};
