#include "game/ui/windows/NoConnectionPopup.h"

#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/net/ImageRequest.h"
#include "game/net/JsonApiRequester.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(NoConnectionPopup, Component)

void NoConnectionPopup::Describe(ClassTable<NoConnectionPopup>& t) {
  t.Call("TryAgain", &NoConnectionPopup::TryAgain).Call("GiveUp", &NoConnectionPopup::GiveUp);
  t.Call("PostAnswer", &NoConnectionPopup::PostAnswer);
}

FILL_SLOTS {
  // The asker goes with the scene, and must not get the answer to a later question.
  SceneSlots::CloseWindows.Add([] {
    Component* popup = ConnectionlessPopupManager::DoGetWindow("NoConnectionPopup");
    if (popup) static_cast<NoConnectionPopup*>(popup)->ForgetCallbacks();
  });
  // Downloads ask for it, from below.
  PopupSlots::NoConnection = [](const std::string& origin, const std::string& text) {
    NoConnectionPopup::ShowPopup(origin, text);
  };
}

void NoConnectionPopup::ShowPopup(const std::string& origin, const std::string& localizedMessage,
                                  Callback callback) {
  auto* popup = ConnectionlessPopupManager::EnableWindow<NoConnectionPopup>(128, true);
  if (!popup) return;
  popup->origin = origin;
  popup->message = localizedMessage;
  if (callback) popup->callbacks.push_back(std::move(callback));
  if (popup->IsActive()) popup->OnEnabled();  // it says what it will answer
}

NoConnectionPopup::Callback NoConnectionPopup::Again(std::function<void()> tapped) {
  return [tapped](bool tryAgain) {
    if (tryAgain) JsonApiRequester::Instance().DoReachability([tapped](bool) { tapped(); });
  };
}

NoConnectionPopup::Callback NoConnectionPopup::Again(const Living* owner,
                                                     std::function<void()> tapped) {
  return Again([owner = Ref<const Living>(owner), tapped] {
    if (owner) tapped();
  });
}

void NoConnectionPopup::OnEnabled() {
  std::string text = message;
  if (text.empty() && GameLevelLoadLogic::GetCurrentLoadedScene() == GameScenes::clubs) {
    text = Localization::Localize("requires_internet");
  } else if (text.empty()) {
    text = Localization::Localize("player_profile_internet");
  }
  Get<WindowFrame>()->SetText(text);
}

void NoConnectionPopup::TryAgain() {
  SetActive(false);
  Answer(OnTryAgainEvent);
}

void NoConnectionPopup::GiveUp() { Answer(OnCloseEvent); }

// The popup is closed by now, so that a retry that fails at once may open it anew.
void NoConnectionPopup::Answer(int event) {
  if (callbacks.empty()) {
    answer_ = {{"origin", origin}, {"event", event}};  // the next may ask before it is posted
    return CallLater("PostAnswer", 0.2f);
  }
  for (const Callback& callback : std::exchange(callbacks, {})) callback(event == OnTryAgainEvent);
}

void NoConnectionPopup::PostAnswer() {
  NotificationCenter::PostNotification(this, kNoConnectionPopupEvent, answer_);
}
