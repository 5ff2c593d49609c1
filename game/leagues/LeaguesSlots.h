#pragma once
// What the leagues' rules ask of their screens and of the social features. An empty slot shows
// nothing. Windows are queued with priority 128, unless a line says otherwise.
#include <string>

#include "core/Slot.h"
#include "game/leagues/requests/LeaguesServerController.h"

struct LeaguesScreenSlots {
  static inline constinit Slot<void()> ShowPromo;  // LeaguesUIPromoPopup
  static inline constinit Slot<void()>
      ShowFreePowerPlayOffer;                         // LeaguesFreePowerPlayAvailablePopup
  static inline constinit Slot<void()> ShowProBonus;  // LeaguesUIProBonusPopup
  static inline constinit Slot<void()>
      ShowActiveSubscription;  // LeaguesUIProActiveSubscriptionInfoPopup
  // LeaguesUIProPromoPopup, if its Setup succeeds. Closing a renewal sets Pref_HasSeenProRenewal.
  static inline constinit Slot<void(bool isRenewal)> ShowProPromo;
  static inline constinit Slot<void(bool isTrial)> ShowSubscription;
  // LeaguesUIErrorPopup, which waits for no notice.
  static inline constinit Slot<void(const std::string& message, const std::string& title)>
      ShowError;

  // LeaguesUILeaveGuildConfirmDialog, priority 0; it calls OnLeaveGuildConfirm or
  // OnLeaveGuildCancel.
  static inline constinit Slot<void(bool joinsAnother, bool inviteRequired)> ShowLeaveConfirmation;
  // LeaguesUIWaitMessagePopup, priority 0, without a title. It also closes on
  // kDisplayLeaguesErrorPopup, and by CloseWait, which is called however the request ends.
  static inline constinit Slot<void(const std::string& message, LeaguesNotifyType until)> ShowWait;
  static inline constinit Slot<void()> CloseWait;

  // The main screen, if it is open.
  static inline constinit Slot<void()> ResetRefreshTime, OnJoinSucceeded;
  // It tells once that the network is gone, and again for each request that the player makes.
  static inline constinit Slot<void()> TellOfNextFailure;
};

struct LeaguesSocialSlots {
  static inline constinit Slot<void()> SyncDonations;
  static inline constinit Slot<Decimal()> LifetimeLeaguePoints;  // of the player's profile
  // At kMyProfileUpdateRecieved: the profile's name, avatarId and UseFacebook go into `me`.
  static inline constinit Slot<void(GuildMember& me)> CopyMyProfile;
  static inline constinit Slot<bool()> CanShowProfileWindow;
  // PlayerProfileWindow. `sender` is the window that it goes back to: "guildInfoPopup" or none.
  static inline constinit Slot<void(const GuildMemberRef& member, const std::string& sender)>
      ShowProfileWindow;
};
