// Floating Fruit Boats
#include <algorithm>

#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "machines/FloatingFruitBoats/RivAdidiSlotMachine.h"
#include "machines/FloatingFruitBoats/screens/RivAdidiAllPayoutEffect.h"

// Nine round cells, each a reel; a bonus is heard and seen as it lands, and turns over at the end.
class RivAdidiReelsHandler : public MachineReelsHandler {
  void OnWinBoxCreated(WinBoxHighlighter& box) override {
    box.SetOutline("wins/WinHighlightCircle_noGlow");
  }

  // Nine reels at the pace of five would take seven seconds.
  Routine OnSpinStart() override {
    constexpr float kBetweenStops = 0.15f;
    for (Reel* reel : reelsManager->reels()) {
      if (reel->reelNumber > 0) reel->SetSpinTime(kBetweenStops);
    }
    co_return;
  }

  void OnReelLanded(Reel& reel, std::string&) override {
    if (!Rules().bonusSymbols[reel.reelNumber]) return;
    WinBoxes::Instance()->Prehighlight(reel.reelNumber, 0);
    reelsManager->reelFX()->Play<ReelFXTypeColorOscilate>(reel.reelNumber);
    SlotsSoundManager::PlaySound(SlotsSoundManager::GetGrenadeSound(), "UI");
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    if (std::ranges::count(Rules().bonusSymbols, true) == 0) co_return;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      if (!Rules().bonusSymbols[reel]) continue;
      WinBoxes::Instance()->GetWinBoxHighlighter(reel, 0)->DoSwapAnimation(
          machine.GetSymbol(reel, 0).ToText());
    }
    if (!reelsManager->spinCancelled) co_await Seconds(1);
    for (Reel* reel : reelsManager->reels()) reel->UpdateNextSymbolStripSprites();
  }

  void OnSymbolLifted(WinBoxHighlighter& box, const std::string& symbol, bool mayMove) override {
    if (symbol != "bo" || !mayMove) return;
    box.DoSwapAnimation(machine.GetSymbol(box.reelPosX, box.reelPosY).ToText());
  }

  // Sevens and nine of a kind are on no line.
  void DoStandardLineWinEffects() override {
    if (machine.minigameHitCreditValue.Sign() <= 0) return;
    std::vector<SymbolCoordinates> cells;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      if (machine.scatterWinningSymbols.Has(reel, 0)) cells.push_back({reel, 0});
    }
    ReelWinCycler::Instance()->AddWinProperty({.reelSymbolPos = cells, .colour = {0, 1, 0, 1}});
  }

  // The banner for nine of a kind has coins of its own.
  bool ShouldShowCoins() override {
    if (Rules().GridPay(Rules().GetSymbolSimilar()) == 0) return true;
    auto* banner = ConnectionlessPopupManager::GetWindow<RivAdidiAllPayoutEffect>();
    if (banner) OtherWindowsManager::Instance()->ShowWindow(banner->Owner(), 0);
    return !banner;
  }

  const RivAdidiSlotMachine& Rules() const { return dynamic_cast<RivAdidiSlotMachine&>(machine); }
};
REGISTER_REELS_HANDLER(RivAdidi, RivAdidiReelsHandler)
