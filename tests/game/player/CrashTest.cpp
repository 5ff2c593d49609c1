#include "game/player/PlayerScore.h"
#include "tests/game/player/Killed.h"
#include "tests/game/player/PlayerTest.h"

namespace {

// In its preferences the game keeps an account of its own, by which the next start can tell whether
// anything came apart.
class Session {
 public:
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
    if (!player.firstSession && player.properties.biggest_win != Account("record")) {
      faults += Str("record ", player.properties.biggest_win, " of ", Account("record"), "; ");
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

  [[noreturn]] static void Play(volatile int& savedSteps) {
    Player& player = Player::Instance();
    for (int step = Account("step").ToInt() + 1;; ++step) {
      bool save = true;
      switch (Random::Rules().Next(5)) {
        case 0:  // something is bought; only the shop asks for a save
          PlayerScore::RemoveCredits(Random::Rules().Next(5000));
          break;
        case 1:
          PlayerScore::AddCredits(Random::Rules().Next(9000), 0, false, true, "Not Tracked");
          player.properties.biggest_win += 1;
          player.SoftSave();
          break;
        case 2:
          player.SetExperience(Economy::xpNeeded);
          PlayerScore::CheckForLevelUp();
          break;
        case 3:
          player.properties.biggest_win += 1;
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
      Preferences::Set("account_record", player.properties.biggest_win.ToText());
      Preferences::Set("account_step", step);
      if (save) Preferences::Save();
      Frame::Step();
      if (save) savedSteps = step;
    }
  }

 private:
  static Decimal Account(const char* what) {
    return Decimal::ParseOr(Preferences::GetText(Str("account_", what)), 0);
  }
};

TEST(CrashTest, AKilledGameStartsWithAConsistentPlayer) {
  KillAgainAndAgain(200, [](volatile int& savedSteps) {
    std::string faults = Session::Check(savedSteps);
    if (faults.empty()) Session::Play(savedSteps);
    return faults;
  });
}

}  // namespace
