#include "game/social/screen/PlayerProfilePopupManager.h"

#include <utility>

#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/WindowLoader.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(PlayerProfilePopupManager, Component)
void PlayerProfilePopupManager::Describe(ClassTable<PlayerProfilePopupManager>& t) {
  t.Field("FadeBG", &PlayerProfilePopupManager::FadeBG);
  t.Call("CloseCurrentPopup", &PlayerProfilePopupManager::CloseCurrentPopup);
}

Component* PlayerProfilePopupManager::GetWindow(const std::string& className) {
  Component* known = WindowLoader::Find(Owner(), className);
  return known ? known : WindowLoader::Load(Owner(), className);
}

Component* PlayerProfilePopupManager::ShowPopUp(const std::string& className) {
  if (Object* previous = std::exchange(currentPopUp, nullptr)) previous->SetActive(false);
  Component* window = GetWindow(className);
  if (!window) return nullptr;
  if (auto* frame = window->Get<WindowFrame>()) frame->shades = false;  // the veil does
  currentPopUp = window->Owner();
  FadeBG->SetActive(true);
  WindowStack::Open(currentPopUp, WindowStack::Through::Nothing);
  return window;
}

void PlayerProfilePopupManager::CloseCurrentPopup() {
  if (Object* popup = std::exchange(currentPopUp, nullptr)) popup->SetActive(false);
  FadeBG->SetActive(false);
}

// It may have closed itself.
void PlayerProfilePopupManager::OnLateFrame() {
  if (FadeBG->IsOn() && !(currentPopUp && currentPopUp->IsActive())) CloseCurrentPopup();
}
