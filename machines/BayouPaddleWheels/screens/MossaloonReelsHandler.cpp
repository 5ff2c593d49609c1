// Bayou Paddle Wheels. The wheels come after the lines, and until they stand the win is shown
// without their prize. More free spins get the same show as the first.
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/machine/MachineFront.h"
#include "game/player/PlayerNotices.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/presentation/minigames/MiniGameManager.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"

class MossaloonReelsHandler : public MachineReelsHandler {
  Routine PostspinAnimsAfterTallySymbols() override {
    const bool isFree =
        machine.spinType == SpinType::FREESPIN || machine.spinType == SpinType::RESPIN;
    if (isFree || machine.NextToken() != SpinType::FREESPIN) co_return;
    co_await Seconds(1);
    SlotsSoundManager::PlayMachineSoundImmediately(MachineSoundNormalType::freespinsStart);
  }

  Routine OnSpinEndedBeforeWinLine() override {
    wheelsAreDue_ = machine.jackpotHit;
    if (!wheelsAreDue_) co_return;
    WinValueDisplay::Show(WinLabelType::PRIMARY,
                          machine.finalCreditPayout - machine.jackpotCreditValue);
  }

  Routine OnSpinEndedAfterWinLine() override {
    if (machine.spinType == SpinType::FREESPIN) {
      if (HasRetriggered()) FreeSpinUI::Instance()->RetriggerFreeSpin();
      reelsManager->remainFreespin = machine.GetTokenCount(SpinType::FREESPIN);
    }
    if (machine.jackpotHit) {
      Sound::Play("machines/BayouPaddleWheels/whistle");
      co_await Seconds(1.2f);  // to see the window full of wheels
      PlayMiniGame();
      co_await Until([this] { return !wheelsAreDue_; });
      WinValueDisplay::Show(WinLabelType::PRIMARY, machine.finalCreditPayout);
      WinPost();
      NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
      if (machine.freespinFeatureTriggered) FreeSpinUI::Instance()->ShowFreeSpinWindow();
    }
    co_await NextFrame();
  }

  void PlayMiniGame() override {
    MiniGameManager::Instance()->OpenMiniGame([this] { wheelsAreDue_ = false; });
  }

  bool HasRetriggered() const {
    const int before = reelsManager->remainFreespin;
    return before > 0 && before < machine.GetTokenCount(SpinType::FREESPIN);
  }

  void WinPost() override {
    if (!wheelsAreDue_) MachineReelsHandler::WinPost();
  }
  bool ShouldShowCoins() override { return !machine.jackpotHit; }
  bool OpensFreeSpinStart() const override { return !machine.jackpotHit; }
  // What the very first free spin adds gets no show, so the common message tells it.
  bool ShowsFreeSpinTrigger(bool isRetrigger) const override {
    return isRetrigger && reelsManager->remainFreespin == 0;
  }

  bool wheelsAreDue_ = false;
};
REGISTER_REELS_HANDLER(Mossaloon, MossaloonReelsHandler)
