#include "game/machine_screens/base/HotStreakReelsHandler.h"

#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/view/ReelsManager.h"

void HotStreakReelsHandler::AwaitFirstRespin() {
  FreeSpinUI& freeSpins = *FreeSpinUI::Instance();
  if (freeSpins.status() == FreeSpinStatus::Disabled) {
    freeSpins.SetFreeSpinStatus(FreeSpinStatus::WaitingForUserToStartFreespins);
  }
}

void HotStreakReelsHandler::StartHotStreak() { reelsManager->Start(PressSpinUntilHeard()); }

// The spin button is hidden, and a window may still hold the controller.
Routine HotStreakReelsHandler::PressSpinUntilHeard() {
  while (machine.NextToken() == SpinType::RESPIN) {
    SlotsEngine::Instance()->PlayerPressSpinButton();
    co_await NextFrame();
  }
}

// Not sooner: the result must hold what the last respin pays.
Routine HotStreakReelsHandler::OnSpinEndedAfterWinLine() {
  if (machine.spinType != SpinType::RESPIN) co_return;
  ChallengeTracker::FreeSpinsEarned(1);
  if (machine.NextToken() != SpinType::RESPIN) FreeSpinUI::Instance()->EndFreeSpin();
}
