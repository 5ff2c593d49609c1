// What comes and goes with the spins. An object that is switched off hears nothing: what should
// come back by itself hides by its alpha, or has the component on another object.
#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/presentation/pieces/SpinSwitches.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/reels/states/ChildHider.h"
#include "game/reels/states/SpinListener.h"
#include "game/reels/states/SpinResultPopup.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

// Shows and hides objects, labels, sprites and children as spins start, end and pay, or as notices
// arrive. The spin classes turn OnSpinStarted and OnSpinEnded into a choice of shown or hidden;
// SpinHider and ShowOnWin hand that choice to SetVisibleBy, which carries it out by alpha, by a
// fade or by switching the object. Delayed changes go through CallLater by method name, after
// CancelCalls has dropped what was still pending. HideType and ShowType must list their ways in
// the same order, since ShowOnWin casts one to the other.
NAMED_ENUM(HideType, HideByAlpha, HideByActive, HideByFadeAlpha)
NAMED_ENUM(ShowType, ShowByAlpha, ShowByActive, ShowByFadeAlpha)
NAMED_ENUM(ShowOrHide, Show, Hide)

static void SetVisibleBy(HideType type, Object* target, bool visible, float fadeTime) {
  // Coming back means full alpha: an object that stood at 0.5 before it was hidden returns at 1.
  float alpha = visible ? 1.f : 0.f;
  // Switching and fading take the object as it is. Plain alpha needs a widget or, failing that, a
  // panel; an object with neither stays as it was.
  if (type == HideType::HideByActive)
    target->SetActive(visible);
  else if (type == HideType::HideByFadeAlpha)
    TweenAlpha::Begin(target, fadeTime, alpha);
  else if (auto* widget = target->Get<Widget>())
    widget->SetAlpha(alpha);
  else if (auto* panel = target->Get<Panel>())
    panel->SetAlpha(alpha);
}

// What they share: the ways to come and go.
class SpinHider : public SpinListener {
 public:
  static void Describe(ClassTable<SpinHider>& t) {
    t.Field("hideType", &SpinHider::hideType).Field("fadeTime", &SpinHider::fadeTime);
    // CallLater asks for Show and Hide by these strings in the classes below, so the names have to
    // change together.
    t.Call("Show", &SpinHider::Show).Call("Hide", &SpinHider::Hide);
  }
  HideType hideType = HideType::HideByAlpha;
  float fadeTime = 1;

  void Show() { SetVisibleBy(hideType, Target(), true, fadeTime); }
  void Hide() { SetVisibleBy(hideType, Target(), false, fadeTime); }

 protected:
  // Show and Hide act on whatever this returns, so a subclass moves the effect to another object
  // by overriding it alone.
  virtual Object* Target() const { return Owner(); }
};
REGISTER_COMPONENT(SpinHider, SpinListener)

// Gone when the reels start.
class HideOnSpinStart : public SpinHider {
 public:
  // Nothing here brings the object back: Show has to be called from elsewhere.
  void OnSpinStarted() override { Hide(); }
};
REGISTER_COMPONENT(HideOnSpinStart, SpinHider)

// Gone when they have stopped, or at the end of the spin.
class HideOnSpinFinished : public SpinHider {
 public:
  static void Describe(ClassTable<HideOnSpinFinished>& t) {
    using Self = HideOnSpinFinished;
    t.Field("onSpinEnd", &Self::onSpinEnd).Field("onSpinEndEarly", &Self::onSpinEndEarly);
    t.Field("delay", &Self::delay).Field("showOnSpinStart", &Self::showOnSpinStart);
    t.Field("hideDuringAutoSpin", &Self::hideDuringAutoSpin);
  }
  // Either of the first two flags is enough to plan the hiding; with both off, OnSpinEnded does
  // nothing.
  bool onSpinEnd = true, onSpinEndEarly = false;
  bool showOnSpinStart = false, hideDuringAutoSpin = false;
  float delay = 0;

  void OnSpinStarted() override {
    if (showOnSpinStart) {
      // With a delay of 3 and a new spin after 1 second, the old call would otherwise hide the
      // object 2 seconds into this spin.
      CancelCalls();  // the last spin's hiding
      Show();
    }
    // The scene is searched for the button only when the flag asks for it. This stands after Show,
    // so that during auto spin the hiding has the last word.
    auto* button = hideDuringAutoSpin ? Scenes::Find<ButtonAutoSpin>() : nullptr;
    if (button && button->autoSpinActive()) Hide();
  }
  void OnSpinEnded() override {
    if (!onSpinEnd && !onSpinEndEarly) return;
    // Keeps one hiding pending at most, with its delay counted from the latest end of a spin.
    CancelCalls();
    CallLater("Hide", delay);
  }
};
REGISTER_COMPONENT(HideOnSpinFinished, SpinHider)

