// The items of the bonus menu. Those for more games and for feedback are with their features.
#include <utility>

#include "core/Text.h"
#include "game/ads/AdsManager.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/friendship/FriendshipPrizeManager.h"
#include "game/bonuses/friendship/FriendshipPrizeWindow.h"
#include "game/bonuses/gifts/CashBackController.h"
#include "game/bonuses/menu/BonusMenuItemSlots.h"
#include "game/bonuses/menu/BonusMenuPopup.h"
#include "game/bonuses/wheel/BonusWheelManager.h"
#include "game/net/JsonApiRequester.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/player/LastPurchaseDate.h"
#include "game/player/Player.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/store/StoreController.h"
#include "game/tracking/TrackingComponent.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "runtime/scene/Describe.h"

// "Try again" leads back to the menu, the close button doesn't.
static void TellThatItNeedsInternet(const char* origin, const std::string& feature) {
  // The translated text has a placeholder for the feature, so callers pass a name that is already
  // localized.
  const std::string text = Localization::Localize("this_requires_internet");
  NoConnectionPopup::ShowPopup(origin, Format(text, {feature}),
                               NoConnectionPopup::Again(&BonusMenuController::ShowMenu));
}

// The simplest of the items: the rest of its behaviour comes from BMI_Abstract and from the source
// filled for BONUS_WHEEL.
class BMI_BonusWheel : public BMI_Abstract {
  Bonuses GetBonusType() const override { return Bonuses::BONUS_WHEEL; }
  std::string GetFeatureNameString() const override {
    return Localization::Localize("bonus_wheel_upper");
  }
  void HandleBonusClicked() override {
    // True leaves ReturnToMenu set, so the menu comes back once a screen posts the return check.
    CloseBonusMenuPopup(true);
    BonusWheelManager::ShowWindow(128);
  }
};
REGISTER_COMPONENT(BMI_BonusWheel, BMI_Abstract)

class BMI_StoreGift : public BMI_Abstract {
  Bonuses GetBonusType() const override { return Bonuses::STORE_GIFT; }
  std::string GetFeatureNameString() const override {
    return Localization::Localize("store_gift_upper");
  }
  void HandleBonusClicked() override {
    CloseBonusMenuPopup(true);
    // Set before the store opens, so that it is already in place for whatever is bought there.
    PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::StoreGiftButton_BonusMenu;
    StoreController::ShowBuyWindow();
  }
};
REGISTER_COMPONENT(BMI_StoreGift, BMI_Abstract)

class BMI_CashBack : public BMI_Abstract {
  Bonuses GetBonusType() const override { return Bonuses::CASH_BACK; }
  std::string GetFeatureNameString() const override {
    return Localization::Localize("cash_back_upper");
  }
  bool IsLocked() const override {
    // The missing controller is tested first and counts as locked.
    return !CashBackController::Instance() || !CashBackController::IsCashBackUnlocked();
  }
  LockedTexts GetLockedExplanation() const override {
    // Built from the tier constant, so the text on the item follows if the lowest tier that
    // unlocks the feature is changed.
    return Requires(Str(Localization::Localize("vip_upper"), " ",
                        ToUpper(EnumName(CashBackController::MIN_TIER_UNLOCKED))));
  }
  void HandleBonusClicked() override {
    CloseBonusMenuPopup(true);
    // A locked item can still be tapped, and then leads to the store instead of the cash back
    // window.
    if (IsLocked()) return StoreController::ShowBuyWindow();
    ConnectionlessPopupManager::EnableWindow("CashBackPopup", 128, true);
  }
};
REGISTER_COMPONENT(BMI_CashBack, BMI_Abstract)

