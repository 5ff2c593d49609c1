#include <gtest/gtest.h>

#include "game/ads/AdsNonBuyerScore.h"
#include "game/ads/AdsSlots.h"
#include "game/ads/AdsUIController.h"
#include "game/ads/BonusVideoController.h"
#include "game/ads/InterstitialAdsManager.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/config/CompanyDevices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/staff/StaffPage.h"
#include "game/ui/layout/UIReactToBanner.h"
#include "game/ui/layout/UIRoot.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "platform/ads/Adverts.h"
#include "runtime/scene/Frame.h"
#include "runtime/sound/Music.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/tracking/TrackedEvents.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

void SendAdKnobs(const std::string& entries) {
  AdsManager::Instance()->Read(Json::Parse(R"({"video_ad_reward": "500000", )" + entries + "}"));
}

// A player who is old enough for adverts, in a machine, with a video loaded.
class Adverts : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(26);
    ASSERT_TRUE(game.EnterMachine("Age1"));
    game.CloseWindows();
    if (Object* offer = game.Find("PerkBanner")) offer->SetActive(false);  // as a first spin would
    ASSERT_TRUE(game.WaitUntil(BonusVideoController::VideoReady, 15));
    SlotsEngine::Instance()->debug.debugForceLoss = true;  // no win's window gets in the way
  }
  void TearDown() override {
    SystemClock::Thaw();
    RemoveAdsSlots::GetDefaultPackage.Restore();
    RemoveAdsSlots::PurchaseRemoveAds.Restore();
  }

  static AdNetwork& Network() { return ApplovinMaxPlugin::Instance()->Network(); }
  static Decimal Balance() { return Player::Instance().credits(); }
  bool Shows(const char* name, float seconds = 15) {
    bool found = game.WaitUntil([&] { return game.Find(name) != nullptr; }, seconds);
    game.Wait(0.7f);
    return found;
  }
  bool AskForAVideo(bool online = true) {
    if (!game.Find("Watch") && !(game.Tap("VideoButton") && Shows("Watch"))) return false;
    JsonApiRequester::Instance().SetReachable(online);
    return game.Tap("Watch");
  }

  WholeGame game;
};

TEST_F(Adverts, AWatchedVideoPaysOnceHoweverItsWindowIsLeft) {
  TrackedEvents events;
  Decimal before = Balance();
  ASSERT_TRUE(AskForAVideo());
  game.Wait(1.2f);
  TakePicture("video spinning");
  bool musicGoesOn = false;
  Music::Play("ui/click", {.loop = false, .onEnd = [&] { musicGoesOn = true; }});
  EXPECT_FALSE(SlotsEngine::Instance()->IsIdle());
  EXPECT_FALSE(BonusVideoController::Instance()->TryToPlayAd(VideoAdType::adControl, {}));
  ASSERT_TRUE(game.Tap("Film/Reels"));
  EXPECT_EQ(events.last["Ad Clicked"]["Entry Point"].AsText(), "Rewarded Ad Gameplay Button");
  game.Wait(2.2f);
  TakePicture("video won");
  EXPECT_FALSE(musicGoesOn);
  ASSERT_TRUE(Shows("Collect"));
  TakePicture("video collect");
  EXPECT_EQ(game.Read("Earned"), "+500,000");
  EXPECT_EQ(Balance(), before);
  EXPECT_TRUE(musicGoesOn);
  ASSERT_TRUE(game.Tap("Collect"));
  game.Tap("Collect");
  ASSERT_TRUE(Shows("Watch"));
  TakePicture("video offer");
  EXPECT_EQ(Balance(), before + 500000);

  ASSERT_TRUE(AskForAVideo());
  ASSERT_TRUE(Shows("Collect"));
  game.Press("Escape");
  game.Wait(1);
  EXPECT_EQ(Balance(), before + 1000000);
  EXPECT_EQ(Player::Instance().properties.total_videos_watched, 2);
  EXPECT_EQ(events.count["rewarded_video"], 2);
  ASSERT_TRUE(game.Tap("VideoButton"));
  EXPECT_TRUE(Shows("Watch"));
}

