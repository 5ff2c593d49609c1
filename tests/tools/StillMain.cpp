// Pictures of the game from the command line, without a display. Steps are taken in their order:
//   still --scene Sample --steps 60 --save a.png --tap Settings --steps 30 --save b.png
// With --start first, it is the whole game as a player starts it, and --enter walks on:
//   still --start Lobby --level 20 --enter Knight --close Windows --tap Paytable --save c.png
// --online in place of --start does so with a local server, its events, tournaments and other
// players; with it and --level 20, --enter Leagues leads to the clubs.
// --page NAME turns the scene Sample to a page, and opens that first if need be.
// --info Knight shows the page of a machine, with its hints. A machine may be called by its title.
// --stops 4,0,12 (or None) tells the reels where to stop.
// In a machine with a tournament, --place 12 ends it with the player in that place.
// --visit 30 then shows every machine for 30 frames, for tools/measure.
// Also: --size 1024x768, --make TEMPLATE, --popup CLASS, --key Escape, --read NAME,
// --machine Stacked, --force FreeSpins (MiniGame, Feature3, Feature4, Jackpot, several as in
// MiniGame+Feature3, None), --win 12 (spins pay 12 bets; after --force FreeSpins they win those,
// too), --call Reels.SpinButtonPressed, --autospin 1, --time 120 (frames), --watch 1 (--time then
// also tells of all frames since that or the last --time), --credits 0, --later 3600 (seconds of
// clock), --live 2 (seconds in which a server answers), --ahead 24 (hours of the server's clock: a
// season of the leagues ends).
#include <sys/resource.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "core/DateTime.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/tournaments/machine/UIBYOCTournamentHandler.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/app/Stage.h"
#include "runtime/draw/Screen.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Object.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/SceneView.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/WholeGame.h"

// From now on each frame is drawn as in a window. What it costs is told in milliseconds, and apart
// from that the work of the game's own thread, which other programs don't stretch.
class Watch {
 public:
  static void Begin() {
    static const bool joined = (Frame::At(Frame::Phase::Draw, Draw), true);
    if (joined && !screen_) screen_ = std::make_unique<Screen>(1280, 720);
    last_ = Now();  // what the tool itself has done since the last frame is no part of the next
  }
  static void Report() {  // of the frames since the last report
    if (frames_ == 0) return;
    const double each = 1000.0 * static_cast<double>(std::clock() - allWork_) / CLOCKS_PER_SEC;
    std::printf(
        "%.2f ms a frame, %.2f at worst; %.2f ms of work, %.2f at worst in frame %d; "
        "%.2f on all cores\n",
        total_.time / frames_, worst_.time, total_.work / frames_, worst_.work, worstFrame_,
        each / frames_);
    frames_ = 0, total_ = worst_ = Cost();
    allWork_ = std::clock();
  }

 private:
  struct Cost {
    double time, work;
  };
  static Cost Now() {
    auto read = [](clockid_t clock) {
      timespec now;
      clock_gettime(clock, &now);
      return 1e3 * static_cast<double>(now.tv_sec) + 1e-6 * static_cast<double>(now.tv_nsec);
    };
    return {read(CLOCK_MONOTONIC), read(CLOCK_THREAD_CPUTIME_ID)};
  }
  static void Draw() {
    screen_->Begin();
    SceneView::Draw(*screen_);
    screen_->End();
    const Cost now = Now(), frame{now.time - last_.time, now.work - last_.work};
    last_ = now;
    ++frames_;
    total_ = {total_.time + frame.time, total_.work + frame.work};
    worst_.time = std::max(worst_.time, frame.time);
    if (frame.work > worst_.work) worst_.work = frame.work, worstFrame_ = frames_;
  }

  static inline std::unique_ptr<Screen> screen_;
  static inline int frames_ = 0, worstFrame_ = 0;
  static inline Cost total_{}, worst_{}, last_ = Now();
  static inline std::clock_t allWork_ = std::clock();
};

