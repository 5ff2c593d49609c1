#pragma once
// The lobby's ways to other players. One place shows how many are online or, in its turn, the
// welcome gifts for new players (game/social/gifts); beside it a button leads to those whom the
// player may meet.
#include "game/social/graph/PlayerMember.h"
#include "runtime/scene/Component.h"

class AvatarSlot;
class Label;

class OnlinePlayersLobby : public Component {
 public:
  static void Describe(ClassTable<OnlinePlayersLobby>& t);
  Ref<Label> statusLabel, countOnline;
  Ref<Object> light;  // while there is somebody to meet
  Ref<AvatarSlot> avatarSlot;

  void AskForPlayers();
  void ClickOnlineButton();

  void OnCreated() override;
  void OnEnabled() override { AskForPlayers(); }

 private:
  void Show(bool success, const PlayerMembers& players);
  bool buttonAvailable = false;
};

class OnlineNewPlayersWrapper : public Component {
 public:
  static void Describe(ClassTable<OnlineNewPlayersWrapper>& t);
  Ref<OnlinePlayersLobby> onlinePlayersLobby;
  Ref<Object> newPlayerGiftsButton;

  void OnCreated() override;

 private:
  void OnDataReady();
  void ShowGifts() { Show(true); }
  void ShowOnline() { Show(false); }
  void Show(bool gifts);
};

class OnlinePlayersButton : public Component {
 public:
  static void Describe(ClassTable<OnlinePlayersButton>& t);
  Ref<Object> buttonGroup;  // shows once the players are known

  void AskForPlayers();
  void Click();

  void OnCreated() override;
  void OnStart() override { AskForPlayers(); }

 private:
  void OnMyProfile();
};
