#pragma once
// Two friends' faces and the prize between them, to be sent or collected.
#include <string>
#include <vector>

#include "game/bonuses/friendship/FriendshipPrizeManager.h"

class Button;
class CanvasGenericCoinsGainedAnim;
class Label;

// The giver, then the receiver.
class FriendshipPrizeMiniDisplay : public Component {
 public:
  static void Describe(ClassTable<FriendshipPrizeMiniDisplay>& t);

  Ref<AvatarSlotCanvas> profile1, profile2;

  void Show(bool isSender, const PrizeFriend& other);
  void RefreshDisplay();  // whom the manager has next
};

class FriendshipPrizeWindow : public Component {
 public:
  static void Describe(ClassTable<FriendshipPrizeWindow>& t);

  Ref<Label> rewardAmount, description, ErrorText;
  Ref<Button> collectButton;
  Ref<FriendshipPrizeMiniDisplay> faces;
  Ref<CanvasGenericCoinsGainedAnim> coinsAnim;
  std::vector<Ref<Object>> DisableOnError, EnableOnError;

  void Setup(bool is_sender, const PrizeFriend& other_user);
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnClick_Collect();
  void OnSendResponse(bool posted);
  void ShowError(bool showing, const std::string& errorMessage);
  void ShowReward();

  bool isSender = false;
  PrizeFriend otherUser;
};
