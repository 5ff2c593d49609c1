// Cipher Wheel Bureau. The files are opened, the outer reels slide for respins, and the cipher disc
// is called up.
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "machines/CipherWheelBureau/VuzuriZevazuSlotMachine.h"
#include "machines/CipherWheelBureau/screens/VuzuriZevazuBonusWheelPopup.h"
#include "machines/CipherWheelBureau/screens/VuzuriZevazuSymbolShift.h"

class VuzuriZevazuReelsHandler : public MachineReelsHandler {
  void Init() override {
    vuzuriZevazuSymbolShiftHandler =
        ReelsEffectsManager::Instance()->Setup<VuzuriZevazuSymbolShiftHandler>();
  }

  // Also those that the last respin left dim.
  Routine DoWindUpSpecialAnimations() override {
    RefreshTints();
    co_return;
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    constexpr float kUntilShifted = 1.6f;
    co_await Seconds(0.5f);
    if (rules_.flippingSymbols.Any()) {
      Reveal();
      if (!reelsManager->spinCancelled) co_await Seconds(1);
    }
    if (!machine.minigameFeatureTriggered) co_return;
    RefreshTints();
    vuzuriZevazuSymbolShiftHandler->Show();
    co_await Seconds(kUntilShifted);
  }

  Routine OnSpinEndedAfterWinLine() override {
    if (!machine.freespinFeatureTriggered) co_return;
    constexpr const char* kHold = "CipherDisc";
    // The start of the free spins tells how many the disc has given, and waits for it.
    SlotsEngine::Instance()->AddOverlay(kHold);
    co_await Seconds(0.5f);
    co_await LetWinBeSeen();
    ConnectionlessPopupManager::EnableWindow<VuzuriZevazuBonusWheelPopup>(5, true);
    SlotsEngine::Instance()->RemoveOverlay(kHold);
  }

  Colour SymbolTint(std::string_view symbol) const override {
    return rules_.IsRespinning() && symbol != "10" ? Colour{0.35f, 0.35f, 0.35f, 0.85f} : Colour();
  }
  Decimal ShownMultiplier() const override { return rules_.FreeGameMultiplier(); }

  // To the drawn symbol, even where respins have put another since: that one slides in.
  void Reveal() {
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("reveal"));
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row : {-1, machine.numberOfRows}) {  // they peep in when the reel winds up
        reelsManager->GetReel(reel)->SetSymbol(machine.GetSymbol(reel, row).ToText(), row);
      }
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (!rules_.flippingSymbols.Has(reel, row)) continue;
        WinBoxes::Instance()->GetWinBoxHighlighter(reel, row)->DoSwapAnimation(
            rules_.mysterySymbolValue.ToText());
      }
    }
  }

  void RefreshTints() {
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        reelsManager->GetSymbolObject(reel, row)->RefreshTint();
      }
    }
  }

  VuzuriZevazuSlotMachine& rules_ = dynamic_cast<VuzuriZevazuSlotMachine&>(machine);
  Ref<VuzuriZevazuSymbolShiftHandler> vuzuriZevazuSymbolShiftHandler;
};

REGISTER_REELS_HANDLER(VuzuriZevazu, VuzuriZevazuReelsHandler)