// There while the reels turn, or while they rest.
class HideOrShowBasedOnSpinState : public SpinHider {
 public:
  static void Describe(ClassTable<HideOrShowBasedOnSpinState>& t) {
    using Self = HideOrShowBasedOnSpinState;
    t.Field("whoToHide", &Self::whoToHide).Field("whenSpinning", &Self::whenSpinning);
    t.Field("delay", &Self::delay);
  }
  Ref<Object> whoToHide;
  ShowOrHide whenSpinning = ShowOrHide::Show;
  float delay = 0;

  void OnSpinStarted() override { Follow(true); }
  void OnSpinEnded() override { Follow(false); }

 private:
  // Naming another object keeps this one switched on, so that with HideByActive it still hears the
  // spin that brings the other back.
  Object* Target() const override { return whoToHide ? whoToHide.Get() : Owner(); }
  void Follow(bool spinning) {
    // A spin shorter than the delay loses its first call: with a delay of 2 and a spin of 1
    // second, only the change planned at its end happens, 2 seconds after it.
    CancelCalls();
    // With whenSpinning set to Hide, a start compares true with false and gives "Hide", and an end
    // compares false with false and gives "Show".
    CallLater(spinning == (whenSpinning == ShowOrHide::Show) ? "Show" : "Hide", delay);
  }
};
REGISTER_COMPONENT(HideOrShowBasedOnSpinState, SpinHider)

// Shows after a spin that pays, and stays until somebody hides it. A fade is always its own.
class ShowOnWin : public SpinListener {
 public:
  static void Describe(ClassTable<ShowOnWin>& t) {
    t.Field("target", &ShowOnWin::target).Field("showType", &ShowOnWin::showType);
    t.Field("fadeTime", &ShowOnWin::fadeTime);
    t.Call("Show", &ShowOnWin::Show).Call("Hide", &ShowOnWin::Hide);
  }
  Ref<Object> target;
  ShowType showType = ShowType::ShowByAlpha;
  float fadeTime = 1;

  void OnCreated() override {
    SpinListener::OnCreated();
    if (!target) target = Owner();
    // A missing panel or widget is reported but stops nothing. ShowByActive needs neither, so it
    // isn't checked.
    if (showType != ShowType::ShowByActive && !target->Get<Panel>() && !target->Get<Widget>()) {
      Log::Error("Didn't find panel or widget");
    }
  }
  void OnSpinEnded() override {
    // Show is virtual, so a subclass can still decide against showing. A spin without a payout
    // leaves the object as it is.
    if (PlayedMachine().finalCreditPayout > 0) Show();
  }
  virtual void Show() { SetVisible(true); }
  void Hide() { SetVisible(false); }

 protected:
  void SetVisible(bool visible) {
    Object* shown = target && showType != ShowType::ShowByFadeAlpha ? target.Get() : Owner();
    // The cast goes by position: ShowByActive and HideByActive both stand second, the two fades
    // third.
    SetVisibleBy(static_cast<HideType>(showType), shown, visible, fadeTime);
  }
};
REGISTER_COMPONENT(ShowOnWin, SpinListener)

// The same for one style of lines.
class ShowOnWinLineStyle : public ShowOnWin {
 public:
  static void Describe(ClassTable<ShowOnWinLineStyle>& t) {
    t.Field("winLineStyle", &ShowOnWinLineStyle::winLineStyle);
  }
  WINLINE_STYLE winLineStyle = WINLINE_STYLE::MECHANICAL;

  // May hide as well as show: a win whose spin type has another line style makes the object
  // invisible, even if an earlier win had shown it.
  void Show() override {
    const MachineLook& look = MachineLook::Current();
    SetVisible(look.GetWinLineStyleFromSpinType(PlayedMachine().spinType) == winLineStyle);
  }
};
REGISTER_COMPONENT(ShowOnWinLineStyle, ShowOnWin)

// A label that is there in one of the two states.
class ToggleLabelOnSpin : public SpinListener {
 public:
  static void Describe(ClassTable<ToggleLabelOnSpin>& t) {
    t.Field("textWhenSpinning", &ToggleLabelOnSpin::textWhenSpinning);
    t.Field("visibleWhenSpinning", &ToggleLabelOnSpin::visibleWhenSpinning);
    t.Field("visibleWhenNormal", &ToggleLabelOnSpin::visibleWhenNormal);
  }
  std::string textWhenSpinning = "Alt Text";  // never shown
  bool visibleWhenSpinning = true, visibleWhenNormal = true;

  // The object may have been off when the spin started, so the state is read from the reels.
  // Without a ReelsManager it counts as resting.
  void OnEnabled() override {
    const ReelsManager* reels = ReelsManager::Instance();
    Follow(reels && reels->GetSpinState() != ReelsSpinState::Idle);
  }
  void OnSpinStarted() override { Follow(true); }
  void OnSpinEnded() override { Follow(false); }

