// Mole Cart Mine
#include <utility>

#include "game/machine_screens/base/BonusAnticipationSound.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/MoleCartMine/DavuZivoSlotMachine.h"
#include "machines/MoleCartMine/screens/DavuZivoTNTSybmolControl.h"

// Sounds the bonus symbols, and keeps the wins back until the cart has done its work.
class DavuZivoReelsHandler : public MachineReelsHandler {
  void OnReelStop(int reelNumber) override {
    const int shown = GetNumberOfSymbolInReels(reelNumber, MachineFront::SYMBOL_FREESPIN);
    const bool isLast = reelNumber == machine.numberOfReels;
    if (shown >= 3) {
      anticipation_.EndWith("BonusObtained");
      if (isLast) reelsManager->Start(PlayWinSound());
      return;
    }
    if (machine.HasSymbolInReel(MachineFront::SYMBOL_FREESPIN, reelNumber - 1)) {
      SlotsSoundManager::PlaySFX(
          SlotsSoundManager::GetMachineSound(MachineSoundNormalType::bonusAppearMusic));
    }
    if (shown == 2 && !isLast && std::exchange(alreadyGetTwoBonus, true)) anticipation_.Play();
  }

  Routine PlayWinSound() {
    co_await Seconds(2);
    anticipation_.EndWith("bonusWin");
  }

  Routine PostspinAnimsAfterTallySymbols() override {
    co_await Seconds(0.7f);
    if (dynamic_cast<DavuZivoSlotMachine&>(machine).HasDrops()) co_await Seconds(1.3f);
    co_await Until([] {
      const auto* cart = DavuZivoTNTSybmolControl::Instance();
      return !cart || !cart->IsBusy();
    });
    alreadyGetTwoBonus = false;
  }

  BonusAnticipationSound anticipation_;
  bool alreadyGetTwoBonus = false;
};
REGISTER_REELS_HANDLER(DavuZivo, DavuZivoReelsHandler)
