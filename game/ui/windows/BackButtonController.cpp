#include "game/ui/windows/BackButtonController.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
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

void BackButtonController::Describe(ClassTable<BackButtonController>& t) {
  t.Call("OnTransitionToggle", &BackButtonController::OnTransitionToggle);
  t.Call("triggerTask", &BackButtonController::triggerTask);
}

void BackButtonController::OnCreated() {
  Owner()->KeepAcrossLoads();
  NotificationCenter::AddObserver(this, "OnTransitionToggle");
}

void BackButtonController::OnFrame() {
  if (backButtonPressed()) triggerTask();
}

// A press that ends the writing of a text, or lifts a machine's page of information, does no more
// than that, however long it is held.
bool BackButtonController::backButtonPressed() {
  if (Keys::BackWasPressed()) {
    pressed_ = !TextInput::Focused();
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
    if (window->Call("OnBackKey")) return;  // one without a cross knows its own way out
    Object* close = window->FindBelow("Close");
    if (close && close->IsActive()) return void(close->Send("OnClick"));
    if (Contains(window->Name(), "Menu_UIRoot_2D_GlobalTournaments"))
      return void(window->Call("TurnOff"));
    // A window without a way out must be answered; what merely slides in is in nobody's way.
    if (window->Get<WindowFrame>() || !WindowStack::IsBesideQueue(window)) return;
  }
  // A feature or a special spin isn't cut short.
  SlotsEngine* engine = SlotsEngine::Instance();
  SpinType next = engine->machine() ? engine->machine()->NextToken() : SpinType::NONE;
  if (engine->GetOverlayCount() > 0 || (next != SpinType::NONE && next != SpinType::NORMAL)) return;
  for (const char* name : {"QuitConfirmButton", "AdventureModeMap", "AdventureModeBackButton",
                           "ButtonBackToMenu", "LeaguesUIStandingAndTiers", "LeaguesUIHomeButton",
                           "GildmoorJackpotBackMenuBtn", "LoadSceneButton"}) {
    Component* button = Scenes::FindClass(name);
    if (!button) continue;
    auto* widget = button->Get<Button>();
    if (!widget || widget->IsUsable()) button->Owner()->Send("OnClick");
    return;
  }
}