 private:
  void Follow(bool spinning) {
    auto* label = Get<Label>();
    // Disables the label and not the object, which has to go on hearing the spins.
    if (label) label->SetEnabled(spinning ? visibleWhenSpinning : visibleWhenNormal);
  }
};
REGISTER_COMPONENT(ToggleLabelOnSpin, SpinListener)

// A sprite that fades while the reels turn.
class ToggleSpriteOnSpin : public SpinListener {
 public:
  static void Describe(ClassTable<ToggleSpriteOnSpin>& t) {
    t.Field("fadeInSpeed", &ToggleSpriteOnSpin::fadeInSpeed);
    t.Field("fadeOutSpeed", &ToggleSpriteOnSpin::fadeOutSpeed);
  }
  // Being durations, larger values make slower fades: by default the sprite goes in 0.3 and
  // returns in 0.7.
  float fadeInSpeed = 0.7f, fadeOutSpeed = 0.3f;  // seconds

  void OnStart() override {
    // The alpha to return to is read once here and not when a spin starts, as an unfinished fade
    // could then give a lower one. Without a sprite it stays 1.
    if (auto* sprite = Get<Sprite>()) alpha_ = sprite->Alpha();
  }
  void OnSpinStarted() override { TweenAlpha::Begin(Owner(), fadeOutSpeed, 0); }
  void OnSpinEnded() override { TweenAlpha::Begin(Owner(), fadeInSpeed, alpha_); }

 private:
  float alpha_ = 1;
};
REGISTER_COMPONENT(ToggleSpriteOnSpin, SpinListener)

// Makes way while the bet is locked.
class HideChildrenDuringBetLock : public ChildHider {
 public:
  static void Describe(ClassTable<HideChildrenDuringBetLock>& t) {
    using Self = HideChildrenDuringBetLock;
    t.Field("invert", &Self::reverseLogic).Field("reelSetsIgnore", &Self::reelSetsIgnore);
    t.Field("checkForLarkholmChallengeLock", &Self::checkForLarkholmChallengeLock);
    t.Call(kBetLockRefresh, &Self::Refresh);
  }
  bool checkForLarkholmChallengeLock = false;
  std::vector<MachineType> reelSetsIgnore;

  void OnCreated() override {
    ChildHider::OnCreated();
    // Pairs with the Call entry for the same notice in Describe, which ties it to Refresh.
    NotificationCenter::AddObserver(this, kBetLockRefresh);
  }
  void OnStart() override { Refresh(); }
  void OnEnabled() override {
    // The exchange hands back the old value: the first enabling gets true and leaves the refresh
    // to OnStart, later ones get false and refresh, as the lock may have changed meanwhile.
    if (!std::exchange(firstEnable, false)) Refresh();
  }

 private:
  std::optional<bool> Shows(const MachineFront& machine) const override {
    // Tested first, so that an ignored machine type gives no answer at all, even while a lock
    // holds.
    if (std::ranges::count(reelSetsIgnore, machine.type)) return std::nullopt;
    if (checkForLarkholmChallengeLock && LobbySlots::IsLarkholmBetLocked()) return false;
    return !SlotsEngine::Instance()->betSelectionLocked;
  }
  bool firstEnable = true;
};
REGISTER_COMPONENT(HideChildrenDuringBetLock, ChildHider)

// A badge for more free spins.
class ShowOnGainedSpins : public SpinResultPopup {
 public:
  static void Describe(ClassTable<ShowOnGainedSpins>& t) {
    t.Field("minimumGained", &ShowOnGainedSpins::minimumGained);
    t.Field("maximumGained", &ShowOnGainedSpins::maximumGained);
  }
  int minimumGained = 1, maximumGained = 10000;

 private:
  bool IsEarned(const MachineFront& machine) const override {
    // Both bounds belong to the range: with 5 and 10, gains of 5 and 10 count, while 4 and 11
    // don't. Other spin types never qualify, whatever they gained.
    return machine.spinType == SpinType::FREESPIN && machine.freespinsGained >= minimumGained &&
           machine.freespinsGained <= maximumGained;
  }
  bool TweensOnShow() const override { return tweenOnSpinStart; }
};
REGISTER_COMPONENT(ShowOnGainedSpins, SpinResultPopup)

// Shows another object once the balance counts up.
class ActivateOnCreditsCountingUp : public Component {
 public:
  static void Describe(ClassTable<ActivateOnCreditsCountingUp>& t) {
    t.Field("target", &ActivateOnCreditsCountingUp::target);
    t.Call(kPlayerCreditsCountingUp, &ActivateOnCreditsCountingUp::OnPlayerCreditsCountingUp);
  }
  void OnCreated() override { NotificationCenter::AddObserver(this, kPlayerCreditsCountingUp); }

 private:
  void OnPlayerCreditsCountingUp() {
    // Switches the target on and never off again; an empty target is passed over.
    if (target) target->SetActive(true);
  }
  Ref<Object> target;
};
REGISTER_COMPONENT(ActivateOnCreditsCountingUp, Component)
