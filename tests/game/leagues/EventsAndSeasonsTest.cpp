#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/badges/GuildDisplays.h"
#include "game/leagues/screens/events/LeagueEventTrack.h"
#include "game/leagues/screens/events/LeaguesUIEventRewardsPopup.h"
#include "game/leagues/screens/seasons/LeaguesUISeasonRewards.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/content/MachineLoader.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/ui/windows/WindowStack.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Button.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class EventsAndSeasons : public testing::Test {
 protected:
  static constexpr int kWeek = 7 * 24 * 3600;

  void SetUp() override {
    Pass(ShiftToMonday());
    std::filesystem::create_directory(folder);
    StartInLeagues();
    Player::Instance().SetCredits(Pack() * 10);
    Player::Instance().SaveState(true);
    Data().PurchaseGuild(4, "Night Owls", "", false, 0);
    ASSERT_TRUE(PlayUntil([] { return Data().MyGuild() && !Events().CurrentEvents.empty(); }));
    ASSERT_TRUE(Shows("Message")) << "the news that they lead it";
    game->Wait(1);
    game->Press("Escape");
    ASSERT_TRUE(Shows("LeaguesUIFirstGuildPopup"));
  }
  void TearDown() override {
    game.reset();
    std::filesystem::remove_all(folder);
  }

  void StartInLeagues() {
    game.emplace(WholeGame::Options{.server = server.url, .save = folder + "/save"});
    ASSERT_TRUE(game->EnterLobby());
    game->SetLevel(22);
    ASSERT_TRUE(game->EnterLeagues());
  }
  void Pass(int seconds) { server.Set(Json::MakeMap({{"time_shift", shift += seconds}})); }
  // The end of a process, after which all there is lies on the disk.
  void KillAndComeBack() {
    game->Step();
    Preferences::Flush();
    const std::string left = folder + "-left";
    std::filesystem::copy(folder, left);
    game.reset();
    std::filesystem::remove_all(folder);
    std::filesystem::rename(left, folder);
    StartInLeagues();
    ASSERT_TRUE(PlayUntil([] { return Data().MyGuild() != nullptr; }));
    game->Wait(1);
  }
  void Win(const std::string& machine, const Decimal& coins) {
    SpinSlots::ContributeLeaguePoints(Pack() * coins, machine);
    ASSERT_TRUE(PlayUntil([&] { return Events().FindEventByMachine(machine)->GetCoins() > 0; }));
  }
  bool CloseAll() {  // also the windows that stand in the scene
    game->CloseWindows();
    for (int tries = 0; tries < 9 && !WindowStack::FromTop().empty(); ++tries) {
      if (!game->Tap("EventRewards/Collect")) game->Press("Escape");
      game->Wait(3);
    }
    return WindowStack::FromTop().empty();
  }
  bool EnterMachine(const std::string& name) { return CloseAll() && game->EnterMachine(name); }
  bool Shows(const char* name) {
    return game->WaitUntil([&] { return game->Find(name) != nullptr; }, 10);
  }
  bool ShowsTheSeasonsEnd() {  // after what the events have earned; the server may take its time
    return PlayUntil([this] {
      if (game->Find("EventRewards/Collect")) game->Tap("EventRewards/Collect");
      return game->Find("SeasonRewards/Result/Collect") != nullptr;
    });
  }

  static LeaguesDataController& Data() { return *LeaguesManager::DAO(); }
  static LeaguesEventsController& Events() { return *LeaguesManager::EVENTS_API(); }
  static Decimal Pack() { return Game::base199CreditPackSize(); }
  static Decimal Credits() { return Player::Instance().credits(); }

  int shift = 0;
  const std::string folder = Str(testing::TempDir(), "events-and-seasons-", getpid());
  LocalServer server;
  std::optional<WholeGame> game;
};

}  // namespace

