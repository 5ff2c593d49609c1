// Insurance, from the offer to the payout.
#include <gtest/gtest.h>

#include "game/bonuses/insurance/InsurancePolicyManager.h"
#include "game/player/Player.h"
#include "game/tracking/UserProperties.h"
#include "runtime/Preferences.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class InsuranceTest : public testing::Test {
 protected:
  ~InsuranceTest() override { SystemClock::Thaw(); }

  void SetUp() override { ASSERT_TRUE(game.EnterLobby()); }
  bool Comes(const char* name) {
    if (!game.WaitUntil([&] { return game.Find(name); })) return false;
    game.Wait(1);
    return true;
  }
  static InsurancePolicyManager& Manager() { return *InsurancePolicyManager::Instance(); }
  static DateTime DaysAgo(double days) { return SystemClock::UtcNow() - TimeSpan::Days(days); }

  WholeGame game;
  Player& player = Player::Instance();
};

TEST_F(InsuranceTest, EachPolicyIsJudgedByItsOwnThresholdAndPaysOnce) {
  ASSERT_TRUE(game.WaitUntil([] { return InAppPurchasesManager::Instance()->Initialized(); }));
  const auto isInsured = [] {
    Json user = Json::MakeMap();
    UserProperties::Collect(user);
    return user["Insurance Active"].AsBool();
  };
  for (int policy = 1; policy <= 2; ++policy) {
    SCOPED_TRACE(policy);
    EXPECT_FALSE(isInsured());
    player.created_at = player.last_purchase = DaysAgo(12);
    ASSERT_TRUE(game.EnterMachine("Knight") && Comes("OfferView"));
    // The store gives more for the price, so the sticker boasts of no more coins.
    if (policy == 1) {
      EXPECT_EQ(game.Read("More/Words"), "50M COINS INSURED");
      TakePicture("insurance");
    }
    ASSERT_TRUE(game.Tap("OfferView/Info") && Comes("InfoView") &&
                (policy == 2 || game.Tap("InfoView/Back")));
    if (policy == 2) game.Press("Escape");
    game.Wait(1);
    const Decimal before = player.credits();
    ASSERT_TRUE(game.Tap("OfferView/Buy") && Till::Confirm(game));
    const Decimal bought = player.credits() - before;
    EXPECT_EQ(Manager().getPayoutAmount(), bought);
    EXPECT_FALSE(game.Find("OfferView"));
    EXPECT_TRUE(isInsured());
    // What else is bought, with all its extras, doesn't hide the loss.
    const Decimal insured = player.credits();
    ASSERT_TRUE(Till::Buy(game, "id_credits1"));
    const Decimal more = player.credits() - insured;

    SystemClock::Advance(TimeSpan::Hours(23));
    ASSERT_TRUE(game.EnterLobby() && game.EnterMachine("Knight") && Comes("ReminderView"));
    ASSERT_TRUE(game.CloseWindows() && ForceWin(0, 0.01_d) && game.Spin());
    EXPECT_FALSE(Preferences::Has("InsuranceRedeemFrom"));
    player.SetCredits(before + more);
    ASSERT_TRUE(game.CloseWindows() && game.Spin() && game.EnterLobby());
    for (int i = 0; i < 5 && !Comes("PayoutView"); ++i) game.Press("Escape");
    const Decimal left = player.credits();
    policy == 1 ? void(game.Tap("PayoutView/Claim")) : game.Press("Escape");
    game.Step();
    EXPECT_FALSE(Manager().Redeem());
    EXPECT_EQ(player.credits(), left + bought);
  }
  EXPECT_EQ(game.Complaints(), "");
}

// A few coins that no spin costs can't be lost.
TEST_F(InsuranceTest, WhoeverCantPayForAnotherSpinHasLost) {
  player.created_at = DaysAgo(12);
  player.SetCredits(10);
  ASSERT_TRUE(game.EnterMachine("Knight") && Comes("OfferView") && game.Tap("OfferView/Buy") &&
              Till::Confirm(game) && game.CloseWindows());
  for (int coinsLeft : {player.GetMinimumBet().ToInt(), 20}) {
    player.SetCredits(player.GetMinimumBet() + coinsLeft);
    ASSERT_TRUE(ForceWin(0, 0.01_d) && game.Spin());
    EXPECT_EQ(player.credits(), coinsLeft);
    EXPECT_EQ(Preferences::Has("InsuranceRedeemFrom"), coinsLeft == 20);
  }
}

TEST_F(InsuranceTest, TheDealGoesByTheDaysWithoutAPurchase) {
  const struct {
    int purchases;
    double days;
    const char* deal;
  } cases[] = {{0, 9.9, ""},
               {0, 10.1, "new_insurance_promo1"},
               {0, 16.1, "new_insurance_promo2"},
               {0, 30.1, "new_insurance_promo3"},
               {1, 9.9, ""},
               {1, 12.5, "lapsed_insurance_promo3"},
               {1, 13.5, "lapsed_insurance_promo2"},
               {1, 99, "lapsed_insurance_promo1"}};
  player.lastItemPrice = 9.99f;
  for (const auto& [purchases, days, deal] : cases) {
    player.num_purchase = purchases;
    player.created_at = player.last_purchase = DaysAgo(days);
    Manager().currentDeal = {};
    Manager().DetermineUserCreditSceme();
    EXPECT_EQ(Manager().currentDeal.getString("id"), deal) << days;
  }
}

}  // namespace
