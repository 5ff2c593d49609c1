#pragma once
#include "game/engine/machine/SpinResult.h"

// The last spin has won free spins, and the player is to start them, on autospin, too. Respins that
// were won with them go first.
inline bool AreFreeSpinsDue(const SpinResult& spin) {
  const SpinType next = spin.NextToken();
  const bool isFirstNext = next == SpinType::FREESPIN && spin.spinType != SpinType::FREESPIN;
  return isFirstNext || (spin.freespinFeatureTriggered && next != SpinType::RESPIN);
}
