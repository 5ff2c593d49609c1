#pragma once
// The member on the profile screen, and what the player may do to them: follow, block, report.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class AvatarSlotCanvas;
class Label;

class ProfileScreenCard : public Component {
 public:
  static void Describe(ClassTable<ProfileScreenCard>& t);
  void OnCreated() override;

 private:
  void OnPlayerProfileUpdate();
  void Follow();
  void Unfollow();
  void AskToBlock();
  void Edit();

  Ref<AvatarSlotCanvas> avatarSlot;
  Ref<Label> nameText, locationText, relationText;
  Ref<Object> ownButtons, othersButtons, followButton, unfollowButton;
};

// Opens a conversation with the support about the member who is shown.
class ReportUserSupportButton : public Component {
 public:
  static void Describe(ClassTable<ReportUserSupportButton>& t);
  void OnClick();
};
