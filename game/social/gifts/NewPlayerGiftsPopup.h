#pragma once
// The offer to welcome new players: a button in the lobby, and the window that it opens.
#include <vector>

#include "game/social/graph/PlayerMember.h"
#include "runtime/scene/Component.h"

class AvatarSlot;
class BaseLightEffects;
class Label;

class NewPlayerGiftsButton : public Component {
 public:
  static void Describe(ClassTable<NewPlayerGiftsButton>& t);
  Ref<BaseLightEffects> lightEffects;

  void OpenOffer();

  void OnEnabled() override;
  void OnDisabled() override;
};

class NewPlayerGiftsMemberButton : public Component {
 public:
  static void Describe(ClassTable<NewPlayerGiftsMemberButton>& t);
  Ref<Label> nameLabel;
  Ref<AvatarSlot> avatarSprite;

  void SetMember(std::shared_ptr<PlayerMember> member);

  void OnEnabled() override { ShowFace(); }

 private:
  void ShowFace();
  std::shared_ptr<PlayerMember> member_;
};

class NewPlayerGiftsPopup : public Component {
 public:
  static void Describe(ClassTable<NewPlayerGiftsPopup>& t);
  Ref<Label> yourRewardLabel, nextChanceLabel;
  std::vector<Ref<NewPlayerGiftsMemberButton>> memberButtons;

  void Send();
  void Decline();

  void OnEnabled() override;

 private:
  PlayerMembers members_;
};
