#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/config/GameNames.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "runtime/widgets/Button.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// A club's member in the leagues' scene.
class ProAndPowerPlay : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(20);
    ASSERT_TRUE(game.CloseWindows());
    ASSERT_TRUE(PlayUntil([] { return Data() && !Data()->GuildsToJoin().empty(); }));
    const auto clubs = Data()->GuildsToJoin();
    Data()->JoinGuild((*std::ranges::find(clubs, false, &Guild::InviteRequired))->Id());
    ASSERT_TRUE(PlayUntil([] { return Data()->MyGuild() != nullptr; }));
    Data()->CollectFirstGuildReward();
    ASSERT_TRUE(game.EnterLeagues() && game.CloseWindows());
  }
  void TearDown() override { CanopexGames::currentGame = CanopexGames::GameNames::Skarnholt; }
  void Look(const char* name) {
    game.Wait(1.2f);
    TakePicture(Str("pro-", name));
  }
  bool Usable(const char* button) {
    Object* object = game.Find(button);
    return object && object->Get<Button>()->IsUsable();
  }
  static LeaguesDataController* Data() { return LeaguesManager::DAO(); }
  static LeaguesPowerPlay& Play() { return LeaguesManager::Instance()->PowerPlay; }

  LocalServer server;
  WholeGame game{{.server = server.url}};
};

}  // namespace

TEST_F(ProAndPowerPlay, APassPaysItsDailyCoinsOnce) {
  LeaguesScreenSlots::ShowProBonus();
  game.Wait(1);
  EXPECT_FALSE(game.Find("LeaguesUIProBonusPopup")) << "not a member yet";
  ASSERT_TRUE(game.Tap("GetPro/Offer"));
  Look("promo");
  ASSERT_TRUE(game.Tap("Promo/Buy"));
  Look("passes");
  EXPECT_FALSE(game.Find("Laurels"));
  ASSERT_TRUE(game.Tap("Pass2"));
  EXPECT_TRUE(game.Find("Laurels"));
  ASSERT_TRUE(game.Tap("LeaguesUIProMembershipPopup/Buttons/Second"));
  game.Wait(1);
  ASSERT_TRUE(game.Find("BenefitsWindow"));
  game.Press("Escape");
  game.Wait(1);
  ASSERT_TRUE(game.Tap("LeaguesUIProMembershipPopup/Buttons/First") && Till::Confirm(game));
  ASSERT_TRUE(PlayUntil([] { return Data()->MyProfile()->isProMembershipActive; }));
  EXPECT_EQ(Data()->MyProfile()->proMembershipLevel, 2);

  ASSERT_TRUE(PlayUntil([&] {
    if (game.Find("StoreReceiptConsolidated")) game.Press("Escape");
    return game.Find("LeaguesUIProBonusPopup") != nullptr;
  }));
  Look("bonus");
  const Decimal before = Player::Instance().credits();
  server.Set(Json::MakeMap({{"trouble", "error"}}));
  ASSERT_TRUE(game.Tap("LeaguesUIProBonusPopup/Buttons/First"));
  ASSERT_TRUE(PlayUntil([&] { return Usable("LeaguesUIProBonusPopup/Buttons/First"); }))
      << "no answer";
  EXPECT_EQ(Player::Instance().credits(), before);

  server.Set({});
  ASSERT_TRUE(game.Tap("LeaguesUIProBonusPopup/Buttons/First"));
  game.Tap("LeaguesUIProBonusPopup/Buttons/First");
  ASSERT_TRUE(PlayUntil([&] { return Player::Instance().credits() > before; }));
  Look("paid");
  EXPECT_EQ(Player::Instance().credits(), before + Data()->DailyProReward());
  EXPECT_FALSE(Usable("LeaguesUIProBonusPopup/Buttons/First"));
  EXPECT_TRUE(Contains(game.Read("LeaguesUIProBonusPopup/Buttons/First"), ":"));
  game.Press("Escape");
  game.Wait(1);
  EXPECT_FALSE(game.Find("LeaguesUIProBonusPopup"));

  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows() && game.Tap("OpenBonusMenu"));
  game.Wait(1);
  ASSERT_TRUE(game.Tap("LeagueProItem"));
  Look("collected");
  EXPECT_FALSE(Usable("LeaguesUIProBonusPopup/Buttons/First"));
  EXPECT_TRUE(Usable("LeaguesUIProBonusPopup/Close"));
}

