/*
 * Declares the popup and the two plates its rows are made of. The plates keep only a member's id
 * between filling and a tap, so UpdateInfo has to run before their click handlers mean anything.
 */
#pragma once
// Who is online, all or by their VIP level, and whom the player has blocked. A tap leads to the
// social profile.
#include "game/social/graph/PlayerMember.h"
#include "runtime/scene/Component.h"

class AvatarSlotCanvas;
class Button;
class Label;
class PlayerStanding;

class OnlinePlayerPlate : public Component {
 public:
  static void Describe(ClassTable<OnlinePlayerPlate>& t);
  Ref<Object> VIP;
  Ref<Label> PlayerNameLabel;
  Ref<AvatarSlotCanvas> avatarSlot;
  Ref<PlayerStanding> standing;

  void UpdateInfo(const PlayerMember& cell, bool showsVip);
  void GoToPlayerProfile();

 private:
  std::string memberId;
};

class BlockedPlayerPlate : public Component {
 public:
  static void Describe(ClassTable<BlockedPlayerPlate>& t);
  Ref<Label> PlayerNameLabel;
  Ref<Button> BlockButton, UnblockButton;

  void UpdateInfo(const PlayerMember& cell);
  void BlockPlayer();
  void UnblockPlayer();

 private:
  void Show(bool blocked);
  std::string memberId;
};

class OnlinePlayersPopup : public Component {
 public:
  static void Describe(ClassTable<OnlinePlayersPopup>& t);

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  // The values are the tab indices in the order OnPlayers adds the titles, so both must change
  // together; kBlocked has to stay last because its tab may be missing.
  enum Tab { kOnline, kVip, kBlocked };
  void OnPlayers(bool success, const PlayerMembers& players);
  void ShowTab(int tab);

  // The same players in two orders, then the blocked ones.
  PlayerMembers onlinePlayersMemberList, vipPlayerMemberList, blocked_;
};
