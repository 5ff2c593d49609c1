#pragma once
// A switch made of two buttons, of which the one for its state shows:
//
//   <ToggleableButton OnButton="#On" OffButton="#Off" isSavedState="true" savedStateKey="hints"/>
//   <Object name="On"><Button onClick="RaiseClicked"/><ButtonClickedEvent/></Object>
//
// With a PushNotifier beside it, it starts as the player's notifications are set.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class ButtonClickedEvent : public Component {
 public:
  static void Describe(ClassTable<ButtonClickedEvent>& t);
  Signal<ButtonClickedEvent*> ButtonClicked;
  void RaiseClicked() { ButtonClicked.Emit(this); }
};

class ToggleableButton : public Component {
 public:
  static void Describe(ClassTable<ToggleableButton>& t);

  Ref<ButtonClickedEvent> OnButton, OffButton;
  std::vector<Ref<ToggleableButton>> followers;  // never in a ring
  bool startToggled = false;
  std::vector<Ref<Object>> objectsToNotify;  // get `functionName`, with the state
  std::string functionName;
  std::string notificationName;  // posted with "state"
  bool isSavedState = false;
  std::string savedStateKey;

  void Toggle(bool isOn);
  void PrivateSetOn(bool isOn);  // only shows it

  void OnEnabled() override;
  void OnStart() override;

 private:
  bool IsSaved() const { return isSavedState && !savedStateKey.empty(); }
};
