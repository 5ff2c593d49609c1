// Bedtime Star Jar
#include "game/engine/machine/MachineType.h"
#include "game/presentation/chest/ChestPickerUI.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "machines/BedtimeStarJar/DudazazoSlotMachine.h"
#include "machines/BedtimeStarJar/screens/RizodizeVoduStarsBonus.h"

// In free spins coins fly to the total of the stars' panel; the stars' own pay drops none.
class RizodizeVoduReelsHandler : public MachineReelsHandler {
  // Sends the coins to the stars' panel while spins are still to come and the panel is open. With
  // no tokens left, as after the last spin, the usual ending runs instead.
  void WinPost() override {
    const bool goesOn = machine.spinType != SpinType::NORMAL && !machine.tokens.empty();
    auto* panel = FreeSpinUI::Instance()->Panel<RizodizeVoduStarsBonus>();
    if (!goesOn || !panel || !panel->IsActive()) return MachineReelsHandler::WinPost();
    WinEffects::CashOutStacks(panel->freeSpinCoinDestination);
  }

  void OnFreeSpinsStart() override {
    FreeSpinUI::Instance()->CallPanel("RizodizeVoduStarsBonus", "Show");
  }
  bool HasOwnEnd() const override { return FreeSpinUI::Instance()->Panel("RizodizeVoduResults"); }

  // Compares the payout with the stars' share of it. If a last spin pays 600 and all of it is for
  // stars, no coins drop; at 650 they do. A spin that pays nothing compares zero with zero and
  // drops none, unless bigWin is set.
  bool ShouldShowCoins() override {
    return machine.bigWin || machine.finalCreditPayout != dudazazo_.finalFreespinExtraBonus;
  }

  const DudazazoSlotMachine& dudazazo_ = dynamic_cast<DudazazoSlotMachine&>(machine);
};
REGISTER_REELS_HANDLER(RizodizeVodu, RizodizeVoduReelsHandler)

FILL_SLOTS {
  ChestPickerUI::Prizes.Add([](const MachineFront& machine, ChestPrize& prize) {
    // Another machine's prize is left untouched, and false says so.
    if (machine.type != MachineType::RizodizeVodu) return false;
    prize = {dynamic_cast<const DudazazoSlotMachine&>(machine).freegamePrize};
    return true;
  });
}
