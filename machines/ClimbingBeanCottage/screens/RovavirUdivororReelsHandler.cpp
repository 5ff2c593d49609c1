// Climbing Bean Cottage. The bet is held while the beanstalk stands, and its beans keep their locks
// between paid spins.
#include "game/machine_screens/base/HeldSymbols.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/ClimbingBeanCottage/RovavirUdivororSlotMachine.h"

class RovavirUdivororReelsHandler : public MachineReelsHandler {
  void Init() override { reelsManager->reelFX()->LoadOnDemand("SpecialSymbolHighlight (ReelFX)"); }

  Routine PostspinAnimsBeforTallySymbols() override {
    if (!rules_.phasedUp && !rules_.phasedDown) co_return;
    HoldBet(rules_.phasedUp);
    if (rules_.phase() == RovavirUdivororSlotMachine::kWildPhase) TurnBeansWild();
    co_await Seconds(rules_.phasedUp ? 1.25f : 1.8f);
  }

  // The reels view has just taken all locks off, as it does when no spin follows by itself.
  Routine OnSpinEndedAfterWinLine() override {
    reelsManager->LockSymbols(false);
    if (rules_.phase() > 0) HoldBet(true);
    co_return;
  }

  void TurnBeansWild() {
    for (Reel* reel : reelsManager->reels()) {
      for (int row : RowsShowing(*reel, MachineFront::SYMBOL_WILD)) {
        WinBoxes::Instance()->GetWinBoxHighlighter(reel->reelNumber, row)->DoSwapAnimation("wi");
      }
    }
  }

  RovavirUdivororSlotMachine& rules_ = dynamic_cast<RovavirUdivororSlotMachine&>(machine);
};

REGISTER_REELS_HANDLER(RovavirUdivoror, RovavirUdivororReelsHandler)
