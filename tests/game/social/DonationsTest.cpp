// Donations between two players of one server, and what a kill, a refusal or a limit does to them.
#include <gtest/gtest.h>

#include "game/bonuses/menu/BonusMenuController.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/leagues/LeaguesDataController.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/player/ZuzEdara.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/social/donations/Donations25Manager.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/sync/OlderSave.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/Preferences.h"
#include "tests/game/net/AskServer.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/WholeGame.h"

namespace {

constexpr const char* kBruna = "Bruna <b>Bold";

class DonationsTest : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    ASSERT_TRUE(PlayUntil([] { return Player::Instance().id != " "; }));
    // Another player of the server, who is online and plays on another device.
    bruna =
        AskServer("POST", "/api/users", Json::MakeMap({{"device", "b"}}))["user"]["id"].AsText();
    const Json said = Json::MakeMap({{"name", kBruna}, {"vip", 3}});
    const Json profile = AskServer("PUT", "/api/profiles/" + bruna, said)["profile"];
    brunasId = profile["m_id"].AsInt();
    ASSERT_GT(brunasId, 0);
    ProfilesManager::PROFILES()->SendMyProfile();
    ASSERT_TRUE(PlayUntil([] { return Me() > 0; }));
    Sync();
  }

  static int Me() { return ProfilesManager::PROFILES()->MyProfile()->ServerId; }
  static ADonationsHandler& Rules() { return *Donations25Manager::Handler(); }
  static Decimal Purse() { return Player::Instance().credits(); }
  static Decimal Pack() { return Donations25Manager::BasePackSize(); }
  static Json Pending() { return Json::Parse(Preferences::GetText("donations_pending"))["list"]; }
  // What got no answer goes again as play goes on.
  static bool AllSent() {
    int frame = 0;
    return PlayUntil([&] {
      if (++frame % 500 == 0) Rules().UpdateDonationsProgression();
      return Pending().Size() == 0;
    });
  }

  // In credits of this player.
  Decimal WaitingForBruna() {
    Decimal sum;
    const Json answer = AskServer("GET", "/api/donations/" + bruna);
    for (const Json& record : answer["uncollected"].Items()) {
      EXPECT_EQ(record["m_id"].AsInt(), Me());
      sum += record["donation"].AsDecimal();
    }
    return Donations25Manager::ToCredits(sum);
  }
  void BrunaGives(const char* packs) {
    const Json body = Json::MakeMap({{"m_id", Str(Me())}, {"amount", packs}});
    ASSERT_TRUE(AskServer("PUT", "/api/donations/" + bruna, body)["success"].AsBool());
  }
  void Sync() {
    Rules().SyncDonations();
    AskServer("GET", "/api/donations/" + bruna);
    PlayUntil([&] { return Rules().GetProfileFromDonationId(brunasId) != nullptr; });
  }
  // Nothing but the preferences is left.
  static void Restart() {
    Object* managers = Donations25Manager::Instance()->Owner();
    Object* parent = managers->Parent();
    managers->DestroyNow();
    Object::Make("Donations", parent)->Add<Donations25Manager>();
  }

  LocalServer server;
  WholeGame game{{.server = server.url}};
  std::string bruna;
  int brunasId = 0;
};