TEST_F(EventsAndSeasons, AFirstClubAndItsEventsArePaidOnce) {
  const std::string machine = Events().CurrentEvents[0].Machine;
  Win(machine, 30);
  Decimal before = Credits();
  KillAndComeBack();
  ASSERT_TRUE(Shows("LeaguesUIFirstGuildPopup"));
  EXPECT_FALSE(Scenes::Find<LeaguesUIEventRewardsPopup>()) << "one at a time";
  ASSERT_TRUE(game->Tap("LeaguesUIFirstGuildPopup/Buttons/First"));
  before += (Pack() / 4).Round();
  EXPECT_EQ(Credits(), before);
  game->Wait(3);

  auto* popup = Scenes::Find<LeaguesUIEventRewardsPopup>();
  ASSERT_TRUE(popup);
  TakePicture("Leagues-EventRewards");
  popup->OnCollectClicked();
  popup->OnCollectClicked();
  EXPECT_EQ(Credits(), before + Pack() * 0.12_d);
  KillAndComeBack();
  EXPECT_EQ(Credits(), before + Pack() * 0.12_d);
  EXPECT_FALSE(game->Find("LeaguesUIFirstGuildPopup"));
  EXPECT_FALSE(Scenes::Find<LeaguesUIEventRewardsPopup>());

  // The event that is over stands behind those that run and the offer of another.
  ASSERT_TRUE(CloseAll());
  ASSERT_TRUE(game->Tap("LeaderTabs/EventsTab"));
  game->Wait(1);
  EXPECT_EQ(game->Read("LeaderTabs/EventsTab/Running/Count/Text"), "2");
  std::vector<Object*> cards = game->Find("Cards")->Children();
  ASSERT_EQ(cards.size(), 4u);
  EXPECT_TRUE(cards[2]->FindBelow("Another")->IsActive());
  EXPECT_TRUE(cards[3]->FindBelow("Done")->IsActive());
  TakePicture("Leagues-Events");
  ASSERT_TRUE(game->Tap(cards[0]));
  ASSERT_TRUE(Shows("EventDetails/Play"));
  game->Wait(1);
  TakePicture("Leagues-EventDetails");
  ASSERT_TRUE(game->Tap("EventDetails/Play"));
  ASSERT_TRUE(game->WaitUntil(WholeGame::InMachine, 30) && game->WaitForTheCurtain());
}

