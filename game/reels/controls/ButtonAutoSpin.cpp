/*
 * Turns the finger and the space bar into spins, stops and autospin. OnPress only arms a hold,
 * OnFrame counts its time, and holdRelease decides by that time what was meant. Autospin is
 * started and stopped through Game; the button's own flag, marks and captions change when the
 * notices observed in OnCreated arrive. Methods that ask for autospin therefore leave
 * autoSpinActive_ alone.
 */
#include "game/reels/controls/ButtonAutoSpin.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/flow/InGameLoadLevel.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "platform/Device.h"
#include "runtime/input/Keys.h"
#include "runtime/input/Pointer.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TextInput.h"

REGISTER_COMPONENT(ButtonAutoSpin, Component)

void ButtonAutoSpin::Describe(ClassTable<ButtonAutoSpin>& t) {
  t.Field("showWhenOn", &ButtonAutoSpin::showWhenOn);
  t.Field("showWhenOff", &ButtonAutoSpin::showWhenOff);
  t.Field("holdGauge", &ButtonAutoSpin::holdGauge);
  t.Field("spinLabel", &ButtonAutoSpin::spinLabel);
  t.Field("spinPicture", &ButtonAutoSpin::spinPicture);
  t.Field("stopPicture", &ButtonAutoSpin::stopPicture);
  t.Field("activateTime", &ButtonAutoSpin::activateTime);
  t.Call("OnPress", &ButtonAutoSpin::OnPress);
  t.Call(kSpinStateChanged, &ButtonAutoSpin::OnSpinStateChanged);
  t.Call(kAutoSpinStart, &ButtonAutoSpin::OnAutoSpinStart);
  t.Call(kAutoSpinEnd, &ButtonAutoSpin::OnAutoSpinEnd);
  t.Call(kStoreOpened, &ButtonAutoSpin::OnStoreOpened);
  t.Call(kSlotsEngineCancelAutospin, &ButtonAutoSpin::CancelAutoSpin);
  t.Call(kCollectRewardedVideoSpins, &ButtonAutoSpin::collectRewardedVideoSpins);
  // CallLater is given this same name in collectRewardedVideoSpins, so the two strings must stay
  // equal.
  t.Call("UpdateReaminSpinLabel", &ButtonAutoSpin::UpdateReaminSpinLabel);
}

namespace {

constexpr float kGaugeAfter = 0.3f;  // a tap shows none
constexpr double kTapOpensWindow = 1;

// What keeps a finger from the button must keep the space bar from it too.
bool IsKeyboardElsewhere() { return IsPlayCovered() || TextInput::Focused(); }

FILL_SLOTS {
  SceneSlots::CancelAutoSpin = [] {
    // Instance would log a warning in a scene without the button; here its absence is an ordinary
    // case.
    if (auto* button = Scenes::Find<ButtonAutoSpin>()) button->CancelAutoSpin();
  };
  MachineSwitchSlots::StopReels = [] {
    ReelsManager* reels = ReelsManager::Instance();
    // False tells the caller that there was nothing to stop.
    if (!reels || reels->GetSpinState() == ReelsSpinState::Idle) return false;
    auto* button = Scenes::Find<ButtonAutoSpin>();
    // While autospin runs only the autospin is cancelled and the reels get no stop of their own;
    // without it they are stopped as by a tap. Both count as handled.
    if (button && button->autoSpinActive())
      button->CancelAutoSpin();
    else
      reels->StopButtonPressed();
    return true;
  };
}

}  // namespace

ButtonAutoSpin* ButtonAutoSpin::Instance() {
  // The scene is searched only while no instance is remembered; OnStart normally fills it first.
  if (!mInstance) mInstance = Scenes::Find<ButtonAutoSpin>();
  if (!mInstance) {
    Log::Warning("ButtonAutoSpin is not in the scene and something is trying to access it.");
  }
  return mInstance;
}

