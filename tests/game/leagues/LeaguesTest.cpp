#include <gtest/gtest.h>

#include "core/Signature.h"
#include "game/app/config/AppConfigs.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/goals/daily/DailyGoalLeagueSlots.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/lobby/LobbySlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/VipTiers.h"
#include "game/storage/DaysAndMoments.h"
#include "game/ui/features/FeatureLocker.h"
#include "runtime/Preferences.h"
#include "tests/game/net/AskServer.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/whole/WholeGame.h"

namespace {

using LeagueDone = LeaguesDataController::Done;
constexpr int kLeagueHour = 3600, kLeagueDay = 24 * kLeagueHour;

// A second copy of the game, as the server sees it.
struct LeagueRival {
  explicit LeagueRival(const char* device) {
    user =
        AskServer("POST", "/api/users", Json::MakeMap({{"device", device}}))["user"]["id"].AsText();
    id = Ask("GET", "/clubs/")["myself"]["id"].AsInt();
  }
  Json Ask(const std::string& method, const std::string& path,
           std::initializer_list<Json::Entry> more = {}) const {
    Json values = Json::MakeMap({{"user_id", user}, {"membership_id", id}});
    values.Merge(Json::MakeMap(more));
    const bool hasBody = method == "POST" || method == "PUT";
    const std::string query = hasBody ? "" : "?" + JsonApiRequester::ToGetParams(values.Entries());
    return AskServer(method, "/api/league" + path + query, values);
  }
  std::string user;
  int id = -1;
};

class Leagues : public testing::Test {
 protected:
  void SetUp() override {
    Pass(ShiftToMonday());
    ASSERT_TRUE(PlayUntil([] { return !Trim(Player::Instance().id).empty(); }));
    game.SetLevel(20);
    Player::Instance().SetCredits(Pack() * 100);
    StartLeagues();
    ASSERT_TRUE(PlayUntil([] { return !Data().GuildsToJoin().empty(); }));
  }

  void StartLeagues() {  // also anew, with nothing but the preferences
    if (LeaguesManager::Instance()) LeaguesManager::Instance()->Owner()->Destroy();
    game.Step(2);
    Object* home = Object::Make("LeaguesKeeper");
    home->KeepAcrossLoads();
    home->Add<LeaguesManager>();
    ASSERT_TRUE(
        PlayUntil([] { return Manager().InitialResponseSuccess && !Manager().inInitialRequest; }));
  }
  void Pass(int seconds, const char* trouble = "") {
    server.Set(Json::MakeMap({{"time_shift", shift += seconds}, {"trouble", trouble}}));
  }
  static bool Succeeds(const std::function<void(LeagueDone)>& operation) {
    auto result = std::make_shared<std::optional<bool>>();
    operation([result](bool succeeded) {
      EXPECT_FALSE(result->has_value()) << "told twice";
      *result = succeeded;
    });
    EXPECT_TRUE(PlayUntil([&] { return result->has_value(); })) << "never told";
    return result->value_or(false);
  }
  static bool Found(bool isPrivate = false) {
    return Succeeds([&](LeagueDone done) {
      Data().PurchaseGuild(3, "Rob'); DROP TABLE x", "Onward", isPrivate, 0, done);
    });
  }
  static bool Fetch() {
    return Succeeds([](LeagueDone done) {
      Data().GetGuildAndMembers(Data().MyProfile()->GuildServerId, done);
    });
  }
  static bool HasEvents() {
    return PlayUntil([] { return !LeaguesManager::EVENTS_API()->CurrentEvents.empty(); });
  }
  static std::string Club(const char* rest) { return Str("/clubs/", Data().MyGuild()->Id(), rest); }
  static LeaguesManager& Manager() { return *LeaguesManager::Instance(); }
  static LeaguesDataController& Data() { return *LeaguesManager::DAO(); }
  static Decimal Pack() { return Game::base199CreditPackSize(); }
  static Decimal Credits() { return Player::Instance().credits(); }

  int shift = 0;
  LocalServer server;
  WholeGame game{{.server = server.url}};
};

}  // namespace

