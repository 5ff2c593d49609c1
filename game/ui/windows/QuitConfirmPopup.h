#pragma once
// Whether to leave the game, asked before all else that waits.
#include "core/ClassTableFwd.h"
#include "game/ui/windows/ConnectionlessPopupSingleton.h"

class QuitConfirmPopup : public ConnectionlessPopupSingleton<QuitConfirmPopup> {
 public:
  static void Describe(ClassTable<QuitConfirmPopup>& t);
  static void Show(bool doShow);
  void Enable();
  void Hide();  // also when it still waits for its turn
  void Quit();
};

// The lobby's way out, also of the back key.
class QuitConfirmButton : public Component {
 public:
  static void Describe(ClassTable<QuitConfirmButton>& t);
  bool state = true;
  void OnClick() { QuitConfirmPopup::Show(state); }
};
