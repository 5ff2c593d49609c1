// Toffee Shop Window. Bonus symbols are heard as they gather, and a jackpot is unwrapped before any
// win is shown.
#include "game/engine/machine/MachineFront.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "machines/ToffeeShopWindow/screens/RuzorOrorirPickerGame.h"
#include "machines/ToffeeShopWindow/screens/RuzorOrorirTopUI.h"
#include "runtime/scene/Scenes.h"

class RuzorOrorirReelsHandler : public MachineReelsHandler {
  void OnReelStop(int reelNumber) override {
    const int found = GetNumberOfSymbolInReels(reelNumber, MachineFront::SYMBOL_FREESPIN);
    const bool isLast = reelNumber == machine.numberOfReels;
    if (found == 2) {
      BonusAnticipationAudioSource.FadeOut(0.1f);
      if (!isLast) BonusAnticipationAudioSource = Play("freespinsBonusAnticipation");
    } else if (reelNumber == 3 && found == 3) {
      Play("thirdBonusSymbolLand");
    }
    if (isLast && machine.freespinFeatureTriggered) Play("bonusStartBell");
  }

  Routine OnSpinEndedBeforeBigWin() override {
    const Ref<RuzorOrorirTopUI> top = Scenes::Find<RuzorOrorirTopUI>(Inactive::Include);
    const Ref<RuzorOrorirPickerGame> picker = Scenes::Find<RuzorOrorirPickerGame>();
    if (!top || !picker) co_return;
    top->UpdateCoinPotStatus();
    if (!machine.minigameFeatureTriggered) co_return;
    top->MoveUpTopUI(true);
    picker->StartPickerGame();
    top->ShowFulCoinPot();
    while (picker && picker->IsInPickerGame) co_await NextFrame();
    if (!top) co_return;
    top->UpdateCoinPotStatus();
    top->MoveUpTopUI(false);
  }

  static SoundHandle Play(std::string_view machineSound) {
    return SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(machineSound));
  }

  SoundHandle BonusAnticipationAudioSource;
};
REGISTER_REELS_HANDLER(RuzorOrorir, RuzorOrorirReelsHandler)
