#pragma once
#include "game/engine/machine/SlotMachine.h"

// The last spin has won free spins, and the player is to start them, on autospin, too. Respins that
// were won with them go first.
inline bool AreFreeSpinsDue(const SlotMachine& machine) {
  const SpinType next = machine.NextToken();
  const bool isFirstNext = next == SpinType::FREESPIN && machine.spinType != SpinType::FREESPIN;
  return isFirstNext || (machine.freespinFeatureTriggered && next != SpinType::RESPIN);
}
