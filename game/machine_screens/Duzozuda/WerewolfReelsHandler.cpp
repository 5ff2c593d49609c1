#include "game/engine/controller/SlotsEngine.h"
#include "game/jackpots/JackpotPanels.h"
#include "game/machine_screens/Duzozuda/WereWolfHotStreakEffect.h"
#include "game/machine_screens/base/HotStreakReelsHandler.h"
#include "game/machines/progress/WerewolfSlotMachine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/controls/ControlBars.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Scenes.h"

// Its free spins are a streak that goes on by itself, under a fire of its own.
class WerewolfReelsHandler : public HotStreakReelsHandler {
  using Border = ReelFXTypeFlamingReelBorder;

  void Init() override { reelsManager->reelFX()->LoadReelFX("streak/Border"); }

  // The player has asked to play a finished streak again.
  void StartHotStreak() override {
    if (auto* effect = FreeSpinUI::Instance()->Panel<WereWolfHotStreakEffect>()) {
      effect->StartHotStreak();
    }
    Ignite();
    HotStreakReelsHandler::StartHotStreak();
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    const bool isHot = dynamic_cast<WerewolfSlotMachine&>(machine).hotStreak;
    const bool isLocked = SlotsEngine::Instance()->betSelectionLocked;
    if (isHot && isLocked) {
      Ignite();
    } else if (!isHot && !isLocked && machine.spinType != SpinType::BONUS) {
      reelsManager->reelFX()->StopAll<Border>();
    }
    co_await NextFrame();
  }

  void Ignite() {
    ControlBars::HideAndLock();
    // No respin wins it, and it stands where the fire burns. It returns with the result.
    if (auto* jackpot = Scenes::Find<UIJackpotInteractive>()) jackpot->OnFreeSpinsStart();
    ReelFXRoot& effects = *reelsManager->reelFX();
    effects.Play<Border>(0);
    if (auto* border = effects.GetReelFX<Border>(0)) {
      border->ShowFireEffect(!WereWolfHotStreakEffect::IsMagic());
    }
    AwaitFirstRespin();
  }
};
REGISTER_REELS_HANDLER(Duzozuda, WerewolfReelsHandler)

class Zurevizi2ReelsHandler : public WerewolfReelsHandler {};
REGISTER_REELS_HANDLER(Zurevizi2, Zurevizi2ReelsHandler)
