/*
 * Runs the two panels of the party's free spins. The first writes each set's spins and multipliers
 * on its button, passes a click to the machine and closes. The second listens to notices: each
 * revealed wild slides a picture in, the second one queues the spin's multiplier, and the end of
 * its slide starts the running light. The machine has already rolled the result, so the light only
 * shows it. AwaitPartyMultiplier lets the reels handler hold back what follows until the light is
 * done.
 */
#include "machines/ThreeCandleParty/screens/ZuzovozaDuduzPanels.h"

#include <deque>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/celebrations/FreeSpinsMultiplierLabel.h"
#include "game/reels/effects/ReelMeasures.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/wheels/LightEffects.h"
#include "machines/ThreeCandleParty/BirthdaySlotMachine.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

static BirthdaySlotMachine& PartyMachine() {
  return dynamic_cast<BirthdaySlotMachine&>(PlayedMachine());
}

class ZuzovozaDuduzChoiceSelection : public Component {
 public:
  static void Describe(ClassTable<ZuzovozaDuduzChoiceSelection>& t) {
    t.Field("choiceButtons", &ZuzovozaDuduzChoiceSelection::choiceButtons);
    t.Field("randomPick", &ZuzovozaDuduzChoiceSelection::randomPick);
  }
  std::vector<Ref<Button>> choiceButtons;  // by feature set, each with Spins and Times below it
  Ref<Button> randomPick;                  // leaves the set that the machine drew

  void OnStart() override {
    const BirthdaySlotMachine& machine = PartyMachine();
    // The index of a button is the number of its set, so the buttons must stand in the order of
    // the machine's data; at() fails on a button that has no set.
    for (int set = 0; set < std::ssize(choiceButtons); ++set) {
      std::string times;
      for (int value : machine.wildMultipliersValues.at(set)) {
        // Values 2, 3 and 5 are written as "x2  x3  x5".
        times += Str(times.empty() ? "x" : "  x", value);
      }
      Object* present = choiceButtons[set]->Owner();
      present->FindBelow("Spins")->Get<Label>()->SetText(Str(machine.spinCounts.at(set)));
      present->FindBelow("Times")->Get<Label>()->SetText(times);
      // The set is captured by value, because the loop variable is gone by the time of the click.
      choiceButtons[set]->onClick.Add(this, [this, set] {
        PartyMachine().SelectFeatureSet(set);
        SetActive(false);
      });
    }
    // Only closes the panel: without a call to SelectFeatureSet the machine keeps its own draw.
    randomPick->onClick.Add(this, [this] { SetActive(false); });
  }
};
REGISTER_COMPONENT(ZuzovozaDuduzChoiceSelection, Component)

// A wild slides in for each that lands. When the pair is complete, a light runs along the boxes
// and stops on the spin's multiplier.
class ZuzovozaDuduzWildMultiplierPanel : public Component {
 public:
  static void Describe(ClassTable<ZuzovozaDuduzWildMultiplierPanel>& t) {
    using P = ZuzovozaDuduzWildMultiplierPanel;
    t.Field("root", &P::root).Field("lights", &P::lights);
    t.Field("multiplierBoxLabels", &P::multiplierBoxLabels);
    t.Field("multiplierBoxGlows", &P::multiplierBoxGlows);
    t.Field("leftWildSymbolTween", &P::leftWildSymbolTween);
    t.Field("rightWildSymbolTween", &P::rightWildSymbolTween);
    t.Field("wildBackgrounds", &P::wildBackgrounds);
    t.Field("fastTweenSpeed", &P::fastTweenSpeed).Field("slowTweenSpeed", &P::slowTweenSpeed);
    t.Field("rollGlowEffectTime", &P::rollGlowEffectTime);
    t.Call(kStartFreeSpin, &P::Show).Call(kFreeSpinsEnd, &P::Hide);
    t.Call(kSpinStarted, &P::OnSpinStarted).Call(kSpinEnded, &P::OnSpinEnded);
    t.Call(kWildRevealed, &P::onWildRevealed);
  }
  Ref<Object> root;
  Ref<LightEffects> lights;
  std::vector<Ref<Label>> multiplierBoxLabels;
  std::vector<Ref<Object>> multiplierBoxGlows;
  Ref<Tweener> leftWildSymbolTween, rightWildSymbolTween;  // forward is in
  std::vector<Ref<Sprite>> wildBackgrounds;
  float fastTweenSpeed = 0.4f, slowTweenSpeed = 1, rollGlowEffectTime = 2;

  void OnCreated() override {
    // Each notice subscribed to here has its handler bound in Describe; the two lists must be
    // changed together.
    NotificationCenter::AddObserver(
        this, {kStartFreeSpin, kFreeSpinsEnd, kSpinStarted, kSpinEnded, kWildRevealed});
    rightWildSymbolTween->onFinished.Add(this, [this] { onRightWildSymbolTweenFinish(); });
    Hide();
  }

