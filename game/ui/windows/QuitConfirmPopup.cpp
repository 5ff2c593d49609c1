#include "game/ui/windows/QuitConfirmPopup.h"

#include "runtime/app/Loop.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(QuitConfirmPopup, Component)
REGISTER_COMPONENT(QuitConfirmButton, Component)

void QuitConfirmPopup::Describe(ClassTable<QuitConfirmPopup>& t) {
  t.Call("Quit", &QuitConfirmPopup::Quit);
}

void QuitConfirmPopup::Show(bool doShow) {
  if (QuitConfirmPopup* popup = Instance()) doShow ? popup->Enable() : popup->Hide();
}

void QuitConfirmPopup::Enable() {
  ConnectionlessPopupManager::EnableWindow<QuitConfirmPopup>(0, true);
}

void QuitConfirmPopup::Hide() { ConnectionlessPopupManager::PutAway<QuitConfirmPopup>(); }

void QuitConfirmPopup::Quit() {
  SetActive(false);
  Loop::Quit();
}

void QuitConfirmButton::Describe(ClassTable<QuitConfirmButton>& t) {
  t.Field("state", &QuitConfirmButton::state).Call("OnClick", &QuitConfirmButton::OnClick);
}