TEST_F(DonationsTest, AQuarterOfAWinGoesToTheChosenPlayer) {
  // Whoever has got something stands first.
  Rules().SelectDonorTarget(brunasId);
  SpinSlots::ContributeDonation(40, false);
  Rules().SelectDonorTarget(ADonationsHandler::kNobody);
  game.SetLevel(22);
  ASSERT_TRUE(game.EnterMachine("Knight"));
  ASSERT_TRUE(PlayUntil([] { return JsonApiRequester::Instance().Reachable(); }));
  ASSERT_TRUE(game.CloseWindows() && game.Tap("ChooseDonee"));
  game.Wait(1);
  ASSERT_EQ(game.Read("Rows/Donee/Name"), PlainText(kBruna).AsMarkup()) << "without a club";
  ASSERT_TRUE(game.Tap("Rows/Donee"));
  game.Wait(0.5f);
  EXPECT_TRUE(game.Find("Donee/Chosen"));
  EXPECT_EQ(Rules().DonorTarget(), brunasId);
  ASSERT_TRUE(game.Tap("UIDonationsPopup/Close"));
  game.Wait(1);
  EXPECT_EQ(game.Read("Giving/Donee/Name"), PlainText(kBruna).AsMarkup());

  ASSERT_TRUE(ForceWin(1, 2));
  const Decimal before = Purse();
  ASSERT_TRUE(game.Spin());
  const MachineFront& machine = PlayedMachine();
  const Decimal given = (machine.finalCreditPayout / 4).Round();
  EXPECT_EQ(Purse(), before - machine.currentPlayPrice() + machine.finalCreditPayout - given);
  EXPECT_EQ(Game::ZuzEdara::last_awarded_amount, machine.finalCreditPayout - given);
  ASSERT_TRUE(AllSent());
  EXPECT_EQ(WaitingForBruna(), 10 + given);
  game.Wait(2);
  EXPECT_NE(game.Read("Giving/Donee/Percent"), "0%");
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(DonationsTest, WhatWasGivenIsCollectedOnceAndThankedFor) {
  BrunaGives("0.5");
  Rules().SyncDonations();
  ASSERT_TRUE(PlayUntil([&] { return Rules().ReadyToCollect(); }));
  Restart();
  ASSERT_TRUE(Rules().ReadyToCollect());
  BrunaGives("0.25");  // while the first one waits
  Rules().SyncDonations();
  const auto held = [&] { return Rules().UncollectedDonations().at(brunasId).donation; };
  ASSERT_TRUE(PlayUntil([&] { return held() > 0.5_d; }));
  EXPECT_EQ(held(), 0.75_d);

  ASSERT_TRUE(game.CloseWindows() && game.Tap("OpenBonusMenu"));
  game.Wait(1);
  ASSERT_TRUE(game.Tap("DonationsItem"));
  game.Wait(1);
  EXPECT_EQ(game.Read("Donor/Name"), PlainText(kBruna).AsMarkup());
  EXPECT_EQ(game.Read("Gift"), FormatNumber(Pack() * 0.75_d, "#,##0"));
  const Decimal before = Purse();
  ASSERT_TRUE(game.Tap("DonationReceivedWindow/Buttons/First"));
  game.Tap("DonationReceivedWindow/Buttons/Second");
  game.Press("Escape");
  EXPECT_EQ(Purse(), before + Pack() * 0.75_d);
  ASSERT_TRUE(game.WaitUntil([&] { return !game.Find("DonationReceivedWindow"); }));
  const Json inbox = AskServer("GET", Str("/api/profiles/", bruna, "/inbox/?m_id=", Me()));
  EXPECT_EQ(inbox["messages"][0]["msg"].AsText(), "Thank you for the generous donation ;)");

  Restart();
  Sync();
  EXPECT_FALSE(Rules().ReadyToCollect());
  EXPECT_EQ(AskServer("GET", "/api/donations/" + Player::Instance().id)["uncollected"].Size(), 0u);
  EXPECT_EQ(Player::Instance().properties.totalDonatedToUser, 1);
  EXPECT_EQ(game.Complaints(), "");
}

// With the longest names and amounts, for the pictures.
TEST_F(DonationsTest, AFewAreCollectedOneByOneAndManyTogether) {
  const Decimal each = 200000;  // packs
  auto receive = [&](int count) {
    Json news = Json::Parse(R"({"success": true, "uncollected": [], "memberships": []})");
    Json list = Json::MakeList(), profiles = list;
    for (int id = 1; id <= count; ++id) {
      list.Add(Json::MakeMap({{"m_id", id}, {"donation", each.ToText()}}));
      profiles.Add(
          Json::MakeMap({{"m_id", id}, {"name", "Wilhelmina Goldleaf-Horseshoe of Halifax"}}));
    }
    profiles.EditItems().pop_back();  // a stranger
    news.Set("uncollected", list);
    news.Set("memberships", profiles);
    Rules().OnSyncResponse(news);
  };
  auto open = [&] {
    ASSERT_TRUE(game.CloseWindows() && game.Tap("OpenBonusMenu"));
    game.Wait(1);
    ASSERT_TRUE(game.Tap("DonationsItem"));
    game.Wait(1);
  };
  const Decimal before = Purse();
  receive(2);
  open();
  ASSERT_TRUE(game.Tap("DonationReceivedWindow/Buttons/Second"));
  EXPECT_EQ(Purse(), before + Pack() * each);
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("BonusMenuPopup"); }));
  EXPECT_FALSE(AtRestSlots::IsWinNew()) << "the menu covers the count";
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("DonationReceivedWindow"); }));
  game.Wait(1);
  ASSERT_TRUE(game.Tap("DonationReceivedWindow/Buttons/Second"));
  EXPECT_EQ(Purse(), before + Pack() * each * 2);
  ASSERT_TRUE(game.WaitUntil([&] { return !game.Find("DonationReceivedWindow"); }));
  game.Wait(1);

  receive(12);
  open();
  ASSERT_TRUE(game.Tap("DonationReceivedMultiWindow/Buttons/Second"));
  EXPECT_EQ(Purse(), before + Pack() * each * 14);
  EXPECT_TRUE(game.WaitUntil([&] { return !game.Find("DonationReceivedMultiWindow"); }));
}