TEST_F(EventsAndSeasons, ASeasonPaysOnceAndItsBestGetTheirPerk) {
  auto isBoosted = [] {
    return TimedSalesHandler::IsTimedSaleActive(SaleType::TimedSale13_VipStatusBoost);
  };
  auto endSeason = [this] {
    SpinSlots::ContributeLeaguePoints(Pack() * 5000, "Age1");
    ASSERT_TRUE(PlayUntil([] { return Data().MyProfile()->leaguePoints == 100000; }));
    Pass(kWeek);
    Data().GetEvents();
    ASSERT_TRUE(PlayUntil([] { return Data().SeasonRewardAmount > 0; }));
  };
  ASSERT_TRUE(CloseAll());
  endSeason();
  ASSERT_TRUE(ShowsTheSeasonsEnd());
  Decimal before = Credits();
  KillAndComeBack();

  auto* popup = Scenes::Find<LeaguesUISeasonRewards>();
  ASSERT_TRUE(popup);
  TakePicture("Leagues-SeasonRewards");
  popup->OnCollectClicked();
  popup->OnCollectClicked();
  EXPECT_EQ(Credits(), before + Pack() * 1.4286_d);
  EXPECT_FALSE(isBoosted());
  KillAndComeBack();
  EXPECT_EQ(Credits(), before + Pack() * 1.4286_d);
  EXPECT_FALSE(Scenes::Find<LeaguesUISeasonRewards>());
  EXPECT_EQ(TimedSalesHandler::GetRemainingTimeForLTO(SaleType::TimedSale13_VipStatusBoost).Days(),
            2);  // of three
  TimedSalesHandler::RemoveSale(SaleType::TimedSale13_VipStatusBoost);

  EXPECT_TRUE(Data().MyProfile()->mvp) << "among the members too";

  // The next one to its end. Those whom the standings mark leave the tier, and nobody else.
  endSeason();
  ASSERT_TRUE(ShowsTheSeasonsEnd());
  constexpr int kTier = static_cast<int>(GuildTier::Bronze_V);
  Data().RequestGuildsByTier(kTier);
  ASSERT_TRUE(PlayUntil([] { return !Data().GuildsInSearchedTier().empty(); }));
  const auto nowThere = Data().GuildsInSearchedTier();
  ASSERT_EQ(Data().LastSeasonGuildRanking.size(), 15u);
  for (const GuildRef& club : Data().LastSeasonGuildRanking) {
    const bool stays = std::ranges::count(nowThere, club->Id(), &Guild::Id) > 0;
    EXPECT_EQ(stays, ZoneOf(club->rank, kTier) == LeagueZone::normal) << club->rank;
  }
  game->Wait(1);
  ASSERT_TRUE(game->Tap("SeasonRewards/Result/Collect"));
  ASSERT_TRUE(Shows("SeasonRewards/Best"));
  game->Wait(1);
  TakePicture("Leagues-Mvps");
  EXPECT_EQ(game->Read("SeasonRewards/Best/BestTitle"), "NIGHT OWLS MVPS");
  ASSERT_TRUE(game->Tap("SeasonRewards/Best/Continue"));
  EXPECT_TRUE(isBoosted());
  ASSERT_TRUE(Shows("LeaguesUINewSeasonWindow/Promoted"));
  ASSERT_TRUE(Shows("LeaguesUINewSeasonWindow/NewPlace"));
  EXPECT_EQ(game->Read("LeaguesUINewSeasonWindow/Tier/TierName"), "Bronze IV");
  ASSERT_TRUE(game->Tap("LeaguesUINewSeasonWindow/Buttons/First"));
  EXPECT_FALSE(Data().SeasonPromotion);

  game->Wait(1);
  ASSERT_TRUE(CloseAll());
  ASSERT_TRUE(game->Tap("MyTier"));
  game->Wait(1);
  TakePicture("Leagues-Standings");
  EXPECT_TRUE(game->Find("Standings/Last/Demotion"));
  Data().MyGuild()->tier = static_cast<int>(GuildTier::Bronze_VI);
  NotificationCenter::PostNotification(nullptr, kMyGuildUpdate);
  EXPECT_FALSE(game->Find("Standings/Last/Demotion")) << "nothing lies below";
  ASSERT_TRUE(game->Tap("ToTiers"));
  game->Wait(1);
  TakePicture("Leagues-Tiers");
  ASSERT_TRUE(game->Tap("SeeMaster"));
  ASSERT_TRUE(PlayUntil([] { return !Data().GuildsInSearchedTier().empty(); }));
  game->Wait(1);
  TakePicture("Leagues-TierList");
  ASSERT_TRUE(game->Tap("TierList/Down"));
  ASSERT_TRUE(PlayUntil([] { return Data().GuildsInSearchedTier()[0]->tier == 2; }));
  EXPECT_EQ(game->Read("TierList/Tier/TierName"), "Diamond I");
  ASSERT_TRUE(CloseAll());
  ASSERT_TRUE(game->Tap("StandingsAndTiers/Back"));
  EXPECT_TRUE(game->Find("StandingsPart"));
}

TEST_F(EventsAndSeasons, AnOpenWindowShowsWhatTheNextSeasonAddsToIt) {
  ASSERT_TRUE(CloseAll());
  for (Decimal before = 0; before < 2; before = Data().SeasonRewardAmount) {
    SpinSlots::ContributeLeaguePoints(Pack() * 5000, "Age1");
    ASSERT_TRUE(PlayUntil([] { return Data().MyProfile()->leaguePoints > 0; }));
    Pass(kWeek);
    Data().GetEvents();
    ASSERT_TRUE(PlayUntil([&] { return Data().SeasonRewardAmount > before; }));
    ASSERT_TRUE(ShowsTheSeasonsEnd());
  }
  game->Wait(2);
  const std::string shown = game->Read("SeasonRewards/Result/Amount/Number");
  const Decimal before = Credits();
  ASSERT_TRUE(game->Tap("SeasonRewards/Result/Collect"));
  EXPECT_EQ(FormatNumber(Credits() - before, "#,##0"), shown);
}

