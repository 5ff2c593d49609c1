#pragma once
// What the lobby asks of features that may not be there: each fills its own, and is off until then.
#include <string>

#include "core/Slot.h"

class Decimal;
class Object;

// What makes a machine special in the lobby.
struct LobbySlots {
  static inline constinit Slot<bool(const std::string& machine)> HasReleaseEvent;
  static inline constinit Slot<bool(const std::string& machine)> IsAdventureMachine;
  static inline constinit Slot<bool(const std::string& machine)> IsAdventureLocked;
  static inline constinit Slot<bool()> IsAdventureRunning;   // in the machine that is played
  static inline constinit Slot<bool()> IsLarkholmBetLocked;  // posts kBetLockRefresh as it changes
  static inline constinit Slot<bool()> IsAdventureFinished;  // its card then goes last
  static inline constinit Slot<bool(const std::string& machine)> HasLeagueEvent;
  static inline constinit Slot<bool()> LeagueEventMachineHighlight;
  static inline constinit Slot<bool(const std::string& machine)> IsLeagueHighlighted;
  static inline constinit Slot<bool(const std::string& machine)> IsLeagueExclusive;
  static inline constinit Slot<bool()> ShowLeagueIcon;
  static inline constinit Slot<bool()> IsUnlockMachinesSaleActive;
  static inline constinit Slot<bool()> IsVideoJackpotEnabled;
  // Told when the player taps such a machine and can't play it; true when they have explained why.
  static inline constinit Slot<bool(const std::string& machine)> ExplainLeagueMachine;
  static inline constinit Slot<bool(const std::string& machine)> ExplainAdventureLock;
  static inline constinit Slot<void()> OpenAdventureMap;
  // The sale of a machine that the VIP level doesn't open yet.
  static inline constinit Slot<void(const std::string& machine, const Decimal& price)>
      OfferVipMachine;
  // The wheel that greets the player, when it has a free spin. True when it is shown.
  static inline constinit Slot<bool()> ShowBonusWheel;

  static inline constinit SlotList<void(const std::string& machine)> MachineLaunched;
  static inline constinit SlotList<void()> LobbyIsOpen;  // the loading screen has gone
  // Cards of features, 300 by 590, which stand before the machines by their names. They are added
  // in the order adventure (0), video jackpot (1), rating (2).
  static inline constinit SlotList<void(Object* row)> AddFeatureButtons;
};

// What features show on a machine's poster.
struct PosterSlots {
  // Of the player's best win there: 0 to 2 are stars, more are diamonds, -1 is none yet.
  static inline constinit Slot<int(const std::string& machine)> CollectionLevel;
  static inline constinit Slot<void(const std::string& machine)> ShowCollectionInfo;
  // Each may be none. Does nothing until the jackpots are known.
  static inline constinit Slot<void(Object* uiJackPot, Object* potLevelUI)> ShowJackpot;
  static inline constinit Slot<void(Object* uiJackPot)> ResetJackpotTotal;
};
