// Gilded Paddy Buffalo
#include "game/app/bus/NotificationCenter.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/GildedPaddyBuffalo/RerivoDavudovSlotMachine.h"
#include "machines/GildedPaddyBuffalo/screens/RerivoDavudovNotices.h"

// Thunder gathers with the second "bo" and breaks with the third; golden buffaloes ring.
class RerivoDavudovReelsHandler : public MachineReelsHandler {
  void OnReelStop(int reelNumber) override {
    const int bonuses = GetNumberOfSymbolInReels(reelNumber, MachineFront::SYMBOL_FREESPIN);
    const bool isLast = reelNumber == machine.numberOfReels;
    if (bonuses >= machine.freespinSymbolsToTrigger) {
      bonusAudioSource.FadeOut(0.1f);
      Play(isLast ? "bonusWin" : "BonusObtained");
      NotificationCenter::PostNotification(nullptr, kRerivoDavudovFreegameBonusTriggered);
    } else if (bonuses == machine.freespinSymbolsToTrigger - 1 && !isLast) {
      bonusAudioSource.FadeOut(0.1f);
      bonusAudioSource = Play("bonusAnticipation");
    }
    if (machine.HasSymbolInReel(RerivoDavudovSlotMachine::SYMBOL_GOLDEN, reelNumber - 1)) {
      bonusAudioSource = Play("GoldenSymbol");
    }
  }

  static SoundHandle Play(std::string_view name) {
    return SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(name));
  }

  SoundHandle bonusAudioSource;
};
REGISTER_REELS_HANDLER(RerivoDavudov, RerivoDavudovReelsHandler)