TEST_F(EventsAndSeasons, APayThatWaitsOutlivesAMoveOfTheFolder) {
  ASSERT_TRUE(CloseAll());
  SpinSlots::ContributeLeaguePoints(Pack() * 5000, "Age1");
  ASSERT_TRUE(PlayUntil([] { return Data().MyProfile()->leaguePoints > 0; }));
  Pass(kWeek);
  Data().GetEvents();
  ASSERT_TRUE(PlayUntil([] { return Data().SeasonRewardAmount > 0; }));
  const Decimal first = Data().SeasonRewardAmount;
  const std::string home = Device::DataFolder();
  Device::SetDataFolder(std::filesystem::path(server.DataFile()).parent_path());
  Preferences::Set("player_server", "http://unix:/where/it/was:");
  Pass(kWeek);
  KillAndComeBack();
  EXPECT_GT(Data().SeasonRewardAmount, first);
  Device::SetDataFolder(home);
}

TEST_F(EventsAndSeasons, ASumThatGrowsBeforeItsButtonIsPressedShowsSo) {
  ASSERT_TRUE(CloseAll());
  for (int seasons : {1, 2}) {
    LeaguesManager::API()->Receive("", Json::Parse(R"({"season_rewards": {"reward": "1"}})"), {});
    const std::string sum = FormatNumber(Pack() * seasons, "#,##0");
    EXPECT_TRUE(PlayUntil([&] { return game->Read("SeasonRewards/Result/Amount/Number") == sum; }));
  }
  const Json me = Json::MakeMap({{"id", Data().MyId}, {"guild_id", -1}});
  LeaguesManager::API()->Receive("", Json::MakeMap({{"myself", me}}), {});
  game->Wait(1.5f);
  ASSERT_TRUE(game->Tap("Message/Close"));  // he has been removed from his club
  game->Wait(1);
  const Decimal before = Credits();
  ASSERT_TRUE(game->Tap("SeasonRewards/Result/Collect"));
  EXPECT_EQ(Credits(), before + Pack() * 2);
}

TEST_F(EventsAndSeasons, ASeasonIsCountedBeforeItPays) {
  ASSERT_TRUE(CloseAll());
  SpinSlots::ContributeLeaguePoints(Pack() * 5000, "Age1");
  ASSERT_TRUE(PlayUntil([] { return Data().MyProfile()->leaguePoints > 0; }));
  server.Set(Json::MakeMap({{"time_shift", shift += kWeek}, {"season_pause", 7200}}));
  Data().GetEvents();
  ASSERT_TRUE(PlayUntil([] { return LeaguesManager::Instance()->IsInSeasonRollover; }));
  Data().GetMembersAndUpdateMyGuild();
  Data().GetGuildsInMyTier();
  ASSERT_TRUE(PlayUntil([&] { return game->Find("Course/Rollover"); }));
  game->Wait(1);
  TakePicture("Leagues-BetweenSeasons");
  EXPECT_EQ(game->Read("MyTier/Rank/Number"), "?");
  EXPECT_EQ(Data().SeasonRewardAmount, 0);

  Pass(7200);
  Data().GetEvents();
  ASSERT_TRUE(PlayUntil([] { return Data().SeasonRewardAmount > 0; }));
  ASSERT_TRUE(ShowsTheSeasonsEnd());
  EXPECT_TRUE(PlayUntil([&] { return game->Read("MyTier/Rank/Number") != "?"; }));
}