TEST_F(Adverts, AutospinTakesNoBetBeforeTheWindowThatFollowsAVideo) {
  ButtonAutoSpin::Instance()->StartAutoSpin();
  game.Wait(1);
  ASSERT_TRUE(BonusVideoController::Instance()->TryToPlayAd(VideoAdType::rewardedVideo, {}));
  ASSERT_TRUE(game.WaitUntil([] { return BonusVideoController::CoinsOwed() > 0; }, 20));
  const Decimal before = Balance();
  ASSERT_TRUE(Shows("Collect"));
  EXPECT_EQ(Balance(), before);
}

TEST_F(Adverts, AVideoWhoseWindowIsNeverSeenPaysInTheNextScene) {
  Decimal before = Balance();
  VideoSlots::Of(VideoAdType::rewardedVideo).Completed.Replace([] {});
  ASSERT_TRUE(AskForAVideo());
  ASSERT_TRUE(game.WaitUntil([] { return BonusVideoController::CoinsOwed() > 0; }, 20));
  game.Wait(5);
  VideoSlots::Of(VideoAdType::rewardedVideo).Completed.Restore();
  EXPECT_EQ(Balance(), before);
  ASSERT_TRUE(game.EnterLobby());
  EXPECT_EQ(Balance(), before + 500000);
  ASSERT_TRUE(game.EnterMachine("Age1"));
  EXPECT_EQ(Balance(), before + 500000);
}

TEST_F(Adverts, AVideoThatFailsPaysNothingAndHoldsNothing) {
  struct Case {
    AdFault fault;
    bool skips;
    const char* button;
  };
  for (Case c :
       {Case{AdFault::None, true, "Again"}, Case{AdFault::Lags, true, "Again"},
        Case{AdFault::ClosesEarly, false, "Again"}, Case{AdFault::FailsToShow, false, "Again"},
        Case{AdFault::NoFill, true, "Again"}, Case{AdFault::NoFill, false, "Ok"}}) {
    SCOPED_TRACE(EnumName(c.fault));
    Decimal before = Balance();
    game.WaitUntil(BonusVideoController::VideoReady, 10);
    Network().fault = c.fault;
    ASSERT_TRUE(AskForAVideo());
    game.Wait(1);
    if (c.skips) game.Press("Escape");
    ASSERT_TRUE(Shows(c.button));
    TakePicture(std::string("video ") + c.button);
    EXPECT_FALSE(InterstitialAdsManager::ShowingVideoOrInterstitial);
    EXPECT_FALSE(BonusVideoController::Instance()->currentlyWatchingAd());
    ASSERT_TRUE(game.CloseWindows());
    EXPECT_EQ(Balance(), before);
    EXPECT_TRUE(SlotsEngine::Instance()->IsIdle());
    game.Wait(0.5f);
  }
  Network().fault = AdFault::None;
  EXPECT_TRUE(game.WaitUntil(BonusVideoController::VideoReady, 3));
}

TEST_F(Adverts, TheOfferComesBackAfterNoConnectionAndAfterAnEarlyEnd) {
  ASSERT_TRUE(AskForAVideo(false));
  ASSERT_TRUE(Shows("NoConnectionPopup"));
  ASSERT_TRUE(game.Tap("Buttons/First"));
  ASSERT_TRUE(Shows("Watch"));
  ASSERT_TRUE(AskForAVideo());
  ASSERT_TRUE(Shows("Skip"));
  ASSERT_TRUE(game.Tap("Skip"));
  ASSERT_TRUE(Shows("Again"));
  ASSERT_TRUE(game.Tap("Again"));
  EXPECT_TRUE(Shows("Collect"));
}

TEST_F(Adverts, AVideoThatWasWatchedIsPaidWhenTheGameQuits) {
  Decimal before = Balance();
  ConnectionlessPopupManager::EnableWindow("WatchVideosPopupStandalone", 1, true);
  ASSERT_TRUE(Shows("WatchVideosPopupStandalone"));
  TakePicture("video standalone");
  ASSERT_TRUE(game.Tap("Buttons/First"));
  ASSERT_TRUE(Shows("Collect"));
  Frame::Quit();
  EXPECT_EQ(Balance(), before + 500000);
}

TEST_F(Adverts, TheSessionGoesOnAfterAnAdvert) {
  TrackedEvents events;
  ASSERT_TRUE(AskForAVideo() && Shows("Collect"));
  game.Wait(3);
  EXPECT_EQ(events.count["Start Session"], 0);
}

