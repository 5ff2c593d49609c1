#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/Duzozuda/WereWolfHotStreakEffect.h"
#include "game/machines/progress/WerewolfSlotMachine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/controls/ControlBars.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"

// Its free spins are a streak that goes on by itself, under a fire of its own.
class WerewolfReelsHandler : public MachineReelsHandler {
  using Border = ReelFXTypeFlamingReelBorder;

  void Init() override { reelsManager->reelFX()->LoadReelFX("streak/Border"); }
  bool ShowsFreeSpinTrigger(bool) const override { return false; }
  bool HasHotStreak() const override { return true; }

  // The player has asked to play a finished streak again.
  void StartHotStreak() override {
    if (auto* effect = FreeSpinUI::Instance()->Panel<WereWolfHotStreakEffect>()) {
      effect->StartHotStreak();
    }
    Ignite();
    reelsManager->Start(PressSpinUntilHeard());
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    const bool isHot = static_cast<WerewolfSlotMachine&>(machine).hotStreak;
    const bool isLocked = SlotsEngine::Instance()->betSelectionLocked;
    if (isHot && isLocked) {
      Ignite();
    } else if (!isHot && !isLocked && machine.spinType != SpinType::BONUS) {
      reelsManager->reelFX()->StopAll<Border>();
    }
    co_await NextFrame();
  }

  Routine OnSpinEndedAfterWinLine() override {
    if (machine.spinType != SpinType::RESPIN) co_return;
    ChallengeTracker::FreeSpinsEarned(1);
    if (machine.NextToken() != SpinType::RESPIN) FreeSpinUI::Instance()->EndFreeSpin();
  }

  void Ignite() {
    ControlBars::HideAndLock();
    ReelFXRoot& effects = *reelsManager->reelFX();
    effects.Play<Border>(0);
    if (auto* border = effects.GetReelFX<Border>(0)) {
      border->ShowFireEffect(!WereWolfHotStreakEffect::IsMagic());
    }
    FreeSpinUI& freeSpins = *FreeSpinUI::Instance();
    if (freeSpins.status() == FreeSpinStatus::Disabled) {
      freeSpins.SetFreeSpinStatus(FreeSpinStatus::WaitingForUserToStartFreespins);
    }
  }

  // The spin button is hidden, and a window may still hold the controller.
  Routine PressSpinUntilHeard() {
    while (machine.NextToken() == SpinType::RESPIN) {
      SlotsEngine::Instance()->PlayerPressSpinButton();
      co_await NextFrame();
    }
  }
};
REGISTER_REELS_HANDLER(Duzozuda, WerewolfReelsHandler)

class Zurevizi2ReelsHandler : public WerewolfReelsHandler {};
REGISTER_REELS_HANDLER(Zurevizi2, Zurevizi2ReelsHandler)
