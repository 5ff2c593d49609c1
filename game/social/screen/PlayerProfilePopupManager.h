#pragma once
// Shows one popup at a time over a screen of its own, above a veil that dims the rest:
//
//   if (auto* popup = popups->ShowPopUp<VipGiftInfoPopup>()) popup->SetGift(gift);
//
// Popups are made below its object on their first use, as ConnectionlessPopupManager makes windows.
#include <string>

#include "game/ui/windows/ConnectionlessPopupManager.h"

class PlayerProfilePopupManager : public Component {
 public:
  static void Describe(ClassTable<PlayerProfilePopupManager>& t);
  Ref<Object> FadeBG;

  template <class T>
  T* ShowPopUp() {
    return dynamic_cast<T*>(ShowPopUp(ConnectionlessPopupManager::WindowName<T>()));
  }
  Component* ShowPopUp(const std::string& className);
  Component* GetWindow(const std::string& className);  // without showing it
  void CloseCurrentPopup();

  void OnLateFrame() override;

 private:
  Ref<Object> currentPopUp;
};
