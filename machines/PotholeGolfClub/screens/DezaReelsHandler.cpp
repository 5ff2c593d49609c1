// Pothole Golf Club. A pit is crossed out as its reel stops, and light runs along the rows that
// have none.
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/HeldSymbols.h"
#include "game/machine_screens/base/HotStreakReelsHandler.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/controls/ControlBars.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/growing/ExpandingHandlers.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/PotholeGolfClub/DezaSlotMachine.h"

class DezaReelsHandler : public HotStreakReelsHandler {
  void Init() override {
    expandingRowHandler = ReelsEffectsManager::Instance()->Setup<ExpandingRowHandler>();
    reelsManager->reelFX()->LoadOnDemand("StreakParticleBurst (ReelFX)");
  }

  Routine OnSpinStart() override {
    expandingRowHandler->HideAll();
    co_await NextFrame();
  }

  void CheckExpandingRow(int column) override {
    if (!IsFree()) expandingRowHandler->ExpandBadSymbol(column, rules().badSymbolReels);
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    if (rules().hotStreak || IsFree()) HoldBet(rules().hotStreak);
    if (rules().hotStreak) AwaitFirstRespin();
    if (!IsFree()) expandingRowHandler->ExpandDashSymbol(rules().badSymbolReels);
    co_await NextFrame();
  }

  Routine OnSpinEndedBeforeWinLine() override { co_await Seconds(IsFree() ? 0.3f : 1); }

  Routine OnSpinEndedAfterWinLine() override {
    if (rules().hotStreak && !IsFree()) {
      Announce();
      reelsManager->AddExtraWaitTimeAfterResults(2);
    } else if (!rules().hotStreak && IsFree()) {
      SlotsSoundManager::PlayConnection(MachineLook::Current().levelName);
    }
    co_await HotStreakReelsHandler::OnSpinEndedAfterWinLine();
  }

  void StartHotStreak() override {
    HoldBet(true);
    AwaitFirstRespin();
    Announce();
    HotStreakReelsHandler::StartHotStreak();
  }

  void Announce() {
    ControlBars::HideAndLock();
    FreeSpinUI& freeSpins = *FreeSpinUI::Instance();
    freeSpins.CallPanel("HotStreakMessage", "Show");
    freeSpins.PlayFreeSpinMusic();
    freeSpins.CallPanel("HotStreakMessage", "PlayIntialLockedParticle");
  }

  const DezaSlotMachine& rules() const { return dynamic_cast<DezaSlotMachine&>(machine); }
  bool IsFree() const {
    return machine.spinType == SpinType::FREESPIN || machine.spinType == SpinType::RESPIN;
  }

  Ref<ExpandingRowHandler> expandingRowHandler;
};
REGISTER_REELS_HANDLER(Deza, DezaReelsHandler)
