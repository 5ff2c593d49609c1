// Salt Flat Throttle. The salt lake's tachometer, and the wilds that it brings.
#include <cmath>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/reel/AnimatedReelSymbol.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/SaltFlatThrottle/ConstantDrainSlotMachine.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"

// Reads the machine's speed each frame and keeps only what it needs to draw smoothly: the needle's
// place and the last paid step.
class SpeedGauge : public Component {
 public:
  static void Describe(ClassTable<SpeedGauge>& t) {
    t.Field("needle", &SpeedGauge::needle).Field("sweep", &SpeedGauge::sweep);
    t.Field("steps", &SpeedGauge::steps);
    t.Field("exhaust", &SpeedGauge::exhaust).Field("sparks", &SpeedGauge::sparks);
  }
  Ref<Object> needle;              // drawn upright
  float sweep = 240;               // degrees
  std::vector<Ref<Object>> steps;  // one for each speed; only that of the moment shows
  Ref<Particles> exhaust, sparks;

  void OnFrame() override {
    using PlaySpeed = ConstantDrainSlotMachine::PlaySpeed;
    // With any other machine in play the cast gives null, and the dial stays as it is.
    const auto* racer = dynamic_cast<const ConstantDrainSlotMachine*>(&PlayedMachine());
    if (!racer) return;
    // The machine stays at the speed of free spins until the next paid one; the dial needn't.
    const bool isFree = FreeSpinUI::Instance() && FreeSpinUI::Instance()->IsShowing();
    int step = static_cast<int>(isFree ? PlaySpeed::FREESPINS : racer->currentPlaySpeed);
    // Free spins are over on the screen but not yet in the machine, so the dial falls back on the
    // last paid step.
    if (!isFree && racer->currentPlaySpeed == PlaySpeed::FREESPINS) step = paidStep_;
    if (!isFree) paidStep_ = step;
    for (int i = 0; i < std::ssize(steps); ++i) steps[i]->SetActive(i == step);

    const float aim = isFree ? 1 : racer->playSpeedMeter;
    // The needle closes in on its aim at a pace that doesn't depend on the frame rate. After 0.2
    // seconds about 37% of the gap is left.
    shown_ = std::lerp(aim, shown_, std::exp(-kAgility * Time::Delta()));
    // The needle is drawn upright, so half speed means no turn. With a sweep of 240, the meter's 0
    // gives 120 degrees and its 1 gives -120.
    needle->SetTurn(sweep * (0.5f - shown_));
  }

  void Rev() {
    exhaust->Play();
    Tween::PunchScale(Owner(), {0.15f, 0.15f, 0}, 0.6f, 8);
  }

 private:
  static constexpr float kAgility = 5;
  float shown_ = 0;
  int paidStep_ = 0;
};
REGISTER_COMPONENT(SpeedGauge, Component)

// The random wilds are announced, and flip in one after the other.
class ConstantDrainReelsHandler : public MachineReelsHandler {
  Routine PostspinAnimsBeforTallySymbols() override {
    // The set is copied, so the loop below works on the same cells across all its waits.
    const CellSet wilds = dynamic_cast<ConstantDrainSlotMachine&>(machine).wildAppear;
    if (!wilds.Any()) co_return;
    const Ref<SpeedGauge> gauge = Scenes::Find<SpeedGauge>();
    // The scene may have no gauge; the wilds then flip in without revving and sparks.
    if (gauge) gauge->Rev();
    SlotsSoundManager::PlaySFX("reels/expanding-wild");
    FreeSpinUI::Instance()->ShowAdditionalSpins(
        wilds.Count() == 1 ? Localization::Get("ConstantDrain_wild")
                           : Format(Localization::Get("ConstantDrain_wilds"), {wilds.Count()}));
    // The announcement has its time before the first wild turns, so that the two don't compete.
    co_await Seconds(kAnnouncement);

    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (!wilds.Has(reel, row)) continue;
        reelsManager->SwapSymbol(reel, row, "wi", true, AnimatedSwapStyle::AnimatedFlipX, false);
        // A bonus symbol that has landed shows in a box above its cell.
        WinBoxHighlighter* box = WinBoxes::Instance()->GetWinBoxHighlighter(reel, row);
        // The box would go on showing the old symbol over the new wild, so it has to change as
        // well.
        if (box && box->IsShowing()) box->DoSwapAnimation("wi");
        const ReelSymbol* symbol = reelsManager->GetSymbolObject(reel, row);
        if (gauge && symbol) gauge->sparks->EmitAt(symbol->Owner()->WorldPosition(), 14);
        SlotsSoundManager::PlaySFX("reels/wild");
        // The wait comes after each wild and not after each cell. Five wilds take 1.8 + 5 * 0.12 +
        // 0.6 = 3 seconds in all.
        co_await Seconds(kBetweenWilds);
      }
    }
    // The last flip has to end before the tally goes on.
    co_await Seconds(kLastFlip);
  }

  static constexpr float kAnnouncement = 1.8f, kBetweenWilds = 0.12f, kLastFlip = 0.6f;
};
REGISTER_REELS_HANDLER(ConstantDrain, ConstantDrainReelsHandler)
