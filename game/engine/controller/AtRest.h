#pragma once
// How far play has come, for what must interrupt neither a spin nor a feature. An autospin leaves
// no more than a short gap between two spins, so it matters which question is asked:
//
//   ShowBetweenSpins  a window that comes unasked, and all that belongs to the player
//   ComeToRest        what takes the machine away, or must be answered: it ends the autospin
//   LetWinBeSeen      what belongs to a spin or a prize itself, and follows it
//   IsPlayAtRest      what may wait until the player ends the autospin himself
//   MayBetNow         what runs with play and costs something: autospin's bets, and clocks
#include <functional>

#include "core/Slot.h"
#include "runtime/scene/Routine.h"

// Runs after the spin's win and features with all their windows, once what was won has been seen,
// yet before the next spin, which waits for the window. Several take turns. It never comes over
// another window, the store or a payment; outside of machines only a payment makes it wait.
//
//   Start(ShowBetweenSpins([] { ConnectionlessPopupManager::EnableWindow("News", 128, true); }));
Routine ShowBetweenSpins(std::function<void()> show);

// With the paid spin that runs the autospin ends; a feature plays out first.
Routine ComeToRest();

// Until the balance has counted all that is on its way to it. A press of SPIN ends that at once.
Routine LetWinBeSeen();

bool IsPlayAtRest();   // no spin runs, waits or is still shown; always so outside of machines
bool IsFeatureNext();  // a free spin or a respin follows by itself
// Nothing holds the next spin: no feature, no overlay, and nothing that lies over the reels.
bool MayBetNow();
bool IsPlayCovered();  // by a window, the store, an advert; or the whole game is out of sight

struct AtRestSlots {
  // The reels move, their win is celebrated, or free spins have windows to show.
  static inline constinit Slot<bool()> IsPlayShown;
  // Coins fly to the player's balance, or it counts: nothing that comes unasked covers it.
  static inline constinit SlotList<bool()> IsWinNew;
  // What the reels have won is still to be told, chosen, played or celebrated.
  static inline constinit Slot<bool()> IsResultShown;
  static inline constinit Slot<bool()> AreFreeSpinsShown;  // from the first window to the last spin
  static inline constinit Slot<bool()> IsPlayerBuying;
  // Something lies over the machine, and is more than a strip that slides in.
  static inline constinit SlotList<bool()> IsPlayCovered;
};
