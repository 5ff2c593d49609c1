#include "game/machine_screens/base/HeldSymbols.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Object.h"

void HoldBet(bool held) {
  SlotsEngine& engine = *SlotsEngine::Instance();
  if (engine.betSelectionLocked == held) return;
  held ? engine.LockBetSelection() : engine.UnlockBetSelection();
  NotificationCenter::PostNotification(nullptr, held ? kBetButtonLock : kBetButtonUnlock);
}

void CallRespins(Object& banner) {
  constexpr float kReadingSeconds = 1.1f;
  banner.SetActive(false);  // so that its clip starts anew
  banner.SetActive(true);
  SlotsSoundManager::PlaySound(SlotsSoundManager::GetMachineSound(MachineSoundNormalType::respin),
                               "UI");
  ReelsManager::Instance()->AddExtraWaitTimeAfterResults(kReadingSeconds);
}