// Shows every machine for some frames, and says how many there were and the most megabytes held.
static void VisitAll(WholeGame& game, int frames) {
  Watch::Begin();
  Sound::Open();
  const LevelManager::Levels levels = LevelManager::Instance()->VisibleLevels();
  for (const LevelDefinition* level : levels) {
    if (!game.EnterMachine(level->levelName)) Log::Error("can't enter " + level->levelName);
    game.Step(frames);
  }
  Sound::Close();
  rusage usage;
  getrusage(RUSAGE_SELF, &usage);
  std::printf("%zu %ld\n", levels.size(), usage.ru_maxrss >> 10);
}

// A club of the player's own, or one with members; the server's clock then moves on, so that its
// made-up players have something to tell.
static bool GetClub(bool founds, LocalServer& server) {
  if (!LeaguesManager::Instance()) return false;
  LeaguesDataController& data = *LeaguesManager::DAO();
  LeaguesManager::Instance()->RequestInitialData();
  if (!PlayUntil([&] { return !data.GuildsToJoin().empty(); })) return false;
  if (founds) {
    Player::Instance().AddCredits(LeaguesEconomy::Numbers().CostToCreate, "Staff");
    data.PurchaseGuild(4, "Night Owls", "Up late, winning.", true, 0);
  } else {
    data.JoinGuild(std::ranges::max(data.GuildsToJoin(), {}, [](const GuildRef& club) {
                     return club->InviteRequired ? 0 : club->MemberCount;
                   })->Id());
  }
  if (!PlayUntil([&] { return data.MyGuild() != nullptr; })) return false;
  server.Set(Json::MakeMap({{"time_shift", 5 * 3600}}));
  return true;
}

// The tournament that runs ends, with the player in this place.
static bool EndTournament(int place) {
  const TournamentRef running = UIBYOCTournamentHandler::currentTornament();
  if (!running) return false;
  running->secondsTilBotsPlay = 100000;
  running->playerScore = 5000000;
  for (int i = 0; i < std::ssize(running->botList); ++i) {
    running->botList[i].score = 4950000 + (place - 1 - i) * 100000 - 1;
    running->botList[i].playsToMake = 0;
  }
  SystemClock::Advance(TimeSpan::Seconds(running->getSecondsLeft() + 1));
  return true;
}

