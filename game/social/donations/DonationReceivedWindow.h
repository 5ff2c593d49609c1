#pragma once
// What others have given: one donor's gift with a word of thanks, or a list of them all. Coins are
// paid at once; what flies and counts is show.
#include <vector>

#include "game/social/donations/Donations.h"
#include "game/social/profiles/Profile.h"
#include "runtime/scene/Component.h"

class AvatarSlotCanvas;
class Button;
class CanvasGenericCoinsGainedAnim;
class Label;
class PlayerGridItem;
class TextInput;

class DonationReceivedWindow : public Component {
 public:
  static void Describe(ClassTable<DonationReceivedWindow>& t);

  Ref<AvatarSlotCanvas> profileImage1, profileImage2;  // the donor's face, and the player's
  Ref<Label> profileName1, profileName2, donationAmount;
  Ref<TextInput> messageInput;
  Ref<CanvasGenericCoinsGainedAnim> coinsAnim;
  std::vector<Ref<Button>> collectButtons;

  void SetupWindow(const ProfileRef& sender, const DonationModel& donation);
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnClick_CollectButton(bool thanks);
  void OnBackKey();
  void OnEndEdit();

  int donor_ = 0;
};

// A row of the list.
class DonationGridItem : public Component {
 public:
  static void Describe(ClassTable<DonationGridItem>& t);
  Ref<PlayerGridItem> player;
  Ref<Label> donationAmount;

  void Setup(const ProfileRef& profile, const Decimal& packs);  // none: a stranger
};

class DonationReceivedMultiWindow : public Component {
 public:
  static void Describe(ClassTable<DonationReceivedMultiWindow>& t);
  Ref<CanvasGenericCoinsGainedAnim> coinsAnim;
  std::vector<Ref<Button>> collectButtons;

  void OnEnabled() override;

 private:
  void SetupGridItem(Object* row, int index);
  void OnClick_CollectAllButton(bool thanks);
  void ClosePopup(bool returnCheck);

  std::vector<DonationModel> curr_donation_list;
};
