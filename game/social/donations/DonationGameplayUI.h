#pragma once
// Beside the reels: whom the player supports, and how much of the month's limit they have got. A
// tap opens the choice. Now and then a bubble names a friend who got nothing this month, or says
// that the donee has got all.
#include "game/social/profiles/Profile.h"
#include "runtime/scene/Component.h"

class Label;
class PlayerGridItem;
class UIDonorPlayerGridItem;

class DonationGameplayUI : public Component {
 public:
  static void Describe(ClassTable<DonationGameplayUI>& t);

  Ref<Object> face;  // all of it, hidden while there are no donations
  Ref<Object> NotDonatingIcon, Notifier;
  Ref<UIDonorPlayerGridItem> DonatingPlayerItem;
  Ref<Object> DonationsTooltip, MaxxedGroup, PityGroup;
  Ref<Label> PityTooltipText;
  Ref<PlayerGridItem> PityPlayerItem;
  float updateAfterSpinDelay = 1;  // seconds

  void OnCreated() override;
  void OnEnabled() override { UpdateDonationButtonState(); }
  void OnFrame() override;

 private:
  void UpdateDonationButtonState();
  void OnServerResponded();
  void OnClicked();
  void OnSpinEnded();
  void OnUIDonationsPopupClosed() { CheckFriendReminderTooltip(false); }
  bool CheckFriendReminderTooltip(bool fromBigWin);
  void CheckMaxxedTooltip();
  void OnPityTooltipClicked();
  void ShowTooltip(const Object* group, float seconds);
  void CloseTooltip();

  bool CanShow = false, lastFrameWasDown = false;
  ProfileRef eligibleFriend;
};