class BMI_Video_Bonus : public BMI_Abstract {
  Bonuses GetBonusType() const override { return Bonuses::VIDEO_BONUS; }
  std::string GetFeatureNameString() const override {
    return Localization::Localize("free_coins_upper");
  }
  bool FeatureCanBeShown() const override {
    // Used without a check, so the AdsManager must exist before the menu asks its items whether
    // they can be shown.
    const AdsManager& ads = *AdsManager::Instance();
    const AdConfig& videos = ads.videoConfig;
    if (!BonusVideoController::Instance() || !ads.VideoEnabled()) return false;
    // Players who have bought nothing see the item. Buyers see it only if PayEnabled is on and
    // their last purchase is long enough ago: with RewardedVideoLapsedDays at 30, one who bought
    // yesterday doesn't.
    return !AdsManager::PlayerIsPurchaser() ||
           (videos.PayEnabled &&
            IsEnoughLapsedDaysFromLastPurchase(videos.RewardedVideoLapsedDays));
  }
  bool IsLocked() const override {
    // Locked for either of two reasons, no video ready or too low a level. A player exactly at
    // UnlockLevel is let in.
    return !BonusVideoController::VideoReady() ||
           Player::Instance().level() < AdsManager::Instance()->videoConfig.UnlockLevel;
  }
  LockedTexts GetLockedExplanation() const override {
    // Only the center text is used, and it is the same for both reasons.
    return {"", "", Localization::Localize("unavailable_upper")};
  }
  // UpdateLogic calls this last, so the lock picture stays hidden even while LockedGroup and its
  // text are on.
  void UpdateButtonState() override { SharedContent().LockSprite->SetActive(false); }
  void HandleBonusClicked() override {
    // The menu stays open behind a refusal; it is closed only when the video popup is about to
    // open.
    if (IsLocked()) return Refuse();
    CloseBonusMenuPopup(true);
    BonusVideoController::Instance()->OpenWatchVideoPopup(
        VideoAdEntryPoint::Rewarded_Ad_Bonus_Menu_Button);
  }
};
REGISTER_COMPONENT(BMI_Video_Bonus, BMI_Abstract)

class BMI_Friendship : public BMI_Abstract {
 public:
  static void Describe(ClassTable<BMI_Friendship>& t) {
    t.Field("NoFriends", &BMI_Friendship::NoFriends);
    t.Field("HasFriendsMiniDisplay", &BMI_Friendship::HasFriendsMiniDisplay);
    // The notice refreshes the item while the menu is open, for instance when a prize arrives from
    // the server.
    t.Call(kFriendshipPrizeSync, &BMI_Friendship::OnFriendshipPrizeSync);
  }

  Ref<Object> NoFriends;
  Ref<FriendshipPrizeMiniDisplay> HasFriendsMiniDisplay;

  void OnCreated() override { NotificationCenter::AddObserver(this, kFriendshipPrizeSync); }
  void OnEnabled() override { OnFriendshipPrizeSync(); }

 private:
  static constexpr float kTipSeconds = 4.5f;
  static FriendshipPrizeManager* Prizes() { return FriendshipPrizeManager::Instance(); }

  std::string GetFeatureNameString() const override {
    return Localization::Localize("fshp_prz_friendship_upper");
  }
  bool FeatureShowsTimer() const override { return false; }
  // A missing manager counts as locked, and the test for it has to come first.
  bool IsLocked() const override { return !Prizes() || !Prizes()->IsAvailable(); }
  LockedTexts GetLockedExplanation() const override { return Requires("FACEBOOK"); }
  // Readiness comes straight from the prize manager, not from the table in BonusMenuSlots. The
  // manager is used without a check, so IsLocked must be ruled out before this is asked.
  bool BonusReadyToCollect() const override {
    return Prizes()->HasPrizeToCollect() || Prizes()->CanGrantPrize();
  }

  void UpdateButtonState() override {
    // Exactly one of the two is on. NoFriends also stands in whenever there are friends but no
    // prize is ready.
    NoFriends->SetActive(!IsReady());
    HasFriendsMiniDisplay->SetActive(IsReady());
  }

  // Serves both the notice and each opening, so the item's state and the small display are renewed
  // together.
  void OnFriendshipPrizeSync() {
    UpdateLogic();
    HasFriendsMiniDisplay->RefreshDisplay();
  }

  void HandleBonusClicked() override {
    // The connection is tested before anything else, so being offline is reported even when a
    // prize is ready or the item is locked.
    if (!JsonApiRequester::Instance().Reachable()) {
      // False, because the popup's own "try again" opens the menu; a return check mustn't open it
      // as well.
      CloseBonusMenuPopup(false);
      TellThatItNeedsInternet("FriendshipBonusMenu",
                              Localization::Localize("fshp_friendship_prize"));
    } else if (IsReady()) {
      CloseBonusMenuPopup(true);
      Prizes()->SetupAndShowWindow(false);
    } else if (!IsLocked()) {
      // Unlocked but with no prize yet: the menu stays open and a tooltip explains for 4.5
      // seconds.
      SharedContent().ShowToolTip(FriendshipPrizeManager::GetTooltipExplanation(), kTipSeconds);
    } else {
      AskForLogin();
    }
  }

