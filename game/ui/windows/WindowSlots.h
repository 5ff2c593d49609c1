#pragma once
// What the common windows and buttons ask of features.
#include <string>

#include "core/Slot.h"

struct WindowSlots {
  static inline constinit Slot<bool()> IsCurtainDown;  // between two scenes

  // The store.
  static inline constinit Slot<bool()> CloseStore;  // true when it was open
  static inline constinit Slot<void(const std::string& specialMode)> ShowCreditsStore;  // refreshed

  // Which window a button opens.
  static inline constinit Slot<bool()> CanDailyGoalsBeShown;
  static inline constinit Slot<bool()> IsStatusBoostWeekend;
  static inline constinit Slot<bool()> ShowCollectionRewardPopupIfAny;
  static inline constinit Slot<void()> ShowAllCollectionsRewardPopupIfAvailable;

  // The settings.
  static inline constinit Slot<void()> UpdateMyProfileInfo;  // whether it has changed or not
  static inline constinit Slot<bool()> IsProMember;
  static inline constinit Slot<void()> OpenManageLink;  // of the subscription
};
