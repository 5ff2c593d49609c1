#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/events/GameEventsManager.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/tournaments/release/MachineNewTemporaryUnlock.h"
#include "game/tournaments/release/ReleaseEventEconomy.h"
#include "game/tournaments/release/ReleaseEventManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Preferences.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/PlayUntilKilled.h"
#include "tests/game/whole/WholeGame.h"

namespace {

using Ranks = ReleaseEventEconomy;

ReleaseEvent* TheEvent() { return ReleaseEventManager::CurrentReleaseEvent(); }

class ReleaseEvents : public testing::Test {
 protected:
  // The player stands third.
  bool Publish(int id, int secondsLeft) {
    Json board = Json::MakeList({Json()});
    for (int place = 1; place <= 30; ++place) {
      board.Add(
          Json::MakeMap({{"m_id", place == 3 ? JackpotSlots::MyMemberId() : Str("rival-", place)},
                         {"name", Str("Player ", place)},
                         {"avatar", -1},
                         {"f_level", 130 - place * 4}}));
    }
    const Json event = Json::MakeMap({{"id", id},
                                      {"type", "ReleaseEvent"},
                                      {"machine", "Knight"},
                                      {"start", -90000},
                                      {"end", secondsLeft},
                                      {"expire", secondsLeft < 0 ? 60 : 400000},
                                      {"data", Json::MakeMap({{"leaderBoard", board}}).Write()}});
    server.Set(Json::MakeMap({{"game_events", Json::MakeList({event})}}));
    GameEventsManager::Instance()->RequestServerEvents();
    return PlayUntil([&] {
      return TheEvent() && TheEvent()->eventID == id && TheEvent()->overState == (secondsLeft < 0);
    });
  }
  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    ASSERT_TRUE(PlayUntil([] { return JackpotSlots::MyMemberId() != "0"; }));
    game.SetLevel(14);
  }
  bool Opens(const char* window) {
    const bool opens = game.WaitUntil([&] { return game.Find(window); });
    game.Wait(1.5f);
    return opens;
  }
  static Decimal Pack() { return Game::base199CreditPackSize(); }
  static Decimal Coins() { return Player::Instance().credits(); }

  LocalServer server{Json::MakeMap({{"game_events", Json::MakeList()}})};
  WholeGame game{{.server = server.url}};
};

TEST_F(ReleaseEvents, RanksAndPlacesAreMeasuredInPacks) {
  const std::pair<int, Decimal> ranks[] = {{0, 0},      {2, 0.25_d},  {7, 1},
                                           {15, 3},     {25, 8},      {51, 50},
                                           {110, 1500}, {198, 50000}, {250, 330000}};
  for (const auto& [rank, packs] : ranks) {
    EXPECT_EQ(Ranks::GetReqForLevel(rank), Pack() * packs) << rank;
    EXPECT_EQ(Ranks::GetGemLevelFromWinnings(Pack() * packs), rank);
  }
  EXPECT_EQ(Ranks::GetPrizeAmountForLevel(219), Pack() * 2.2_d);
  EXPECT_EQ(Ranks::GetPrizeAmountForLevel(250), Pack() * 2.5_d);
  const std::pair<int, int> places[] = {{-1, 0}, {1, 25}, {10, 5}, {11, 2}, {26, 1}};
  for (const auto& [place, packs] : places) {
    EXPECT_EQ(Ranks::GetPrizeByRanking(place), Pack() * packs) << place;
  }
}

