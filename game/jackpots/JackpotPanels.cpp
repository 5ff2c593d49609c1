/*
 * Shows the amounts of the jackpot pools in three layers: a panel for one pool, a panel that moves
 * through the tiers, and the one above the reels that also tells whether the bet can win. Each
 * layer runs its base's OnCreated and OnEnabled before its own steps. In the base, initialized_
 * decides whether an update just refreshes the text or first tries Init, which waits for the pools
 * to be loaded. Show hides a panel by scale and alpha and leaves its object active.
 */
#include "game/jackpots/JackpotPanels.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/time/GameClock.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/MachineFront.h"
#include "game/jackpots/JackpotHelp.h"
#include "game/jackpots/JackpotLevels.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/player/Player.h"
#include "game/ui/frames/Afterimage.h"
#include "game/ui/hud/JackpotBetPrompt.h"
#include "game/ui/layout/MountPoints.h"
#include "game/ui/wheels/LightEffects.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(UIJackpot, FrameSkipper)
REGISTER_COMPONENT(UIJackpotTierDisplay, UIJackpot)
REGISTER_COMPONENT(UIJackpotInteractive, UIJackpotTierDisplay)

// --- one pool

void UIJackpot::Describe(ClassTable<UIJackpot>& t) {
  t.Field("tier", &UIJackpot::tier).Field("jackpotLabel", &UIJackpot::jackpotLabel);
  t.Field("showDelay", &UIJackpot::showDelay);
  t.Field("isTransitionElement", &UIJackpot::isTransitionElement);
  t.Field("selfInitForCurrentLevel", &UIJackpot::selfInitForCurrentLevel);
  t.Call("TryInit", &UIJackpot::TryInit);
}

void UIJackpot::ShowAll(bool state) {
  for (UIJackpot* panel : Scenes::FindAll<UIJackpot>()) panel->Show(state, 0);
}

void UIJackpot::OnCreated() {
  const auto* mount = Get<UIAttachToMountPoint>();
  // Kept before Show first shrinks the object, as the size to grow back to. A mount point's
  // customScale goes ahead of the object's own scale.
  originalScale_ = mount ? mount->customScale : Owner()->Scale();
  Owner()->GetOrAdd<Panel>()->SetAlpha(0);
}

void UIJackpot::OnEnabled() {
  // Forgetting the earlier start sends a transition element past the next line, so that its label
  // is blanked and it goes through Init again.
  if (isTransitionElement) initialized_ = false;
  if (initialized_) return forcedUIUpdate();
  jackpotLabel->SetText("");
  if (selfInitForCurrentLevel) TryInit();
}

// Allows one retry. If the pools are not loaded at the first attempt, it calls itself again after
// showDelay, 1.5 by default; if they are still not loaded then, the panel turns itself off.
void UIJackpot::TryInit() {
  if (ProgressiveJackpot::IsInitialized())
    Init();
  else if (std::exchange(firstAttempt_, false))
    CallLater("TryInit", showDelay);
  else
    SetActive(false);
}

void UIJackpot::Init() {
  // TryInit, UpdateLogic and an owner may all call this, in any order and more than once. Only the
  // first call on an active panel with loaded pools gets through.
  if (initialized_ || !IsActive() || !ProgressiveJackpot::IsInitialized()) return;
  initialized_ = true;
  forcedUIUpdate();
  Show(true, showDelay);
}

// While the panel is not initialised, each update tries Init, so pools that load late still bring
// it up.
void UIJackpot::UpdateLogic() { initialized_ ? forcedUIUpdate() : Init(); }

void UIJackpot::forcedUIUpdate() { jackpotLabel->SetText("$" + GetTotalFromTier()); }

std::string UIJackpot::GetTotalFromTier() const { return ProgressiveJackpot::Of(tier).TotalText(); }

// Gone, it is also clear: what is drawn keeps its seat on the screen.
void UIJackpot::Show(bool state, float delay) {
  if (std::exchange(shown_, state) == state) return;
  auto* panel = Get<Panel>();
  // An earlier tween left running would go on writing over the scale and alpha set below. Hiding
  // ends with those values at once; showing uses them as the start of its 0.3 second tweens.
  Tween::Kill(Owner());
  Tween::Kill(panel);
  Owner()->SetScale(Vec3{0.01f, 0.01f, 1});
  panel->SetAlpha(0);
  if (!state) return;
  Tween::Scale(Owner(), originalScale_, 0.3f).Delay(delay);
  Tween::Alpha(panel, 1, 0.3f).Delay(delay);
}

// --- three in turn

void UIJackpotTierDisplay::Describe(ClassTable<UIJackpotTierDisplay>& t) {
  using Self = UIJackpotTierDisplay;
  t.Field("lightEffects", &Self::lightEffects).Field("headerSprite", &Self::headerSprite);
  t.Field("objectTiers", &Self::objectTiers).Field("changeInterval", &Self::changeInterval);
}

void UIJackpotTierDisplay::OnEnabled() {
  UIJackpot::OnEnabled();
  SwitchSpriteTier();
  if (lightEffects) lightEffects->SetLightAnimation();
  // The time spent disabled does not count, so the tier on view gets its full interval after each
  // enabling.
  lastChangedTimestamp_ = GameClock::Now();
}

