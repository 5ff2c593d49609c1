#pragma once
// The window of one player: card, inbox and friends. To open it:
//
//   PlayerProfileWindow::Show(profile);       nothing where it may not be shown
//
// What is opened by its name or through the queue shows the player, until it is told of somebody
// else by Setup or SetupWithProfile. A club's member shows at once with what the leagues know; the
// rest of the card comes with the answer of the profiles service.
#include <string>

#include "game/leagues/model/Guild.h"
#include "game/social/profiles/Profile.h"
#include "runtime/scene/Component.h"

class AchievementLevelDisplay;
class Button;
class Label;
class LeaguesUIGuildDisplay;
class LeaguesUIGuildTierDisplay;
class LeaguesUITabManager;
class PlayerProfileEditPopup;
class ProgressBar;
class UIProfileInbox;
class VipTiersSprite;
class VipTiersTextLabel;

class PlayerProfileWindow : public Component {
 public:
  static void Describe(ClassTable<PlayerProfileWindow>& t);
  static constexpr int TAB_PROFILE = 0, TAB_INBOX = 1;
  static bool CanShowProfileWindow();
  static void Show(const ProfileRef& profile, const std::string& sender = {});
  static void Show(const GuildMemberRef& member, const std::string& sender = {});

  bool returnToSender = false;  // closing it opens the window that it came from:
  std::string sender;           // "online" or "guildInfoPopup"

  void Setup(const GuildMemberRef& member);
  void SetupWithProfile(const ProfileRef& profile, bool recentResponse);
  void RestoreProfileAndTab(const ProfileRef& profile, int tab);
  void Hide();
  LeaguesUITabManager* GetTabManager() const { return tabManager; }
  void ShowLoading(bool loading);  // also for its tabs
  static bool IsMe(int serverId);

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowWhoItIs(bool isMe, const PlainText& name, const AvatarLook& look, int vipLevel,
                   int tierLevel);
  void SetupMyself();
  void ShowClub();
  void ShowInvite(bool isMe);
  bool CheckConnection(const GuildMemberRef& member);
  bool RefuseIfForbidden();
  bool IsShowing(int serverId) const;

  void OnMyProfileUpdateRecieved();
  void OnProfilesRequestFailed() { ShowLoading(false); }
  void OnGuildListUpdate();

  void OpenProfileEditPopup();
  void OnClickAchievement();
  void OnClickClubButton();
  void OnClickWallButton();
  void onClick_InviteButton();
  void onClick_InviteDisabledOverlayButton();
  void ShowTooltip(const std::string& text);
  Routine HideTooltipLater();

  Ref<LeaguesUITabManager> tabManager;
  Ref<AvatarSlotCanvas> avatarSlot;
  Ref<Label> nameText, locationText, levelText, vipLevelText, biggestWinText, leaguePointsText;
  Ref<VipTiersTextLabel> vipTierText;
  Ref<VipTiersSprite> vipTierCrest;
  Ref<ProgressBar> experienceSlider;
  Ref<Button> editButton;
  Ref<Object> friendsTabButton, wallButton;
  Ref<PlayerProfileEditPopup> editPopup;
  Ref<UIProfileInbox> inbox;
  Ref<AchievementLevelDisplay> achievementIcon;
  Ref<Object> clubGroup, noClubText;
  Ref<LeaguesUIGuildDisplay> clubDisplay;
  Ref<LeaguesUIGuildTierDisplay> clubTierDisplay;
  Ref<Button> inviteButton, inviteDisabledOverlayButton;
  Ref<Object> inviteTooltip;
  Ref<Label> inviteTooltipText;

  ProfileRef currentProfile;
  GuildMemberRef currentGuildMember;
  RoutineHandle tooltip_;
  bool canInvite_ = false;  // what the invite button goes back to after a tooltip
};