// button_ stays null on an object without a Button, so each use tests it. Every notice in the list
// has an entry of the same name in Describe.
void ButtonAutoSpin::OnCreated() {
  button_ = Get<Button>();
  NotificationCenter::AddObserver(
      this, {kSpinStateChanged, kStoreOpened, kSlotsEngineCancelAutospin, kAutoSpinStart,
             kAutoSpinEnd, kCollectRewardedVideoSpins});
}

void ButtonAutoSpin::OnStart() {
  mInstance = this;
  autoSpinActive_ = false;
  ShowHold(0);
  RefreshCheckboxLabel();
  if (VideoSpinSlots::IsLevel())
    UpdateReaminSpinLabel();
  else
    spinLabel->SetText(Localization::Localize("spin!"));
}

// --- press, hold and release

void ButtonAutoSpin::OnPress(bool down) {
  ReelsManager* reels = ReelsManager::Instance();
  if (!reels || !reels->IsInitialized()) return;
  // A release passes before the usability test, so a hold still ends if the button was made
  // unusable meanwhile.
  if (!down) return holdRelease();
  if (button_ && !button_->IsUsable()) return;
  if (VideoSpinSlots::CanSpin()) holdPress();
}

void ButtonAutoSpin::holdPress() {
  holdTime_ = 0;
  holding_ = true;
}

void ButtonAutoSpin::OnFrame() {
  if (Pointer::IsDown() || Keys::AnyWasPressed()) lastTouch_ = Time::RealNow();
  // When play is covered or a text field has the focus, the press arrives as a release, which does
  // nothing unless a hold is running.
  if (Keys::WasPressed("Space")) OnPress(!IsKeyboardElsewhere());
  if (Keys::WasReleased("Space")) OnPress(false);
  if (!holding_) return;
  holdTime_ += Time::kStep;
  // The gauge starts empty at 0.3 s and is full at activateTime. With 2 s, a hold of 1.15 s gives
  // 0.85 / 1.7, so half.
  ShowHold((holdTime_ - kGaugeAfter) / (activateTime - kGaugeAfter));
  // Autospin starts at the threshold without waiting for the finger to lift; the later lift finds
  // holding_ false and does nothing.
  if (holdTime_ >= activateTime) holdRelease();
}

void ButtonAutoSpin::holdRelease() {
  // Clearing the flag while reading it lets each hold act once, whether time or the finger ends
  // it.
  if (!std::exchange(holding_, false)) return;
  ShowHold(0);
  // The time is tested first. With activateTime at 2, a hold of 0.5 s spins or stops the reels, or
  // cancels a running autospin; one that reaches 2 s asks for autospin even if it already runs.
  if (holdTime_ >= activateTime)
    StartAutoSpin();
  else if (autoSpinActive_)
    CancelButtonPressed();
  else
    StartOrStopSpin();
  holdTime_ = 0;
}

// Drops the hold without acting on it; otherwise the count would go on once the button is enabled
// again.
void ButtonAutoSpin::OnDisabled() {
  holding_ = false;
  ShowHold(0);
}

void ButtonAutoSpin::ShowHold(float part) {
  if (!holdGauge) return;
  // A part of zero or less hides the gauge: at 0.2 s of 2 it is about -0.06, so a short tap never
  // flashes it.
  holdGauge->SetActive(part > 0 && !autoSpinActive_);
  if (auto* gauge = holdGauge->Get<Sprite>()) gauge->amount = std::clamp(part, 0.f, 1.f);
}

// --- what it does

void ButtonAutoSpin::StartOrStopSpin() {
  if (IsFeatureNext()) return CurrencyStatView::FinishCounting();  // free spins wait for it
  ReelsManager::Instance()->SpinButtonPressed();
}

