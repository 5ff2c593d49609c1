// Samba Mask Mosaic
#include <algorithm>
#include <utility>

#include "core/Random.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/SambaMaskMosaic/Rado5SlotMachine.h"
#include "machines/SambaMaskMosaic/screens/Rado5Notices.h"

// Announces the Mega Reels, and boxes clusters while they grow from reel to reel.
class Rado5ReelsHandler : public MachineReelsHandler {
  // A swap in this routine affects only what the reels show. It posts the start or finish notice
  // that the lights listen for.
  Routine DoWindUpSpecialAnimations() override {
    const bool isMega = Rules().usingMegaReels;
    // The exchange stores the new state and answers the old one, so a run of Mega Reels spins is
    // announced once, at its first spin, and the finish is posted at the first ordinary spin after
    // it.
    if (std::exchange(isLastMegaReels, isMega) == isMega) co_return;
    NotificationCenter::PostNotification(reelsManager,
                                         isMega ? kStartRado5MegaReel : kFinishRado5MegaReel);
    if (!isMega) co_return;
    for (Reel* reel : reelsManager->reels()) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        // High symbols stay as they are; only codes "01" to "04" are flipped to a random high one.
        if (!IsLowSymbol(reel->GetSymbolName(row))) continue;
        reelsManager->SwapSymbol(reel->reelNumber, row, GetRandomHighSymbolName(), true,
                                 AnimatedSwapStyle::AnimatedFlipX, false);
      }
    }
    co_await Seconds(1);
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("megaStackReelspin"));
  }

  void OnReelStop(int reelNumber) override {
    if (reelsManager->spinCancelled) return;
    CellSet showSymbol;
    if (reelNumber < machine.numberOfReels) {
      // Reel numbers count from 1 here. With five reels, the stop of reel 2 reads entry 1, while
      // reel 5 takes the branch below.
      showSymbol = Rules().potentialWinningSymbols[reelNumber - 1];
    } else {
      // After the last reel only clusters that really pay are kept, so boxes around groups that
      // stayed too small go away below.
      for (CellSet cluster : Rules().clusterWinningSymbols) showSymbol |= cluster;
    }
    if (showSymbol.Any()) {
      SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("basic6SymbolCombo"));
    }
    WinBoxes& boxes = *WinBoxes::Instance();
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        const bool isWanted = showSymbol.Has(reel, row);
        // A cell whose box already matches is skipped. A growing cluster therefore gets boxes only
        // on its new cells, and the standing ones are not started again.
        if (isWanted == boxes.IsWinboxShowing(reel, row)) continue;
        isWanted ? boxes.Prehighlight(reel, row) : boxes.HideWinBox(reel, row, true);
      }
    }
  }

  const std::vector<CellSet>* ClusterWins() const override {
    return &Rules().clusterWinningSymbols;
  }

  // Comparing as text works because the codes have two digits with a leading zero: "10" sorts
  // after "04" and counts as high.
  static bool IsLowSymbol(const std::string& code) { return code >= "01" && code <= "04"; }
  static std::string GetRandomHighSymbolName() {
    constexpr const char* kHigh[] = {"05", "06", "07", "08", "09", "10"};
    return kHigh[Random::Looks().Next(std::ssize(kHigh))];
  }
  const Rado5SlotMachine& Rules() const { return dynamic_cast<Rado5SlotMachine&>(machine); }

  // Starts as false, so a first ordinary spin posts no finish notice.
  bool isLastMegaReels = false;
};
REGISTER_REELS_HANDLER(Rado5, Rado5ReelsHandler)