TEST_F(ReleaseEvents, FromThePromotionToTheFinalReward) {
  ASSERT_TRUE(Publish(7, 200000) && Opens("ReleaseEventPromoPopup"));
  game.Press("Escape");
  ASSERT_TRUE(game.CloseWindows());
  game.Wait(2);
  TakePicture("Release-Poster");
  EXPECT_EQ(game.Read("Band/Title"), "LIMITED TIME EVENT");
  TransitionUI::ShowTransitionInfo("Knight");
  game.Wait(2);
  TakePicture("Release-Info");
  EXPECT_EQ(game.Read("Standing"), "Final Standing: 3rd");
  ASSERT_TRUE(game.Tap("Top100") && Opens("ReleaseEventFinalStandingsPopup"));
  TakePicture("Release-Top100");
  EXPECT_TRUE(game.Find("Mine"));

  ASSERT_TRUE(game.EnterMachine("Knight") && Opens("ReleaseEventPopup"));
  EXPECT_EQ(game.Read("ReleaseEventPopup/Content/Pays"), "NEXT RANK");     // its prize buys no spin
  ConnectionlessPopupManager::EnableWindow("DailyGoalsPopup", 128, true);  // waits, and goes on so
  ASSERT_TRUE(game.Tap("ReleaseEventPopup/Content/Info") && Opens("ReleaseEventInfoPopup"));
  ASSERT_TRUE(game.CloseWindows());
  Decimal before = Coins();
  ReleaseEventManager::UpdateWinnings(Pack() * 1000, true, true);
  EXPECT_EQ(TheEvent()->myFortuneLevel, 1);
  game.Wait(2.5f);
  TakePicture("Release-Bar");
  EXPECT_EQ(game.Read("FortuneCard/Gem/Rank"), "1");
  EXPECT_EQ(game.Read("RankSlideIn/Panel/NewRank"), "FORTUNE RANK 1");
  ReleaseEventManager::UpdateWinnings(-1, true, true);
  EXPECT_EQ(TheEvent()->myFortuneLevel, 0);
  ReleaseEventManager::UpdateWinnings(Pack(), true, true);
  ReleaseEventManager::CommitFreeSpinsWinnings();
  ReleaseEventManager::UpdateWinnings(-1, true, true);
  EXPECT_EQ(TheEvent()->myFortuneLevel, 1);
  EXPECT_EQ(Coins() - before, Ranks::GetPrizeAmountForLevel(1));

  ASSERT_TRUE(Publish(7, -10));
  game.Wait(2);
  EXPECT_FALSE(game.Find("FortuneCard"));
  ASSERT_TRUE(game.EnterLobby() && Opens("ReleaseEventStandingsRewardPopup"));
  before = Coins();
  ASSERT_TRUE(game.Tap("ReleaseEventStandingsRewardPopup/Buttons/First"));
  ASSERT_TRUE(Publish(7, -10));
  game.Wait(3);
  EXPECT_FALSE(game.Find("ReleaseEventStandingsRewardPopup"));
  EXPECT_EQ(Coins() - before, Pack() * 10);

  TheEvent()->GetBaseEvent()->masterEnable = false;  // as good as expired
  ASSERT_TRUE(Publish(8, 1000));
  EXPECT_TRUE(TheEvent()->myTotalWinnings.IsZero() && !TheEvent()->isRewardCollected);
}

TEST_F(ReleaseEvents, ThePosterTellsOfOneThatIsStillToBegin) {
  ASSERT_TRUE(Publish(7, 200000) && Opens("ReleaseEventPromoPopup") && game.CloseWindows());
  game.Wait(2);
  auto beginIn = [&](TimeSpan ahead) {
    TheEvent()->GetBaseEvent()->timeStart = TheEvent()->eventStartTime =
        DateTimeCheat::UtcNow() + ahead;
    game.Wait(1.2f);
  };
  beginIn(TimeSpan::Hours(25));
  TakePicture("Release-Begins");
  EXPECT_FALSE(game.Find("Band/Title"));
  beginIn(TimeSpan::Hours(2));
  TakePicture("Release-BeginsSoon");
  beginIn(TimeSpan::Hours(-1));
  EXPECT_EQ(game.Read("Band/Title"), "LIMITED TIME EVENT");
}

