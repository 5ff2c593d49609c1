#include "game/machine_screens/base/HoldAndRespinReelsHandler.h"

#include "game/machines/jackpots/HoldAndRespinSlotMachine.h"
#include "game/player/Game.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"

void HoldAndRespinReelsHandler::OnReelsInitialized() {
  if (Game::tournamentMode) return;
  if (!dynamic_cast<HoldAndRespinSlotMachine&>(machine).ResumeRespins()) return;
  for (int row = 0; row < machine.numberOfRows; ++row) ShowRow(row);
  reelsManager->RefreshLockedTopSymbols();
  reelsManager->LockSymbols(false);
  OnRespinsResumed();
}

void HoldAndRespinReelsHandler::ShowRow(int row) {
  for (Reel* reel : reelsManager->reels()) {
    reel->SetSymbol(machine.GetSymbol(reel->reelNumber, row).ToText(), row);
  }
}

SoundHandle HoldAndRespinReelsHandler::Play(std::string_view machineSound) {
  return SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(machineSound));
}