TEST_F(DonationsTest, AKillBeforeTheAnswerNeitherLosesNorDoublesADonation) {
  Rules().OnSyncResponse(
      Json::Parse(R"({"success": true, "economy": [{"vip": 1, "max_d": "50"}]})"));
  Rules().SelectDonorTarget(brunasId);
  SpinSlots::ContributeDonation(493827156, false);
  EXPECT_EQ(Pending().Size(), 1u);
  Restart();
  Rules().UpdateDonationsProgression();
  ASSERT_TRUE(AllSent());
  EXPECT_EQ(WaitingForBruna(), 123456789);  // to the last coin
}

// Another server knows the player by another id, and somebody else by Bruna's number.
TEST_F(DonationsTest, AnotherServerNeitherTakesNorForgetsWhatIsOnItsWayHere) {
  std::string& id = Player::Instance().id;
  const std::string here = id, there = AskServer("POST", "/api/users",
                                                 Json::MakeMap({{"device", "c"}}))["user"]["id"]
                                           .AsText();
  Rules().SelectDonorTarget(brunasId);
  JsonApiRequester::Instance().SetReachable(false);
  SpinSlots::ContributeDonation(40, false);
  game.Wait(1);
  BrunaGives("0.5");
  Rules().SyncDonations();  // the server hasn't heard yet that it has arrived
  ASSERT_TRUE(PlayUntil([&] { return Rules().ReadyToCollect(); }));

  auto visit = [&](const std::string& server) {
    id = server;
    JsonApiRequester::Instance().SetReachable(true);
    for (int i = 0; i < 3; ++i) {
      Rules().UpdateDonationsProgression();
      game.Wait(1);
    }
    Rules().CollectDonations({}, false, "");  // stores what is known
    Restart();
  };
  visit(there);
  EXPECT_EQ(Rules().DonorTarget(), ADonationsHandler::kNobody);
  EXPECT_EQ(Pending().Size(), 1u);
  id = " ";  // until the next server knows him
  Rules().SelectDonorTarget(brunasId);
  EXPECT_EQ(Rules().DonorTarget(), ADonationsHandler::kNobody);
  visit(here);
  EXPECT_EQ(Rules().DonorTarget(), brunasId);
  EXPECT_EQ(Pending().Size(), 0u);
  EXPECT_EQ(WaitingForBruna(), 10);
  EXPECT_EQ(Rules().UncollectedDonations().at(brunasId).donation, 0.5_d);
}

TEST_F(DonationsTest, AnOlderSaveKeepsItsDoneeAndCountsNoGiftAgain) {
  BrunaGives("0.5");
  const Json mine = AskServer("GET", "/api/donations/" + Player::Instance().id);
  Preferences::Set("donation_serials",
                   Json::MakeList({mine["uncollected"].Items().at(0)["serial"]}).Write());
  Preferences::Set("donor_target_id", brunasId);
  Preferences::Set("guild_id", 7);
  OlderSave::GiveToItsServer();
  EXPECT_EQ(LeaguesDataController::Pref_GuildId(), 7);
  Restart();
  Sync();
  EXPECT_EQ(Rules().DonorTarget(), brunasId);
  EXPECT_FALSE(Rules().ReadyToCollect());
}

