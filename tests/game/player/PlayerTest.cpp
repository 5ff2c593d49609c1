/*
 * Changes a player's values, saves them, loads them again and compares, and checks the rules for
 * gains, levels, usual bets, server data, tournaments and jackpots with worked numbers. Restart
 * loads into the one Player instance, so a reference taken before it shows the newly loaded values
 * afterwards. Between the two stand the stored preferences, which several tests damage or clear
 * directly before the next load. Economy, Game and PlayerScore keep static state that outlives a
 * test, so the tests set the values they depend on and put replaced slots back.
 */
#include "tests/game/player/PlayerTest.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/player/CurrencyMode.h"
#include "game/player/Game.h"
#include "game/player/Larkholm.h"
#include "game/player/NewBuyersExtra.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/player/ZuzEdara.h"
#include "platform/Device.h"
#include "platform/KeyStore.h"
#include "tests/game/tracking/TrackedEvents.h"

// Known by name outside this file, as the game's own functions are.
__attribute__((noinline)) void PayFromBonusWheelManager(Player& player, const Decimal& amount) {
  player.AddCredits(amount, "BonusWheel");
  Log::Info("paid");  // not the last call, which would leave no trace
}

namespace {

TEST_F(PlayerTest, EverythingIsFoundAgainAfterARestart) {
  // With the clock frozen, the time since the last login comes out as exactly the three hours
  // added below.
  SystemClock::Freeze(DateTime(2026, 5, 4, 12));
  Player& player = Restart();
  EXPECT_TRUE(player.firstSession);
  EXPECT_EQ(player.credits(), 10000000);
  EXPECT_EQ(player.properties.keys, Economy::currentEconVersion);

  player.AddCredits(500, "BonusWheel");
  player.SetLevel(12);
  player.SetExperience(1234.5_d);
  player.email = "mira@example.com";
  player.playerStats["Purchase_Doubler"] = 2.25_d;
  // Four prices go in and three are kept, so 1.99 has to fall out as the oldest.
  for (float price : {1.99f, 4.99f, 9.99f, 19.99f}) player.AddToLastThreePurchases(price);
  player.last_purchase = DateTime(2026, 5, 3, 8, 30);
  // The fifteen digits are more than a float can hold, so a detour through one on the way to the
  // store would show here.
  player.properties.machineTotals["Volcano"] = 123456789012.345_d;
  player.properties.powerups["pu2x"] = 3;
  player.properties.totalDonationsSent = 77;
  player.properties.received_newb_donation = true;
  // The comma inside the second name would split it in two if the list were stored as plain text
  // joined by commas.
  player.properties.favorite_machines = {"Volcano", "Egypt, by night"};
  player.properties.chest_values.fill(4);
  player.properties.fb_access_token = "s3cret";
  // Saving comes before the clock moves on; the other way round no time would seem to have passed
  // since the last login.
  player.SaveState(true);
  SystemClock::Advance(TimeSpan::Hours(3));

  Restart();
  EXPECT_FALSE(player.firstSession);
  EXPECT_EQ(player.TimeSinceLastLogin, TimeSpan::Hours(3));
  EXPECT_EQ(player.credits(), 10000500);
  EXPECT_EQ(player.level(), 12);
  // The economy keeps its own copy of the level, which loading has to bring into line with the
  // player's.
  EXPECT_EQ(Economy::currentLevel, 12);
  EXPECT_EQ(player.experience(), 1234.5_d);
  EXPECT_EQ(player.email, "mira@example.com");
  // The source "BonusWheel" decides which total the 500 is added to.
  EXPECT_EQ(player.total_bonus_wheel, 500);
  EXPECT_EQ(player.playerStats["Purchase_Doubler"], 2.25_d);
  EXPECT_EQ(player.lastThreePurchases, JsonList<float>({4.99f, 9.99f, 19.99f}));
  EXPECT_EQ(player.last_purchase, DateTime(2026, 5, 3, 8, 30));
  EXPECT_EQ(player.properties.machineTotals["Volcano"], 123456789012.345_d);
  EXPECT_EQ(player.properties.GetPowerupTotalQuantity(), 3);
  EXPECT_EQ(player.properties.totalDonationsSent, 77);
  EXPECT_TRUE(player.properties.received_newb_donation);
  EXPECT_EQ(player.properties.favorite_machines,
            JsonList<std::string>({"Volcano", "Egypt, by night"}));
  EXPECT_EQ(player.properties.chest_values[8], 4);
  // Some containers have no key store; the token is then asked for anew.
  bool hasKeyStore = KeyStore::Keep("probe", "1") && KeyStore::Keep("probe", "");
  EXPECT_EQ(player.properties.fb_access_token, hasKeyStore ? "s3cret" : "");
  // The token may not appear among the plain preferences, whether or not there is a key store.
  EXPECT_FALSE(Preferences::Has("fb_access_token"));
  // An emptied token has to be stored as well, or the old one would come back with the next load.
  player.properties.fb_access_token = "";
  player.SaveState(true);
  EXPECT_EQ(Restart().properties.fb_access_token, "");
  EXPECT_EQ(complaints, "");
}

// The damage is written straight into the preferences after the first load and nothing is saved in
// between, so the second load meets exactly these texts.
TEST_F(PlayerTest, DamagedValuesKeepTheirDefaults) {
  Restart();
  Preferences::Set("player_level", "99999999999999999999999");
  // This is more than the 2147483647 that a 32-bit int can hold, and it has to become 0, not a
  // wrapped negative number.
  Preferences::Set("player_lifetime_plays", "3000000000");
  // Reading stops at the comma: the balance becomes 1234, neither 123456 nor the default.
  Preferences::Set("player_credits", "1234,56");
  Preferences::Set("player_created_at", "yesterday");
  Preferences::Set("player_stats", "{broken");
  // Capitals do not matter when a truth value is read, so this one counts as valid.
  Preferences::Set("player_is_troll", "TRUE");
  // A bare number is valid JSON but no list, and leaves the favourites empty.
  Preferences::Set("player_favorite_machines", "17");
  Preferences::Remove("player_uuid");
  Player& player = Restart();
  EXPECT_EQ(player.level(), 1);
  EXPECT_EQ(player.lifetimePlays, 0);
  EXPECT_EQ(player.credits(), 1234);
  // An unreadable date leaves the player created about one day ago. The tolerance of 0.01 days is
  // some 14 minutes.
  EXPECT_NEAR((SystemClock::UtcNow() - player.created_at).TotalDays(), 1, 0.01);
  EXPECT_TRUE(player.playerStats.empty());
  EXPECT_TRUE(player.isTroll);
  EXPECT_TRUE(player.properties.favorite_machines.empty());
  // Without a stored id the player takes that of the device.
  EXPECT_EQ(player.uuid, Device::Id());
}

TEST_F(PlayerTest, AnOldBalanceIsScaledUpOnce) {
  struct Row {
    const char* variant;
    int keys;
    Decimal balance;
    // This equals the experience saved below, so a row without a fourth value expects it to stay
    // unchanged.
    Decimal experience = 2000000;
  };
  // From a saved balance of 1000, Skarnholt multiplies by 5 and Auremont by 100, the latter
  // raising experience too. Ambercoft multiplies by 1500 from version 10 but only by 10 from
  // version 101, so the factor depends on the version saved. Cindervane leaves the balance alone.
  for (const Row& row :
       {Row{"Skarnholt", 10, 5000}, Row{"Auremont", 10, 100000, 2475000},
        Row{"Ambercoft", 10, 1500000}, Row{"Ambercoft", 101, 10000}, Row{"Cindervane", 10, 1000}}) {
    SCOPED_TRACE(row.variant);
    Preferences::RemoveAll();
    SetVariant(row.variant);
    Player& player = Restart();
    player.SetCredits(1000);
    player.SetExperience(2000000);
    // The older version number in the save is what makes the next load scale the balance.
    player.properties.keys = row.keys;
    player.SaveState(true);
    Restart();
    EXPECT_EQ(player.credits(), row.balance);
    EXPECT_EQ(player.experience(), row.experience);
    // Loading once more has to give the same balance: Skarnholt stays at 5000 and does not go on
    // to 25000.
    EXPECT_EQ(Restart().credits(), row.balance);
  }
}

TEST_F(PlayerTest, GainsAreBookedByTheirSource) {
  SystemClock::Freeze(DateTime(2026, 5, 4, 12));
  Player& player = Restart();
  TrackedEvents events;
  // This is a reference into the recorder, so events that arrive later can be read through it too.
  auto& tracked = events.last;
  // This source keeps the gain out of the events, yet the 100 still counts towards the free
  // credits collected below.
  player.AddCredits(100, "Not Tracked");
  EXPECT_FALSE(tracked.contains("Free Credits"));
  SystemClock::Advance(TimeSpan::Seconds(1));
  player.AddCredits(50, "TournamentReward", Json::MakeMap({{"Place", 3}}));
  // The previous balance is 10000000 + 100, taken before the 50 is added. The extra values given
  // with the gain end up in the same event.
  EXPECT_EQ(tracked["Free Credits"]["Previous Balance"].AsDecimal(), 10000100);
  EXPECT_EQ(tracked["Free Credits"]["Place"].AsInt(), 3);
  EXPECT_EQ(player.total_tournaments, 50);
  EXPECT_EQ(player.totalFreeCreditsCollected, 150);
  // The 150 credits collected are spread over two days.
  EXPECT_EQ(player.AverageDailyFreeCredits(), 75);

  player.properties.credits_purchased = 1000;
  // The loss is larger than the balance, which stops at 0 and does not go negative. The purchased
  // credits are used up with it, while the best balance keeps its peak of 10000000 + 100 + 50.
  player.AddCredits(-20000000);
  EXPECT_EQ(player.credits(), 0);
  EXPECT_EQ(player.properties.credits_purchased, 0);
  EXPECT_EQ(player.properties.best_balance, 10000150);
  EXPECT_TRUE(tracked.contains("Out of Credits"));
}

TEST_F(PlayerTest, StaffSeeWhereCreditsCameFrom) {
  Player& player = Restart();
  CompanyDevices::ReturnType(true);
  PayFromBonusWheelManager(player, 1500);
  // One payment and 29 awards make 30 entries, as many as the list holds, so the payment is still
  // at the front. The next award pushes it out and the size stays at 30.
  for (int i = 0; i < 29; ++i) player.AddCredits(1, "Award");
  EXPECT_EQ(player.DebugTracedCreditGains().front(),
            "<color=#cccc00>+ 1,500 : Bonus Collect <color=#FFD700>[BonusWheel]</color></color>");
  player.AddCredits(1, "Award");
  EXPECT_EQ(player.DebugTracedCreditGains().size(), 30u);
  EXPECT_FALSE(Contains(player.DebugTracedCreditGains().front(), "1,500"));
  CompanyDevices::ReturnType(false);
}

TEST_F(PlayerTest, AServerThatIsAheadIsTrusted) {
  struct Row {
    const char* diff;
    const char* result;  // level, balance, experience, support code
  };
  // The player here has level 5, 1000 credits and 50 experience. A copy wins with a higher level,
  // with more experience at the same level, with more purchases, or with an override that also
  // names a level. At equal experience nothing changes, but 51 against 50 brings the 7 credits. A
  // copy that loses still delivers its support code, and a level of 2000000000 is refused.
  const Row rows[] = {
      {R"({"level": 4, "credits": "7", "support": "12-34"})", "5 1000 50 12-34"},
      {R"({"level": 5, "experience_bind": "50", "credits": 7})", "5 1000 50 00-00-00"},
      {R"({"level": 5, "experience_bind": "51", "credits": 7})", "5 7 51 00-00-00"},
      {R"({"level": 6, "credits": "7"})", "6 7 0 00-00-00"},
      {R"({"level": 4, "credits": 7, "total_purchase": "4.99"})", "4 7 0 00-00-00"},
      {R"({"level": 1, "credits": 7, "override_user_data": "True"})", "1 7 0 00-00-00"},
      {R"({"credits": 7, "override_user_data": true})", "5 1000 50 00-00-00"},
      {R"({"level": 2000000000, "credits": 7})", "5 1000 50 00-00-00"},
      {R"({"level": 6, "credits": "many", "keys": "?", "machine_ranks": 5})", "6 1000 0 00-00-00"},
  };
  for (const Row& row : rows) {
    SCOPED_TRACE(row.diff);
    Preferences::RemoveAll();
    Player& player = Restart();
    player.SetLevel(5);
    player.SetCredits(1000);
    player.SetExperience(50);
    // In the last row the level is taken while the unreadable credits leave the balance at 1000.
    // Experience the copy does not give becomes 0 when it wins.
    player.UpdateData(Json::Parse(row.diff));
    EXPECT_EQ(
        Str(player.level(), " ", player.credits(), " ", player.experience(), " ", player.support),
        row.result);
    // The unreadable "keys" may not lower the version, since an older one would make the next load
    // scale the balance up again.
    EXPECT_GE(player.properties.keys, Economy::currentEconVersion);
  }
}

TEST_F(PlayerTest, ANewBuyersExtraIsDueUntilEitherDeviceHasPaidIt) {
  // Bought and paid here, then what the other device's copy says of it.
  for (auto [bought, paid, copy, isDue] :
       {std::tuple{false, false, R"({"level": 9, "total_purchase": "4.99"})", false},
        {false, false, R"({"level": 9, "total_purchase": "4.99", "new_buyers_extra": true})", true},
        {true, false, R"({"level": 9, "total_purchase": "4.99", "new_buyers_extra": true})", true},
        {true, true, R"({"level": 9, "total_purchase": "4.99", "new_buyers_extra": true})", false},
        {true, false, R"({"level": 9, "total_purchase": "0", "new_buyers_extra": true})", true}}) {
    Preferences::RemoveAll();
    Player& player = Restart();
    if (bought) {
      NewBuyersExtra::Settle(paid);
      player.total_purchased = 1.99f;
    }
    player.UpdateData(Json::Parse(copy));
    EXPECT_EQ(NewBuyersExtra::IsDue(), isDue) << bought << paid << copy;
    // The player's own copy has to carry the same answer, as it is what the other device will
    // learn from.
    EXPECT_EQ(player.Encode()["new_buyers_extra"].AsBool(), isDue);
  }
}

TEST_F(PlayerTest, TheServerLearnsAJackpotOnce) {
  Player& player = Restart();
  player.properties.SyncJackpot = 1500;
  // Encoding is more than a read: it hands out the jackpot and clears it, so a second call, even
  // one made only to look, no longer contains it.
  EXPECT_EQ(player.Encode()["jackpot"].AsText(), "1500");
  EXPECT_FALSE(player.Encode().Has("jackpot"));
}

TEST_F(PlayerTest, ExperienceRaisesTheLevel) {
  SetVariant("Fallowdon");  // 2000000 for each of the first two levels, then 6000000
  Player& player = Restart();
  // The 1000000000 is cut to 234000, which is 11.7 per cent of the 2000000 this level asks for.
  PlayerScore::AddExp(1000000000);
  EXPECT_EQ(player.experience(), 234000);  // a spin earns a share at most
  PlayerScore::CheckForLevelUp();
  EXPECT_EQ(player.level(), 1);

  // The level costs 2000000 and the remaining 500000 is carried over.
  player.SetExperience(2500000);
  PlayerScore::CheckForLevelUp();
  EXPECT_EQ(player.level(), 2);
  EXPECT_EQ(player.experience(), 500000);
  // One check raises one level, however much there is. Of the 88000000 left over, 5999999 is kept,
  // one short of what level 3 asks for.
  player.SetExperience(90000000);
  PlayerScore::CheckForLevelUp();
  EXPECT_EQ(player.level(), 3);
  EXPECT_EQ(player.experience(), 5999999);
  // Nothing is saved explicitly here, so rising a level must have stored it.
  EXPECT_EQ(Restart().level(), 3);

  // Rested experience doubles a gain until it is used up: 3000 + 3000 leaves 2000, then 4000 +
  // 2000 leaves none, and the last 4000 counts once.
  PlayerScore::restedExp = 5000;
  PlayerScore::AddExp(3000);
  EXPECT_EQ(PlayerScore::LastAddedXp, 6000);
  PlayerScore::AddExp(4000);
  EXPECT_EQ(PlayerScore::LastAddedXp, 6000);
  PlayerScore::AddExp(4000);
  EXPECT_EQ(PlayerScore::LastAddedXp, 4000);
}

TEST_F(PlayerTest, TheUsualBetFollowsTheLatestSessions) {
  Restart();
  // Without any bets the usual bet is 0.1.
  EXPECT_EQ(CurrencyMode::getCreditBetMode(), 0.1_d);
  // Each call ends with a save, so that the next Restart finds its bets.
  auto play = [](int spins, Decimal bet) {
    while (spins-- > 0) CurrencyMode::makeCreditBet(bet);
    Player::Instance().SaveState(false);
  };
  // The fraction is dropped when bets are counted, so these are found as 10000.
  play(20, 10000.75_d);
  Restart();
  // Ten spins do not yet outweigh the twenty of the session before; the eleven that follow do.
  play(10, 5000);
  EXPECT_EQ(CurrencyMode::getCreditBetMode(), 10000);
  play(11, 5000);
  EXPECT_EQ(CurrencyMode::getCreditBetMode(), 5000);
  for (int session = 0; session < 3; ++session) {  // the first counts 4 a spin now
    Restart();
    play(1, 2500);
  }
  EXPECT_EQ(CurrencyMode::getCreditBetMode(), 5000);
  // Single spins now beat sessions of 20 and 21, which is possible only because old sessions lose
  // their weight.
  for (int session = 0; session < 10; ++session) {
    Restart();
    play(1, 2500);
  }
  EXPECT_EQ(CurrencyMode::getCreditBetMode(), 2500);
  // The closing bracket is missing, so the text cannot be read as a list and the usual bet starts
  // over.
  Preferences::Set("Mode_CreditBetSessions", "[{\"a\": 5}, 7, {\"50\": 1}");
  Restart();
  EXPECT_EQ(CurrencyMode::getCreditBetMode(), 0.1_d);
}

TEST_F(PlayerTest, TheServerIsToldAsOftenAsItAsks) {
  // A static can be counted up by a lambda that captures nothing. It outlives the test and is
  // therefore set to 0 first.
  static int flushes;
  flushes = 0;
  Restart();
  Object::Make("Game")->Add<Game>();
  ServerSlots::RequestDataFlush.Replace([] { ++flushes; });
  // Until the data is ready no flush is asked for, however long the wait.
  Wait(100);
  EXPECT_EQ(flushes, 0);
  // The interval comes as text and has to be read as 120. The first flush follows the notice at
  // once, the second one interval later.
  Preferences::Set("gameplay", R"({"server_flush_seconds": "120"})");
  NotificationCenter::PostNotification(nullptr, kDataReady);
  Wait(10);
  EXPECT_EQ(flushes, 1);
  Wait(120);
  EXPECT_EQ(flushes, 2);
  ServerSlots::RequestDataFlush.Restore();
}

TEST_F(PlayerTest, ATournamentEndsWithAPrize) {
  static int spins;
  spins = 0;
  // The comma counts the call and then returns the win, so every opponent wins 1000000 a spin
  // against the player's 5.
  EngineSlots::RunOpponentTournamentSpin.Replace([] { return ++spins, Decimal(1000000); });
  Player& player = Restart();
  Game::tournamentBuyin = 1000;
  Game::tournamentMode = true;
  Game::initTournamentSystem();
  for (int spin = 0; spin < 40; ++spin) {
    PlayerScore::AddCredits(5, 0, Game::tournamentMode, true, "Not Tracked");
    Game::playedTournamentSpin();
  }
  EXPECT_FALSE(Game::tournamentMode);
  // The 99 opponents spin along with each of the player's 40 spins, which makes 3960 calls.
  EXPECT_EQ(spins, 40 * 99);
  // A first tournament ends at the tenth place at worst, whatever the others win.
  EXPECT_EQ(Game::tournamentPlayers()[9].id, -1);
  EXPECT_EQ(player.credits(), 10003000);
  EXPECT_EQ(Game::getTournamentPayout(10), 250);
  EXPECT_EQ(Game::getTournamentPayout(50), 0);
  EXPECT_EQ(Game::getTournamentExp(10), 1500);
  EngineSlots::RunOpponentTournamentSpin.Restore();
}

TEST_F(PlayerTest, JackpotLevelsFollowBalanceAndPacks) {
  Player& player = Restart();
  EXPECT_EQ(Game::base199CreditPackSize(), 20000000);
  EXPECT_EQ(Game::base499CreditPackSize(), 55000000);
  EXPECT_EQ(Game::base9999CreditPackSize(), 1400000000);
  EXPECT_EQ(Game::CurrentJackpotLevelIndex(), 1);  // half a pack
  // Even a huge balance does not lift the index past 6 for this player.
  player.SetCredits(1000000000000000);
  EXPECT_EQ(Game::CurrentJackpotLevelIndex(), 6);  // the next asks for a VIP
  player.SetCredits(0);
  EXPECT_EQ(Game::CurrentJackpotLevelIndex(), 0);
  // The highest index stays at 6 with an empty balance, so unlike the current one it does not fall
  // with it.
  EXPECT_EQ(Game::HighestJackpotLevelIndex(), 6);
  EXPECT_EQ(complaints, "");
}

TEST_F(PlayerTest, DoubleOrNothingHoldsTheLuckyBack) {
  using Cards = Game::ZuzEdara;
  Player& player = Restart();
  auto share = [&](int choice, bool is2X, Decimal& wins, Decimal& games) {
    // The counters are references into the player's properties. They start at 0 here and are
    // counted up by the draws.
    wins = games = 0;
    for (int i = 0; i < 20000; ++i) {
      // A draw overwrites the amount with its result, 0 after a loss, so the stake is set anew for
      // each round.
      Cards::last_awarded_amount = 1000;
      Cards::draw(choice, is2X);
      // Choices are bit masks: a choice wins if it shares a bit with the card drawn, and then pays
      // 2 or 4 times the stake.
      int factor = (choice & Cards::cardDrawn) == 0 ? 0 : is2X ? 2 : 4;
      EXPECT_EQ(Cards::last_awarded_amount, 1000 * factor);
    }
    return (wins / games).ToDouble();
  };
  PlayerProperties& stats = player.properties;
  // An even deck would give 0.5 for a colour and 0.25 for a suit. Over 20000 draws the share
  // strays by about 0.0035, so 0.01 leaves room for chance.
  EXPECT_NEAR(share(Cards::RED, true, stats.twinvale_2x_wins, stats.twinvale_2x_total), 0.45, 0.01);
  EXPECT_NEAR(share(Cards::CLUB, false, stats.twinvale_4x_wins, stats.twinvale_4x_total), 0.22,
              0.01);
}

TEST_F(PlayerTest, TheWinChallengeEndsWhenTheClockIsSetBack) {
  using Challenge = Game::Larkholm;
  SystemClock::Freeze(DateTime(2026, 5, 4, 12));
  Player& player = Restart();
  player.SetCredits(100);
  Challenge::init();
  EXPECT_EQ(Challenge::winningsToStart, 10000000);  // half a pack
  // Winnings before the start do not count as progress.
  Challenge::gainWinnings(5);
  EXPECT_EQ(Challenge::progress, 0);

  Challenge::startChallenge();
  SystemClock::Advance(TimeSpan::Seconds(59));
  // After 59 seconds the challenge still runs, and this gain reaches the goal exactly.
  Challenge::gainWinnings(Challenge::goal);
  Decimal prize = Challenge::prize;
  // The clock now stands 29 seconds after the start, within the time already played, yet the 7
  // that follow add nothing.
  SystemClock::Advance(TimeSpan::Seconds(-30));
  Challenge::gainWinnings(7);
  EXPECT_EQ(Challenge::progress, Challenge::goal);
  Challenge::completeChallenge();
  // The goal was reached before the clock went back, so the prize is still paid in full.
  EXPECT_EQ(player.credits(), 100 + prize);
}

}  // namespace
