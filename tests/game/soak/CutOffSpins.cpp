#include "tests/game/soak/CutOffSpins.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <bitset>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <new>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SlotsRNGGod.h"
#include "game/engine/machine/OwnAnswers.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/reels/celebrations/LastWinLabel.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "tests/game/whole/Features.h"
#include "tests/game/whole/WholeGame.h"

namespace {

using Text = char[1000];

// Of the last spin that must come back; outlives the process that plays.
struct Shown {
  Text machine, reels, results;  // empty until they are seen
  bool isSettled = true;
  int returns = 0;       // of the spin, which were cut off, too
  Decimal credits = -1;  // as he was killed
  Decimal afterBet;      // of the last paid spin
  Decimal read;          // what he must have at least, by the numbers that he has read since
  int life, faults, turn = 0;
  int won = 0;                // lives that ended amid spins that were still to pay
  std::bitset<256> machines;  // that he has played, by their place in the lobby
};

void Write(Text& place, const std::string& text) { place[text.copy(place, sizeof place - 1)] = 0; }

void Report(Shown& shown, const std::string& fault) {
  ++shown.faults;
  std::fprintf(stderr, "FAULT life %d, %s: %s\n", shown.life, shown.machine, fault.c_str());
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
  // On the machine's bar, which counts the wins of a paid spin and of all that follows from it.
  void OnLateFrame() override {
    const auto* bar = WinValueDisplay::Instance();
    const LastWinLabel* win = bar ? bar->GetAppropriateLabel(WinLabelType::PRIMARY) : nullptr;
    if (!isPaid_ || !win || !win->showingWin() || win->lastWinLabel->Alpha() < 1) return;
    const std::string text = Replace(win->lastWinLabel->Text(), ",", "");
    shown->read = std::max(shown->read, shown->afterBet + Decimal::ParseOr(text, 0));
  }
  void Forget() {
    Write(shown->reels, "");
    Write(shown->results, "");
    shown->isSettled = false;
    shown->returns = 0;
  }
  Shown* shown = nullptr;
  bool compares = false;  // with what it had shown
  int settled = 0;

 private:
  static const MachineFront& Machine() { return *SlotsEngine::Instance()->machine(); }
  void OnDrawn() {
    const bool isWon = Machine().spinType != SpinType::NORMAL;
    if (isWon && IsMeant() && !compares) Forget();
    See(shown->reels);
    if (isWon) return;
    shown->read = shown->afterBet = Player::Instance().credits();
    isPaid_ = false;
  }
  void OnStopped() { See(shown->results); }
  void OnSettled() {
    shown->isSettled |= IsMeant();
    isPaid_ = true;
    ++settled;
  }
  // It comes back: it was paid for, or its machine goes on with what was won.
  bool IsMeant() const {
    return (Machine().spinType == SpinType::NORMAL ||
            OwnAnswers::Of(Machine()).ResumesWonSpins()) &&
           LevelManager::currentLevelName() == shown->machine;
  }
  void See(Text& place) {
    if (!IsMeant()) return;
    const std::string now = WhatShows(Machine());
    if (compares && !shown->isSettled && *place && now != place)
      Report(*shown, Str("has shown\n  ", place, "\nand comes back with\n  ", now));
    Write(place, now);
  }

  bool isPaid_ = false;
};
REGISTER_COMPONENT(SpinWitness, Component)

class DoomedPlayer {
 public:
  DoomedPlayer(Shown& shown, const std::string& folder, std::uint64_t seed)
      : shown_(shown), dice_(seed), game_({.save = folder + "/save.db"}) {
    if (shown.credits >= 0 && player_.credits() != shown.credits)
      Report(shown, Str("he had ", shown.credits, " and comes back to ", player_.credits()));
    witness_ = Object::Make("SpinWitness")->Add<SpinWitness>();
    witness_->shown = &shown;
    Preferences::BeforeWrite([this] { written_ = Random::Rules(); });
  }

  // False where it waits for the next life: a window bars the way, or it is cut off once more.
  bool SeeSpinAgain() {
    constexpr int kMostReturns = 2;  // then the game may take it for what ends it
    witness_->compares = true;
    if (dice_.Next(3) == 0 && game_.EnterMachine(AnyMachine())) {
      game_.CloseWindows();
      game_.Spin();
      ComeToRest();
    }
    if (!game_.EnterMachine(shown_.machine)) return false;
    if (shown_.returns < kMostReturns && dice_.Next(2)) {
      game_.Step(dice_.Next(400));
      if (!shown_.isSettled) return ++shown_.returns, false;
    }
    for (int tries = 0; tries < 10 && !shown_.isSettled; ++tries) {
      game_.CloseWindows();
      if (IsFeatureNext()) ComeToRest();
      game_.Wait(6);
    }
    witness_->compares = false;
    if (!shown_.isSettled) Report(shown_, "the spin doesn't come back");
    ComeToRest();
    return true;
  }

  // False where something else has come first, such as free spins.
  bool BeginSpin() {
    Write(shown_.machine, NextMachine());
    constexpr int kLevels[] = {1, 4, 9, 30, 150};
    game_.SetLevel(kLevels[dice_.Next(5)]);
    if (!game_.EnterMachine(shown_.machine)) return false;
    for (int spins = dice_.Next(3); spins > 0; --spins) {
      game_.CloseWindows();
      game_.Spin();
      ComeToRest();
    }
    PlayerScore::SetCredits(PlayedMachine().currentPlayPrice() * (dice_.Next(3) ? 1000 : 2));
    player_.SoftSave();
    shown_.read = 0;
    SlotsRNGGod::boostedSpins = dice_.Next(2);
    SlotsRNGGod::engagementBigWin = dice_.Next(4) == 0;
    game_.CloseWindows();
    witness_->Forget();
    game_.Tap("Controls/Spin");
    return *shown_.reels;
  }

