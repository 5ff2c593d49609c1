#include "core/Json.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/OwnAnswers.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/player/Economy.h"
#include "game/player/PlayerNotices.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "tests/game/player/Killed.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// Notes in the preferences what goes in and out, in the frames in which it does.
class Book : public Component {
 public:
  static void Describe(ClassTable<Book>& t) {
    t.Call(kIncreaseVaultPrize, &Book::IncreaseVaultPrize);
    t.Call(kSlotsEngineSpinEnded, &Book::OnSlotsEngine_SpinEnded);
  }
  void OnCreated() override {
    NotificationCenter::AddObserver(this, kIncreaseVaultPrize);
    NotificationCenter::AddObserver(this, kSlotsEngineSpinEnded);
  }
  void IncreaseVaultPrize(const Notification& notice) {
    Add("book_balance", -notice.data.Get<Decimal>("amount"));
    Add("book_open", 1);
  }
  void OnSlotsEngine_SpinEnded() {
    const SlotMachine& machine = *SlotsEngine::Instance()->rules();
    Add("book_balance", machine.finalCreditPayout - machine.jackpotCreditValue);
    Add("book_won", machine.finalCreditPayout);
    if (machine.spinType == SpinType::NORMAL) Add("book_open", -1);
  }
  static Decimal Get(const char* what) { return Decimal::ParseOr(Preferences::GetText(what), 0); }
  static void Add(const char* what, const Decimal& amount) {
    Preferences::Set(what, (Get(what) + amount).ToText());
  }
};
REGISTER_COMPONENT(Book, Component)

constexpr Decimal kJackpot = 7000;

// Every paid spin also wins a jackpot, which is claimed when the reels start to move.
void LetJackpotsHit(SlotsEngine& engine) {
  ProgressiveJackpotSlots::IsInitialized.Replace([] { return true; });
  ProgressiveJackpotSlots::IsAvailableForTotalBet.Replace([](const Decimal&) { return true; });
  ProgressiveJackpotSlots::Claim.Replace([](JackpotTier) {
    Book::Add("book_balance", kJackpot);
    return kJackpot;
  });
  engine.debug.debugForceJackpot = true;
}

TEST(KilledSpinTest, APaidSpinIsPlayedOnceAndNothingWonIsLost) {
  KillAgainAndAgain(200, [](volatile int& spins) -> std::string {
    SlotsEngine& engine = *SlotsEngine::Instance();
    Object::Make("Book")->Add<Book>();
    Frame::Step(10);  // the machine is ready, and what was left open is back
    Decimal balance = Player::Instance().credits();
    int open = engine.machine()->GetTokenCount(SpinType::NORMAL);
    // A spin that comes back brings its jackpot.
    Decimal expected = Economy::initialCredits + Book::Get("book_balance") - kJackpot * open;
    if (balance != expected) return Str("balance ", balance, " instead of ", expected);
    const Decimal won = Player::Instance().properties.total_won;
    if (won != Book::Get("book_won"))
      return Str("won ", won, " instead of ", Book::Get("book_won"));
    if (open != Book::Get("book_open")) return Str(open, " spins of ", Book::Get("book_open"));

    LetJackpotsHit(engine);
    auto wait = [] { Frame::Step(Random::Looks().Next(3)); };
    while (true) {
      engine.PlayerPressSpinButton();
      wait();
      engine.ReelsStopped();
      wait();
      engine.PostspinFinished();
      spins = spins + 1;
      wait();
    }
  });
}

// As the spin before shows them; the soak plays through the screens.
TEST(KilledSpinTest, WonSpinsAreOwedAsLeavingInTimeWouldPayThem) {
  WholeGame game;
  SlotsEngine& engine = *SlotsEngine::Instance();
  int wins = 0;
  for (MachineType type : MachineTypes()) {
    engine.SetMachine(type);
    Frame::Step(10);
    if (OwnAnswers::Of(*engine.machine()).ResumesWonSpins()) continue;
    engine.machine()->InsertToken(SpinType::FREESPIN, 10, 8);
    engine.Spin();
    Preferences::Flush();
    const Json kept = Json::Parse(Preferences::GetText("owed_spins"));
    const Decimal before = Player::Instance().credits();
    engine.LeaveMachine();
    EXPECT_EQ(Player::Instance().credits() - before, kept["credits"].AsDecimal()) << EnumName(type);
    for (const auto& [key, text] : kept["texts"].Entries())
      EXPECT_EQ(Preferences::GetText(key), text.AsText()) << EnumName(type);
    wins += Player::Instance().credits() > before;
    Preferences::Flush();
    EXPECT_FALSE(Preferences::Has("owed_spins"));
  }
  EXPECT_GT(wins, 50);
}

TEST(KilledSpinTest, WhatASpinBroughtTheGoalsIsStoredRightAfterIt) {
  WholeGame game;
  game.SetLevel(20);
  ASSERT_TRUE(game.EnterMachine("Knight") && game.Spin());
  game.Step(5);
  const std::string stored = Preferences::GetText("ChallengeTrackerData");
  ChallengeTracker::Instance()->storeData();
  EXPECT_EQ(Preferences::GetText("ChallengeTrackerData"), stored);
}

}  // namespace
