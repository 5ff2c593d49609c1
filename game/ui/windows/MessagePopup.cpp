#include "game/ui/windows/MessagePopup.h"

#include "game/app/data/Localization.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/engine/controller/AtRest.h"
#include "game/sync/ServerMessages.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/QConsts.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(MessagePopup, Component)
REGISTER_COMPONENT(ServerMessageController, OnDataReadySubscriber)

void MessagePopup::Describe(ClassTable<MessagePopup>& t) {
  t.Field("messageLabel", &MessagePopup::messageLabel);
  t.Field("buttonOk", &MessagePopup::buttonOk).Field("buttonClose", &MessagePopup::buttonClose);
  t.Call("OnOKClicked", &MessagePopup::OnCloseWindow);
  t.Call("OnCloseClicked", &MessagePopup::OnCloseWindow);
  t.Call("EnableButtons", &MessagePopup::EnableButtons);
}

void MessagePopup::Show() {
  std::optional<MessageParams> message = ServerMessages::First();
  if (!message) return SetActive(false);
  messageLabel->SetText(message->Localize ? Localization::Localize(message->Message)
                                          : message->Message);
  buttonOk->SetActive(message->Prompt != PromptType::CLOSE);
  buttonClose->SetActive(message->Prompt != PromptType::OK);
}

void MessagePopup::OnCloseWindow() {
  ServerMessages::PopFirstMessage();
  Show();
  if (!IsActive()) return;
  // A double tap must not wipe the next one away unread.
  CancelCalls();
  DisableButtons();
  CallLater("EnableButtons", 1.5f);
}

void MessagePopup::SetButtons(bool usable) {
  buttonOk->SetUsable(usable);
  buttonClose->SetUsable(usable);
}

void ServerMessageController::TryRetrieveMessages() {
  if (ServerMessages::First() && !showing_.IsRunning()) showing_ = Start(ShowMessages());
}

// Most answers of the server come in mid-spin, and the first before there is a scene.
Routine ServerMessageController::ShowMessages() {
  co_await Until(
      [] { return AbstractWindowsManager::Instance() && !Scenes::Find<MainSceneLoaderWindow>(); });
  const std::function<void()> show = [] {
    if (AbstractWindowsManager::Instance())
      ConnectionlessPopupManager::EnableWindow<MessagePopup>(QConsts::Awards, true);
  };
  co_await ShowBetweenSpins(show);
}