TEST_F(Adverts, QuittingDuringAnAdvertEndsTheSession) {
  TrackedEvents events;
  ASSERT_TRUE(AskForAVideo() && Shows("Skip"));
  EXPECT_EQ(events.count["End Session"], 0);
  Frame::Quit();
  EXPECT_EQ(events.count["End Session"], 1);
  EXPECT_EQ(events.last["End Session"]["Intent"], "Ads");
}

TEST_F(Adverts, LeavingTheStoreWithoutAPurchaseOffersAVideo) {
  auto offers = [this](const PurchaseRef& purchase) {
    NotificationCenter::PostNotification(nullptr, kStoreClose, purchase);
    return Shows("Watch", 2);
  };
  EXPECT_FALSE(offers(nullptr));
  SendAdKnobs(R"("video_ads": {"popup": {"en": true}})");
  EXPECT_FALSE(offers(std::make_shared<PurchaseModel>()));
  NotificationCenter::PostNotification(nullptr, kPurchaseFailed, std::nullopt);
  using enum MaxVideoAdTag;
  for (MaxVideoAdTag tag : {rewarded_purchase_fail, Rewarded_Ad_Gameplay_Leave_Store}) {
    ASSERT_TRUE(offers(nullptr) && AskForAVideo() && Shows("Collect"));
    EXPECT_EQ(ApplovinMaxPlugin::Instance()->CurrentVideoAdTag(), tag);
    ASSERT_TRUE(game.CloseWindows());
  }
}

TEST_F(Adverts, AfterAVideoForThePowerPlayTheNextStillPaysCoins) {
  ASSERT_TRUE(BonusVideoController::Instance()->TryToPlayAd(
      VideoAdType::freePowerPlay, VideoAdEntryPoint::Rewarded_Ad_Activate_Power_Play));
  ASSERT_TRUE(
      game.WaitUntil([] { return !BonusVideoController::Instance()->currentlyWatchingAd(); }, 60));
  ASSERT_TRUE(game.WaitUntil(BonusVideoController::VideoReady, 30));
  ASSERT_TRUE(game.CloseWindows() && AskForAVideo() && Shows("Collect"));
}

TEST_F(Adverts, EachWayOfMakingRoomForTheBannerIsUndone) {
  using enum BannerReaction;
  struct Case {
    BannerReaction mode;
    float top, scale;
  };
  ASSERT_TRUE(Shows("BannerAdvert"));
  for (Case c : {Case{YOffset, -2, 1}, Case{ScaleDown, 85, 0.85f}, Case{CanvasScaler, 85, 0.85f},
                 Case{CanvasOffsetTop, 80, 1}, Case{XOffset, 100, 1}}) {
    SCOPED_TRACE(EnumName(c.mode));
    Object* box = Object::Make("Box");
    Sprite* sprite = box->Add<Sprite>();
    sprite->size = {200, 200};
    auto* reaction = box->Add<UIReactToBanner>();
    reaction->SetMode(c.mode);
    reaction->yOffsetPercentage = 0.1f;
    auto top = [&] { return box->Position().y + sprite->Size().y / 2 * box->Scale().y; };
    AdsUIController::Instance()->ResumeBanner();
    game.Wait(3);
    EXPECT_NEAR(top(), c.top, 0.01);
    EXPECT_FLOAT_EQ(box->Scale().x, c.scale);
    AdsUIController::Instance()->HideBanner();
    game.Wait(0.5f);
    EXPECT_NEAR(top(), 100, 0.01);
  }
}

TEST_F(Adverts, TheNetworksOwnScreenSwitchesItsFaults) {
  Network().ShowMediationDebugger();
  ASSERT_TRUE(Shows("AdTestSuite") && game.Tap("Buttons/First"));
  game.Wait(0.5f);
  TakePicture("test suite");
  EXPECT_EQ(Network().fault, AdFault::NoFill);
  ASSERT_TRUE(game.Tap("AdTestSuite/Close"));
  EXPECT_FALSE(Shows("AdTestSuite", 0));
}

