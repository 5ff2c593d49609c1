// Storm Grass Bison
#include "game/app/bus/NotificationCenter.h"
#include "game/machine_screens/base/HeldSymbols.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/StormGrassBison/ZovevezIziruraSlotMachine.h"
#include "machines/StormGrassBison/screens/ZovevezIziruraNotices.h"

// In free spins a wild bears a multiplier, and sounds like a prize. A run of losses holds the bet.
class ZovevezIziruraReelsHandler : public MachineReelsHandler {
  void OnReelLanded(Reel& reel, std::string& heard) override {
    if (machine.spinType != SpinType::FREESPIN) return;
    for ([[maybe_unused]] int row : RowsShowing(reel, MachineFront::SYMBOL_WILD)) {
      NotificationCenter::PostNotification(reelsManager, kShowZovevezIziruraMultiplier,
                                           reel.reelNumber);
      heard = "mg";
    }
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    HoldBet(IsLosing());
    co_return;
  }

  // Wilds beside the winning lines have multiplied too.
  void DoStandardLineWinEffects() override {
    if (machine.creditWinningsMult <= 1) return;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (!machine.IsWild(machine.GetSymbol(reel, row))) continue;
        if (!machine.slotWinningSymbols.Has(reel, row)) {
          WinBoxes::Instance()->AddWinBox({.reel = reel, .row = row, .colour = {0, 0, 0, 0}});
        }
        WinBoxes::Instance()->SetTopSymbolAlwaysActive(reel, row, true);
      }
    }
  }

  // A wild bears its multiplier.
  void OnSymbolLifted(WinBoxHighlighter& box, const std::string& symbol, bool) override {
    if (symbol != "wi") return;
    if (machine.spinType != SpinType::NORMAL) return box.PopUpLabel();
    box.SetValue("");
    box.ShowLabel();
  }
  bool HasTitle(Symbol special) const override {
    return machine.spinType == SpinType::FREESPIN || !machine.IsWild(special);
  }

  // The coins of a payback wait for its sign (ZovevezIziruraCashBackUI).
  void WinPost() override {
    if (!IsLosing()) MachineReelsHandler::WinPost();
  }

  // More of them fly into the counter (FreeSpinsZovevezIzirura).
  bool ShowsFreeSpinTrigger(bool isRetrigger) const override { return !isRetrigger; }

  void OnFreeSpinsStart() override { FreeSpinUI::Instance()->CallPanel(kPanel, "Show"); }
  bool HasOwnEnd() const override { return FreeSpinUI::Instance()->Panel(kPanel); }

  // The wilds tell it as they land; the status bar would give it away before.
  Decimal ShownMultiplier() const override { return 1; }

  static constexpr const char* kPanel = "FreeSpinsZovevezIzirura";
  bool IsLosing() const {
    const auto* bison = dynamic_cast<const ZovevezIziruraSlotMachine*>(&machine);
    return bison && bison->numMisses > 0;
  }
};
REGISTER_REELS_HANDLER(ZovevezIzirura, ZovevezIziruraReelsHandler)
