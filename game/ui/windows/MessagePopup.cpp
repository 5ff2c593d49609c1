#include "game/ui/windows/MessagePopup.h"

#include "game/app/data/Localization.h"
#include "game/sync/ServerNotices.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/scene/Describe.h"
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
  std::optional<MessageParams> message = ServerNotices::First();
  if (!message) return SetActive(false);
  messageLabel->SetText(message->Localize ? Localization::Localize(message->Message)
                                          : message->Message);
  buttonOk->SetActive(message->Prompt != PromptType::CLOSE);
  buttonClose->SetActive(message->Prompt != PromptType::OK);
  WindowStack::Open(Owner(), WindowStack::Through::Nothing);
}

void MessagePopup::OnCloseWindow() {
  ServerNotices::PopFirstMessage();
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
  if (!ServerNotices::First()) return;
  if (auto* popup = ConnectionlessPopupManager::GetWindow<MessagePopup>()) popup->Show();
}