TEST_F(Adverts, TheBannerShowsInAMachineAloneAndTheScreenMakesRoom) {
  auto height = [] { return Scenes::Find<UIRoot>()->manualHeight; };
  ASSERT_TRUE(Shows("BannerAdvert"));
  EXPECT_EQ(height(), 1189);
  TakePicture("banner");
  game.Resize(1024, 768);
  game.Wait(3);
  TakePicture("banner 4 to 3");

  // The store, twice in a row: the banner that was on its way stays away.
  for (NoticeName notice :
       {NoticeName(kStoreOpened), NoticeName(kStoreClose), NoticeName(kStoreOpened)}) {
    NotificationCenter::PostNotification({nullptr, std::string(notice), {}});
  }
  EXPECT_FALSE(Shows("BannerAdvert", 3));
  EXPECT_EQ(height(), 1080);
  NotificationCenter::PostNotification(nullptr, kStoreClose, std::nullopt);
  EXPECT_TRUE(Shows("BannerAdvert", 3));

  ASSERT_TRUE(game.EnterLobby());
  EXPECT_FALSE(Shows("BannerAdvert", 3));
}

TEST_F(Adverts, InterstitialsComeBySpinsAndByIdleTime) {
  SendAdKnobs(R"("android_games_to_show": 2, "android_minutes_displayAd": 3,
                 "interstitial_ads": {"on_level": {"enabled": false}})");
  auto spin = [this] {
    NotificationCenter::PostNotification(nullptr, kSpinStarted);
    NotificationCenter::PostNotification(nullptr, kSpinEnded);
    return Shows("Advert", 0.5f);
  };
  EXPECT_FALSE(spin());
  EXPECT_FALSE(spin());  // which starts the first load
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(Shows("Advert", 30));
  game.Press("Escape");
  game.Wait(0.2f);
  EXPECT_TRUE(Advert::Showing());  // not yet
  ASSERT_TRUE(game.WaitUntil([] { return !Advert::Showing(); }));
  EXPECT_FALSE(SlotsEngine::Instance()->HasOverlay("Advert"));
  EXPECT_FALSE(spin());

  SystemClock::Advance(TimeSpan::Minutes(2));
  EXPECT_FALSE(Shows("Advert", 6));
  SystemClock::Advance(TimeSpan::Minutes(2));
  EXPECT_TRUE(Shows("Advert", 6));
  EXPECT_EQ(Player::Instance().adsCount, 2);
}

TEST_F(Adverts, TheOfferToBuyThemOffComesOnceAWeekAndFromTheSettings) {
  static std::vector<int> bought;
  bought.clear();
  RemoveAdsSlots::GetDefaultPackage.Replace(
      [] { return std::optional<RemoveAdsSlots::Package>({"id_removeAds2", "$11.99", 5500000}); });
  RemoveAdsSlots::PurchaseRemoveAds.Replace(
      [](const std::string&, auto point) { bought.push_back(static_cast<int>(point)); });
  SendAdKnobs(R"("n_a": {"sts": 2})");
  NotificationCenter::PostNotification(nullptr, kSpinEnded);
  EXPECT_EQ(AdsUIController::Instance()->SpinsCount(), 1);
  ASSERT_TRUE(game.Spin());
  ASSERT_TRUE(Shows("NoAdsPopup"));
  EXPECT_EQ(game.Read("Pitch"), "Remove all ads for $11.99\nand get 5,500,000 Coins");
  game.Wait(1);  // its first moment takes no tap
  game.Tap("Buy");
  game.Tap("Buy");
  NotificationCenter::PostNotification(nullptr, kPurchaseFailed, std::nullopt);
  game.Tap("Buy");
  EXPECT_EQ(bought, (std::vector{80, 80}));
  ASSERT_TRUE(game.CloseWindows());
  EXPECT_FALSE(AdsUIController::Instance()->CanShowNoAdsOnSpins());
  SystemClock::Advance(TimeSpan::Days(7.1));
  EXPECT_TRUE(AdsUIController::Instance()->CanShowNoAdsOnSpins());

  ASSERT_TRUE(game.Tap("Settings") && Shows("RemoveAds") && game.Tap("RemoveAds") && Shows("Buy"));
  game.Press("Escape");
  ASSERT_TRUE(Shows("RemoveAds") && game.Tap("RemoveAds") && Shows("Buy"));
  game.Wait(1);
  ASSERT_TRUE(game.Tap("Buy"));
  EXPECT_EQ(bought.back(), 12);
  Player::Instance().total_purchased = 11.99f;
  Player::Instance().last_purchase = SystemClock::UtcNow();
  NotificationCenter::PostNotification(nullptr, kPurchaseCompleted, std::nullopt);
  game.Wait(3);
  for (const char* gone : {"NoAdsPopup", "SettingsWindow", "BannerAdvert", "VideoButton"}) {
    EXPECT_FALSE(game.Find(gone)) << gone;
  }
}

