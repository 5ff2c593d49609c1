#include "game/ui/buttons/ToggleableButton.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

namespace {

class PushNotifier : public Component {
 public:
  static void Describe(ClassTable<PushNotifier>& t) {
    t.Field("PushType", &PushNotifier::PushType);
    t.Call("NotifyOn", &PushNotifier::NotifyOn).Call("NotifyOff", &PushNotifier::NotifyOff);
  }
  NotificationType PushType = NotificationType::ALL;

  bool IsForAll() const { return PushType == NotificationType::ALL; }
  void NotifyOn() {
    IsForAll() ? LocalNotificationsPlugin::EnableNotifications()
               : LocalNotificationsPlugin::EnableNotification(PushType);
  }
  void NotifyOff() {
    IsForAll() ? LocalNotificationsPlugin::DisableNotifications()
               : LocalNotificationsPlugin::DisableNotification(PushType);
  }
};
REGISTER_COMPONENT(PushNotifier, Component)

}  // namespace

REGISTER_COMPONENT(ButtonClickedEvent, Component)
void ButtonClickedEvent::Describe(ClassTable<ButtonClickedEvent>& t) {
  t.Call("RaiseClicked", &ButtonClickedEvent::RaiseClicked);
}

REGISTER_COMPONENT(ToggleableButton, Component)
void ToggleableButton::Describe(ClassTable<ToggleableButton>& t) {
  using Self = ToggleableButton;
  t.Field("OnButton", &Self::OnButton).Field("OffButton", &Self::OffButton);
  t.Field("followers", &Self::followers).Field("startToggled", &Self::startToggled);
  t.Field("objectsToNotify", &Self::objectsToNotify).Field("functionName", &Self::functionName);
  t.Field("notificationName", &Self::notificationName, "notice");
  t.Field("isSavedState", &Self::isSavedState).Field("savedStateKey", &Self::savedStateKey);
  t.Call("Toggle", &Self::Toggle);
}

// The setting may have been changed elsewhere meanwhile.
void ToggleableButton::OnEnabled() {
  auto* pushNotify = Get<PushNotifier>();
  if (pushNotify && pushNotify->IsForAll()) PrivateSetOn(LocalNotificationsPlugin::AllOn());
}

void ToggleableButton::OnStart() {
  OnButton->ButtonClicked.Add(this, [this](ButtonClickedEvent*) { Toggle(false); });
  OffButton->ButtonClicked.Add(this, [this](ButtonClickedEvent*) { Toggle(true); });
  auto* pushNotify = Get<PushNotifier>();
  if (IsSaved()) {
    Toggle(Preferences::GetInt(savedStateKey, 1) != 0);
  } else if (!pushNotify) {
    Toggle(startToggled);
  } else if (pushNotify->IsForAll()) {
    PrivateSetOn(LocalNotificationsPlugin::AllOn());
  } else {
    Toggle(LocalNotificationsPlugin::IsNotificationEnabled());
  }
}

void ToggleableButton::PrivateSetOn(bool isOn) {
  OnButton->SetActive(isOn);
  OffButton->SetActive(!isOn);
}

void ToggleableButton::Toggle(bool isOn) {
  PrivateSetOn(isOn);
  for (ToggleableButton* follower : followers) {
    if (follower) follower->Toggle(isOn);
  }
  if (!notificationName.empty()) {
    NotificationCenter::PostNotification({nullptr, notificationName, {{"state", isOn}}});
  }
  for (Object* object : objectsToNotify) {
    if (object) object->Send(functionName, isOn);
  }
  if (!IsSaved()) return;
  Preferences::Set(savedStateKey, isOn ? 1 : 0);
  Preferences::Save();
}
