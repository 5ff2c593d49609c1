#include "game/machine_screens/base/PrizeChoice.h"

#include "game/lobby/bars/GameControlUI.h"
#include "game/reels/view/FreeSpinSlots.h"

Routine LetPlayerChoosePrize(SpinType wonIn) {
  FreeSpinSlots::ShowChoosePrize(0);
  co_await Until([] { return !FreeSpinSlots::isChoosingPrize(); });
  co_await Seconds(0.2f);  // the balance is brought up to date, and mustn't give the prize away
  if (wonIn != SpinType::NORMAL && wonIn != SpinType::BONUS) co_return;
  if (auto* controls = GameControlUI::Instance()) {
    controls->ShowStatusBar(ControlsType::BottomStatusBar);
  }
}
