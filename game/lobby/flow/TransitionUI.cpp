/*
 * Lowers a curtain over scene changes and raises it when the new scene is ready. A notice of a
 * coming load leads to Activate; the scene's own notice then waits for outstanding pictures and
 * calls Raise, with a timer from the scene load as a fallback. The same curtain also serves as an
 * information page that the player opens and closes freely. Two flags tell these uses apart, and
 * while the loading one is set, requests to close are ignored.
 */
#include "game/lobby/flow/TransitionUI.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/MachineStatsCluster.h"
#include "game/lobby/poster/MachineWidgets.h"
#include "game/lobby/row/MachineButton.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/ui/windows/WindowSlots.h"
#include "runtime/draw/Art.h"
#include "runtime/input/Keys.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TapArea.h"

REGISTER_COMPONENT(TransitionUI, Component)
void TransitionUI::Describe(ClassTable<TransitionUI>& t) {
  t.Field("curtain", &TransitionUI::curtain).Field("scenery", &TransitionUI::scenery);
  t.Field("machineStatsCluster", &TransitionUI::machineStatsCluster);
  t.Field("loadingGraphic", &TransitionUI::loadingGraphic);
  t.Field("clubsHint", &TransitionUI::clubsHint);
  t.Call(kLevelLoadingSoon, &TransitionUI::OnLevelLoadingSoon);
  t.Call(kMenuLoadingSoon, &TransitionUI::OnMenuLoadingSoon);
  t.Call(kOtherLevelLoadingSoon, &TransitionUI::OnOtherLevelLoadingSoon);
  t.Call(kClubsLoading, &TransitionUI::OnClubsLoading);
  t.Call(kReelsInitialized, &TransitionUI::SceneIsReady);
  t.Call(kCarouselReady, &TransitionUI::SceneIsReady);
  t.Call(kAdventureMapOpen, &TransitionUI::SceneIsReady);
  t.Call(kClubsOpen, &TransitionUI::SceneIsReady);
  t.Call("DeactivateAllTransitions", &TransitionUI::DeactivateAllTransitions);
  // "Raise" is listed because the fallback timer calls it by name.
  t.Call("Play", &TransitionUI::Play).Call("Raise", &TransitionUI::Raise);
}

namespace {
constexpr float kRise = 0.4f;      // seconds
constexpr float kUnseen = 0.001f;  // yet it catches taps, as nothing does at 0
constexpr float kLongestWait = 3;  // for a scene that never says that it is ready

FILL_SLOTS {
  WindowSlots::IsCurtainDown = [] {
    const auto* curtain = Scenes::Find<TransitionUI>();
    return curtain && curtain->IsActivated();
  };
  AtRestSlots::IsPlayCovered.Add([] { return WindowSlots::IsCurtainDown(); });
}
}  // namespace

void TransitionUI::OnCreated() {
  // The curtain has to outlive the scene that it hides.
  Owner()->KeepAcrossLoads();
  NotificationCenter::AddObserver(
      this, {kLevelLoadingSoon, kMenuLoadingSoon, kOtherLevelLoadingSoon, kClubsLoading,
             kReelsInitialized, kCarouselReady, kAdventureMapOpen, kClubsOpen});
  Scenes::OnLoaded().Add(this, [this](const std::string&) {
    // The timer starts when the scene has loaded, not when the curtain falls, so a slow load
    // doesn't use it up.
    if (isActivated_) CallLater("Raise", kLongestWait);
  });
  curtain->SetActive(false);
}

std::string TransitionUI::SceneryOf(const std::string& machine) {
  return MachineFolder(machine) + "/background";
}

// Null outside the lobby, without a machine, or where the lobby has no display for it; callers
// must check.
static MachineDisplayRoot_03* DisplayInLobby(const LevelDefinition* machine) {
  auto* lobby = MachineStateManager_03::Instance();
  return lobby && machine ? lobby->GetAMachineForLevel(machine->levelName) : nullptr;
}

void TransitionUI::OnLevelLoadingSoon() {
  // Read before Activate, which switches the curtain on. The logo flies only if the poster was
  // still in view, not from behind a curtain that was already there.
  bool wasDown = curtain->IsActive();
  Activate(LevelManager::CurrentLevel(), false);
  const MachineDisplayRoot_03* display = DisplayInLobby(LevelManager::CurrentLevel());
  const auto* logo = display && !wasDown ? display->Owner()->GetBelow<MachineTexture>() : nullptr;
  if (logo && logo->Get<Sprite>()->IsOn())
    machineStatsCluster->SetupForTweenedLogo(*logo->Get<Sprite>());
}

