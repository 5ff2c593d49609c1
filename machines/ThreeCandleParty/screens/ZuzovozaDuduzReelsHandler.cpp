// Three Candle Party
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/machine/MachineFront.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/ThreeCandleParty/screens/ZuzovozaDuduzPanels.h"

// The payout waits for the choice of free spins. In those, each wild that lands is revealed to the
// panel of multipliers, and the win is not told before its multiplier.
class ZuzovozaDuduzReelsHandler : public MachineReelsHandler {
  void OnReelLanded(Reel& reel, std::string&) override {
    if (machine.spinType != SpinType::FREESPIN) return;
    for (int row : RowsShowing(reel, MachineFront::SYMBOL_WILD)) {
      WinBoxes::Instance()->Prehighlight(reel.reelNumber, row, {0, 0, 0, 0});
      NotificationCenter::PostNotification(reelsManager, kWildRevealed);
    }
  }

  Routine PostspinAnimsAfterTallySymbols() override {
    co_await AwaitPartyMultiplier();
    FreeSpinUI* freeSpins = FreeSpinUI::Instance();
    if (!machine.freespinFeatureTriggered || !freeSpins) co_return;
    freeSpins->ShowZuzovozaDuduzChoice();
    const Ref<Component> choice = freeSpins->Panel("ZuzovozaDuduzChoiceSelection");
    co_await Until([choice] { return !choice || !choice->Owner()->IsActive(); });
    co_await Seconds(0.2f);
  }

  Decimal ShownMultiplier() const override { return 1; }  // until the panel has rolled it
};
REGISTER_REELS_HANDLER(ZuzovozaDuduz, ZuzovozaDuduzReelsHandler)
