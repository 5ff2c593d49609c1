#include "game/ui/windows/QuitConfirmPopup.h"

#include "game/app/data/Localization.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/app/Loop.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(QuitConfirmPopup, Component)
REGISTER_COMPONENT(QuitConfirmButton, Component)

void QuitConfirmPopup::Show(bool doShow) {
  if (QuitConfirmPopup* popup = Instance()) doShow ? popup->Enable() : popup->Hide();
}

void QuitConfirmPopup::Enable() {
  ConnectionlessPopupManager::EnableWindow<QuitConfirmPopup>(0, true);
}

void QuitConfirmPopup::Hide() {
  if (auto* queue = OtherWindowsManager::Instance()) queue->RemoveFromQueue(Owner());
  SetActive(false);
}

void QuitConfirmPopup::OnEnabled() {
  Get<WindowFrame>()->SetPicture("frames/door");
  Get<WindowFrame>()->Show(
      Localization::Localize("quit_title", "LEAVING?"),
      Localization::Localize("quit_text", "Your #currency_l will wait for you."),
      {{Localization::Localize("quit_stay", "STAY")},
       {Localization::Localize("quit_leave", "QUIT"), [] { Loop::Quit(); }}});
}

void QuitConfirmButton::Describe(ClassTable<QuitConfirmButton>& t) {
  t.Field("state", &QuitConfirmButton::state).Call("OnClick", &QuitConfirmButton::OnClick);
}