void UIJackpotTierDisplay::OnDisabled() {
  if (lightEffects) lightEffects->ForceStopAllAnimations();
}

// The tier first, so that no title stands beside another's amount.
void UIJackpotTierDisplay::UpdateLogic() {
  SwitchJackpotTier();
  UIJackpot::UpdateLogic();
}

void UIJackpotTierDisplay::SwitchJackpotTier() {
  DateTime now = GameClock::Now();
  // The absolute value keeps the turn going when the clock is set back: an hour back gives -3600
  // seconds, which counts as 3600, passes the interval of 8 and stores the new time.
  if (std::abs((now - lastChangedTimestamp_).TotalSeconds()) <= changeInterval) return;
  lastChangedTimestamp_ = now;
  tier = static_cast<JackpotTier>((static_cast<int>(tier) + 1) % ProgressiveJackpot::kTiers);
  SwitchSpriteTier();
}

void UIJackpotTierDisplay::SwitchSpriteTier() {
  // Indexed by the tier's value, so the titles must stay in the order of JackpotTier, with one for
  // each tier that SwitchJackpotTier can reach.
  constexpr const char* kTitles[] = {"text-Jackpot", "text-MegaJackpot", "text-EpicJackpot"};
  const int shown = static_cast<int>(tier);
  for (int i = 0; i < std::ssize(objectTiers); ++i) objectTiers[i]->SetActive(i == shown);
  if (!headerSprite) return;
  headerSprite->SetSprite(kTitles[shown]);
  headerSprite->FitPicture();
}

// --- above the reels

void UIJackpotInteractive::Describe(ClassTable<UIJackpotInteractive>& t) {
  using Self = UIJackpotInteractive;
  t.Field("redXGraphic", &Self::redXGraphic).Field("raiseBetTooltip", &Self::raiseBetTooltip);
  t.Field("targetToDisable", &Self::targetToDisable);
  // Each notice observed in OnCreated has its handler registered here under the same name.
  t.Call(kBetSelectionChange, &Self::CheckAvailability);
  t.Call(kGameSceneVisible, &Self::OnGameSceneVisible);
  t.Call("PromptUnasked", &Self::PromptUnasked);
  t.Call(kFreeSpinsStart, &Self::OnFreeSpinsStart).Call(kFreeSpinsEnd, &Self::OnFreeSpinsEnd);
  t.Call("OpenBetPrompt", &Self::OpenBetPrompt).Call("OpenLevels", &Self::OpenLevels);
  t.Call("JackpotInfoOnClick", &Self::JackpotInfoOnClick);
  t.Call(kReelsBuilt, &Self::CheckAvailability);
}

void UIJackpotInteractive::OnCreated() {
  UIJackpotTierDisplay::OnCreated();
  NotificationCenter::AddObserver(
      this, {kReelsBuilt, kBetSelectionChange, kGameSceneVisible, kFreeSpinsStart, kFreeSpinsEnd});
}

// The machine may be ready before this panel, or after it.
void UIJackpotInteractive::OnStart() { CheckAvailability(); }

// Runs at the start, when the reels are built and when the bet changes. With no machine yet it
// changes nothing and leaves the work to a later call; a machine without jackpots turns the whole
// panel off.
void UIJackpotInteractive::CheckAvailability() {
  const MachineFront* machine = ReelsViewSlots::ShownMachine();
  if (!machine) return;
  if (!machine->supportsJackpot()) return SetActive(false);
  bool canWin = ProgressiveJackpot::IsAvailableForTotalBet(machine->currentPlayPrice());
  redXGraphic->SetActive(!canWin);
  raiseBetTooltip->SetActive(!canWin);
}

void UIJackpotInteractive::OnGameSceneVisible() {
  constexpr int kLastUnpromptedLevel = 12;
  // Level 13 is the first to be prompted. The bet and the reels are looked at after the delay, in
  // PromptUnasked, so a bet raised in the meantime brings no prompt.
  if (Player::Instance().level() > kLastUnpromptedLevel) CallLater("PromptUnasked", 1);
}

// Not for a bet that can win, and not over reels that turn already.
void UIJackpotInteractive::PromptUnasked() {
  // The red X doubles as the stored result of the last CheckAvailability.
  if (redXGraphic->IsActive() && SlotsEngine::Instance()->IsIdle()) OpenBetPrompt();
}

void UIJackpotInteractive::OnFreeSpinsStart() {
  // A target that is already off was not on view, so it leaves no afterimage.
  if (!targetToDisable || !targetToDisable->IsActive()) return;
  targetToDisable->SetActive(false);
  LeaveAfterimage(targetToDisable, 1, 0.3f);
}

void UIJackpotInteractive::OnFreeSpinsEnd() {
  if (targetToDisable) targetToDisable->SetActive(true);
}

void UIJackpotInteractive::OpenBetPrompt() {
  ConnectionlessPopupManager::EnableWindow<JackpotBetPrompt>(128, true);
}

void UIJackpotInteractive::OpenLevels() { JackpotLevelingPopUp::Open(); }

void UIJackpotInteractive::JackpotInfoOnClick() { JackpotDisplayBook::Open(); }
