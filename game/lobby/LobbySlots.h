#pragma once
// What the lobby asks of features that may not be there: each fills its own, and is off until then.
#include <string>

#include "core/Slot.h"

// Machines whose art comes from the content server.
struct DownloadSlots {
  static inline constinit Slot<bool(const std::string& machine, int version)> MachineLoaded{
      [](const std::string&, int) { return true; }};
  // Reports by "AssetLoadingProgress".
  static inline constinit Slot<void(const std::string& machine)> LoadMachine;
};

// What makes a machine special in the lobby.
struct LobbySlots {
  static inline constinit Slot<bool(const std::string& machine)> HasReleaseEvent;
  static inline constinit Slot<bool(const std::string& machine)> IsAdventureMachine;
  static inline constinit Slot<bool(const std::string& machine)> IsAdventureLocked;
  static inline constinit Slot<bool(const std::string& machine)> HasLeagueEvent;
  static inline constinit Slot<bool()> LeagueEventMachineHighlight;
  static inline constinit Slot<bool(const std::string& machine)> IsLeagueHighlighted;
  static inline constinit Slot<bool(const std::string& machine)> IsLeagueExclusive;
  // Told when the player taps such a machine and can't play it; true when they have explained why.
  static inline constinit Slot<bool(const std::string& machine)> ExplainLeagueMachine;
  static inline constinit Slot<bool(const std::string& machine)> ExplainAdventureLock;
  // The way to a machine that the VIP level doesn't open yet.
  static inline constinit Slot<void(const std::string& machine)> OfferVipMachine;
  static inline constinit Slot<void(const std::string& machine)> MachineLaunched;
  // The wheel that greets the player, when it has a free spin. True when it is shown.
  static inline constinit Slot<bool()> ShowBonusWheel;
  static inline constinit Slot<void()> LobbyIsOpen;  // the loading screen has gone
  // Buttons of features that stand between the machines.
  static inline constinit Slot<void(class Object* row)> AddFeatureButtons;
};
