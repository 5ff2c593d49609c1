// Rising Tide. The reels sink before each spin, and rise to its height while they turn.
#include "game/lobby/bars/GameControlUI.h"
#include "game/machine_screens/base/RisingReels.h"
#include "game/presentation/pieces/SpinSwitches.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/RisingTide/VaveVirizSlotMachine.h"
#include "machines/RisingTide/screens/TalllineToggles.h"
#include "machines/RisingTide/screens/VaveVirizBorder.h"
#include "runtime/scene/Template.h"

// The machine knows the height that was rolled, while reelHight is the one on show or being moved
// to. The wind-up sinks the reels and is waited for; OnSpinStart then lets them rise on their own
// while they spin, and the steps after the stop wait for that rise.
class VaveVirizReelsHandler : public MachineReelsHandler {
  static constexpr float movetime = 0.3f, kRiseDelay = 0.5f;
  static constexpr int kLow = 3, kLowInFreeSpins = 4;
  static constexpr int kTall = 5;  // from here on the reels take the room of the bars
  static constexpr float kTallScale = 1.28f, positionGap = -33;

  static RisingReels::Shape ShapeOf(int height) {
    const bool isTall = height >= kTall;
    RisingReels::Shape shape;
    shape.rows.fill(static_cast<float>(height));
    // More rows are drawn smaller to fit the screen. Three rows have scale 1 and four have 0.75;
    // seven would have 0.43, but the room of the bars brings them to 0.55.
    shape.scale = kLow / shape.rows[0] * (isTall ? kTallScale : 1);
    shape.lift = isTall ? positionGap : 0;
    return shape;
  }

  void Init() override {
    reelHight = rules_.currentReelsHeight;
    border_ =
        Template::Make("machines/RisingTide/Border", reelsManager->Owner()->FindBelow("Border"))
            ->Get<VaveVirizBorder>();
    rising_.onShown = [this] { border_->Fit(rising_.Window()); };
    rising_.Init(*reelsManager, ShapeOf(reelHight));
  }
  void OnReelsInitialized() override {
    rising_.TakeWinBoxes();
    UseTalllineToggles(*reelsManager->Owner());
  }

  Routine DoWindUpSpecialAnimations() override {
    // Reels at the lowest height have nothing to sink and no sign to hide.
    if (reelHight == kLow) co_return;
    border_->HideLines();
    // Sinking takes twice the move time, 0.6 seconds, and the pause at the end of the change adds
    // 0.3.
    co_await DoChangeReelHeight(IsFree() ? kLowInFreeSpins : kLow, 0, 2);
  }

  Routine OnSpinStart() override {
    if (rules_.currentReelsHeight != reelHight) {
      // The rise is started but not awaited, or the reels could not turn while it runs. The handle
      // is kept so that the end of the spin can wait for it.
      rise_ = reelsManager->Start(DoChangeReelHeight(rules_.currentReelsHeight, kRiseDelay, 1));
    } else {
      // Without a change of height nothing else would bring back the sign that the wind-up hid.
      TellLines();
    }
    co_await NextFrame();
  }

  void OnReelStop(int reelNumber) override {
    const int found = GetNumberOfSymbolInReels(reelNumber, MachineFront::SYMBOL_FREESPIN);
    // The sound of suspense starts when two are found at reel 3, with one reel still to stop. A
    // third at reel 4 fades it out and plays the win.
    if (found == 2 && reelNumber == 3) bonusAudioSource = Play("bonusAnticipation");
    if (found == 3 && reelNumber == 4) {
      bonusAudioSource.FadeOut(0.1f);
      Play("bonusWin");
    }
  }

  // Reels that were stopped by hand may not have risen yet. The bars are needed again: for the win,
  // and for the next spin.
  Routine PostspinAnimsBeforTallySymbols() override {
    co_await Until([this] { return !rise_.IsRunning(); });
    if (reelHight >= kTall) ShowBars(true);
  }

  Routine DoChangeReelHeight(int targetReelHeight, float delay, float timeMoveScale) {
    if (delay > 0) co_await Seconds(delay);
    // The direction has to be worked out before reelHight takes the new value.
    const bool rises = reelHight < targetReelHeight;
    const float seconds = movetime * timeMoveScale;
    reelHight = targetReelHeight;
    Play(rises ? "expandingSound" : "collapsingSound");
    // The bars leave before the reels grow into their place.
    if (reelHight >= kTall) ShowBars(false);
    border_->DoChangeReelHeight(reelHight, rises, seconds);
    co_await Finished(rising_.Change(ShapeOf(reelHight), seconds));
    // The sign comes once the reels stand at their full height, and not after they sink.
    if (rises) TellLines();
    co_await Seconds(movetime);
  }

  void TellLines() const {
    if (reelHight > kLow) border_->ShowLines(static_cast<int>(machine.PlayedLines().size()));
  }

  void ShowBars(bool show) const {
    // Free spins have a display of their own, so the message goes to its total win and leaves the
    // common controls alone.
    if (IsFree()) return HideObjectsOnMessage::Post(show, {HudControlsType::TotalWinAll});
    if (auto* bars = GameControlUI::Instance())
      show ? bars->ShowAllControls() : bars->HideAllControls();
  }

  // The symbol of its free spins stands out while the reels turn.
  float BlurStretch(std::string_view symbol) const override { return symbol == "bo" ? 1.43f : 1; }

  bool IsFree() const { return machine.spinType == SpinType::FREESPIN; }
  static SoundHandle Play(std::string_view sound) {
    return SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(sound));
  }

  const VaveVirizSlotMachine& rules_ = dynamic_cast<VaveVirizSlotMachine&>(machine);
  int reelHight = kLow;  // that shows
  RisingReels rising_;
  RoutineHandle rise_;
  Ref<VaveVirizBorder> border_;
  SoundHandle bonusAudioSource;
};
REGISTER_REELS_HANDLER(VaveViriz, VaveVirizReelsHandler)
