#pragma once
// What the menu's items ask of donations and leagues. An item is hidden until its first slot says
// yes. Whether it is ready, and when, goes into BonusMenuSlots::Of.
#include "core/Slot.h"

struct DonationMenuSlots {
  static inline constinit Slot<bool()> IsAvailable;
  static inline constinit Slot<int()> UncollectedDonations;
  // The first of them. Its window posts "OnBonusMenuReturnCheck" when it closes.
  static inline constinit Slot<void()> ShowCollectableDonation;
};

struct LeagueProMenuSlots {
  static inline constinit Slot<bool()> FeatureCanBeShown;
  static inline constinit Slot<bool()> HasGuild, isProMembershipActive;
  static inline constinit Slot<void()> OfferProMembership;  // the subscription, its trial or a pass
  static inline constinit Slot<void()> RequestInitialData, OpenClubScene;
};