int main(int argc, char** argv) {
  Screen(1280, 720).Begin();  // somebody watches: pictures are prepared as for a window
  const std::string first = argc > 1 ? argv[1] : "";
  std::optional<LocalServer> server;
  std::optional<WholeGame> game;
  std::optional<Stage> bare;
  if (first == "--start") game.emplace();
  if (first == "--online") {
    server.emplace(Json::MakeMap({{"tournaments", "the server's own"}, {"letters", true}}));
    game.emplace(WholeGame::Options{.server = server->url});
  }
  Stage& stage = game ? *game : bare.emplace();
  BonusSlots::HandleLevelUpRewards.Restore();  // as a player meets them
  if (bare) {
    Localization::setLocalizedCurrency("Coins");
    Player::Instance().Load();  // somebody new
  }
  // A level that is told at once is the one with which the lobby opens.
  if (game && argc > 4 && argv[3] == std::string("--level")) game->SetLevel(std::atoi(argv[4]));
  for (int i = 1; i + 1 < argc; i += 2) {
    std::string what = argv[i], value = argv[i + 1];
    if (what == "--start" || what == "--online" || what == "--enter") {
      if (!game || !(value == "Lobby"     ? game->EnterLobby()
                     : value == "Leagues" ? game->EnterLeagues()
                                          : game->EnterMachine(value))) {
        Log::Error("can't enter " + value);
      }
    } else if (what == "--club" && server) {
      if (!GetClub(value == "Found", *server)) Log::Error("can't " + value + " a club");
    } else if (what == "--ahead" && server) {
      server->Set(Json::MakeMap({{"time_shift", std::atoi(value.c_str()) * 3600}}));
      if (auto* leagues = LeaguesManager::Instance()) leagues->RequestInitialData();
    } else if (what == "--place") {
      if (!EndTournament(std::atoi(value.c_str()))) std::printf("no tournament runs\n");
    } else if (what == "--visit" && game) {
      VisitAll(*game, std::atoi(value.c_str()));
    } else if (what == "--close") {
      if (!game || !game->CloseWindows()) Log::Error("can't close the windows");
    } else if (what == "--scene")
      stage.OpenScene(value);
    else if (what == "--make")
      stage.Make(value);
    else if (what == "--info")
      TransitionUI::ShowTransitionInfo(MachineCalled(value));
    else if (what == "--popup")
      ConnectionlessPopupManager::EnableWindow(value, 1, true);
    else if (what == "--page") {
      if (!stage.Find("Showroom")) {
        stage.OpenScene("Sample");
        stage.Step(5);
      }
      stage.Find("Showroom")->Call("ShowPage", value);
    } else if (what == "--steps")
      stage.Step(std::atoi(value.c_str()));
    else if (what == "--tap" && !stage.Tap(value))
      std::printf("can't tap %s\n", value.c_str());
    else if (what == "--machine") {
      if (!LevelManager::Instance()->SetCurrentLevel(MachineCalled(value), false)) {
        std::printf("no machine %s\n", value.c_str());
      }
    } else if (what == "--force") {
      SlotsEngine* engine = SlotsEngine::Instance();
      engine->debug.debugForceFreespin = Contains(value, "FreeSpins");
      engine->debug.debugForceMinigame = Contains(value, "MiniGame");
      engine->debug.debugForceFeature3 = Contains(value, "Feature3");
      engine->debug.debugForceFeature4 = Contains(value, "Feature4");
      engine->debug.debugForceJackpot = Contains(value, "Jackpot");
    } else if (what == "--stops") {
      DebugSwitches& debug = SlotsEngine::Instance()->debug;
      debug.debugForceFixed = value != "None";
      debug.debugReelStops.clear();
      for (auto stop : Split(value, ','))
        debug.debugReelStops.push_back(ParseInt(stop).value_or(-1));
    } else if (what == "--call") {
      auto parts = Split(value, '.');
      Object* object = stage.Find(parts[0]);
      if (!object || !object->Call(parts.back())) std::printf("can't call %s\n", value.c_str());
    } else if (what == "--win") {
      const int bets = std::atoi(value.c_str());
      if (!ForceWin(bets, bets * 1.3_d + 0.2_d)) std::printf("no spin wins %d bets\n", bets);
    } else if (what == "--autospin")
      ButtonAutoSpin::Instance()->StartAutoSpin();
    else if (what == "--credits")
      PlayerScore::SetCredits(Decimal::ParseOr(value, 0));
    else if (what == "--level") {
      Player::Instance().SetLevel(std::atoi(value.c_str()));
      Economy::setLevel(Player::Instance().level(), true);
      Player::Instance().SetExperience(0);
    } else if (what == "--later")
      SystemClock::Freeze(SystemClock::UtcNow() + TimeSpan::Seconds(std::atoi(value.c_str())));
    else if (what == "--live")
      PlayUntil([] { return false; }, 1000 * std::atoi(value.c_str()));
    else if (what == "--time") {
      Watch::Begin();
      stage.Step(std::atoi(value.c_str()));
      Watch::Report();
    } else if (what == "--watch")
      Watch::Begin();
    else if (what == "--key")
      stage.Press(value);
    else if (what == "--read")
      std::printf("%s: %s\n", value.c_str(), stage.Read(value).c_str());
    else if (what == "--save")
      stage.Save(value);
    else if (what == "--size") {
      auto sides = Split(value, 'x');
      stage.Resize(ParseInt(sides[0]).value_or(1280), ParseInt(sides.back()).value_or(720));
    }
  }
  std::string complaints = stage.Complaints();
  std::fputs(complaints.c_str(), stderr);
  return complaints.empty() ? 0 : 1;
}
