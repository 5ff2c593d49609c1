#include "game/ads/AdsNonBuyerScore.h"
#include "game/app/config/GameNames.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/phone/links/DeeplinkComponent.h"
#include "game/player/VipHandler.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "game/store/OOCFlow.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/SettingsWindow.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/sales/SalesFixture.h"
#include "tests/game/whole/Pictures.h"

namespace {

constexpr const char* kPerkOffer = "SaleWindow_LimitedTimeOffers";
constexpr const char* kWaterfall = "ReminderWindow_non_purchasers_reminder";

class SaleWindows : public SalesFixture {
 protected:
  bool EnterLobby() { return game->EnterLobby() && Comes("OpenSale") && game->CloseWindows(); }
  bool Comes(const char* name, float seconds = 6) {
    if (!game->WaitUntil([&] { return game->Find(name); }, seconds)) return false;
    game->Wait(1.5f);
    return true;
  }
  void Offer(SaleType type, float price = 0) {
    ASSERT_TRUE(SaleWindowManager::Instance()->SetSaleAndShow(type, false, QConsts::Sales, price));
    game->Wait(1.5f);
  }
  Decimal Number(const char* name) { return Decimal::ParseOr(game->Read(name), -1); }
  // What the purchase brought, before any scratch card; its receipts are then put away.
  Decimal Buy() {
    const Decimal before = player().credits();
    EXPECT_TRUE(game->Tap("Buy") && Till::Confirm(*game));
    const Decimal gain = player().credits() - before;
    PutReceiptsAway();
    return gain;
  }
  void PutReceiptsAway() {
    for (int tries = 0; tries < 20 && (game->Wait(1), StoreViewUI::IsShowing()); ++tries) {
      game->Press("Escape");
    }
  }
};

TEST_F(SaleWindows, ANewSaleComesOnceAndItsPerkIsBoughtAndExtended) {
  sales().ForceSpecificSale(TimedSale8_2xXP, 4.99f, "");
  sales().GetCurrentSale()->SetSeen(false);
  ASSERT_TRUE(game->EnterLobby() && Comes(kPerkOffer));
  EXPECT_EQ(SaleWindowManager::Instance()->SaleEntryPoint,
            TrackerPurchasePoints::Auto_Sale_Popup_Lobby);
  const int score = AdsNonBuyerScore::Score();
  game->Press("Escape");
  EXPECT_FALSE(Comes(kPerkOffer, 3));
  EXPECT_EQ(AdsNonBuyerScore::Score(), score + 2);  // an offer declined
  EXPECT_EQ(game->Read("Perk/Left"), "4:00:00");

  ASSERT_TRUE(game->Tap("OpenSale") && Comes(kPerkOffer));
  for (auto [button, price] : {std::pair{"Less", "for $1.99"},
                               {"Less", "for $1.99"},
                               {"More", "for $4.99"},
                               {"More", "for $9.99"},
                               {"More", "for $9.99"}}) {
    game->Tap(button);
    EXPECT_EQ(game->Read("Buy/Label"), price);
  }
  const Decimal promised = Number("Package/Credits");
  EXPECT_EQ(Buy(), promised);
  EXPECT_EQ(MinutesOf(TimedSale8_2xXP), 60);
  EXPECT_EQ(TimedSalesHandler::GetPricePointForLTO(TimedSale8_2xXP), 9.99f);

  ASSERT_TRUE(game->CloseWindows() && Comes("OpenPerks") && game->CloseWindows());
  ASSERT_TRUE(game->Tap("OpenPerks") && Comes("LimitedTimePerksWindow"));
  TakePicture("perks");
  ASSERT_TRUE(game->Tap("Extend") && Comes(kPerkOffer));
  // The sale ends while the store asks.
  ASSERT_TRUE(game->Tap("Buy"));
  sales().ForceSpecificSale(TimedSale1_Jackpot, 0, "");
  ASSERT_TRUE(Till::Confirm(*game));
  EXPECT_EQ(MinutesOf(TimedSale8_2xXP), 120);
  EXPECT_FALSE(TimedSalesHandler::IsTimedSaleActive(TimedSale1_Jackpot));
}

TEST_F(SaleWindows, TheReceiptIsTheFirstThingToBeSeenAfterThePayment) {
  ASSERT_TRUE(EnterLobby());
  Offer(TimedSale8_2xXP, 4.99f);
  ConnectionlessPopupManager::EnableWindow<SettingsWindow>(200, true);  // waits behind it
  ASSERT_TRUE(game->Tap("Buy") && game->WaitUntil(BillingSheet::Showing));
  game->Wait(1);
  EXPECT_FALSE(game->Find("SettingsWindow")) << "behind the question whether to pay";
  game->Tap("Question/Confirm");
  ASSERT_TRUE(game->WaitUntil(
      [&] { return game->Find("StoreReceiptConsolidated") || game->Find("SettingsWindow"); }, 10));
  EXPECT_FALSE(game->Find("SettingsWindow"));
  PutReceiptsAway();
  for (int tries = 0; tries < 3 && !game->Find("SettingsWindow"); ++tries) {
    game->Press("Escape");
    game->Wait(1);
  }
  EXPECT_TRUE(game->Find("SettingsWindow"));
}

TEST_F(SaleWindows, NoneComesOverTheStore) {
  ASSERT_TRUE(EnterLobby() && game->Tap("BuyButton") && Comes("Front"));
  sales().ForceSpecificSale(TimedSale8_2xXP, 4.99f, "");
  sales().GetCurrentSale()->SetSeen(false);
  EXPECT_FALSE(Comes(kPerkOffer, 3));
  ASSERT_TRUE(game->Tap("Front/Close"));
  EXPECT_TRUE(Comes(kPerkOffer));
}

TEST_F(SaleWindows, WhoBuysFromAnEmptyPurseIsNotLedIntoTheStoreAsWell) {
  ASSERT_TRUE(EnterLobby() && game->EnterMachine("Knight") && game->CloseWindows());
  sales().ForceSpecificSale(TimedSale8_2xXP, 4.99f, "");
  player().SetCredits(0);
  game->Tap("Spin");
  ASSERT_TRUE(Comes("OutOfCreditsMessage"));
  game->Press("Escape");
  ASSERT_TRUE(Comes(kPerkOffer) && game->Tap("Buy"));
  game->Wait(2);
  EXPECT_FALSE(StoreViewUI::IsShowing()) << "behind the question whether to pay";
  ASSERT_TRUE(Till::Confirm(*game));
  for (int receipts = 0; receipts < 20 && (game->Wait(1), StoreViewUI::IsShowing()); ++receipts) {
    EXPECT_FALSE(game->Find("Front"));
    game->Press("Escape");
  }
  EXPECT_FALSE(StoreViewUI::IsShowing() || OOCFlow::Showing());
}

TEST_F(SaleWindows, EveryPerkHasItsOfferWhichClosesWhenItsTimeIsUp) {
  ASSERT_TRUE(EnterLobby());
  for (SaleType perk : SalesHandler::GameTimedSalesPerks()) {
    Offer(perk, 199.99f);
    TakePicture(EnumName(perk));
    EXPECT_TRUE(game->Find(EnumName(perk)));
    EXPECT_EQ(game->Read("Buy/Label"), "for $199.99");
    EXPECT_FALSE(game->Find("More")->Get<Button>()->IsUsable());
  }
  const SaleRef last = sales().GetCurrentSale();
  SystemClock::Advance(TimeSpan::Hours(4));
  game->Wait(2);
  EXPECT_TRUE(sales().GetCurrentSale() != last && sales().GetCurrentSale()->seen());
  EXPECT_TRUE(game->CloseWindows());

  DeeplinkComponent::Instance()->Requests().promotion = {.promo = 24, .promoPrice = 19.99f};
  EXPECT_TRUE(Comes("TimedSale4_Respin"));
  EXPECT_EQ(game->Read("Buy/Label"), "for $19.99");
  EXPECT_EQ(game->Complaints(), "");
}

TEST_F(SaleWindows, AnOpenOfferFollowsABoostThatEnds) {
  ASSERT_TRUE(EnterLobby());
  HasPaid(4.99f);
  player().SetVipPoints(455);
  player().last_purchase = SystemClock::UtcNow() - TimeSpan::Days(2);
  TimedSalesHandler::GrantSale(TimedSale13_VipStatusBoost, 60);
  Offer(TimedSale8_2xXP, 19.99f);
  const Decimal boosted = Number("Package/Credits");
  SystemClock::Advance(TimeSpan::Minutes(61));
  game->Wait(1);
  const Decimal promised = Number("Package/Credits");
  EXPECT_LT(promised, boosted);
  EXPECT_EQ(Buy(), promised);
}

TEST_F(SaleWindows, AnUnattendedAutospinGoesOnAfterAnOffer) {
  ASSERT_TRUE(EnterLobby() && game->EnterMachine("Knight") && game->CloseWindows());
  const Decimal& bets = player().properties.paid_spins;
  ButtonAutoSpin::Instance()->StartAutoSpin();
  game->Wait(2);
  Offer(SaleType::TimedSale4_Respin);
  ASSERT_TRUE(game->Find(kPerkOffer));
  const Decimal before = bets;
  EXPECT_TRUE(game->WaitUntil([&] { return bets > before; }, 20));
  EXPECT_FALSE(game->Find(kPerkOffer));
}

TEST_F(SaleWindows, AnEditionOfTheNewerPricingStartsBelowTwentyDollarsEveryTime) {
  ASSERT_TRUE(EnterLobby());
  CanopexGames::currentGame = CanopexGames::GameNames::Pellwick;
  for (auto [price, first] :
       {std::pair{4.99f, "for $9.99"}, {49.99f, "for $49.99"}, {1.99f, "for $9.99"}}) {
    Offer(TimedSale8_2xXP, price);
    EXPECT_EQ(game->Read("Buy/Label"), first);
    game->Tap("More");
    game->Press("Escape");
  }
  EXPECT_EQ(SalesHandler::ChoosePriceForTimedSale(TimedSale8_2xXP, 0), 9.99f);
  CanopexGames::currentGame = CanopexGames::GameNames::Skarnholt;
}

TEST_F(SaleWindows, APerkThatIsPaidOnlyAfterARestartIsGrantedOnce) {
  ASSERT_TRUE(EnterLobby());
  const Decimal before = player().credits();
  Offer(TimedSale1_Jackpot, 4.99f);
  const Decimal promised = Number("Package/Credits");
  BillingPlugin::fault = BillingFault::StaysPending;
  EXPECT_TRUE(game->Tap("Buy") && Till::Confirm(*game));
  EXPECT_EQ(player().credits(), before);
  for (int starts = 0; starts < 2; ++starts) {
    Restart();
    BillingPlugin::fault = BillingFault::None;
    ASSERT_TRUE(game->EnterLobby());
    game->Wait(10);
    EXPECT_EQ(MinutesOf(TimedSale1_Jackpot), 60);
    EXPECT_EQ(player().credits(), before + promised);
  }
}

TEST_F(SaleWindows, TheClassicButtonCountsMinutesAndOpensTheSale) {
  ASSERT_TRUE(EnterLobby());
  Object* button = Template::Make("sales/ClassicButton", game->Find("UIRoot"));
  SystemClock::Advance(TimeSpan::Seconds(57));
  game->Wait(3);
  EXPECT_EQ(game->Read("Paper/Plain/Left"), "59:03");
  EXPECT_TRUE(game->Tap(button->Child("Paper")) && Comes("SalesTrigger"));
}

TEST_F(SaleWindows, TheRemindersGiveWhatTheyShow) {
  ASSERT_TRUE(EnterLobby());
  Offer(non_purchasers_reminder);
  TakePicture("welcome");
  ASSERT_TRUE(game->Tap("ToStore") && game->WaitUntil(StoreViewUI::IsShowing));
  game->Wait(1);
  game->Press("Escape");

  SystemClock::Advance(TimeSpan::Days(8));
  Offer(non_purchasers_reminder);
  ASSERT_TRUE(Comes(kWaterfall));
  TakePicture("waterfall");
  EXPECT_EQ(game->Read("Pitch"), "650,000,000 Coins For Only $19.99!");
  EXPECT_EQ(Buy(), 650'000'000);
  EXPECT_FALSE(game->Find(kWaterfall));
  EXPECT_EQ(player().lastPurchasePrice, 19.99f);

  ASSERT_TRUE(game->CloseWindows());
  TimedSalesHandler::GrantSale(TimedSale13_VipStatusBoost);
  Offer(vip_reminder);
  TakePicture("vip");
  EXPECT_EQ(game->Read("Boost/Left"), "24:00:00");
  const Decimal promised = Number("ReminderWindow_vip_reminder/Amount");
  EXPECT_EQ(Buy(), promised * 1.25_d);  // the second purchase has the rebuy bonus
}

TEST_F(SaleWindows, AVipsMachineIsBoughtForGood) {
  game->SetLevel(1);  // it is the one sale that a beginner may ask for
  const std::string machine = "VolcanoV2", poster = "MachineDisplayRoot_" + machine;
  auto isLocked = [&] {
    return LevelManager::IsVipLocked(*LevelManager::getLevelDefinition(machine));
  };
  ASSERT_TRUE(isLocked() && game->EnterLobby() && game->CloseWindows());
  MachineStateManager_03::Instance()->OverrideCenterOnMachine(machine);
  MachineStateManager_03::Instance()->RunCenterOnMachine();
  game->Wait(3);
  TakePicture("machine-posters");
  ASSERT_TRUE(game->Tap(poster) && Comes("VipLockedMachine"));
  TakePicture("machine-locked");
  ASSERT_TRUE(game->Tap("VipLockedMachine/Buttons/First") && Comes("SaleWindow_VipUnlockMachine"));
  TakePicture("machine");
  Buy();
  ASSERT_TRUE(game->CloseWindows());
  game->Wait(4);
  EXPECT_FALSE(game->Find("NoConnectionPopup"));  // its art is here
  ASSERT_TRUE(game->CloseWindows());
  TakePicture("machine-bought");
  ASSERT_TRUE(game->Tap(poster) && game->WaitUntil(WholeGame::InMachine, 30));
  Restart();
  EXPECT_FALSE(isLocked());
  EXPECT_EQ(player().properties.vip_unlocked_machines, std::vector{machine});
}

TEST_F(SaleWindows, AStatusBoostOpensAVipsMachineForItsTimeOnly) {
  ASSERT_TRUE(EnterLobby());
  player().SetVipPoints(VipHandler::GetRequiredPointsByIndex(1));
  auto becomes = [&](MachineButtonState state) {
    const auto* poster = MachineStateManager_03::Instance()->GetAMachineForLevel("Zurevizi2");
    return game->WaitUntil([&] { return poster->currentState == state; }, 3);
  };
  TimedSalesHandler::GrantSale(TimedSale8_2xXP, 90);
  TimedSalesHandler::GrantSale(TimedSale13_VipStatusBoost, 60);
  EXPECT_TRUE(becomes(MachineButtonState::vipLevelAvailable));
  SystemClock::Advance(TimeSpan::Minutes(61));
  EXPECT_TRUE(becomes(MachineButtonState::lockedVipLevel));
  EXPECT_EQ(TimedSalesHandler::GetFirstActiveLTO(true)->saleType, TimedSale8_2xXP);
}

TEST_F(SaleWindows, TheThirdPurchaseOfTheSeasonHitsTheJackpot) {
  StartSeason("12/12/2026");
  ASSERT_TRUE(game->EnterLobby());
  for (int purchases = 0; purchases < 3; ++purchases) {
    ASSERT_TRUE(Comes("SeasonalSale_JackpotOffer"));
    TakePicture(Str("jackpot-", purchases));
    const Decimal promised = Number("Package/Credits");
    EXPECT_EQ(Buy(), purchases == 0 ? promised : promised * 1.25_d);  // with the rebuy bonus
  }
  ASSERT_TRUE(Comes("Won/Collect"));
  TakePicture("jackpot-won");
  const Decimal after = player().credits() + Number("SeasonalSale_JackpotOffer/Amount");
  ASSERT_TRUE(game->Tap("Won/Collect"));
  game->Wait(1.5f);
  EXPECT_TRUE(game->Find("Won/Collect"));  // the next window would cover the coins
  SalesHandler::GetSeasonalHandler<JackpotOfferSaleHandler>()->CollectTotalReward();
  EXPECT_EQ(player().credits(), after);
}

TEST_F(SaleWindows, WhoeverPaysAfterTheSeasonsLastMidnightGetsWhatHeWasPromised) {
  Preferences::Set(SeasonalSaleHandler::PrefKeyOf(SeasonalSale_JackpotOffer),
                   R"({"currentPurchase": 2, "dateStartSale": "12/08/2026"})");
  StartSeason("12/08/2026");
  ASSERT_TRUE(game->EnterLobby() && Comes("SeasonalSale_JackpotOffer"));
  const Decimal promised = Number("Package/Credits") + Number("SeasonalSale_JackpotOffer/Amount");
  const Decimal before = player().credits();
  ASSERT_TRUE(game->Tap("Buy") && game->WaitUntil(BillingSheet::Showing));
  SystemClock::Advance(TimeSpan::Hours(13));
  game->Wait(2);
  Till::Confirm(*game);
  PutReceiptsAway();
  EXPECT_EQ(player().credits(), before + promised);
}

TEST_F(SaleWindows, PerksAreFeltInAMachine) {
  game->SetLevel(60);
  player().AddCredits(1'000'000'000, "test");
  Preferences::Set("vip_feedback", 1);  // else so good a customer is asked how he likes the game
  ASSERT_TRUE(game->EnterMachine("Stacked") && game->CloseWindows() && ForceWin(0, 1));
  auto experienceOfASpin = [&] {
    const Decimal before = player().experience();
    EXPECT_TRUE(game->Spin());
    return player().experience() - before;
  };
  const Decimal usual = experienceOfASpin();
  for (SaleType perk : {TimedSale8_2xXP, TimedSale1_Jackpot, TimedSale7_2xChanceToWinJackpot}) {
    TimedSalesHandler::GrantSale(perk);
  }
  EXPECT_GT(usual, 0);
  EXPECT_EQ(experienceOfASpin(), 2 * usual);
  EXPECT_TRUE(ProgressiveJackpotSlots::IsChanceDoubled());
  EXPECT_TRUE(ProgressiveJackpot::Of(JackpotTier::Mega).TotalText().starts_with("(5x) "));
  EXPECT_FALSE(Comes("Buy", 5));  // the new sale waits for the lobby
  TakePicture("machine-with-perks");

  // Free spins are played again by buying the perk over their results.
  SlotsEngine* engine = SlotsEngine::Instance();
  FreeSpinUI* freeSpins = FreeSpinUI::Instance();
  auto reaches = [&](FreeSpinStatus status) {
    return game->WaitUntil([&] { return freeSpins->status() == status; }, 900);
  };
  Random::Rules().Seed(7);
  engine->debug.debugForceFixed = false;
  engine->debug.debugForceFreespin = true;
  ASSERT_TRUE(game->Tap("Controls/Spin"));
  ASSERT_TRUE(reaches(FreeSpinStatus::WaitingForUserToStartFreespins));
  engine->debug.debugForceFreespin = false;
  freeSpins->StartFreeSpin();
  ASSERT_TRUE(reaches(FreeSpinStatus::Ended) && Comes("Buttons/Respin", 30));
  ASSERT_TRUE(game->Tap("Buttons/Respin") && Comes("TimedSale4_Respin"));
  TakePicture("respin-offer");
  game->Wait(1.5f);
  game->Press("Space");  // continues only where the results lie on top
  ASSERT_TRUE(game->Tap("Buy") && Till::Cancel(*game));
  game->Wait(1);
  game->Press("Escape");
  ASSERT_TRUE(Comes("TimedSale4_Respin"));  // he may yet want it
  Buy();
  if (game->Find("LimitedTimePerksWindow")) game->Press("Escape");
  game->Wait(1);
  ASSERT_TRUE(game->Tap("Buttons/Respin"));
  EXPECT_TRUE(reaches(FreeSpinStatus::WaitingForUserToStartFreespins));
  EXPECT_EQ(engine->machine()->freespinRetryCount, 1);
}

}  // namespace
