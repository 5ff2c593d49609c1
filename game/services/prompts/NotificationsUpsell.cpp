// The invitation to allow notifications. This kind of device needs no such leave, so the button
// stays hidden, and its window only says that all is well.
#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/lobby/bars/TopMenu.h"
#include "game/services/phone/NativeCallbacks.h"
#include "game/tracking/TrackerManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

// Visibility is worked out again on start, on the notice and on return from a pause, though
// NeedsToShow gives false each time, so the result is a hidden button.
class NotificationsUpsell : public UILobbyTopMenuButton {
 public:
  static void Describe(ClassTable<NotificationsUpsell>& t) {
    // AddObserver names only the notice; this entry, under the same constant, names the method
    // that answers it.
    t.Call(kPushNotificationsChangedV22, &NotificationsUpsell::ToggleVisibilityBasedOnAvailability);
  }
  static bool NeedsToShow() { return false; }
  void ToggleVisibilityBasedOnAvailability() { SetActiveStateAndHanldeGrid(NeedsToShow()); }

  void OnCreated() override { NotificationCenter::AddObserver(this, kPushNotificationsChangedV22); }
  void OnStart() override { ToggleVisibilityBasedOnAvailability(); }
  void OnAppPause(bool paused) override {
    if (!paused) ToggleVisibilityBasedOnAvailability();
  }
};
REGISTER_COMPONENT(NotificationsUpsell, UILobbyTopMenuButton)

class NotificationsUpsellPopup : public Component {
 public:
  static void Describe(ClassTable<NotificationsUpsellPopup>& t) {
    using Self = NotificationsUpsellPopup;
    t.Field("subWindowEntice", &Self::subWindowEntice);
    t.Field("subWindowPrompt", &Self::subWindowPrompt);
    t.Field("actionButton_Entice", &Self::actionButton_Entice);
    t.Field("actionButton_Prompt", &Self::actionButton_Prompt);
    t.Call(kPushNotificationsChangedV22, &Self::RefreshButtons);
    t.Call("OnEnticeButtonClicked", &Self::OnEnticeButtonClicked);
    t.Call("OnPromptButtonClicked", &Self::OnPromptButtonClicked);
  }
  // The entice window is the one that OnEnabled shows; the prompt window is switched off there.
  Ref<Object> subWindowEntice, subWindowPrompt;
  Ref<Button> actionButton_Entice, actionButton_Prompt;

  // A click is only tracked: no window changes and nothing is asked of the device.
  void OnEnticeButtonClicked() { TrackerManager::track(Events::NOTIFICATION_UPSELL); }
  void OnPromptButtonClicked() { Log::Warning("There is no leave for notifications to ask for"); }
  void RefreshButtons() {
    // Both buttons get the same text and are made unusable, whichever window is showing.
    for (Button* button : {actionButton_Entice, actionButton_Prompt}) {
      button->SetUsable(false);
      button->SetText(Localization::Localize("nups_enabled"));
    }
  }

  void OnCreated() override { NotificationCenter::AddObserver(this, kPushNotificationsChangedV22); }
  // The windows are set again at each showing, so nothing carries over from the last one.
  void OnEnabled() override {
    subWindowEntice->SetActive(true);
    subWindowPrompt->SetActive(false);
    RefreshButtons();
  }
  void OnAppPause(bool paused) override {
    // The pause notice comes both ways; only the return, with paused false, refreshes the buttons.
    if (!paused) RefreshButtons();
  }
};
REGISTER_COMPONENT(NotificationsUpsellPopup, Component)
