// Crab Pot Harbour
#include "game/app/data/Localization.h"
#include "game/player/Game.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/ui/text/WinMessage.h"
#include "machines/CrabPotHarbour/VeziRidorSlotMachine.h"
#include "machines/CrabPotHarbour/screens/FreeSpinVeziRidorPickBonusGame.h"
#include "runtime/sound/Music.h"

class VeziRidorReelsHandler : public MachineReelsHandler {
  VeziRidorSlotMachine& harbour = dynamic_cast<VeziRidorSlotMachine&>(machine);

  void OnReelsInitialized() override {
    if (Game::tournamentMode || !harbour.ResumeBonus()) return;
    if (harbour.bonusPhase != VeziRidorSlotMachine::BonusPhase::None)
      FreeSpinUI::Instance()->ShowFreeSpinWindow();
    else
      FreeSpinVeziRidorPickBonusGame::Instance()->OpenAtPayout();
  }

  // The ship's bell when the bonus is one symbol away, and silence when it has come.
  void OnReelStop(int reelNumber) override {
    const int landed = GetNumberOfSymbolInReels(reelNumber, MachineFront::SYMBOL_FREESPIN);
    if (reelNumber == 3 && landed == 2) {
      SlotsSoundManager::PlaySFX(
          SlotsSoundManager::GetMachineSound(MachineSoundNormalType::bonusAppearMusic));
    }
    // No start window follows more free spins, so nothing would bring their music back.
    if (reelNumber == 5 && landed == 3 && machine.freespinFeatureTriggered) Music::Stop();
  }

  bool ShowsAnticipation(ReelSpinEffect effect) const override {
    return effect == ReelSpinEffect::FEATURE;
  }

  // Stickers win at any bet, even where the bar above the reels stays dark.
  Routine PostspinAnimsBeforTallySymbols() override {
    static constexpr const char* kNames[] = {"mini_jackpot_won", "major_jackpot_won",
                                             "mega_jackpot_won"};
    if (!harbour.WonPool()) co_return;
    const int won = *harbour.WonPool() - machine.minigameSymbolsToTrigger;
    co_await Seconds(0.7f);  // the last one is still falling
    std::vector<SymbolCoordinates> cells;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      const int row = harbour.reelJackpotPositions[reel];
      if (row >= 0) cells.push_back({reel, row});
    }
    ReelWinCycler::Instance()->AddWinProperty(
        {.reelSymbolPos = cells, .colour = {1, 0.45f, 0.1f, 1}, .cyclWithOthers = false});
    co_await Seconds(0.8f);
    if (WinMessage* message = FreeSpinUI::Instance()->additionalSpinsMessage) {
      message->ShowMessage(Localization::Get(kNames[won]));
      co_await Seconds(1.8f);
    }
  }
};
REGISTER_REELS_HANDLER(VeziRidor, VeziRidorReelsHandler)
