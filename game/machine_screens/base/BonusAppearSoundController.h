#pragma once
// Plays the machine's bonusAppearMusic when the stopped reels show one of so many bonus symbols.
#include <algorithm>
#include <utility>
#include <vector>

#include "game/engine/machine/MachineFront.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"

class BonusAppearSoundController {
 public:
  BonusAppearSoundController(std::vector<int> inNormalSpin, std::vector<int> inFreeSpin)
      : numberInNormalSpinToPlay_(std::move(inNormalSpin)),
        numberInFreeSpinToPlay_(std::move(inFreeSpin)) {}

  // The reel is counted from 1. A count sounds on the reel that reaches it, and so only once.
  void OnEngineReelStopping(const MachineReelsHandler& reels, int reelNumber) const {
    const int shown = reels.GetNumberOfSymbolInReels(reelNumber, MachineFront::SYMBOL_FREESPIN);
    const int before =
        reels.GetNumberOfSymbolInReels(reelNumber - 1, MachineFront::SYMBOL_FREESPIN);
    const bool isFree = reels.machine.spinType == SpinType::FREESPIN;
    const std::vector<int>& counts = isFree ? numberInFreeSpinToPlay_ : numberInNormalSpinToPlay_;
    if (shown == before || std::ranges::count(counts, shown) == 0) return;
    SlotsSoundManager::PlaySFX(
        SlotsSoundManager::GetMachineSound(MachineSoundNormalType::bonusAppearMusic));
  }

 private:
  std::vector<int> numberInNormalSpinToPlay_, numberInFreeSpinToPlay_;
};
