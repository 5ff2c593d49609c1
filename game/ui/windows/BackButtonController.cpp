/*
 * Polls the back key and, on its release, offers it to one taker after another: staff page,
 * advert, billing sheet, store, the windows from the top down, and last the screen's own back
 * button. The first to take it ends the search, so one press does one thing. During a scene change
 * only the first three are asked.
 */
#include "game/ui/windows/BackButtonController.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/purchases/NoPurchases.h"
#include "game/staff/StaffPage.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/WindowSlots.h"
#include "game/ui/windows/WindowStack.h"
#include "platform/ads/Adverts.h"
#include "platform/billing/BillingSheet.h"
#include "runtime/input/Keys.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/TextInput.h"

REGISTER_COMPONENT(BackButtonController, Component)

namespace {

// An object without a Button counts as pressable while it is active.
bool CanBePressed(const Object* object) {
  const auto* button = object->Get<Button>();
  return object->IsActive() && (!button || (button->IsEnabled() && button->IsUsable()));
}

// None where the player has a choice.
Object* OnlyButtonOf(const Object* window) {
  Object* only = nullptr;
  for (const Button* button : window->GetAllBelow<Button>()) {
    // The exchange returns the previous find, so a second pressable button ends the search with
    // null.
    if (CanBePressed(button->Owner()) && std::exchange(only, button->Owner())) return nullptr;
  }
  return only;
}

// A feature or a special spin isn't cut short, nor what the reels have just won.
bool IsPlayHeld() {
  auto isSpecial = [](SpinType spin) { return spin != SpinType::NONE && spin != SpinType::NORMAL; };
  const SlotsEngine& engine = *SlotsEngine::Instance();
  const MachineFront* machine = engine.machine();
  if (engine.GetOverlayCount() > 0 || AtRestSlots::IsResultShown()) return true;
  if (!machine) return false;
  // The next spin counts even while the reels rest; the machine's current type counts only during
  // SPINNING.
  return isSpecial(machine->NextToken()) ||
         (engine.HasState(SlotsEngineState::SPINNING) && isSpecial(machine->spinType));
}

}  // namespace

void BackButtonController::Describe(ClassTable<BackButtonController>& t) {
  t.Call(kTransitionToggle, &BackButtonController::OnTransitionToggle);
  t.Call("triggerTask", &BackButtonController::triggerTask);
}

void BackButtonController::OnCreated() {
  Owner()->KeepAcrossLoads();
  // The notice flips `locked` and carries no state, so it has to come in pairs, one at each end of
  // a transition.
  NotificationCenter::AddObserver(this, kTransitionToggle);
}

void BackButtonController::OnFrame() {
  if (backButtonPressed()) triggerTask();
}

// A press that ends the writing of a text, or lifts a machine's page of information, does no more
// than that, however long it is held.
bool BackButtonController::backButtonPressed() {
  if (Keys::BackWasPressed()) {
    pressed_ = !TextInput::Focused();
    // Remembered so that a key pressed during a transition and let go after it is still ignored.
    lockedAtPress_ = locked;
  }
  bool released = Keys::WasReleased("Escape") || Keys::WasReleased("AC Back");
  return released && std::exchange(pressed_, false);
}

void BackButtonController::triggerTask() {
  if (StaffSlots::TakeBackKey()) return;
  if (Advert* advert = Advert::Showing()) return advert->Skip();
  if (BillingSheet* sheet = BillingSheet::Showing()) return sheet->Cancel();
  if (locked || std::exchange(lockedAtPress_, false) || WindowSlots::CloseStore()) return;
  for (Object* window : WindowStack::FromTop()) {
    if (window->Call("OnBackKey")) return;  // one without a close button knows its own way out
    Object* close = window->FindBelow("Close");
    if (close && CanBePressed(close)) return void(close->Send("OnClick"));
    if (Contains(window->Name(), "Menu_UIRoot_2D_GlobalTournaments"))
      return void(window->Call("TurnOff"));
    // A window that leaves the screen free is passed over; one that takes it ends the search even
    // when nothing in it gets pressed, so the key doesn't reach what lies beneath.
    if (!WindowStack::TakesTheScreen(window)) continue;
    const auto* frame = window->Get<WindowFrame>();
    if (frame && frame->IsWaiting()) return;
    NoPurchases hold;  // whatever the button does
    if (Object* button = OnlyButtonOf(window)) button->Send("OnClick");
    return;
  }
  if (IsPlayHeld()) return;
  for (const char* name : {"QuitConfirmButton", "AdventureModeMap", "AdventureModeBackButton",
                           "ButtonBackToMenu", "LeaguesUIStandingAndTiers", "LeaguesUIHomeButton",
                           "GildmoorJackpotBackMenuBtn", "LoadSceneButton"}) {
    Component* button = Scenes::FindClass(name);
    if (!button) continue;
    auto* widget = button->Get<Button>();
    // The first class found uses up the key, even when its button isn't usable. Without a Button,
    // OnClick is sent all the same.
    if (!widget || widget->IsUsable()) button->Owner()->Send("OnClick");
    return;
  }
}
