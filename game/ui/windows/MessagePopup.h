#pragma once
// The server's messages, one after the other, for as long as there are any.
#include "core/ClassTableFwd.h"
#include "game/app/bus/OnDataReadySubscriber.h"

class Button;
class Label;

class MessagePopup : public Component {
 public:
  static void Describe(ClassTable<MessagePopup>& t);
  Ref<Label> messageLabel;
  Ref<Button> buttonOk, buttonClose;

  void OnEnabled() override { Show(); }
  void OnCloseWindow();  // by either button
  void DisableButtons() { SetButtons(false); }
  void EnableButtons() { SetButtons(true); }

 private:
  void Show();
  void SetButtons(bool usable);
};

// Brings them up whenever the game has heard from the server.
class ServerMessageController : public OnDataReadySubscriber {
 public:
  void TryRetrieveMessages();

 protected:
  void DoOnDataReady() override { TryRetrieveMessages(); }

 private:
  Routine ShowMessages();
  RoutineHandle showing_;
};
