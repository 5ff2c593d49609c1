// Unicorn Weather
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/UnicornWeather/ZovaZivuSlotMachine.h"
#include "machines/UnicornWeather/screens/ZovaZivuFillBar.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// The multiplier of all that the free spins win: a secret until the last has stopped.
class ZovaZivuMultiplier : public Component {
 public:
  static void Describe(ClassTable<ZovaZivuMultiplier>& t) {
    t.Field("label", &ZovaZivuMultiplier::label);
  }
  Ref<Label> label;

  void Hide() { label->SetText("x?"); }

  Routine Reveal(int multiplier) {
    constexpr int kFaces = ZovaZivuSlotMachine::kMostTotalMult, kTurns = 2 * kFaces;
    for (int turn = 0; turn <= kTurns; ++turn) {
      label->SetText(Str("x", (multiplier - 1 + turn) % kFaces + 1));
      SlotsSoundManager::PlaySFX(Str("reels/bonus-", turn % kFaces + 1));
      if (turn < kTurns) co_await Seconds(0.06f + 0.02f * static_cast<float>(turn));
    }
    Tween::PunchScale(Owner(), {0.3f, 0.3f, 0}, 0.6f, 5);
  }
};
REGISTER_COMPONENT(ZovaZivuMultiplier, Component)

// A star that lands flies to its reel's place in the bar, and turns wild.
class ZovaZivuReelsHandler : public MachineReelsHandler {
  template <class T>
  static T* FreeSpinPanel() {
    return FreeSpinUI::Instance()->Panel<T>();
  }
  const ZovaZivuSlotMachine& rules() const { return dynamic_cast<ZovaZivuSlotMachine&>(machine); }

  void OnReelLanded(Reel& reel, std::string&) override {
    if (auto* bar = FreeSpinPanel<ZovaZivuFillBar>()) bar->SpinFinished(reel.reelNumber);
  }

  void OnReelSettled(Reel& reel) override {
    auto* bar = FreeSpinPanel<ZovaZivuFillBar>();
    float flightTime = 0.5f;
    for (int row : RowsShowing(reel, MachineFront::SYMBOL_FREESPIN)) {
      flightTime += 0.15f;
      if (bar && !bar->IsFilled(reel.reelNumber)) {
        const float seconds = flightTime + static_cast<float>(row) / 3;
        WinBoxes::Instance()->CreateFlyingStarEffect(
            {.reel = reel.reelNumber,
             .row = row,
             .target = bar->filledStars.at(reel.reelNumber)->flyToPoint->WorldPosition(),
             .flightTime = seconds,
             .useMidPoint = false});
        bar->ExpectStar(reel.reelNumber, seconds);
      }
      reelsManager->SwapSymbol(reel.reelNumber, row, "wi", true, AnimatedSwapStyle::AnimatedFlipX,
                               false);
    }
  }

  void OnSymbolLifted(WinBoxHighlighter& box, const std::string& symbol, bool mayMove) override {
    if (symbol == "bo" && mayMove) box.DoSwapAnimation("wi");
  }

  // No cell leaps: the full bar tells it.
  bool IsFreeSpinTrigger(int, int) const override { return false; }

  Routine PostspinAnimsAfterTallySymbols() override {
    auto* cloud = FreeSpinPanel<ZovaZivuMultiplier>();
    if (!cloud) co_return;
    if (machine.freespinFeatureTriggered) cloud->Hide();
    if (machine.spinType != SpinType::FREESPIN || rules().freespinWildReel != 0) co_return;
    co_await cloud->Reveal(rules().freespinTotalMult);
    if (rules().freespinTotalMult == 1) co_return;
    FreeSpinUI::Instance()->ShowAdditionalSpins(
        Format(Localization::Get("ZovaZivu_multiplied"), {rules().freespinTotalMult}));
    SlotsSoundManager::PlaySound(SlotsSoundManager::rewards().multiplierChange, "UI");
    co_await Seconds(1.9f);
  }

  void ClearUIForRespin() override {
    if (auto* cloud = FreeSpinPanel<ZovaZivuMultiplier>()) cloud->Hide();
  }
};
REGISTER_REELS_HANDLER(ZovaZivu, ZovaZivuReelsHandler)
