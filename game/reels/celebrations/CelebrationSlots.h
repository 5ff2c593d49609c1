#pragma once
// What a win asks of features on higher floors. Without them it is only celebrated.
#include <string>

#include "core/Decimal.h"
#include "core/Slot.h"

class Object;

// A spin may earn a pack of cards, which holds back the next one until it has been opened.
struct CardPackSlots {
  static inline constinit Slot<bool()> CanGetSpinEndCardPack;
  static inline constinit Slot<bool()> GetCardCollectionPack;  // false: there was nothing in it
};

// A wheel that multiplies a big win, offered in its place.
struct MultiplierWheelSlots {
  static inline constinit Slot<bool()> Exists;
  static inline constinit Slot<bool(const Decimal& win)> IsAvailable;
  // WinEffects::HandleMultiplierClosed hears of its end.
  static inline constinit Slot<void(const Decimal& initialPrize)> ShowPopup;
  static inline constinit Slot<void(bool shown)> TrackShown;
  static inline constinit Slot<bool()> IsNextWindow;  // it will tell the reels of its end itself
};

// The best win of each machine.
struct BigWinCollectionSlots {
  static inline constinit Slot<Decimal(const std::string& machine)> getLastSavedBigWin;
  static inline constinit Slot<void(const std::string& machine, const Decimal& win)> saveWin;
  // The stars and diamonds of the machine that is played: how many, from -1, and their picture.
  static inline constinit Slot<int()> GetCollectionLevel{[] { return -1; }};
  static inline constinit Slot<void(Object* display)> updateUI;
};

struct BigWinSlots {
  static inline constinit Slot<Decimal()> LowestCreditPack;  // of the store; 0 when it has none
  static inline constinit Slot<void()> TryShowForcedReviewPrompt;
  static inline constinit Slot<void()> ShowClubPointsNotification;  // where clubs are open
  // What the wheel added to a win that has been paid.
  static inline constinit Slot<void(const Decimal& extra)> CountExtra;
};
