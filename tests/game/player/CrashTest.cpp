#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "core/Random.h"
#include "core/Text.h"
#include "game/player/PlayerScore.h"
#include "runtime/Preferences.h"
#include "tests/game/player/PlayerTest.h"

namespace {

// A game that is killed again and again while it is played. In its preferences it keeps an account
// of its own, by which the next start can tell whether anything came apart.
class Session {
 public:
  explicit Session(const std::string& file) {
    Preferences::Open(file);
    Player::Initialize();
  }

  // Empty when all belongs together.
  static std::string Check(int savedSteps) {
    const Player& player = Player::Instance();
    std::string faults;
    if (!player.firstSession && player.credits() != Account("balance")) {
      faults += Str("balance ", player.credits(), " of ", Account("balance"), "; ");
    }
    if (!player.firstSession && player.level() != Account("level")) {
      faults += Str("level ", player.level(), " of ", Account("level"), "; ");
    }
    if (player.experience() >= Economy::xpNeeded || Economy::currentLevel != player.level()) {
      faults += Str("experience ", player.experience(), "; ");
    }
    if (Preferences::GetText("music") != Preferences::GetText("sound")) faults += "settings; ";
    if (Account("step") < savedSteps) {
      faults += Str("step ", Account("step"), " though ", savedSteps, " was saved; ");
    }
    return faults;
  }

  // Forever. `savedSteps` is memory that outlives this process.
  [[noreturn]] void Play(volatile int* savedSteps) {
    Player& player = Player::Instance();
    for (int step = Account("step").ToInt() + 1;; ++step) {
      bool save = true;
      switch (Random::Rules().Next(5)) {
        case 0:  // something is bought; only the shop asks for a save
          PlayerScore::RemoveCredits(Random::Rules().Next(5000));
          break;
        case 1:
          PlayerScore::AddCredits(Random::Rules().Next(9000), 0, false, true, "Not Tracked");
          player.SoftSave();
          break;
        case 2:
          player.SetExperience(Economy::xpNeeded);
          PlayerScore::CheckForLevelUp();
          break;
        case 3:
          player.SaveState(Random::Rules().Next(2) == 0);
          break;
        default:  // no save at all
          PlayerScore::RemoveCredits(1);
          save = false;
      }
      std::string volume = Str(Random::Rules().Next(100));
      Preferences::Set("music", volume);
      Preferences::Set("sound", volume);
      Preferences::Set("account_balance", player.credits().ToText());
      Preferences::Set("account_level", player.level());
      Preferences::Set("account_step", step);
      if (save) Preferences::Save();
      Frame::Step();
      if (save) *savedSteps = step;
    }
  }

 private:
  static Decimal Account(const char* what) {
    return Decimal::ParseOr(Preferences::GetText(Str("account_", what)), 0);
  }
};

TEST(CrashTest, AKilledGameStartsWithAConsistentPlayer) {
  std::string folder = std::filesystem::temp_directory_path() / Str("skarnholt_crash_", getpid());
  std::string file = folder + "/preferences.db";
  void* shared = mmap(nullptr, 4096, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  ASSERT_NE(shared, MAP_FAILED);
  auto* savedSteps = new (shared) int(0);
  auto* faults = static_cast<char*>(shared) + 64;

  int kills = 200, steps = 0;
  for (int run = 0; run < kills; ++run) {
    pid_t game = fork();
    ASSERT_GE(game, 0);
    if (game == 0) {
      Log::Quiet(true);
      Random::Rules().Seed(static_cast<std::uint64_t>(run));
      Session session(file);
      std::string found = Session::Check(*savedSteps);
      if (!found.empty()) {
        found.copy(faults, 1000);
        _exit(1);
      }
      session.Play(savedSteps);
    }
    usleep(static_cast<useconds_t>(Random::Looks().Next(1000, 25000)));
    kill(game, SIGKILL);
    int status = 0;
    waitpid(game, &status, 0);
    ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL)
        << "start " << run << " found: " << faults;
    steps = *savedSteps;
  }
  EXPECT_GT(steps, kills);  // it was played, not only started
  munmap(shared, 4096);
  std::filesystem::remove_all(folder);
}

}  // namespace
