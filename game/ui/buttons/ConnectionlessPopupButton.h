#pragma once
// A button that opens one of the game's own popups:
//   <ConnectionlessPopupButton windowType="SettingsWindow"/>
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

// Mostly the names of the popups' classes; those that end in "_d" are retired.
NAMED_ENUM(ConnectionlessWindowType, MoreGamesWindow_d, WatchVideosPopupStandalone, SettingsWindow,
           DailyGoalsPopup, TwinvaleManager, DailyTresure_d, SecretGiftWindow,
           LimitedTimePerksWindow, BonusCollect, BonusPerkInfoWindow, ClubsDailyReport_d,
           UIPlayerProfileHandler, ClubsHowToPlay_d, ConfirmJoinClub_d, OnlinePlayersPopup,
           DonateListFlyout, TopDonorsFlyout, AchievementFlyout, AchievementToast,
           ProgressiveJackpotTooltip, TheVaultWindow, MaxBetTooltip, RebuyBonusWindow,
           GooglePlusWindow, LikePromptWindow, BigWinCollectionInfoWindow, VipStatusBoostWindow,
           NotificationsUpsellPopup, PlayerLevelRewardsPopup, VIPTiersStatusScreen,
           GildmoorCardCollectipons)

class ConnectionlessPopupButton : public Component {
 public:
  static void Describe(ClassTable<ConnectionlessPopupButton>& t);
  ConnectionlessWindowType windowType{};
  bool queueTheWindow = true;  // ahead of nearly all; else at once
  bool onlyWhenNoActiveWindows = false;

  void DetermineTypeAndOpen();

 private:
  void DoPopup(const std::string& className);
};