TEST_F(ProAndPowerPlay, TheDailyCoinsAreThoseThatTheWindowShows) {
  constexpr SaleType kBoost = SaleType::TimedSale13_VipStatusBoost;
  TimedSalesHandler::GrantSale(kBoost);
  for (const char* button :
       {"GetPro/Offer", "Promo/Buy", "Pass2", "LeaguesUIProMembershipPopup/Buttons/First"}) {
    ASSERT_TRUE(game.Tap(button)) << button;
    game.Wait(1);
  }
  ASSERT_TRUE(Till::Confirm(game));
  ASSERT_TRUE(PlayUntil([&] {
    if (game.Find("StoreReceiptConsolidated")) game.Press("Escape");
    return game.Find("LeaguesUIProBonusPopup") != nullptr;
  }));
  game.Wait(1);
  const Decimal before = Player::Instance().credits(), shown = Data()->DailyProReward(),
                vipsExtra = VipHandler::GetAdditionalAmountByAmount(shown, false);
  TimedSalesHandler::RemoveSale(kBoost);
  EXPECT_LT(VipHandler::GetAdditionalAmountByAmount(shown, false), vipsExtra);
  ASSERT_TRUE(game.Tap("LeaguesUIProBonusPopup/Buttons/First"));
  ASSERT_TRUE(PlayUntil([&] { return Player::Instance().credits() > before; }));
  EXPECT_EQ(Player::Instance().credits(), before + shown);

  // The window stays open until there are more.
  game.Wait(1);
  server.Set(Json::MakeMap({{"time_shift", 86400}}));
  Data()->UpdateMyProfileInfo();
  ASSERT_TRUE(PlayUntil([&] { return Usable("LeaguesUIProBonusPopup/Buttons/First"); }));
  game.Wait(3);
  const std::string next = game.Read("LeaguesUIProBonusPopup/Amount/Number");
  ASSERT_TRUE(game.Tap("LeaguesUIProBonusPopup/Buttons/First"));
  ASSERT_TRUE(PlayUntil([&] { return Player::Instance().credits() > before + shown; }));
  EXPECT_EQ(FormatNumber(Player::Instance().credits() - before - shown, "#,##0"), next);
}

TEST_F(ProAndPowerPlay, IsRenewedOnceAsked) {
  Data()->MyProfile()->proMembershipExpireTimestamp = 1;
  LeaguesScreenSlots::ShowProPromo(true);
  Look("renewal");
  EXPECT_TRUE(game.Find("Renewal"));
  EXPECT_FALSE(LeaguesDataController::Pref_HasSeenProRenewal());
  game.Press("Escape");
  game.Wait(1);
  EXPECT_TRUE(LeaguesDataController::Pref_HasSeenProRenewal());
}

TEST_F(ProAndPowerPlay, SomeEditionsSellASubscription) {
  CanopexGames::currentGame = CanopexGames::GameNames::Emberlis;
  ASSERT_TRUE(game.Tap("GetPro/Offer"));
  Look("trial");
  EXPECT_EQ(game.Read("Trial/Buy"), "SUBSCRIBE FOR $9.99/WEEK");
  ASSERT_TRUE(game.Tap("Trial/Buy") && Till::Confirm(game));
  ASSERT_TRUE(PlayUntil([] { return Data()->MyProfile()->isProMembershipActive; }));
  ASSERT_TRUE(game.Tap("MemberTabs/EventsTab"));
  Look("subscriber-bonus");
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(game.Tap("LeaguesUIProBonusPopup/Buttons/First"));
  ASSERT_TRUE(PlayUntil([&] { return Player::Instance().credits() > before; }));
  game.Press("Escape");
  game.Wait(1);
  ASSERT_TRUE(game.Tap("MemberTabs/HomeTab") && game.Tap("IsPro/Daily"));
  Look("subscriber");
  EXPECT_TRUE(game.Find("LeaguesUIProActiveSubscriptionInfoPopup")) << "the next coins are to come";
  game.Press("Escape");
  game.Wait(1);
  LeaguesManager::OfferProMembership();
  Look("subscription");
  EXPECT_FALSE(game.Find("Trial"));
}

