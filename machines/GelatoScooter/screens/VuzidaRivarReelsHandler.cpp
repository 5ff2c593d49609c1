// Gelato Scooter
#include "game/engine/machine/MachineFront.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"

// Cherries and wilds pay wherever they stand on the line, so each is heard as it lands there.
class VuzidaRivarReelsHandler : public MachineReelsHandler {
  void Init() override {
    cherrySound = SlotsSoundManager::GetMachineSound("CherrySound");
    wildSound = SlotsSoundManager::GetMachineSound("WildSound");
  }

  void OnReelStop(int reelNumber) override {
    const Symbol symbol = machine.GetSymbol(reelNumber - 1, machine.numberOfRows / 2);
    if (symbol == "04") SlotsSoundManager::PlaySFX(cherrySound);
    if (symbol == MachineFront::SYMBOL_WILD) SlotsSoundManager::PlaySFX(wildSound);
  }

  Routine OnSpinEndedAfterWinLine() override {
    if (machine.finalCreditPayout.Sign() > 0) co_await Seconds(1);
  }

  SoundClip cherrySound, wildSound;
};
REGISTER_REELS_HANDLER(VuzidaRivar, VuzidaRivarReelsHandler)