TEST(LeaguesRules, SignWithKnownDigests) {
  EXPECT_EQ(Md5Sum(""), "d41d8cd98f00b204e9800998ecf8427e");
}

TEST(LeaguesRules, ListsSkipWhatIsMalformedAndRefreshInPlace) {
  Stage stage;
  Guild club;
  club.members.Update(Json::Parse(R"([{"id": 1, "points": "1,234.50"}, {"id": 2, "leader": 1}, 7,
      {"name": "nobody"}, {"id": 3, "points": 5, "coins": "1"}, {"id": 4, "points": 5, "coins": "2"}])"));
  const GuildMemberRef first = club.members.Find(1);
  EXPECT_EQ(first->leaguePoints, 1234.5_d);
  EXPECT_EQ(club.GetMembers().size(), 3u);
  EXPECT_EQ(club.GetRankInGuildById(4), 2);
  club.members.Update(Json::Parse(R"([{"id": 1, "points": 2}])"));
  EXPECT_EQ(first->leaguePoints, 2);
  EXPECT_EQ(club.GetRankInGuildById(1), 3);
  EXPECT_EQ(club.GetRankInGuildById(2), 0);
}

TEST(LeaguesRules, ARecordIsReadWhateverYearTheClockShows) {
  const auto member = GuildMember::From(Json::MakeMap({{"contributed_at", 2'400'000'000}}));
  ASSERT_TRUE(member);
  EXPECT_EQ(member->GetContributedAt().Year(), 2046);
}

TEST(LeaguesRules, TheEconomyAnswersBeforeTheServerHas) {
  WholeGame game;
  using E = LeaguesEconomy;
  const Decimal pack = Game::base199CreditPackSize();
  EXPECT_EQ(E::GetLeaguePointsFromWinnings(pack * 1.234567_d), 24);
  EXPECT_EQ(E::GetLeaguePointsFromWinnings(pack * 1'000'000'000), 2147483647);
  EXPECT_EQ(E::GetSupportOption(0, 3), 0.25_d);
  EXPECT_EQ(Guild::ProgressThisLevel(3), 15);
  EXPECT_EQ(E::GetNextLevel(30).MaximumMembers, 100);
  EXPECT_EQ(E::GetReqForEvent(0, 1), 1);
  EXPECT_EQ(E::GetSeasonRewardForTier(GuildTier::Gold_II).GetRewardFromRank(0), 0);
  EXPECT_EQ(E::GetCurrentDailyCoinRewardForMembership(), 0);
  E::Update(Json::Parse(R"({"win_per_point": "0", "club_members_coins": {"definition": [1]}})"));
  EXPECT_EQ(E::GetLeaguePointsFromWinnings(pack), 0);
  EXPECT_EQ(E::GetCurrentLevel(0).MaximumMembers, 15);
}

TEST_F(Leagues, NoDailyGoalSendsAnybodyToAClubBeforeTheyHaveAnswered) {
  EXPECT_TRUE(DailyGoalLeagueSlots::CanJoinAClub());
  Manager().InitialResponseSuccess = false;
  EXPECT_FALSE(DailyGoalLeagueSlots::CanJoinAClub());
}

TEST_F(Leagues, TwoPlayersShareAClubAndItsSeasonPaysEachOnce) {
  const Decimal start = Credits();
  ASSERT_TRUE(Found());
  EXPECT_EQ(Credits(), start - Pack());
  EXPECT_EQ(Data().MyGuild()->Name, "Rob'); DROP TABLE x");
  EXPECT_EQ(Data().CollectFirstGuildReward(), (Pack() / 4).Round());
  EXPECT_EQ(Data().CollectFirstGuildReward(), 0);

  const LeagueRival rival("second");
  rival.Ask("POST", Club("/join/"));
  rival.Ask("POST", Club("/chat/"), {{"message", "Hello"}});
  ASSERT_TRUE(Succeeds([](LeagueDone done) { Data().SendChatMessage("Welcome: friend", done); }));
  ASSERT_EQ(Data().MyGuild()->chat.size(), 2u);
  EXPECT_EQ(Data().MyGuild()->chat[1], Data().MyProfile()->name.Raw() + ": Welcome: friend");

  const Decimal before = Credits();
  auto contribute = [](LeagueDone done) { Data().ContributeCoins(5, done); };
  EXPECT_TRUE(Succeeds(contribute));
  EXPECT_FALSE(Succeeds(contribute));  // once a day
  EXPECT_EQ(Credits(), before - Pack() * 5);
  EXPECT_EQ(Data().MyGuild()->guildLevel, 2);

  SpinSlots::ContributeLeaguePoints(Pack() * 5000, "Age1");
  ASSERT_TRUE(PlayUntil([] { return Data().MyProfile()->leaguePoints == 100000; }));

  Pass(7 * kLeagueDay, "lost");  // the server tells of the season, and nobody hears it
  auto wasLost = std::make_shared<bool>();
  LeaguesManager::EVENTS_API()->GetEvents(*Data().MyProfile(),
                                          {.failed = [wasLost] { *wasLost = true; }});
  ASSERT_TRUE(PlayUntil([&] { return *wasLost; }));
  EXPECT_EQ(Data().SeasonRewardAmount, 0);
  Pass(0);
  for (int i = 0; i < 3; ++i) Data().GetEvents();
  ASSERT_TRUE(PlayUntil([] { return Data().SeasonRewardAmount > 0; }));
  ASSERT_TRUE(Fetch());
  StartLeagues();  // killed before it was collected
  EXPECT_EQ(Data().LastSeasonRank, 1);
  EXPECT_TRUE(Data().SeasonPromotion);
  EXPECT_EQ(Data().MyGuild()->tier, static_cast<int>(GuildTier::Bronze_V));
  EXPECT_EQ(Data().MyProfile()->leaguePoints, 0);
  const Decimal unpaid = Credits();
  EXPECT_EQ(Data().CollectSeasonReward("Season"), Pack() * 1.4286_d);  // first place, best member
  StartLeagues();
  EXPECT_EQ(Data().CollectSeasonReward("Season"), 0);
  EXPECT_EQ(Data().CollectFirstGuildReward(), 0);
  EXPECT_EQ(Credits(), unpaid + Pack() * 1.4286_d);
  const Json told = rival.Ask("GET", "/clubs/");
  EXPECT_EQ(told["season_rewards"]["reward"].AsDecimal(), 1);
  EXPECT_FALSE(
      rival.Ask("GET", "/clubs/", {{"news_taken", told["news"]["last"]}}).Has("season_rewards"));
}

// The player is the rival on another server, whose season he takes before he comes back.
TEST_F(Leagues, ASeasonPaysOnceThoughAnotherServerPaysOneMeanwhile) {
  ASSERT_TRUE(Found());
  const LeagueRival there("second");
  there.Ask("POST", Club("/join/"));
  Pass(7 * kLeagueDay);
  Data().GetEvents();
  ASSERT_TRUE(PlayUntil([] { return Data().SeasonRewardAmount > 0; }));
  const Decimal one = Data().SeasonRewardAmount;
  const std::string here = std::exchange(Player::Instance().id, there.user);
  StartLeagues();
  EXPECT_GT(Data().CollectSeasonReward("Season"), 0);
  Player::Instance().id = here;
  StartLeagues();
  EXPECT_EQ(Data().SeasonRewardAmount, one);
}

// He restores his progress on a computer, and for a server, that know of no club of his.
TEST_F(Leagues, TheFirstClubPaysOnceThoughThePlayerMovesOn) {
  ASSERT_TRUE(Found());
  EXPECT_GT(Data().CollectFirstGuildReward(), 0);
  Player& player = Player::Instance();
  const Json record = player.Encode();
  Preferences::Remove("league_first_reward_paid");
  player.id = LeagueRival("second").user;
  player.forceUpdateFromServer = true;
  player.UpdateData(record);
  StartLeagues();
  EXPECT_FALSE(Data().FirstGuild);
  ASSERT_TRUE(Found());
  EXPECT_EQ(Data().CollectFirstGuildReward(), 0);
}

TEST_F(Leagues, TheServerChecksEveryRight) {
  ASSERT_TRUE(Found(true));
  ASSERT_TRUE(HasEvents());
  const LeagueRival rival("second");
  const int me = Data().MyId, club = Data().MyGuild()->Id();
  const int event = LeaguesManager::EVENTS_API()->CurrentEvents[0].Id;
  auto refusal = [&](const char* method, const std::string& path) {
    return rival
        .Ask(method, path,
             {{"points", 5},
              {"coins", "1"},
              {"message", "Hi"},
              {"guild_id", club},
              {"guild", Json::MakeMap({{"name", "Mine"}})},
              {"invited_membership_id", me},
              {"co_leader_membership_id", rival.id},
              {"membership_id_to_remove", me}})["errors"][0]
        .AsText();
  };
  EXPECT_EQ(refusal("POST", Club("/join/")), "Private club");
  EXPECT_EQ(refusal("POST", "/invites/"), "");
  ASSERT_TRUE(Fetch());
  ASSERT_EQ(Data().MyGuild()->pendingRequests.size(), 1u);
  const GuildJoinRequest request = Data().MyGuild()->pendingRequests[0];
  using Asked = std::vector<std::pair<const char*, std::string>>;
  for (const auto& [method, path] :
       Asked{{"GET", Club("/chat/")},
             {"POST", Club("/chat/")},
             {"GET", Club("/log/")},
             {"POST", Club("/points/")},
             {"POST", Club("/coins/")},
             {"PUT", Str("/events/", event)},
             {"POST", "/events/"},
             {"POST", Str("/invites/", request.ServerId, "/accept/")},
             {"POST", Str("/memberships/", rival.id, "/invites/accept")},
             {"PUT", Str("/memberships/", me)},
             {"PUT", Str("/resets/", me)}}) {
    EXPECT_EQ(refusal(method, path), "Forbidden") << "a stranger: " << path;
  }
  EXPECT_EQ(refusal("POST", Str("/memberships/", rival.id, "/pro/")), "No such pass");
  EXPECT_EQ(
      rival.Ask("POST", Str("/memberships/", rival.id, "/pro/"), {{"level", "2"}})["errors"][0]
          .AsText(),
      "No receipt");
  // Member ids are no secret: one alone lets nobody speak for another.
  EXPECT_EQ(
      rival.Ask("POST", Club("/chat/"), {{"membership_id", me}, {"message", "Hi"}})["errors"][0]
          .AsText(),
      "Forbidden");
  ASSERT_TRUE(Succeeds([&](LeagueDone done) { Data().AcceptGuildRequest(request, done); }));
  for (const auto& [method, path] : Asked{{"PUT", Club("")},
                                          {"POST", Club("/co_leaders/")},
                                          {"DELETE", Club("/members/")},
                                          {"POST", Club("/invites/")}}) {
    EXPECT_EQ(refusal(method, path), "Forbidden") << "a member: " << path;
  }

  const GuildMemberRef member = Data().MyGuild()->members.Find(rival.id);
  ASSERT_TRUE(Succeeds([&](LeagueDone done) { Data().PromoteMember(member, done); }));
  EXPECT_TRUE(rival.Ask("GET", "/events/")["myself"]["co_leader"].AsBool());
  EXPECT_EQ(refusal("DELETE", Club("/members/")), "Forbidden");
  EXPECT_EQ(refusal("PUT", Club("")), "") << "a co-leader edits the club";
  EXPECT_TRUE(Succeeds([&](LeagueDone done) { Data().DemoteMember(member, done); }));
  EXPECT_TRUE(Succeeds([&](LeagueDone done) { Data().RemoveGuildMember(member, done); }));
  EXPECT_EQ(refusal("GET", Club("/chat/")), "Forbidden");
  EXPECT_TRUE(Succeeds([&](LeagueDone done) { Data().InviteMemberToMyGuild(rival.id, done); }));
  EXPECT_EQ(refusal("POST", Str("/memberships/", rival.id, "/invites/accept")), "");

  // The leader goes, and the club has a new one.
  Manager().OnLeaveGuildClicked(-1, false);
  Manager().OnLeaveGuildConfirm();
  ASSERT_TRUE(PlayUntil([] { return !Data().MyGuild(); }));
  EXPECT_TRUE(rival.Ask("GET", "/events/")["myself"]["leader"].AsBool());
}

TEST_F(Leagues, BadAnswersCostNothingAndBlockNothing) {
  Pass(0, "error");
  EXPECT_FALSE(Found());
  EXPECT_FALSE(Data().MyProfile()->GuildMaster);
  Pass(0);
  ASSERT_TRUE(Found());
  Data().SetPref_GuildId(Data().MyGuild()->Id());
  ASSERT_TRUE(Fetch());
  const Decimal credits = Credits();

  for (std::string trouble : {"cut", "malformed", "error", "missing"}) {
    SCOPED_TRACE(trouble);
    Pass(0, trouble.c_str());
    if (trouble == "missing") JsonApiRequester::Instance().SetServerURL("http://127.0.0.1:1");
    EXPECT_FALSE(Succeeds([](LeagueDone done) { Data().ContributeCoins(1, done); }));
    EXPECT_FALSE(
        Succeeds([](LeagueDone done) { Data().RemoveGuildMember(Data().MyProfile(), done); }));
    EXPECT_FALSE(Fetch());
    EXPECT_FALSE(Data().PrefSaysIsInGuild()) << "he may be out, and wasn't removed";
    EXPECT_EQ(Data().MyGuild()->GetMembers().size(), 1u);
    Manager().RequestInitialData();
    EXPECT_TRUE(PlayUntil([] { return !Manager().inInitialRequest; }));
  }
  EXPECT_EQ(Credits(), credits);

  // Sound JSON of the wrong shape.
  LeaguesManager::API()->Receive("", Json::Parse(R"({"myself": 3, "first_rew": "maybe", "events": 1,
      "season_rewards": [], "season_ranks": [2], "event_rewards": [{"machine": 1}], "event": []})"),
                                 {});
  EXPECT_TRUE(Data().MyProfile()->GuildMaster);

  // A late answer counts once, though the button was tapped twice and the scene has changed.
  JsonApiRequester::Instance().SetServerURL(server.url);
  Pass(0, "late");
  EXPECT_TRUE(Succeeds([&](LeagueDone done) {
    Data().ContributeCoins(1, done);
    Data().ContributeCoins(1);
    EXPECT_TRUE(game.EnterLobby());
  }));
  EXPECT_EQ(Credits(), credits - Pack());
}

TEST_F(Leagues, WhatIsPaidOrCostsIsSettledWhenTheAnswerIsLost) {
  const Decimal start = Credits();
  Pass(0, "lost");
  EXPECT_FALSE(Found());
  EXPECT_EQ(Credits(), start);
  Pass(0);
  // Another server, which knows the player by another id, has heard of no payment.
  const std::string here =
      std::exchange(Player::Instance().id, LeagueRival("on another server").user);
  StartLeagues();
  Data().SendConfirmations();
  game.Wait(1);
  Player::Instance().id = here;
  StartLeagues();
  ASSERT_TRUE(PlayUntil([&] { return Credits() == start - Pack() && Data().MyGuild(); }));

  Pass(0, "lost");
  EXPECT_FALSE(Succeeds([](LeagueDone done) { Data().ContributeCoins(2, done); }));
  Pass(0);
  EXPECT_FALSE(Succeeds([](LeagueDone done) { Data().ContributeCoins(2, done); }));  // it has come
  Manager().ResetRefreshTime();
  ASSERT_TRUE(PlayUntil([&] { return Credits() == start - Pack() * 3; }));
  StartLeagues();
  ASSERT_TRUE(Fetch());
  EXPECT_EQ(Credits(), start - Pack() * 3);
  EXPECT_EQ(Data().MyGuild()->GetLeagueContributedCoins(), 2);
}

TEST_F(Leagues, CreditsAndCoinsAgreeAfterDaysOfTrouble) {
  ASSERT_TRUE(Found());
  const Decimal start = Credits();
  auto contribute = [](LeagueDone done) { Data().ContributeCoins(1, done); };
  int told = 0;
  for (const char* trouble : {"lost", "cut", "late", "malformed", "lost"}) {
    Pass(kLeagueDay, trouble);
    told += Succeeds(contribute);
    Pass(0);
    told += Succeeds(contribute);  // counts unless the first one did
  }
  EXPECT_EQ(told, 3);
  StartLeagues();
  EXPECT_TRUE(PlayUntil([&] { return start - Credits() == Pack() * 5; }));
  ASSERT_TRUE(Fetch());
  EXPECT_EQ(Data().MyProfile()->GetLeagueCoins(), 5);
}

TEST_F(Leagues, MadeUpPlayersScoreJoinChatAndInvite) {
  Pass(kLeagueHour);
  Data().UpdateMyGuildInvites();
  ASSERT_TRUE(PlayUntil([] { return !Data().GuildsInvited().empty(); }));
  const int host = Data().GuildsInvited()[0]->Id();
  ASSERT_TRUE(Succeeds([&](LeagueDone done) { Data().RespondToClubInvite(host, true, done); }));
  EXPECT_EQ(Data().MyGuild()->Id(), host);
  ASSERT_TRUE(
      Succeeds([](LeagueDone done) { Data().RemoveGuildMember(Data().MyProfile(), done); }));

  ASSERT_TRUE(Found());
  Pass(kLeagueDay);
  ASSERT_TRUE(Fetch());
  Pass(kLeagueDay);
  StartLeagues();
  ASSERT_TRUE(Fetch());
  EXPECT_GT(Data().MyGuild()->GetMembers().size(), 4u);
  EXPECT_GT(Data().MyGuild()->LeaguePoints, 0);
  EXPECT_TRUE(
      PlayUntil([] { return !Data().MyGuild()->chat.empty() && !Data().MyGuild()->log.empty(); }));
  EXPECT_TRUE(PlayUntil([] { return Data().GuildsInMyTier().size() == 16; }));

  // After a year away every tier is still at its size.
  Pass(365 * kLeagueDay);
  for (int tier : {1, 8, 15}) {
    ASSERT_TRUE(Succeeds([&](LeagueDone done) { Data().RequestGuildsByTier(tier, done); }));
    EXPECT_EQ(Data().GuildsInSearchedTier().size(), 15u);
  }
}

TEST_F(Leagues, APrivateClubsAnswerIsFoundByThePoll) {
  ASSERT_TRUE(Succeeds([](LeagueDone done) { Data().RequestGuildsByTier(15, done); }));
  const auto clubs = Data().GuildsInSearchedTier();
  const auto closed = std::ranges::find(clubs, true, &Guild::InviteRequired);
  ASSERT_NE(closed, clubs.end());
  ASSERT_TRUE(Succeeds([&](LeagueDone done) { Data().JoinGuild((*closed)->Id(), done); }));
  EXPECT_FALSE(Data().MyGuild());
  Pass(kLeagueHour);
  Manager().ResetRefreshTime();
  EXPECT_TRUE(PlayUntil([] { return Data().MyGuild() != nullptr; }));
}

TEST_F(Leagues, AClubIsEditedFoundByNameAndForgottenAtAReset) {
  ASSERT_TRUE(Found());
  Data().MyGuild()->Name = PlainText("50% & more");
  Data().MyGuild()->InviteRequired = true;
  Data().MyGuild()->LeaguePoints = 999;  // not a leader's to choose
  ASSERT_TRUE(Succeeds([](LeagueDone done) { Data().UpdateMyGuildInfo(done); }));
  const LeagueRival rival("second");
  const Json found = rival.Ask("GET", "/clubs/search/", {{"q", "50% & M"}})["guilds"];
  ASSERT_EQ(found.Size(), 1u);
  EXPECT_EQ(found[0]["points"].AsInt(-1), 0);

  rival.Ask("POST", "/invites/", {{"guild_id", found[0]["id"]}});
  ASSERT_TRUE(Fetch());
  const GuildJoinRequest request = Data().MyGuild()->pendingRequests.at(0);
  ASSERT_TRUE(Succeeds([&](LeagueDone done) { Data().RejectGuildRequest(request, done); }));
  EXPECT_EQ(rival.Ask("GET", "/events/")["myself"]["pending"].AsInt(), -1);

  const int highest = VipTiers::GetMinLevelForTier(TierName::onyx);
  Data().MyGuild()->requiredVIPLevel = highest;
  ASSERT_TRUE(Succeeds([](LeagueDone done) { Data().UpdateMyGuildInfo(done); }));
  EXPECT_EQ(Data().MyGuild()->requiredVIPLevel, highest);

  Data().ResetMembership();
  ASSERT_TRUE(PlayUntil([] { return !Data().MyGuild(); }));
  EXPECT_TRUE(Data().FirstGuild);
  EXPECT_EQ(rival.Ask("GET", "/clubs/search/", {{"q", "50"}})["guilds"].Size(), 0u);
}

TEST_F(Leagues, ABoughtEventJoinsTheFreeOnes) {
  ASSERT_TRUE(Found() && HasEvents());
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  ASSERT_TRUE(Data().BuyEvent() && Till::Confirm(game));
  const LeagueEvents& events = LeaguesManager::EVENTS_API()->CurrentEvents;
  ASSERT_TRUE(PlayUntil([&] { return events.size() == 4; }));
  EXPECT_TRUE(events.back().Paid);

  // It stays until it is won, while the free ones change each day.
  const std::string bought = events.back().Machine;
  const int free = events.front().Id;
  Pass(kLeagueDay);
  Data().GetEvents();
  ASSERT_TRUE(PlayUntil([&] { return !events.empty() && events.front().Id != free; }));
  EXPECT_EQ(events.size(), 4u);
  EXPECT_TRUE(LeaguesManager::EVENTS_API()->IsEventMachine(bought));
}

TEST_F(Leagues, AnEventPaysItsStagesOnceAcrossARestart) {
  ASSERT_TRUE(Found());
  ASSERT_TRUE(HasEvents());
  auto events = LeaguesManager::EVENTS_API;
  const std::string machine = events()->CurrentEvents[0].Machine;
  EXPECT_TRUE(LobbySlots::HasLeagueEvent(machine));
  SpinSlots::ContributeLeaguePoints(Pack() * LeaguesEconomy::GetReqForEvent(2, 1), machine);
  ASSERT_TRUE(PlayUntil([&] { return events()->IsEventCompleted(machine); }));
  EXPECT_FALSE(LobbySlots::HasLeagueEvent(machine));

  StartLeagues();
  const LeagueEventRewards rewards = events()->PendingRewards;
  ASSERT_EQ(rewards.size(), 3u);
  EXPECT_EQ(rewards[0].stage, 3);
  EXPECT_EQ(events()->ConsumeAllPendingReward(rewards), 0.12_d);
  EXPECT_EQ(events()->ConsumeAllPendingReward(rewards), 0);
  Json reward = rewards[0].Encode();
  auto hearAgain = [&] {
    events()->ProcessServerCall(Json::MakeMap({{"event_rewards", Json::MakeList({reward})}}));
    return events()->PendingRewards.size();
  };
  EXPECT_EQ(hearAgain(), 0u);
  reward.Remove("player");
  EXPECT_EQ(hearAgain(), 0u);
  Player::Instance().id = "on another server";  // which ends its day at the same moment
  EXPECT_EQ(hearAgain(), 1u);
}

TEST_F(Leagues, APassBoughtWhileTheServerFailsComesLater) {
  ASSERT_TRUE(Found());
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  Pass(0, "lost");
  ASSERT_TRUE(Data().BuyProMembership(1) && Till::Confirm(game));
  EXPECT_FALSE(Fetch());
  EXPECT_FALSE(Data().MyProfile()->isProMembershipActive);
  Pass(0);
  Manager().ResetRefreshTime();
  ASSERT_TRUE(PlayUntil([] { return Data().MyProfile()->isProMembershipActive; }));
  EXPECT_EQ(LeaguesEconomy::GetCurrentDailyCoinRewardForMembership(), Pack() * 4);
  const double weekAhead = SystemClock::UtcNow().ToUnix() + shift + 7 * kLeagueDay;
  EXPECT_NEAR(Data().MyProfile()->proMembershipExpireTimestamp.ToDouble(), weekAhead,
              kLeagueHour);  // not two

  auto collect = [](LeagueDone done) { Data().CollectProMembership(done); };
  const Decimal before = Credits();
  EXPECT_TRUE(Succeeds(collect));
  EXPECT_FALSE(Succeeds(collect));
  EXPECT_EQ(Credits(), before + Data().DailyProReward());
  SpinSlots::ContributeLeaguePoints(Pack(), "Age1");
  ASSERT_TRUE(PlayUntil([] { return Data().MyProfile()->leaguePoints == 30; }));
  EXPECT_EQ(LeaguesEconomy::GetLeaguePointsForMember(*Data().MyProfile(), true), 20);
  Pass(kLeagueDay);
  const Decimal dayBefore = Credits();
  EXPECT_TRUE(Succeeds(collect));
  EXPECT_GT(Credits(), dayBefore);
  Pass(7 * kLeagueDay);
  EXPECT_TRUE(Succeeds(collect)) << "the last day's, which a window may have shown";
  EXPECT_FALSE(Succeeds(collect));
}

TEST_F(Leagues, PowerPlayDoublesPointsOutlivesARestartAndComesBackNextDay) {
  ASSERT_TRUE(Found());
  SystemClock::Freeze(SystemClock::ToUtc(SystemClock::Now().Date() + TimeSpan::Hours(34)));
  StartLeagues();
  auto play = []() -> LeaguesPowerPlay& { return Manager().PowerPlay; };
  auto isPerk = [] {
    return TimedSalesHandler::IsTimedSaleActive(SaleType::TimedSale19_LeaguePowerPlay);
  };
  play().FreePowerPlayActive();
  play().FreePowerPlayActive();
  EXPECT_EQ(play().GetRemainingTime(), 7 * 60);
  EXPECT_TRUE(isPerk());
  SpinSlots::ContributeLeaguePoints(Pack(), "Age1");
  ASSERT_TRUE(PlayUntil([] { return Data().MyProfile()->leaguePoints == 40; }));

  SystemClock::Advance(TimeSpan::Minutes(3));
  play().ExtensionPowerPlayActive(-1);
  play().AdminPowerPlayActive(30);
  StartLeagues();
  EXPECT_EQ(play().GetRemainingTime(), 154 * 60);
  EXPECT_TRUE(play().IsInPaidPowerPlay() && play().freeActivated);

  SystemClock::Advance(TimeSpan::Minutes(154));
  game.Wait(1.1f);
  EXPECT_FALSE(isPerk() || play().extensionActivated);
  EXPECT_FALSE(play().CheckAndUpdateStatus());
  SystemClock::Advance(TimeSpan::Days(1));
  EXPECT_TRUE(play().CheckAndUpdateStatus());
  EXPECT_EQ(LeaguesPowerPlay::ExtensionPowerPlayPurchaseTotalTimesPreviousday(), 1);

  // A free one that runs over midnight, and is found run out only then.
  SystemClock::Freeze(Day::Today().Begin() + TimeSpan::Hours(24) - TimeSpan::Minutes(3));
  play().FreePowerPlayActive();
  SystemClock::Advance(TimeSpan::Minutes(5));
  StartLeagues();
  EXPECT_EQ(play().GetRemainingTime(), 2 * 60);
  SystemClock::Advance(TimeSpan::Minutes(5));
  EXPECT_EQ(play().GetRemainingTime(), 0);
  EXPECT_FALSE(play().freeActivated) << "the new day has one of its own";
  play().FreePowerPlayActive();
  EXPECT_EQ(play().GetRemainingTime(), 7 * 60);
}
