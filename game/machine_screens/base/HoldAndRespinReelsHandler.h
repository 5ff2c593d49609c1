#pragma once
// The base of the reel handlers of HoldAndRespinSlotMachines: it shows the board that an earlier
// visit left unfinished. The reels view then plays its respins.
#include <string_view>

#include "game/reels/view/MachineReelsHandler.h"
#include "runtime/sound/Sound.h"

class HoldAndRespinReelsHandler : public MachineReelsHandler {
 protected:
  void OnReelsInitialized() override;
  virtual void OnRespinsResumed() {}

  void ShowRow(int row);  // as the machine has it
  static SoundHandle Play(std::string_view machineSound);
};