TEST_F(ProAndPowerPlay, TheFreePowerPlayRunsThenIsExtended) {
  ASSERT_TRUE(game.Tap("MemberTabs/PowerTab"));
  Look("power");
  EXPECT_FALSE(game.Find("StartVideo"));
  ASSERT_TRUE(game.Tap("StartFree"));
  Look("power-runs");
  EXPECT_EQ(game.Read("Clock/Left").substr(0, 3), "06:");
  EXPECT_FALSE(game.Find("StartFree"));

  Play().expireTime = DateTimeCheat::UtcNow();
  game.Wait(2);
  ASSERT_TRUE(game.CloseWindows()) << "the extension is offered";
  Look("power-over");
  EXPECT_TRUE(game.Find("Extend"));
  ASSERT_TRUE(game.Tap("Extend"));
  Look("power-sale");
  ASSERT_TRUE(game.CloseWindows());

  Play().init();  // a new day, and a server that wants a video
  Play().hasVideo = true;
  NotificationCenter::PostNotification(nullptr, kPowerPlayfinish);
  ASSERT_TRUE(game.Tap("StartVideo"));
  Look("power-video");
  VideoSlots::Of(VideoAdType::freePowerPlay).Interrupted();
  Look("power-video-cut");
  EXPECT_TRUE(game.Find("IncompleteView"));
  ASSERT_TRUE(game.Tap("IncompleteView/Again"));
  EXPECT_TRUE(PlayUntil([] { return Play().IsInFreePowerPlay(); })) << "the video has ended";

  game.SetLevel(1);
  NotificationCenter::PostNotification(nullptr, kLeaguesDataUpdate);
  game.Wait(0.2f);
  EXPECT_FALSE(game.Find("MemberTabs/PowerTab"));
  EXPECT_TRUE(game.Find("GetPro")) << "back at the club's home";
}

TEST_F(ProAndPowerPlay, PointsOfSpinsAddUpUntilTheyCanBeSeen) {
  ASSERT_TRUE(PlayUntil([] { return !LeaguesManager::EVENTS_API()->CurrentEvents.empty(); }));
  const std::string machine = LeaguesManager::EVENTS_API()->CurrentEvents[0].Machine;
  ASSERT_TRUE(game.EnterLobby() && game.EnterMachine(machine));
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("LeaguesFreePowerPlayAvailablePopup"); }));
  game.Wait(1);
  TakePicture("pro-power-offer");
  ASSERT_TRUE(game.Tap("LeaguesFreePowerPlayAvailablePopup/Buttons/First"));
  EXPECT_TRUE(Play().IsInFreePowerPlay());
  ASSERT_TRUE(game.CloseWindows());
  EXPECT_EQ(game.Read("OpenLeagues/Multiplier"), "2X");
  auto& spin = LeaguesManager::Instance()->OnContributeLeaguePointsFromWinningsCallback;
  auto end = [&](const Decimal& points) {
    spin.Emit(points);
    NotificationCenter::PostNotification(nullptr, kSpinEnded);
  };
  LeaguesScreenSlots::ShowError("In the way", "");
  game.Wait(1);
  end(3);
  end(4.9_d);
  game.Wait(1);
  EXPECT_FALSE(game.Find("LeaguePoints/Slide"));
  ASSERT_TRUE(game.CloseWindows());
  game.Wait(1);
  TakePicture("pro-points");
  EXPECT_EQ(game.Read("LeaguePoints/Slide/Sum"), "+7");
  NotificationCenter::PostNotification(nullptr, kSpinStarted);
  game.Wait(1);
  EXPECT_FALSE(game.Find("LeaguePoints/Slide"));
  end(2);
  game.Wait(1);
  end(5);  // of a spin that began while it slid out
  EXPECT_EQ(game.Read("LeaguePoints/Slide/Sum"), "+7");
  game.Wait(4);
  EXPECT_FALSE(game.Find("LeaguePoints/Slide"));
  NotificationCenter::PostNotification(nullptr, kSpinEnded);
  game.Wait(1);
  EXPECT_FALSE(game.Find("LeaguePoints/Slide")) << "they have been seen";

  Play().expireTime = DateTimeCheat::UtcNow();
  game.Wait(2);
  EXPECT_FALSE(game.Find("OpenLeagues/Multiplier"));
}