// By the server's own calendar, on the Tuesdays of two weeks to come.
TEST(ReleaseEventsOfTheCalendar, AKillKeepsTheWinningsAndNextWeekPaysThePlaceAndBeginsAnew) {
  constexpr int kDay = 86400, kWeek = 7 * kDay;
  const auto now = static_cast<long long>(SystemClock::UtcNow().ToUnix());
  auto inWeek = [now](int week) {
    const long long shift = week * kWeek - now % kWeek + 5 * kDay;
    return Json::MakeMap({{"release_events", true}, {"time_shift", shift}});
  };
  static constexpr auto hear = [] {
    GameEventsManager::Instance()->RequestServerEvents();
    return PlayUntil([] { return TheEvent() && TheEvent()->myRank() > 0; }, 5000);
  };
  static constexpr auto isPromoted = [](WholeGame& game) {
    return game.WaitUntil([&] { return game.Find("ReleaseEventPromoPopup"); }, 5);
  };
  static bool isPlayed = false;
  LocalServer server(inWeek(1));
  const WholeGame::Options options{server.url, Str(std::getenv("HOME"), "/release-save")};
  PlayUntilKilled(
      options, [] { return isPlayed; },
      [](WholeGame& game) {
        PlayUntil([] { return Player::Instance().id != " "; });
        game.SetLevel(14);
        GameEventsManager::Instance()->RequestServerEvents();
        if (!PlayUntil(TheEvent, 5000) || !isPromoted(game)) return;
        if (!game.EnterMachine(TheEvent()->machineName)) return;
        ReleaseEventManager::UpdateWinnings(Ranks::GetReqForLevel(9), false, false);
        hear();
        ReleaseEventManager::UpdateWinnings(5, true, false);
        isPlayed = true;
      });

  WholeGame game(options);
  // A machine came out yesterday, which the game is to report.
  const_cast<LevelDefinition*>(LevelManager::getLevelDefinition("Sorrelwick"))->releaseDateTime =
      DateTime::FromUnix(static_cast<double>(now + inWeek(1)["time_shift"].AsInt() - kDay));
  ASSERT_TRUE(game.EnterLobby() && hear());
  EXPECT_FALSE(isPromoted(game));  // he knows it
  EXPECT_EQ(TheEvent()->myTotalWinnings, Ranks::GetReqForLevel(9) + 5);
  ASSERT_TRUE(game.CloseWindows());  // by their buttons too, and one may lead into the machine
  game.Wait(2);
  ASSERT_TRUE(game.WaitForTheCurtain() && game.EnterLobby() && game.CloseWindows());

  server.Set(inWeek(2));
  GameEventsManager::Instance()->RequestServerEvents();
  ASSERT_TRUE(PlayUntil([] { return TheEvent()->overState; }, 5000));
  const Decimal due = Player::Instance().credits() + Ranks::GetPrizeByRanking(TheEvent()->myRank());
  EXPECT_GT(due, Player::Instance().credits());
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("ReleaseEventStandingsRewardPopup"); }));
  game.Wait(1.5f);
  game.Press("Escape");
  game.Wait(1);
  EXPECT_EQ(Player::Instance().credits(), due);
  EXPECT_TRUE(!TheEvent()->overState && TheEvent()->myTotalWinnings.IsZero());
  EXPECT_EQ(TheEvent()->machineName, "Sorrelwick");
}

TEST(TemporaryUnlock, EndsAfterTwoDays) {
  Stage stage;
  auto ago = [](double hours) {
    return (DateTimeCheat::UtcNow() - TimeSpan::Hours(hours)).ToText("yyyy-MM-dd HH:mm:ss.fff");
  };
  Preferences::Set("PREFS_machineNameToTemporaryTestTime_Key",
                   Str("Young,", ago(47), ",Broken,soon,Old,", ago(48), ","));
  for (const std::string name : {"Young", "Broken", "Old", "Other"}) {
    EXPECT_EQ(MachineNewTemporaryUnlock::isTemporaryTimeExpired(name), name == "Old") << name;
  }
}

}  // namespace
