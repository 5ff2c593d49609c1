// Six Orb Regatta
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/engine/machine/MachineType.h"
#include "game/machine_screens/base/PrizeChoice.h"
#include "game/presentation/chest/ChestPickerUI.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/SixOrbRegatta/RaduvuVadiziSlotMachine.h"
#include "machines/SixOrbRegatta/screens/RaduvuVadiziMultiplierMessage.h"
#include "machines/SixOrbRegatta/screens/RaduvuVadiziNotices.h"
#include "runtime/scene/Scenes.h"

// A pair of prize symbols is shown before all else; what the trigger pays comes out of a chest; and
// in free spins a wild draws an orb to it as it lands.
class RaduvuVadiziReelsHandler : public MachineReelsHandler {
  static constexpr Colour kPairColour{1, 0, 0, 1};

  // Posts one notice for each wild on the reel. RaduvuVadiziUI answers it by sending an orb to
  // that cell.
  void OnReelLanded(Reel& reel, std::string&) override {
    if (machine.spinType != SpinType::FREESPIN) return;
    for (int row : RowsShowing(reel, MachineFront::SYMBOL_WILD)) {
      NotificationCenter::PostNotification(reelsManager, kShowRaduvuVadiziMultiplier,
                                           {{"reel", reel.reelNumber}, {"row", row}});
    }
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    if (machine.minigameCreditValue.Sign() <= 0) co_return;
    // The message may be absent from the scene; the boxes and the sound still come.
    if (auto* message = Scenes::Find<RaduvuVadiziMultiplierMessage>()) {
      // Turns credits back into a multiple of the bet: a prize of 500 at a price of 50 is shown as
      // 10.
      message->ShowEffect(machine.minigameCreditValue /
                          machine.PlayPriceForBetLevel(machine.spinBetLevel));
    }
    for (SymbolCoordinates cell : Pair()) {
      WinBoxes::Instance()->AddWinBox(
          {.reel = cell.column, .row = cell.row, .colour = kPairColour});
      WinBoxHighlighter* box = WinBoxes::Instance()->GetWinBoxHighlighter(cell.column, cell.row);
      box->SetValue(std::string());  // the same text would not leap again
      box->SetValue(PairText());
      box->ShowLabel();
    }
    PlayPairSound();
    // Holds the spin only until the number has settled. The message then slides out on its own
    // while play goes on.
    co_await Seconds(RaduvuVadiziMultiplierMessage::TIME_EFFECT);
  }

  Routine PostspinAnimsAfterTallySymbols() override {
    // More spins won during free spins have a hit value of 0, so they open no chest.
    if (machine.freespinHitCreditValue.Sign() > 0) co_await LetPlayerChoosePrize(machine.spinType);
  }

  void DoStandardLineWinEffects() override {
    if (machine.minigameCreditValue.Sign() <= 0) return;
    // The win cycle gets the pair with the same colour and text as the boxes shown before the
    // tally.
    ReelWinCycler::Instance()->AddWinProperty({.reelSymbolPos = Pair(),
                                               .colour = kPairColour,
                                               .cyclWithOthers = false,
                                               .symbolText = PairText()});
    PlayPairSound();
  }

  // When the trigger has paid, its prize comes out of the chest, so no coin stacks are dropped for
  // that spin.
  bool DropsCoinStacks() const override { return machine.freespinHitCreditValue.Sign() <= 0; }

  // The rows are those of the last prize and are not reset by a spin without one. Call this only
  // while minigameCreditValue is positive, as both callers check. If both pairs have won, it gives
  // the crabs.
  std::vector<SymbolCoordinates> Pair() const {
    const auto& rules = dynamic_cast<const RaduvuVadiziSlotMachine&>(machine);
    return {{0, rules.featurePrizeRowFirstReel},
            {machine.numberOfReels - 1, rules.featurePrizeRowLastReel}};
  }
  static std::string PairText() { return Localization::Get("scatter_upper") + "!"; }
  static void PlayPairSound() {
    SlotsSoundManager::PlaySound(
        SlotsSoundManager::GetMachineSound(MachineSoundNormalType::specialFeatureWin), "UI");
  }

  bool OpensChest() const override { return false; }  // it has its time
};
REGISTER_REELS_HANDLER(RaduvuVadizi, RaduvuVadiziReelsHandler)

FILL_SLOTS {
  // Answering false leaves the prize untouched for other machines. For this one the chest holds
  // exactly what the trigger has paid.
  ChestPickerUI::Prizes.Add([](const MachineFront& machine, ChestPrize& prize) {
    if (machine.type != MachineType::RaduvuVadizi) return false;
    prize = {machine.freespinHitCreditValue};
    return true;
  });
}