TEST_F(DonationsTest, FreeSpinsGiveWhenTheirResultsAreTaken) {
  Rules().SelectDonorTarget(brunasId);
  const Decimal before = Purse();
  SpinSlots::ContributeDonation(4000, true);
  EXPECT_EQ(Purse(), before - 1000);
  FreeSpinResultSlots::RetryDonation();  // to be played once more
  EXPECT_EQ(Purse(), before);
  SpinSlots::ContributeDonation(2000, true);
  Restart();  // killed with the results open
  EXPECT_EQ(Pending().Size(), 0u);
  Rules().SelectDonorTarget(ADonationsHandler::kNobody);  // what waits is still Bruna's
  ASSERT_TRUE(AllSent());
  EXPECT_EQ(WaitingForBruna(), 500);
  EXPECT_EQ(Purse(), before - 500);
}

TEST_F(DonationsTest, ADoneeGetsNoMoreThanTheLimit) {
  const Decimal limit = Rules().BaseMonthlyDonationLimit();
  ASSERT_EQ(limit, Pack() / 10);  // of VIP level 1
  Rules().SelectDonorTarget(brunasId);
  for (auto [payout, taken] : std::initializer_list<std::pair<Decimal, Decimal>>{
           {0, 0}, {6, 2}, {10, 2}, {14, 4}, {4 * limit, limit - 8}, {1000, 0}}) {
    const Decimal before = Purse();
    SpinSlots::ContributeDonation(payout, false);
    EXPECT_EQ(before - Purse(), taken) << payout.ToText();
  }
  ASSERT_TRUE(AllSent());
  EXPECT_EQ(WaitingForBruna(), limit);
  EXPECT_TRUE(Rules().IsDoneeMaxedOut());
  for (int visit = 0; visit < 2; ++visit) {
    Preferences::Set("donor_target_id_" + Player::Instance().id, brunasId);
    CanvasWindowManager::Instance()->ShowCanvasMonolith("UIDonationsPopup", 128);
    game.Wait(1);
    EXPECT_EQ(Rules().DonorTarget(), ADonationsHandler::kNobody);
    ASSERT_TRUE(game.Tap("Tab3"));
    game.Wait(0.5f);
    ASSERT_TRUE(game.Tap("UIDonationsPopup/Close"));
    game.Wait(1);
  }
  Rules().SelectDonorTarget(brunasId);
  EXPECT_EQ(Rules().DonorTarget(), ADonationsHandler::kNobody);
}

TEST_F(DonationsTest, WhatTheServerRefusesComesBack) {
  constexpr int kNoMember = 999999;
  Rules().SelectDonorTarget(kNoMember);
  const Decimal before = Purse();
  SpinSlots::ContributeDonation(4000, false);
  EXPECT_EQ(Purse(), before - 1000);
  ASSERT_TRUE(AllSent());
  EXPECT_EQ(Purse(), before);
  EXPECT_EQ(Rules().DonorTarget(), ADonationsHandler::kNobody);
}

TEST_F(DonationsTest, TheNextVersionLimitsByTheDoneesLevel) {
  DonationsHandler_v3 rules;
  const int mine = VipHandler::GetVIPLevel();
  const Decimal full = Pack() / 10;
  for (auto [level, limit] : std::initializer_list<std::pair<int, Decimal>>{
           {mine + 5, full}, {mine, full}, {mine - 1, full * 0.99_d}}) {
    EXPECT_EQ(rules.MonthlyDonationLimit(level), limit) << level;
  }
  rules.OnSyncResponse(Json::Parse(R"({"success": true, "economy": ["0.5", "x"]})"));
  EXPECT_EQ(rules.BaseMonthlyDonationLimit(), Pack() / 2);
  rules.OnSyncResponse({});
  EXPECT_FALSE(rules.IsAvailable());
}

}  // namespace
