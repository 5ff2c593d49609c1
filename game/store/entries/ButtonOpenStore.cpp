/*
 * Opens the store for a set category, and keeps its button from being used while the reels turn.
 * Notices of a spin's start and end drive this; OnEnabled catches up on a spin that began unheard,
 * and OnFrame asks the engine for as long as the button waits. A special spin that comes next
 * prolongs the wait. The second component here starts the restoring of earlier purchases, and
 * hides once a preference says that this was done.
 */
#include "game/store/entries/ButtonOpenStore.h"

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/time/FrameSkipper.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/store/StoreController.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Button.h"

REGISTER_COMPONENT(ButtonOpenStore, Component)
void ButtonOpenStore::Describe(ClassTable<ButtonOpenStore>& t) {
  using C = ButtonOpenStore;
  t.Field("category", &C::category).Field("specialMode", &C::specialMode);
  t.Call(kSpinStarted, &C::OnSpinStarted).Call(kSpinEnded, &C::OnSpinEnded);
}

void ButtonOpenStore::OnCreated() {
  NotificationCenter::AddObserver(this, kSpinStarted);
  NotificationCenter::AddObserver(this, kSpinEnded);
  if (auto* button = Get<Button>()) button->onClick.Add(this, [this] { Open(); });
}

// While it was hidden it heard of no spin.
void ButtonOpenStore::OnEnabled() {
  // The engine may not be made yet, and then there is no spin to catch up on.
  const SlotsEngine* engine = SlotsEngine::IfMade();
  if (engine && engine->HasState(SlotsEngineState::SPINNING)) OnSpinStarted();
}

// Nor does every bonus game end with a spin.
void ButtonOpenStore::OnFrame() {
  // The flag is tested first, so a button that isn't waiting leaves the engine alone. If
  // OnSpinEnded refuses, the flag stays set and the next frame tries again.
  if (waitsForSpins_ && SlotsEngine::Instance()->IsIdle()) OnSpinEnded();
}

void ButtonOpenStore::Open() {
  SceneSlots::CancelAutoSpin();
  StoreController::ShowBuyWindow(category, specialMode);
  TrackerManager::track(Events::BUY_BUTTON);
}

void ButtonOpenStore::OnSpinStarted() {
  waitsForSpins_ = true;
  SetUsable(false);
}

void ButtonOpenStore::OnSpinEnded() {
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  SpinType next = machine ? machine->NextToken() : SpinType::NONE;
  // With a special spin queued the button goes on resting, and waitsForSpins_ stays true for
  // OnFrame. Without a machine the next spin counts as NONE, which frees the button.
  if (next != SpinType::NONE && next != SpinType::NORMAL) return;
  waitsForSpins_ = false;
  SetUsable(true);
}

void ButtonOpenStore::SetUsable(bool usable) {
  if (auto* button = Get<Button>()) return button->SetUsable(usable);
  Log::Error("No UIButton found on object " + Name());
}

void ButtonOpenStore::SetActiveAll(bool state) {
  // This leaves waitsForSpins_ alone, so a waiting button that is switched off here comes back
  // with OnSpinEnded.
  for (ButtonOpenStore* button : Scenes::FindAll<ButtonOpenStore>()) button->SetUsable(state);
}

// Asks the platform's store for what the player owns. It shows only when something switches it on:
// every start of the game asks anyway.
class ButtonRestoreTransactions : public FrameSkipper {
 public:
  static void Describe(ClassTable<ButtonRestoreTransactions>& t) {
    using C = ButtonRestoreTransactions;
    t.Call("OnClick", &C::OnClick).Call("DoCheck", &C::DoCheck).Call("Hide", &C::Hide);
  }

  // The key's presence alone counts, whatever value it holds.
  static bool ShouldShow() { return !Preferences::Has("player_restored"); }
  void Hide() { SetActive(false); }
  void DoCheck() {
    if (!ShouldShow()) Hide();
  }
  void OnClick() { InAppPurchasesManager::Instance()->RestorePreviousPurchases(); }

  void OnStart() override { Hide(); }
  void OnEnabled() override { DoCheck(); }
  void UpdateLogic() override { DoCheck(); }
};
REGISTER_COMPONENT(ButtonRestoreTransactions, FrameSkipper)
