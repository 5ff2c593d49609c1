#pragma once
// What each machine has taken and given on a staff device, since its first start. The staff's table
// shows it (game/debug/tools/StaffTools.h).
#include <string>

#include "core/Decimal.h"

struct SettledSpin;

struct MachineStatistics {
  int spins = 0, miniGames = 0;
  Decimal spent, won, wonFreeSpins, wonMiniGame;  // each credit counts in one of the wins

  static MachineStatistics Of(const std::string& level);
  static void Add(const SettledSpin& spin);  // at its payout; nothing on a player's device
};