TEST(AdPolicy, AKnobThatCannotBeReadStopsNoOther) {
  WholeGame game;
  game.Wait(1);
  AdsManager& ads = *AdsManager::Instance();
  game.Complaints();
  SendAdKnobs(R"("banner_ads": {"level": "soon", "enabled": "FALSE"}, "n_a": 7,
                 "video_ads": {"level": "1,000"}, "android_games_to_show": "2e1",
                 "interstitial_ads": {"on_level": {}})");
  EXPECT_NE(game.Complaints(), "");
  EXPECT_EQ(ads.bannerConfig.UnlockLevel, 26);
  EXPECT_FALSE(ads.bannerConfig.Enabled);
  EXPECT_EQ(ads.videoConfig.UnlockLevel, 1000);
  EXPECT_EQ(ads.SpinsToShowInterstitial(), 20);
  EXPECT_EQ(ads.interstitialConfig.ToString(),
            "[AdConfig] Enabled: True, UnlockLevel: 25, Seconds: 60, AllowedContext: [3,1,2,6]");
  for (const char* reward : {"5000", "\"-5\"", "\"lots\""}) {
    ads.Read(Json::Parse(std::string(R"({"a": 1, "video_ad_reward": )") + reward + "}"));
    EXPECT_EQ(ads.GetVideoAdRewardValue(), 0) << reward;
  }
}

TEST(AdPolicy, QuietTimesComeFromVideosPurchasesAndTheLastInterstitial) {
  SystemClock::Freeze(DateTime(2027, 1, 31, 10));
  WholeGame game;
  game.Wait(1);
  game.SetLevel(26);
  SendAdKnobs(R"("interstitial_ads": {"on_level": {}})");
  AdsManager& ads = *AdsManager::Instance();
  EXPECT_FALSE(ads.InterstitialEnabled(InterstitialContext::OnAppStart));
  EXPECT_TRUE(ads.InterstitialEnabled(InterstitialContext::OnLevelComplete));
  SystemClock::Advance(TimeSpan::Seconds(59));
  EXPECT_FALSE(ads.InterstitialEnabled(InterstitialContext::OnLevelComplete));

  for (int i = 0; i < 10; ++i) ads.SetAdsWatched(ads.AdsWatched() + 1);
  EXPECT_EQ(ads.AdsCooldownEnd(), SystemClock::UtcNow() + TimeSpan::Hours(48));
  EXPECT_FALSE(ads.AdsAllowed());

  Player::Instance().last_purchase = DateTime(2027, 1, 31, 10);
  SystemClock::Freeze(DateTime(2027, 2, 28, 9));
  EXPECT_FALSE(ads.AdsAllowed());
  SystemClock::Advance(TimeSpan::Hours(1));
  EXPECT_TRUE(ads.AdsAllowed());
  SystemClock::Thaw();
}

TEST(AdPolicy, TheScoreCountsAChangedBetOnce) {
  Stage stage;
  AdsNonBuyerScore::CurrentBet = 1000;
  for (int bet : {5000, 5000, 1000}) AdsNonBuyerScore::CompareBet(bet);
  AdsNonBuyerScore::SetScore(0);
  EXPECT_EQ(AdsNonBuyerScore::Score(), 97);
}

TEST(AdPolicy, TheStaffMoveTheScoreAndLeaveItsSwitchOff) {
  Stage stage;
  CompanyDevices::ReturnType(true);
  const auto& rows = StaffPage::Find("DebugOptions_Ads")->Options();
  std::ranges::find(rows, "-10", &StaffOption::label)->press();
  EXPECT_EQ(std::ranges::find(rows, "current", &StaffOption::label)->read().AsText(), "90");
  EXPECT_FALSE(AdsNonBuyerScore::HackEnabled);
  CompanyDevices::ReturnType(false);
}

}  // namespace
