#include <gtest/gtest.h>

#include "game/ads/AdsUIController.h"
#include "game/ads/BonusVideoController.h"
#include "game/player/Player.h"
#include "game/services/ads/RemoveAdsPurchaseHandler.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class AdsControl : public testing::Test {
 protected:
  void Open(const std::string& serverUrl) {
    game.emplace(WholeGame::Options{.server = serverUrl});
    ASSERT_TRUE(game->EnterLobby());
    game->SetLevel(26);
    ASSERT_TRUE(game->EnterMachine("Age1") && game->CloseWindows());
    ASSERT_TRUE(game->WaitUntil(BonusVideoController::VideoReady, 15));
    ASSERT_TRUE(Shows("NoAdsButton") && game->Tap("NoAdsButton") && Shows("AdsControlPopup"));
  }
  bool Shows(const char* name) {
    bool found = PlayUntil([&] { return game->Find(name) != nullptr; });
    game->Wait(0.7f);
    return found;
  }

  LocalServer server;
  std::optional<WholeGame> game;
};

TEST_F(AdsControl, BuyingThemOffPaysWhatWasPromisedAndEndsTheBanner) {
  ASSERT_NO_FATAL_FAILURE(Open(server.url));
  EXPECT_EQ(game->Read("BuyOff/Label"), "REMOVE ADS for $4.99");
  EXPECT_EQ(RemoveAdsPurchaseHandler::GetPackageByPricePoint("9.99")->id, "id_removeAds3");
  const std::string promise = game->Read("AdsControlPopup/Content/Bonus");
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(game->Tap("BuyOff") && PlayUntil(BillingSheet::Showing) && Till::Confirm(*game));
  EXPECT_EQ(promise,
            Str(" +", FormatNumber(Player::Instance().credits() - before, "#,##0"), " BONUS"));
  EXPECT_FALSE(AdsUIController::Instance()->BannerShowing() || game->Find("NoAdsButton"));
}

TEST_F(AdsControl, AnAwardOfNoAdsEndsTheBannerAtOnce) {
  ASSERT_NO_FATAL_FAILURE(Open(server.url));
  game->Press("Escape");
  ASSERT_TRUE(PlayUntil([] { return AdsUIController::Instance()->BannerShowing(); }));
  Player::Instance().no_ads = 2;
  game->Step();
  EXPECT_FALSE(AdsUIController::Instance()->BannerShowing());
  AdsUIController::Instance()->ResumeBanner();
  game->Wait(3);
  EXPECT_FALSE(AdsUIController::Instance()->BannerShowing());
}

TEST_F(AdsControl, TheFifthVideoEarnsADay) {
  ASSERT_NO_FATAL_FAILURE(Open(server.url));
  EXPECT_EQ(game->Read("AdsControlPopup/Timer/Left"), "0s");
  AdsManager::SetAdsWatched(4);
  ASSERT_TRUE(game->Tap("AdsControlPopup/Content/Watch"));
  BonusVideoController& videos = *BonusVideoController::Instance();
  ASSERT_TRUE(PlayUntil([&] { return videos.currentlyWatchingAd(); }));
  ApplovinMaxPlugin::Instance()->Network().fault = AdFault::NoFill;  // for the next one
  ASSERT_TRUE(game->WaitUntil([&] { return !videos.currentlyWatchingAd(); }, 20));
  ASSERT_TRUE(Shows("AdsControlPopup"));
  EXPECT_EQ(game->Read("AdsControlPopup/Content/Bar/Count"), "0/5");
  EXPECT_TRUE(game->Read("AdsControlPopup/Timer/Left").starts_with("23h "));
  EXPECT_FALSE(AdsUIController::Instance()->BannerShowing());

  ASSERT_TRUE(game->Tap("AdsControlPopup/Content/Watch") && Shows("VideoNotAvailablePopup"));
  game->Press("Escape");
  EXPECT_TRUE(Shows("AdsControlPopup"));
}

TEST_F(AdsControl, WithoutTheNetworkItSaysSoAndComesBack) {
  ASSERT_NO_FATAL_FAILURE(Open("http://127.0.0.1:1"));
  for (const char* button : {"BuyOff", "BuyOff", "AdsControlPopup/Content/Watch"}) {
    game->Wait(1);  // a window that comes back takes no tap at first
    ASSERT_TRUE(game->Tap(button) && Shows("NoConnectionPopup"));
    game->Press("Escape");
    ASSERT_TRUE(Shows("AdsControlPopup"));
  }
}

}  // namespace