void ButtonAutoSpin::StartAutoSpin() {
  if (IsFeatureNext()) {
    Log::Info(Str("No autospin before a ", EnumName(PlayedMachine().NextToken())));
    return;
  }
  if (!VideoSpinSlots::CanSpin()) return;  // the last may have gone while the button was held
  // The sound is tied to the change: a long hold during autospin repeats the request silently.
  if (!autoSpinActive_) {
    SlotsSoundManager::PlaySound(SlotsSoundManager::controls().autoSpinStart, "UI");
  }
  Game::StartAutoSpin();
}

bool ButtonAutoSpin::IsUnattended() const {
  // lastTouch_ begins at -100, so a scene nobody has touched yet counts as unattended from its
  // first autospin.
  return autoSpinActive_ && Time::RealNow() - lastTouch_ > kTapOpensWindow;
}

void ButtonAutoSpin::CancelButtonPressed() {
  // A tap ends autospin only in normal play with no feature waiting; otherwise it is ignored.
  // CancelAutoSpin itself has no such condition.
  if (PlayedMachine().spinType == SpinType::NORMAL &&
      PlayedMachine().NextToken() == SpinType::NONE) {
    CancelAutoSpin();
  }
}

void ButtonAutoSpin::CancelAutoSpin() {
  // Only the sound depends on the flag; the stop request goes to Game in any case.
  if (autoSpinActive_) {
    SlotsSoundManager::PlaySound(SlotsSoundManager::controls().autoSpinStop, "UI");
  }
  Game::StopAutoSpin();
}

// --- what it hears

void ButtonAutoSpin::OnAutoSpinStart() {
  autoSpinActive_ = true;
  RefreshCheckboxLabel();
  Device::KeepAwake(true);
}

void ButtonAutoSpin::OnAutoSpinEnd() {
  autoSpinActive_ = false;
  CancelCalls();
  RefreshCheckboxLabel();
  ReelsManager* reels = ReelsManager::Instance();
  // With the reels still turning, usability is left to OnSpinStateChanged.
  if (button_ && reels && reels->GetSpinState() == ReelsSpinState::Idle) button_->SetUsable(true);
  Device::KeepAwake(false);
}

void ButtonAutoSpin::OnStoreOpened() {
  if (autoSpinActive_) CancelAutoSpin();
}

void ButtonAutoSpin::OnSpinStateChanged() {
  bool turns = ReelsManager::Instance()->GetLastReelState() != ReelState::idle;
  if (auto* sprite = Get<Sprite>()) sprite->SetPicture(turns ? stopPicture : spinPicture);
  // While the reels turn the button must work as a stop. At rest it is locked only when a respin
  // is next.
  if (button_) button_->SetUsable(turns || PlayedMachine().NextToken() != SpinType::RESPIN);
  // The order is the priority of the captions: stop, then the doubled win, then the spins left,
  // then the plain one.
  if (turns)
    spinLabel->SetText(Localization::Localize("stop"));
  else if (Set2xVideReward)
    spinLabel->SetText(Localization::Localize("2X"));
  else if (VideoSpinSlots::IsLevel())
    UpdateReaminSpinLabel();
  else
    spinLabel->SetText(Localization::Localize("spin!"));
}

void ButtonAutoSpin::collectRewardedVideoSpins() {
  // The count is read when the delayed call runs, not when the notice arrives.
  if (VideoSpinSlots::IsLevel()) CallLater("UpdateReaminSpinLabel", 0.1f);
}

void ButtonAutoSpin::UpdateReaminSpinLabel() {
  std::string caption = Localization::Localize("spins_colon_upper");
  spinLabel->SetText(Replace(caption, "{0}", std::to_string(Player::Instance().adsSpins)));
}

void ButtonAutoSpin::videoReward() {
  if (Set2xVideReward) spinLabel->SetText("2X");
}

void ButtonAutoSpin::RefreshCheckboxLabel() {
  if (showWhenOn) showWhenOn->SetActive(autoSpinActive_);
  if (showWhenOff) showWhenOff->SetActive(!autoSpinActive_);
}

void ButtonAutoSpin::ShowAutoIsActive() { Tween::ShakePosition(Owner(), {18, 72, 0}, 0.2f); }