  // From the second wild's slide on.
  bool IsRolling() const {
    // The slide counts as well as the light, or a caller could go on before the light has started.
    // A slide back out does not count.
    return rolling_.IsRunning() ||
           (rightWildSymbolTween->IsPlaying() && rightWildSymbolTween->IsForward());
  }

 private:
  static constexpr int kNoBox = -1;

  static const std::vector<int>& Multipliers() {
    return PartyMachine().wildMultipliersValues[PartyMachine().selectedFeatureSet];
  }

  void Show() {
    root->SetActive(true);
    const bool hasBackground = ReelMeasures::HasOwnPicture("symbol_blocker");
    for (Sprite* background : wildBackgrounds) background->SetActive(hasBackground);
    // The labels are filled anew at each showing, since the selected set may differ from the last
    // time. A set needs at least as many multipliers as there are labels.
    for (int box = 0; box < std::ssize(multiplierBoxLabels); ++box) {
      multiplierBoxLabels[box]->SetText(Str(Multipliers().at(box)));
    }
    SlideOut(fastTweenSpeed);
    Glow(kNoBox);
  }
  void Hide() {
    Stop(rolling_);
    root->SetActive(false);
  }

  void OnSpinStarted() {
    wildsRevealed = 0;
    lastWinMultiplierQueue.clear();
    Glow(kNoBox);
  }
  void OnSpinEnded() {
    // Zero means that no wild has landed or that the last pair is complete, since a pair sets the
    // count back.
    if (wildsRevealed == 0) Glow(kNoBox);
    SlideOut(slowTweenSpeed);
  }

  void onWildRevealed() {
    leftWildSymbolTween->duration = rightWildSymbolTween->duration = fastTweenSpeed;
    leftWildSymbolTween->PlayForward();
    // The first wild of a pair only puts out the old glow. Two wilds take the count from 0 to 1
    // and back to 0, and the second goes on to the lines below.
    if (wildsRevealed++ == 0) return Glow(kNoBox);
    wildsRevealed = 0;
    // Queued before the slide begins, because the slide's end takes it out to start the light.
    lastWinMultiplierQueue.push_back(PartyMachine().creditWinningsMult);
    rightWildSymbolTween->PlayForward();
  }

  void onRightWildSymbolTweenFinish() {
    // The tween also finishes after sliding out, and that must not start the light.
    if (!rightWildSymbolTween->IsForward()) return;
    lights->Idle1();
    Stop(rolling_);
    // The queue is empty if a new spin has cleared it during the slide.
    if (lastWinMultiplierQueue.empty()) return;
    rolling_ = Start(RollGlow(lastWinMultiplierQueue.front()));
    lastWinMultiplierQueue.pop_front();
  }

  // Lights one box after another for rollGlowEffectTime, then the box of the result. At 2 seconds
  // and 0.1 a step that makes 20 steps, and with three boxes step 4 lights box 1. A cancelled spin
  // cuts the walk short but still shows the result.
  Routine RollGlow(Decimal multiplier) {
    constexpr float kStep = 0.1f, kToBeRead = 0.4f;
    const int boxes = static_cast<int>(multiplierBoxGlows.size());
    for (int step = 0; static_cast<float>(step) * kStep < rollGlowEffectTime; ++step) {
      if (ReelsManager::Instance()->spinCancelled) break;  // the player is in a hurry
      Glow(step % boxes);
      Sound::Play("wheels/peg");
      co_await Seconds(kStep);
    }
    for (int box = 0; box < boxes; ++box) {
      // Chosen by value and not by where the walk stopped, so the light may jump to the result.
      // Boxes with equal values would light together.
      multiplierBoxGlows[box]->SetActive(multiplier == Multipliers().at(box));
    }
    NotificationCenter::PostNotification(this, kRefreshMultiplier, multiplier);
    // The routine still runs during this pause, so IsRolling stays true and the result can be read
    // before the game goes on.
    co_await Seconds(kToBeRead);
  }

  void SlideOut(float seconds) {
    for (Tweener* slide : {leftWildSymbolTween.Get(), rightWildSymbolTween.Get()}) {
      slide->duration = seconds;
      slide->PlayBackward();
    }
    // Running animations are stopped before the lights go out, so that none switches a light on
    // again.
    lights->ForceStopAllAnimations();
    lights->SetAllLights(false);
  }
  void Glow(int only) {
    for (int box = 0; box < std::ssize(multiplierBoxGlows); ++box) {
      // kNoBox is -1 and matches no index, so it puts out every box.
      multiplierBoxGlows[box]->SetActive(box == only);
    }
  }

  int wildsRevealed = 0;  // since the last pair
  std::deque<Decimal> lastWinMultiplierQueue;
  RoutineHandle rolling_;
};
REGISTER_COMPONENT(ZuzovozaDuduzWildMultiplierPanel, Component)

Routine AwaitPartyMultiplier() {
  const Ref<ZuzovozaDuduzWildMultiplierPanel> panel =
      Scenes::Find<ZuzovozaDuduzWildMultiplierPanel>();
  while (panel && panel->IsRolling()) co_await NextFrame();
}