  void AskForLogin() {
    constexpr auto kLogin = FacebookPlugin::FBTasks::TASK_LOGIN;
    if (FacebookPlugin::TaskAvailable(kLogin)) {
      // Set before the login starts, so that it is in place if the login sends the app to the
      // background.
      TrackingComponent::CurrentIntent = AppPauseIntent::Facebook;
      return FacebookPlugin::PerformTask(kLogin);
    }
    // Reached when no login can be started. If the player is already logged in, the basic info is
    // fetched again and the tooltip says "fshp_later"; otherwise it says "fshp_no_login".
    const bool loggedIn = FacebookPlugin::TaskComplete(kLogin);
    if (loggedIn) FacebookPlugin::RetrieveBasicInfo(false);
    SharedContent().ShowToolTip(Localization::Localize(loggedIn ? "fshp_later" : "fshp_no_login"),
                                kTipSeconds);
  }
};
REGISTER_COMPONENT(BMI_Friendship, BMI_Abstract)

class BMI_Donations : public BMI_Abstract {
  using Donations = DonationMenuSlots;
  // Up to and including 10 donations are shown one after another; from 11 on, a single window
  // takes them all.
  static constexpr int kMostOneByOne = 10;

  Bonuses GetBonusType() const override { return Bonuses::DONATIONS; }
  std::string GetFeatureNameString() const override {
    return Localization::Localize("donations_upper");
  }
  bool FeatureCanBeShown() const override { return Donations::IsAvailable(); }
  bool FeatureShowsTimer() const override { return false; }

  // Each donation's window leads back to the menu, which goes on to the next.
  void OnEnabled() override {
    UpdateLogic();
    // The flag is cleared as it is read, so one return to the menu continues the series once, and
    // an ordinary opening doesn't start it.
    if (std::exchange(collectAll, false) && IsReady()) Start(CollectNext());
  }
  Routine CollectNext() {
    // CollectDonations closes the menu again, so it waits a frame rather than switching the popup
    // off while it is still being enabled.
    co_await NextFrame();
    // Asked afresh, since the number may have changed during the frame.
    if (Donations::UncollectedDonations() > 0) CollectDonations();
  }

  void HandleBonusClicked() override {
    if (!JsonApiRequester::Instance().Reachable()) {
      CloseBonusMenuPopup(false);
      TellThatItNeedsInternet("DonationBonusMenu", Localization::Localize("donations"));
    } else if (IsReady()) {
      CollectDonations();
    } else {
      CloseBonusMenuPopup(true);
      // With nothing to collect, a tap opens the donations window itself.
      CanvasWindowManager::Instance()->ShowCanvasMonolith("UIDonationsPopup", 128);
    }
  }

  void CollectDonations() {
    CloseBonusMenuPopup(true);
    const int waiting = Donations::UncollectedDonations();
    if (waiting > kMostOneByOne) {
      CanvasWindowManager::Instance()->ShowCanvasMonolith("DonationReceivedMultiWindow", 128);
      return;
    }
    // With 3 waiting and one collected at each step, the flag is true at 3 and at 2 and false at
    // 1. The menu therefore moves on twice by itself and stays open after the last window.
    collectAll = waiting > 1;
    Donations::ShowCollectableDonation();
  }

  // Has to outlast the closing of the menu. It can live here because closing only switches the
  // popup off and keeps its items.
  bool collectAll = false;
};
REGISTER_COMPONENT(BMI_Donations, BMI_Abstract)

class BMI_LeaguePro : public BMI_Abstract {
  using Leagues = LeagueProMenuSlots;

  Bonuses GetBonusType() const override { return Bonuses::LEAGUE_PASS; }
  std::string GetFeatureNameString() const override {
    return Localization::Localize("league_pass_upper");
  }
  bool FeatureCanBeShown() const override { return Leagues::FeatureCanBeShown(); }
  // The timer belongs to a running membership; without one there is no time to show.
  bool FeatureShowsTimer() const override { return Leagues::isProMembershipActive(); }

  void HandleBonusClicked() override {
    // False for all the branches below: none of them brings the menu back through the return
    // check. Offline, the popup's "try again" still can.
    CloseBonusMenuPopup(false);
    if (!JsonApiRequester::Instance().Reachable()) {
      TellThatItNeedsInternet("OnClickLoadClub", GetFeatureNameString());
      Leagues::RequestInitialData();
    } else if (!Leagues::HasGuild()) {
      // A player without a guild is sent to the clubs first, even if a membership is active.
      Leagues::OpenClubScene();
    } else if (Leagues::isProMembershipActive()) {
      CanvasWindowManager::Instance()->ShowCanvasMonolith("LeaguesUIProBonusPopup", 128);
    } else {
      // Must precede the offer, so that a purchase made from it finds this entry point already
      // set.
      PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Leagues_ProMembership_Bonus_Menu;
      Leagues::OfferProMembership();
    }
  }
};
REGISTER_COMPONENT(BMI_LeaguePro, BMI_Abstract)
