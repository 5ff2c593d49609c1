// Bayou Paddle Wheels. The four shared jackpots, and how many of the window's places show a wheel.
#include <algorithm>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/JackpotTable.h"
#include "machines/BayouPaddleWheels/MossaloonSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Refreshes the pools on a timer and counts wheels as the reels stop. The count reads the result
// of the spin, so it must be limited to stopped reels or it would give the rest away.
class MossaloonTopUI : public JackpotTable {
 public:
  static void Describe(ClassTable<MossaloonTopUI>& t) {
    t.Field("wheelsLabel", &MossaloonTopUI::wheelsLabel);
  }
  Ref<Label> wheelsLabel;

  void Init() override {
    JackpotTable::Init();
    CountWheels();
    Start(FollowPools());
  }
  void OnSpinStarted(const Notification&) override {
    HideHighlights();
    // Refreshed before the freeze, so during a jackpot spin the labels hold the amounts from its
    // start.
    UpdateUI();
    standsStill_ = Rules().jackpotHit;
    stoppedReels_ = 0;
    CountWheels();
  }
  void OnEngineReelStopping(const Notification&) override {
    ++stoppedReels_;
    CountWheels();
  }
  void OnSpinEnded(const Notification&) override {
    standsStill_ = false;
    // A spin without a jackpot has no group to light, hence the test.
    if (JackpotPayoutGroup* won = GroupOf(Rules().WonJackpot())) won->Win(true);
  }

 private:
  static MossaloonSlotMachine& Rules() {
    return dynamic_cast<MossaloonSlotMachine&>(PlayedMachine());
  }
  Decimal MinJackpotBet() const override { return 0; }
  Decimal GetJackpotValue(int pool, bool /*isFreeTime*/) const override {
    return Rules().JackpotValue(pool);
  }

  // Runs without end and is started once, in Init. While standsStill_ is set it keeps waiting but
  // skips the update.
  Routine FollowPools() {
    for (;;) {
      co_await Seconds(0.3f);
      if (!standsStill_) UpdateUI();
    }
  }

  void CountWheels() {
    const MossaloonSlotMachine& machine = Rules();
    int wheels = 0;
    for (int reel = 0; reel < std::min(stoppedReels_, machine.numberOfReels); ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        wheels += machine.GetJPReelSymbol(reel, row) == MachineFront::SYMBOL_JACKPOT;
      }
    }
    wheelsLabel->SetText(Str(wheels, " / ", machine.numberOfReels * machine.numberOfRows));
    // The label jumps while every place on the stopped reels shows a wheel. With three rows and
    // two reels stopped that takes six; a single gap ends it for the rest of the spin.
    if (wheels > 0 && wheels == stoppedReels_ * machine.numberOfRows) {
      Tween::PunchScale(wheelsLabel->Owner(), {0.4f, 0.4f, 0}, 0.3f, 4);
    }
  }

  bool standsStill_ = false;  // a pool that starts over would tell where the wheels will stop
  int stoppedReels_ = 0;
};
REGISTER_COMPONENT(MossaloonTopUI, JackpotTable)