void TransitionUI::ShowTransitionInfo(const std::string& machine) {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machine);
  TransitionUI* self = Instance();
  if (!self || !level || self->isActivated_) return;
  self->Activate(level, true);
  // These follow Activate because filling the page hides the way out and selects the hints.
  // Without a release event the hints simply stay.
  self->machineStatsCluster->ShowExitButton(true);
  self->machineStatsCluster->SetupReleaseEventUI(LobbySlots::HasReleaseEvent(machine));
}

void TransitionUI::OnClubsLoading() {
  Activate(nullptr, false);
  // Set after Activate, which has just chosen the general hall and hidden this hint.
  scenery->SetPicture("leagues/hall");
  clubsHint->SetActive(true);
}

void TransitionUI::OnMenuLoadingSoon(const Notification& notice) {
  // Delays the fall so that it ends when the announced time is up. If kFall were 0.5, a notice of
  // 2 would wait 1.5; one of 0.3 would give -0.2, which Activate raises to 0.
  Activate(nullptr, false, notice.Get(kMenuLoadingSoon) - kFall);
}

void TransitionUI::Activate(const LevelDefinition* machine, bool asInfo, float wait) {
  // A timer left from the previous load would raise this new curtain too early.
  CancelCalls();
  clubsHint->SetActive(false);
  SetState(!asInfo, asInfo);
  std::string picture = machine ? SceneryOf(machine->levelName) : "";
  scenery->SetPicture(LevelAtlasLoader::HasPicture(picture) ? picture : "lobby/hall");
  // Closing switches the tap area off, so each new use has to switch it on again.
  scenery->Get<TapArea>()->SetEnabled(true);
  loadingGraphic->SetActive(true);
  if (machine)
    machineStatsCluster->Show(*machine);
  else
    machineStatsCluster->SetActive(false);
  // A curtain that was off starts nearly transparent, so it takes taps even during the delay. One
  // still visible goes on from its present alpha without a flash.
  if (!curtain->IsActive()) {
    curtain->SetActive(true);
    Tween::Alpha(curtain, kUnseen, 0).Complete();
  }
  // A rise still under way would otherwise finish by hiding the curtain and clearing the state.
  Tween::Kill(curtain);
  Tween::Alpha(curtain, 1, kFall).Delay(std::max(wait, 0.f));
}

// The back key must not reach what lies behind the curtain.
void TransitionUI::SetState(bool activated, bool info) {
  bool wasCovering = isActivated_ || isInfo_;
  isActivated_ = activated;
  isInfo_ = info;
  if (wasCovering != (activated || info))
    NotificationCenter::PostNotification(this, kTransitionToggle);
}

void TransitionUI::OnFrame() {
  if (isInfo_ && Keys::BackWasPressed()) DeactivateAllTransitions();
}

void TransitionUI::Play() {
  // Looked up before closing. Outside the lobby there is no display, and Play only closes the
  // page.
  const MachineDisplayRoot_03* display = DisplayInLobby(machineStatsCluster->machine());
  DeactivateAllTransitions();  // a locked machine answers on its poster
  if (auto* button = display ? display->Get<MachineButton>() : nullptr) button->FireAction();
}

void TransitionUI::SceneIsReady() {
  // A late or repeated notice finds the flag cleared and does nothing.
  if (isActivated_) Start(RaiseWhenDrawn());
}

Routine TransitionUI::RaiseWhenDrawn() {
  auto drawn = [] { return Art::Waiting() == 0; };
  co_await Until(drawn);
  if (isActivated_) Raise();  // unless it took too long
}

// Reached from the ready scene or from the timer; cancelling calls keeps the timer from firing
// after the scene was quicker.
void TransitionUI::Raise() {
  CancelCalls();
  // Must come before the next call, which returns at once while the loading flag is set.
  SetState(false, false);
  DeactivateAllTransitions();
  // The reels are prepared and announced as visible only in a machine, not in the lobby or
  // elsewhere.
  if (!GameLevelLoadLogic::InGame()) return;
  LevelAtlasLoader::PrepareSpins();
  NotificationCenter::PostNotification(this, kGameSceneVisible);
}

void TransitionUI::DeactivateAllTransitions() {
  // Protects a load in progress: neither the exit button nor the back key can uncover a half-built
  // scene.
  if (isActivated_) return;
  scenery->Get<TapArea>()->SetEnabled(false);  // as it rises, quick taps go through it
  Tween::Kill(curtain);
  Tween::Alpha(curtain, 0, kRise).OnComplete(this, [this] {
    curtain->SetActive(false);
    // The information page counts as covering until the rise is over. After Raise both flags are
    // already clear, so no second notice goes out.
    SetState(false, false);
  });
}