TEST_F(EventsAndSeasons, BesideTheReelsTheEventComesBeforeOtherGoals) {
  const LeagueEvents events = Events().CurrentEvents;
  Win(events[0].Machine, 30);
  Win(events[1].Machine, 2);
  const LeagueEvent half = *Events().FindEventByMachine(events[1].Machine);
  EXPECT_EQ(LeagueEventTrack::ProgressOf(half, 0), 1);
  EXPECT_EQ(LeagueEventTrack::ProgressOf(half, 1), 0.5f);
  EXPECT_EQ(LeagueEventTrack::ProgressOf(half, 2), 0);

  ASSERT_TRUE(EnterMachine(events[0].Machine));
  EXPECT_FALSE(game->Find("EventPanel"));
  EXPECT_TRUE(game->Find("HouseBar"));
  ASSERT_TRUE(game->EnterMachine(events[1].Machine));
  ASSERT_TRUE(game->Find("EventPanel"));
  EXPECT_FALSE(game->Find("HouseBar"));
  Win(events[1].Machine, 30);
  ASSERT_TRUE(PlayUntil([&] { return Events().IsEventCompleted(events[1].Machine); }));
  ASSERT_TRUE(PlayUntil([&] { return game->Find("EventPanel/Third/Check"); }));
  TakePicture("Leagues-BesideTheReels");

  ASSERT_TRUE(game->CloseWindows());  // a power play is offered
  ASSERT_TRUE(game->Tap("EventPanel"));
  ASSERT_TRUE(Shows("EventDetails"));
  ASSERT_TRUE(EnterMachine(events[2].Machine));
  for (int rank : {3, 1}) {
    NotificationCenter::PostNotification(nullptr, kLeftUIUpdate, rank);
    EXPECT_EQ(game->Find("EventPanel") != nullptr, rank > 1);
  }
}

TEST_F(EventsAndSeasons, PostersTellOfThemAsSoonAsTheyAreKnown) {
  std::vector<std::string> machines;  // those of the adventure have a sign of their own
  for (const auto& event : Events().CurrentEvents) machines.push_back(event.Machine);
  game->Step();
  Preferences::Flush();
  game.emplace(WholeGame::Options{.server = server.url, .save = folder + "/save"});
  ASSERT_TRUE(game->EnterLobby());
  EXPECT_TRUE(PlayUntil([&] {
    return std::ranges::any_of(machines, [](const std::string& machine) {
      const auto* poster = MachineStateManager_03::Instance()->GetAMachineForLevel(machine);
      return poster && poster->currentState == MachineButtonState::leagueEventActive;
    });
  }));
}

TEST_F(EventsAndSeasons, AMachineThatCannotBeFetchedCanBeTriedAgain) {
  const std::string machine = Events().CurrentEvents[0].Machine;
  LevelManager::Instance()->GetLevelDefinition(machine)->downloadOnly = true;
  LevelManager::Instance()->ClearCachedLevels();
  ASSERT_TRUE(CloseAll() && game->Tap("LeaderTabs/EventsTab"));
  game->Wait(1);
  auto ends = [&] { return !MachineLoader::IsLoading(machine); };
  Object* card = game->Find("Cards")->Children()[0];
  ASSERT_TRUE(game->Tap(card->FindBelow("Spin")));
  EXPECT_EQ(card->FindBelow("Spin")->Get<Button>()->Text(), "LOADING");
  ASSERT_TRUE(PlayUntil(ends));
  game->Wait(1);
  EXPECT_EQ(card->FindBelow("Spin")->Get<Button>()->Text(), "GO SPIN");

  ASSERT_TRUE(CloseAll());  // it has said why
  ASSERT_TRUE(game->Tap(card) && Shows("EventDetails/Play"));
  game->Wait(1);
  ASSERT_TRUE(game->Tap("EventDetails/Play"));
  EXPECT_EQ(game->Find("EventDetails/Play")->Get<Button>()->Text(), "LOADING");
  ASSERT_TRUE(PlayUntil(ends));
  game->Step(2);
  EXPECT_EQ(game->Find("EventDetails/Play")->Get<Button>()->Text(), "DOWNLOAD");
  EXPECT_FALSE(game->Find("PopUps/Loading"));
}
