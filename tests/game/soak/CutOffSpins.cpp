#include "tests/game/soak/CutOffSpins.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <filesystem>
#include <new>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SlotsRNGGod.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "platform/Device.h"
#include "runtime/scene/Describe.h"
#include "tests/game/whole/Features.h"
#include "tests/game/whole/WholeGame.h"

namespace {

using Text = char[1000];

// Of the last paid spin; outlives the process that plays.
struct Shown {
  Text machine, reels, results;  // empty until they are seen
  bool isSettled;
  Decimal credits;
  int spins, faults;
};

void Write(Text& place, const std::string& text) { place[text.copy(place, sizeof place - 1)] = 0; }

void Report(Shown& shown, const std::string& fault) {
  ++shown.faults;
  std::fprintf(stderr, "FAULT %s: %s\n", shown.machine, fault.c_str());
}

std::string WhatShows(const MachineFront& machine) {
  std::string text;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    for (int row = 0; row < machine.VisibleRows(reel) && !machine.reelsLocked[reel]; ++row)
      text += machine.slotResults[reel][row].ToText();
    text += ' ';
  }
  Decimal won = machine.scatterCreditValue + machine.freespinHitCreditValue +
                machine.minigameCreditValue + machine.minigameHitCreditValue;
  for (const Decimal& line : machine.lineCreditValues) won += line;
  return Str(text, "wins ", won, " and ", machine.freespinsGained, " free spins");
}

class SpinWitness : public Component {
 public:
  static void Describe(ClassTable<SpinWitness>& t) {
    t.Call(kSlotsEngineSpinStarted, &SpinWitness::OnDrawn);
    t.Call(kSlotsEnginePostspin, &SpinWitness::OnStopped);
    t.Call(kSlotsEngineSpinEnded, &SpinWitness::OnSettled);
  }
  void OnCreated() override {
    Owner()->KeepAcrossLoads();
    NotificationCenter::AddObserver(
        this, {kSlotsEngineSpinStarted, kSlotsEnginePostspin, kSlotsEngineSpinEnded});
  }
  void Forget() {
    Write(shown->reels, "");
    Write(shown->results, "");
    shown->isSettled = false;
  }
  Shown* shown = nullptr;
  bool compares = false;  // with what it had shown

 private:
  static const MachineFront& Machine() { return *SlotsEngine::Instance()->machine(); }
  void OnDrawn() { See(shown->reels); }
  void OnStopped() { See(shown->results); }
  void OnSettled() { shown->isSettled |= Machine().spinType == SpinType::NORMAL; }
  void See(Text& place) {
    if (Machine().spinType != SpinType::NORMAL) return;
    const std::string now = WhatShows(Machine());
    if (compares && *place && now != place)
      Report(*shown, Str("has shown\n  ", place, "\nand comes back with\n  ", now));
    Write(place, now);
  }
};
REGISTER_COMPONENT(SpinWitness, Component)

void Live(Shown& shown, const std::string& folder, std::uint64_t seed) {
  Random dice(seed);
  Device::SetDataFolder(folder);
  Device::ClaimDataFolder();
  WholeGame game({.save = folder + "/save.db"});
  Player& player = Player::Instance();
  if (shown.spins > 0 && player.credits() != shown.credits)
    Report(shown, Str("he had ", shown.credits, " and comes back to ", player.credits()));
  auto* witness = Object::Make("SpinWitness")->Add<SpinWitness>();
  witness->shown = &shown;
  if (shown.spins > 0 && !shown.isSettled) {
    witness->compares = true;
    const bool isThere = game.EnterMachine(shown.machine);
    for (int tries = 0; tries < 10 && isThere && !shown.isSettled; ++tries) {
      game.CloseWindows();
      game.Wait(6);
    }
    if (!shown.isSettled) return Report(shown, "the spin doesn't come back");
    witness->compares = false;
  }

  const auto& all = LevelManager::Instance()->VisibleLevels();
  Write(shown.machine, all[dice.Next(static_cast<int>(all.size()))]->levelName);
  constexpr int kLevels[] = {1, 4, 9, 30, 150};
  game.SetLevel(kLevels[dice.Next(5)]);
  if (!game.EnterMachine(shown.machine) || !game.CloseWindows()) return Report(shown, "no way in");
  CuriousFinger finger;
  finger.IgnoreWhatIsThere();
  for (int spins = dice.Next(3); spins > 0; --spins) {
    game.Spin();
    auto playOn = [&] { finger.PressSomethingNew(game); };
    game.WaitUntil([&] { return EndWhatRuns(game, dice, playOn); }, 1200);
  }
  PlayerScore::SetCredits(PlayedMachine().currentPlayPrice() * (dice.Next(3) ? 1000 : 2));
  SlotsRNGGod::boostedSpins = dice.Next(2);
  SlotsRNGGod::engagementBigWin = dice.Next(4) == 0;
  witness->Forget();
  for (int tries = 0; tries < 10 && !*shown.reels; ++tries) {
    game.CloseWindows();
    game.Tap("Controls/Spin");
  }
  if (!*shown.reels) return Report(shown, "no spin begins");
  game.Step(dice.Next(300));
  shown.credits = player.credits();
  ++shown.spins;
  raise(SIGKILL);
}

}  // namespace

bool LoseSpins(const std::string& folder, int spins, std::uint64_t seed) {
  void* shared =
      mmap(nullptr, sizeof(Shown), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  Shown& shown = *new (shared) Shown{};
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  int cutOff = 0;
  for (int life = 0; life < spins; ++life) {
    std::fflush(nullptr);
    const pid_t process = fork();
    if (process == 0) {
      Live(shown, folder, seed * 1'000'000 + life);
      _exit(1);
    }
    int status = 0;
    waitpid(process, &status, 0);
    if (!WIFSIGNALED(status) || WTERMSIG(status) != SIGKILL) {
      Report(shown, Str("life ", life, " ended with status ", status));
      shown.spins = 0;
    }
    cutOff += !shown.isSettled;
  }
  std::printf("%d spins, %d of them cut off, %d faults\n", spins, cutOff, shown.faults);
  const bool isSound = shown.faults == 0;
  munmap(shared, sizeof(Shown));
  return isSound;
}
