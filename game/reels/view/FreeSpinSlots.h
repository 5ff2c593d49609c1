#pragma once
// What the reels ask of the free-spin presentation, which stands above them. Without one, free
// spins are ordinary spins that cost nothing.
#include <string>

#include "core/Enum.h"
#include "core/Slot.h"
#include "runtime/scene/Routine.h"

class Object;

NAMED_ENUM(FreeSpinStatus, Disabled = 0, WaitingToShowChestPicker = 1, WaitingForUserChoice = 2,
           WaitingToShowFreeSpinStart = 3, WaitingForUserToStartFreespins = 4, InProgress = 5,
           Ended = 6)

struct FreeSpinSlots {
  static inline constinit Slot<FreeSpinStatus()> Status;
  // The symbols that have won some: until their start window comes, or the spin's own lines.
  static inline constinit Slot<void()> ShowTrigger, HideTrigger;
  static inline constinit Slot<Routine()> ShowRetrigger;  // a free spin has won more
  static inline constinit Slot<void()> OnStartFreeSpinPressed;
  static inline constinit Slot<void()> ShowFreeSpinWindow;
  static inline constinit Slot<void()> EndFreeSpin;
  static inline constinit Slot<void()> UpdateFreeSpinsRemaining;
  static inline constinit Slot<void()> UpdateFreeSpinsText;
  static inline constinit Slot<void(const std::string& text)> ShowAdditionalSpins;  // "+5"
  // Where coins fly to while free spins run; none without a bar that shows them.
  static inline constinit Slot<Object*()> CoinDestination;

  // A prize that the player picks before free spins start.
  static inline constinit Slot<bool()> hasPrizeSelection;
  static inline constinit Slot<void(float delay)> ShowChoosePrize;
  static inline constinit Slot<bool()> isChoosingPrize, pickedPrizeThisSpin;
  static inline constinit Slot<void()> ClickPrizePicker;
};
