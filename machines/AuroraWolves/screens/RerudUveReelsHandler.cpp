// Aurora Wolves
#include "game/engine/machine/MachineFront.h"
#include "game/machine_screens/base/PrizeReelsHandler.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/AuroraWolves/screens/BonusStarsBar.h"
#include "runtime/scene/Time.h"

// In free spins each symbol that is gathered sends a star to the bar.
class RerudUveReelsHandler : public PrizeReelsHandler {
  BonusStarsBar* Bar() const {
    if (machine.spinType != SpinType::FREESPIN) return nullptr;
    return FreeSpinUI::Instance()->Panel<BonusStarsBar>();
  }

  void OnReelSettled(Reel& reel) override {
    BonusStarsBar* bar = Bar();
    if (!bar) return;
    float flightTime = 0.5f;
    for (int row : RowsShowing(reel, MachineFront::SYMBOL_FREESPIN)) {
      WinBoxes::Instance()->CreateFlyingStarEffect(
          {.reel = reel.reelNumber,
           .row = row,
           .target = bar->GetNextBonusStar()->WorldPosition(),
           .receiver = bar->Owner(),
           .flightTime = flightTime += 0.15f});
    }
  }

  // Further spins are told once, when the stars have landed: those of the first reels arrive before
  // the machine has counted them.
  bool ShowsFreeSpinTrigger(bool isRetrigger) const override { return !isRetrigger; }
  Routine PostspinAnimsAfterTallySymbols() override {
    const Ref<BonusStarsBar> bar = Bar();
    if (!bar || machine.freespinsGained == 0) co_return;
    for (float left = kLongestFlight; left > 0 && bar && bar->IsExpectingStars();) {
      co_await NextFrame();
      left -= Time::Delta();
    }
    FreeSpinUI::Instance()->freeSpinReachedBonusStar(machine.freespinsGained);
    co_await Seconds(kAnnouncement);
  }

  static constexpr float kLongestFlight = 1.5f, kAnnouncement = 1.2f;
};
REGISTER_REELS_HANDLER(RerudUve, RerudUveReelsHandler)