  // And plays some of them, or up to what they have won all in all.
  void WinSpins() {
    const std::string machine = NextMachine();
    if (!game_.EnterMachine(machine)) return;
    Write(shown_.machine, machine);
    game_.CloseWindows();
    SlotsEngine& engine = *SlotsEngine::Instance();
    const ForcedFeature* feature = nullptr;
    for (int tries = 0; tries < 20 && (!feature || (engine.machine()->*feature->info).empty());
         ++tries)
      feature = &kForcedFeatures[dice_.Next(5)];
    bool& isForced = engine.debug.*feature->force;
    CuriousFinger finger;
    finger.IgnoreWhatIsThere();
    isForced = true;
    game_.Tap("Controls/Spin");
    isForced = false;
    auto playOn = [&] { finger.PressSomethingNew(game_); };
    const bool seesSum = dice_.Next(4) == 0;
    int left = -1;  // frames, from the first won spin on
    for (int frames = 0; left != 0 && frames < 20000; ++frames) {
      if (left > 0)
        --left;
      else if (IsFeatureNext() && !seesSum)
        left = dice_.Next(2000);
      if (seesSum && FreeSpinSlots::Status() == FreeSpinStatus::Ended) return;
      if (EndWhatRuns(game_, dice_, playOn)) return;
      game_.Step(1);
    }
  }

  // At any moment, or in the first frames after the next payment.
  void Die() {
    const bool isNearPayment = dice_.Next(3) == 0;
    const int settled = witness_->settled;
    for (int steps = dice_.Next(300); steps > 0; --steps) {
      game_.Step();
      if (isNearPayment && witness_->settled > settled) steps = std::min(steps, dice_.Next(4));
    }
    shown_.credits = player_.credits();
    if (const pid_t twin = fork()) {  // who leaves in time
      waitpid(twin, nullptr, 0);
      raise(SIGKILL);
    }
    PayForWhatShows();
    SlotsEngine& engine = *SlotsEngine::Instance();
    const bool comesBack = OwnAnswers::Of(*engine.machine()).ResumesWonSpins() ||
                           (engine.HasState(SlotsEngineState::SPINNING) &&
                            engine.machine()->spinType == SpinType::NORMAL);
    if (!comesBack) {
      Random::Rules() = written_;  // a wheel may have drawn since, but no spin that was seen
      engine.LeaveMachine();
      if (player_.credits() < shown_.read)
        Report(shown_, Str("he has read ", shown_.read, " and leaves with ", player_.credits()));
    }
    shown_.won += player_.credits() > shown_.credits;
    shown_.credits = player_.credits();
    _exit(0);
  }

 private:
  // On a machine that goes on by itself, and on one that may be closed at the next visit.
  void PayForWhatShows() {
    SlotsEngine& engine = *SlotsEngine::Instance();
    if (!engine.HasState(SlotsEngineState::SPINNING)) return;
    if (engine.machine()->spinType != SpinType::NORMAL) {
      if (!OwnAnswers::Of(*engine.machine()).ResumesWonSpins()) return;
      engine.ReelsStopped();
      engine.PostspinFinished();
    } else if (LevelManager::IsVipLocked(*LevelManager::CurrentLevel(), true)) {
      engine.LeaveMachine();
      shown_.isSettled = true;
    }
  }
  const std::string& AnyMachine() {
    const auto& all = LevelManager::Instance()->VisibleLevels();
    return all[dice_.Next(static_cast<int>(all.size()))]->levelName;
  }
  // Each in its turn.
  const std::string& NextMachine() {
    constexpr int kStride = 37;
    const auto& all = LevelManager::Instance()->VisibleLevels();
    const std::size_t next = ++shown_.turn * kStride % all.size();
    shown_.machines.set(next);
    return all[next]->levelName;
  }
  void ComeToRest() {
    CuriousFinger finger;
    auto playOn = [&] { finger.PressSomethingNew(game_); };
    game_.WaitUntil([&] { return EndWhatRuns(game_, dice_, playOn); }, 1200);
  }

  Shown& shown_;
  Random dice_;
  Random written_{1};  // the dice of the rules, as the disk knows them
  WholeGame game_;
  Player& player_ = Player::Instance();
  SpinWitness* witness_;
};

}  // namespace

bool LoseSpins(const std::string& folder, int spins, std::uint64_t seed) {
  void* shared =
      mmap(nullptr, sizeof(Shown), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  Shown& shown = *new (shared) Shown{};
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  int cutOff = 0;
  for (int life = 0; cutOff + shown.won < spins && life < 5 * spins; ++life) {
    shown.life = life;
    std::fflush(nullptr);
    const pid_t process = fork();
    if (process == 0) {
      Device::SetDataFolder(folder);
      Device::ClaimDataFolder();
      DoomedPlayer player(shown, folder, seed * 1'000'000 + life);
      if (shown.isSettled || player.SeeSpinAgain()) {
        if (shown.won < cutOff)
          player.WinSpins();
        else
          shown.isSettled = !player.BeginSpin();
      }
      player.Die();
    }
    int status = 0;
    waitpid(process, &status, 0);
    if (!WIFSIGNALED(status) || WTERMSIG(status) != SIGKILL)
      Report(shown, Str("life ", life, " ended with status ", status));
    cutOff += !shown.isSettled;
  }
  std::printf("%d spins were cut off, and %d times won ones, on %d machines, %d faults\n", cutOff,
              shown.won, static_cast<int>(shown.machines.count()), shown.faults);
  const bool isSound = shown.faults == 0 && cutOff + shown.won >= spins;
  munmap(shared, sizeof(Shown));
  return isSound;
}
