#pragma once
// A member in a LeaguesUIMembersView, or somebody who asks to become one.
#include <functional>
#include <optional>

#include "game/leagues/model/Guild.h"
#include "runtime/scene/Component.h"

class AvatarSlotCanvas;
class Button;
class Label;
class Sprite;
class VipTiersSprite;

class LeaguesUIMemberGridItem : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIMemberGridItem>& t);

  struct Entry {
    GuildMemberRef member;  // none: the row hides
    int rank = 1;           // below 1: a request
    std::optional<GuildJoinRequest> request = {};
    bool showsLeadersOptions = false, isMvpList = false;
    std::function<void(int memberId)> onClickAction = {};  // none: the scene shows the profile
  };
  void UpdateUIFromMember(const Entry& entry);

  void AcceptRequest_button();
  void RejectRequest_button();
  void ToggleCoLeader_button();
  void RemovePlayer_button();
  void OnClick();
  void OnClick_ProMembership();

 private:
  void ShowRole();
  void ShowNumbers();
  void ShowPro();
  void ShowOptions();
  bool MayAct() const;
  void ShowChange();

  Ref<Label> rankText, memberNameText, memberVIPText, memberContributionText, memberPointsText;
  Ref<Label> memberBonusDaysText, coLeaderButtonText, acceptInviteButtonText;
  Ref<VipTiersSprite> memberVIPTier;
  Ref<AvatarSlotCanvas> memberAvatarSlot;
  Ref<Object> leaderImage, coLeaderImage, mvpFlagObject, youGroup, inviteRequestTextObject;
  Ref<Object> memberPointsElement, memberContributionElement, memberBonusElement;
  Ref<Object> numbersSections;  // the columns; they leave room for the options of a leader
  Ref<Object> optionsButton, requestOptionsButton, coLeaderButton;
  Ref<Button> acceptInviteButton;
  Ref<Sprite> proMembershipItem;
  float optionsRoom = 0;

  Entry shown_;
  std::optional<float> numbersAt_;
  float nameRoom_ = 0;
};
