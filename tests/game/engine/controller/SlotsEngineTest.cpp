#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/time/GameClock.h"
#include "game/engine/controller/OwedSpins.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SlotsRNGGod.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/player/LastPurchaseDate.h"
#include "game/player/PlayerSlots.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "tests/game/player/PlayerTest.h"

namespace {

// Stands in for the reels view, which reports at once.
class QuickView : public Component {
 public:
  static void Describe(ClassTable<QuickView>& t) {
    t.Call(kSlotsEngineSpinStarted, &QuickView::OnSpin);
    t.Call(kShowOutOfCredits, &QuickView::OnOutOfCredits);
  }
  void OnCreated() override {
    NotificationCenter::AddObserver(this, {kSlotsEngineSpinStarted, kShowOutOfCredits});
  }
  void OnSpin() {
    ++spins;
    if (!answers) return;
    SlotsEngine* engine = SlotsEngine::Instance();
    engine->ReelsStopped();
    engine->PostspinFinished();
    spent += engine->creditsSpentThisSpin;
    won += engine->machine()->finalCreditPayout;
    most = std::max(most, engine->machine()->finalCreditPayout);
  }
  void OnOutOfCredits() { ++outOfCredits; }
  int spins = 0, outOfCredits = 0;
  Decimal spent, won, most;
  bool answers = true;
};
REGISTER_COMPONENT(QuickView, Component)

class SlotsEngineTest : public PlayerTest {
 protected:
  SlotsEngineTest() {
    Random::Rules().Seed(7);
    Start(MachineType::RerudUve);
  }
  void Start(MachineType type) {
    Restart();
    OwedSpins::Pay();
    engine = SlotsEngine::Instance();
    view = Object::Make("View")->Add<QuickView>();
    engine->SetMachine(type);
    Frame::Step(10);
    ASSERT_EQ(engine->machine()->type, type);
  }
  // The game ends without a word, and is opened again.
  void Crash(MachineType type) {
    Frame::Step();  // what was saved in this frame is on the disk
    Frame::Reset();
    Start(type);
  }
  // Presses whenever the engine is at rest: free spins go on by themselves after the first.
  void SpinAll(int spins) {
    for (int i = 0; i < spins; ++i) {
      engine->PlayerPressSpinButton();
      for (int wait = 0; wait < 10000 && !engine->IsIdle(); ++wait) Frame::Step();
    }
  }
  static constexpr Decimal kPool = 7'000'000'000;
  static inline int claims = 0;  // of the shared pools
  static void FillPools() {
    claims = 0;
    ProgressiveJackpotSlots::PoolValue.Replace([](JackpotPool) { return std::optional(kPool); });
    ProgressiveJackpotSlots::ClaimPool.Replace([](JackpotPool) {
      ++claims;
      return std::optional(kPool);
    });
  }
  Ref<SlotsEngine> engine;
  Ref<QuickView> view;
  Player& player = Player::Instance();
};

TEST_F(SlotsEngineTest, ASpinWhoseDrawFailsIsPlayedAnewForNothing) {
  Decimal before = player.credits(), price = engine->machine()->currentPlayPrice();
  ProgressiveJackpotSlots::IsInitialized.Replace(
      []() -> bool { throw std::runtime_error("draw"); });
  engine->PlayerToggleAutospinButton(true);
  ProgressiveJackpotSlots::IsInitialized.Restore();
  Frame::Step(120);
  EXPECT_TRUE(engine->IsIdle());
  EXPECT_EQ(view->spins, 0);
  EXPECT_EQ(player.credits(), before - price);

  engine->PlayerPressSpinButton();
  EXPECT_EQ(view->spins, 1);
  EXPECT_EQ(player.credits(), before - price + view->won);
}

TEST_F(SlotsEngineTest, TheMachineBeforeLivesAsLongAsItsScene) {
  const MachineFront* before = engine->machine();
  engine->SetMachine(MachineType::Stacked);
  Frame::Step(120);
  EXPECT_EQ(before->type, MachineType::RerudUve);
  EXPECT_NE(before, engine->machine());
}

// Whenever the game is closed, the free spins are paid once, and the spin that won them is gone.
TEST_F(SlotsEngineTest, FreeSpinsThatWereWonArePaidWhenTheGameIsClosed) {
  enum Moment { TriggerLanded, AtTheStartWindow, InAFreeSpin };
  for (Moment moment : {TriggerLanded, AtTheStartWindow, InAFreeSpin}) {
    SCOPED_TRACE(moment);
    view->answers = moment != TriggerLanded;
    engine->debug.debugForceFreespin = true;
    engine->PlayerPressSpinButton();
    engine->debug.debugForceFreespin = false;
    view->answers = false;
    if (moment == TriggerLanded) engine->ReelsStopped();
    if (moment == InAFreeSpin) engine->PlayerPressSpinButton();
    SlotMachine& machine = *engine->rules();
    ASSERT_GE(machine.GetTokenCount(SpinType::FREESPIN), 9);
    Decimal before = player.credits();

    Frame::Quit();
    Decimal won = player.credits() - before;
    EXPECT_GT(machine.totalFreespinPayout, 0);
    if (moment == TriggerLanded) {
      EXPECT_GT(won, machine.totalFreespinPayout);  // the trigger pays too
    } else {
      EXPECT_EQ(won, machine.totalFreespinPayout);
    }
    Frame::Reset();
    Start(MachineType::RerudUve);
    EXPECT_EQ(player.credits(), before + won);
    EXPECT_EQ(engine->machine()->NextToken(), SpinType::NONE);
  }
}

TEST_F(SlotsEngineTest, BonusSpinsGoAlongAtTheirOwnBetAndHideNoFreeSpins) {
  SlotMachine& machine = *engine->rules();
  machine.InsertToken(SpinType::FREESPIN, 10, 50);
  engine->ActivateBonusSpins(2, 3);
  machine.InsertToken(SpinType::NORMAL, 1000, 1);
  Decimal before = player.credits();
  engine->SetMachine(MachineType::Stacked);
  Frame::Step(10);
  EXPECT_GT(machine.totalFreespinPayout, 0);
  EXPECT_EQ(player.credits(), before + machine.totalFreespinPayout);
  EXPECT_EQ(engine->machine()->tokens.size(), 2u);
  EXPECT_EQ(engine->machine()->NextTokenBetLevel(), 3);
}

TEST_F(SlotsEngineTest, ATournamentSpinThatIsLeftPaysNoCoins) {
  view->answers = false;
  engine->debug.debugGetBigWins = true;
  engine->machine()->InsertToken(SpinType::TOURNAMENT, engine->machine()->currentPlayPrice(), 1);
  engine->PlayerPressSpinButton();
  ASSERT_TRUE(engine->machine()->slotWinningSymbols.Any());
  Decimal before = player.credits();
  engine->LeaveMachine();  // the mode has ended by then
  EXPECT_EQ(player.credits(), before);
}

TEST_F(SlotsEngineTest, AMachineStartsAtTheLastBetThoughAWindowIsOpen) {
  SpinAll(1);
  Decimal last = SlotsEngine::betLevelSelection;
  engine->SetBetLevel(last * 2, false);
  engine->AddOverlay("Window");
  engine->SetMachine(MachineType::Stacked);
  Frame::Step(10);
  EXPECT_EQ(SlotsEngine::betLevelSelection, last);
}

TEST_F(SlotsEngineTest, TheBalanceIsTheSumOfAllBookings) {
  Decimal before = player.credits();
  SpinAll(300);
  EXPECT_GE(view->spins, 300);
  EXPECT_GT(view->won.Sign(), 0);
  // Levels that were gained pay as well.
  EXPECT_EQ(player.credits() - player.total_level_up, before - view->spent + view->won);
  EXPECT_EQ(player.properties.total_won, view->won);
  EXPECT_EQ(player.properties.biggest_win, view->most);
}

TEST_F(SlotsEngineTest, ARoundOfFreeSpinsCountsForTheLeaguesAsOneWin) {
  static std::vector<Decimal> wins;
  SpinSlots::ContributeLeaguePoints.Replace(
      [](const Decimal& won, const std::string&) { wins.push_back(won); });
  engine->debug.debugForceFreespin = true;
  engine->PlayerPressSpinButton();
  engine->debug.debugForceFreespin = false;
  const SlotMachine& machine = *engine->rules();
  ASSERT_EQ(machine.NextToken(), SpinType::FREESPIN);
  while (machine.NextToken() != SpinType::NONE) SpinAll(1);
  EXPECT_GT(machine.totalFreespinPayout, machine.finalCreditPayout);
  EXPECT_EQ(wins, std::vector{machine.totalFreespinPayout - machine.currentPlayPrice()});
}

TEST_F(SlotsEngineTest, AutospinGoesOnByItselfAndWaitsForOverlays) {
  engine->PlayerToggleAutospinButton(true);
  EXPECT_EQ(view->spins, 1);
  Frame::Step(150);  // a spin every 0.8 seconds
  EXPECT_GE(view->spins, 3);
  engine->AddOverlay("Window");
  engine->AddOverlay("Window");
  int spins = view->spins;
  Frame::Step(300);
  EXPECT_EQ(view->spins, spins);
  engine->RemoveOverlay("Window");
  Frame::Step(60);
  EXPECT_EQ(view->spins, spins);
  engine->RemoveOverlay("Window");
  Frame::Step(60);
  EXPECT_GT(view->spins, spins);
  engine->PlayerToggleAutospinButton(false);
  spins = view->spins;
  Frame::Step(200);
  EXPECT_EQ(view->spins, spins);
}

// On one the same bet level costs a hundred times as much as on the other.
TEST_F(SlotsEngineTest, ThePriceOfASpinIsKeptFromMachineToMachine) {
  player.SetCredits(1'000'000'000);
  auto visit = [&](MachineType type) {
    engine->SetMachine(type);
    Frame::Step(10);
    return engine->machine()->currentPlayPrice();
  };
  visit(MachineType::ReverAvuve);
  engine->SetBetLevel(Economy::getBet(8), false);
  const Decimal chosen = engine->machine()->currentPlayPrice();
  SpinAll(1);
  for (int round = 0; round < 3; ++round) {
    const Decimal price = visit(MachineType::Stacked);
    EXPECT_LE(price, chosen);
    EXPECT_GT(3 * price, chosen);
    SpinAll(1);
    EXPECT_EQ(visit(MachineType::ReverAvuve), chosen) << "a bet taken for him lowers no later one";
  }
  const Decimal given = visit(MachineType::Stacked);
  engine->IncrementBet(false);
  engine->DecrementBet(false);
  SpinAll(1);
  EXPECT_LE(visit(MachineType::ReverAvuve), given) << "he has chosen it, up and down again";
  engine->DecrementBet(false);
  const Decimal less = engine->machine()->currentPlayPrice();
  SpinAll(1);
  visit(MachineType::Stacked);
  EXPECT_EQ(visit(MachineType::ReverAvuve), less);
}

TEST_F(SlotsEngineTest, AHeldBetGivesWayWhenALowerOneCanBePaid) {
  engine->SetMaxBetLevel();
  const Decimal high = engine->machine()->currentPlayPrice();
  engine->LockBetSelection();
  player.SetCredits(high - 1);
  EXPECT_FALSE(engine->SetHighestAffordableBet(false)) << "not by the player";
  engine->PlayerPressSpinButton();
  EXPECT_EQ(view->spins, 1);
  EXPECT_LT(engine->creditsSpentThisSpin, high);
  EXPECT_EQ(view->outOfCredits, 0);
}

TEST_F(SlotsEngineTest, WhoCantPayGetsALowerBetAndAtLastTheShop) {
  engine->SetMaxBetLevel();
  Decimal lowest = engine->machine()->PlayPriceForBetLevel(Economy::getBet(0));
  Decimal high = engine->machine()->currentPlayPrice();
  player.SetCredits(high - 1);
  engine->PlayerPressSpinButton();
  EXPECT_EQ(view->spins, 1);
  EXPECT_LT(engine->creditsSpentThisSpin, high);
  player.SetCredits(lowest - 1);
  while (engine->machine()->NextToken() != SpinType::NONE) engine->machine()->tokens.clear();
  engine->PlayerPressSpinButton();
  EXPECT_EQ(view->spins, 1);
  EXPECT_EQ(view->outOfCredits, 1);
  engine->PlayerToggleAutospinButton(true);
  EXPECT_EQ(view->outOfCredits, 2);
  EXPECT_EQ(player.credits(), lowest - 1);
  EXPECT_TRUE(engine->IsIdle());
}

TEST_F(SlotsEngineTest, APaidSpinIsPlayedOutAfterACrashWithoutASecondCharge) {
  view->answers = false;
  engine->SetBetLevel(Economy::getBet(2), false);
  engine->PlayerPressSpinButton();
  Decimal after = player.credits(), bet = SlotsEngine::betLevelSelection;
  Crash(MachineType::RerudUve);
  EXPECT_EQ(player.credits(), after);
  ASSERT_EQ(engine->machine()->NextToken(), SpinType::NORMAL);
  EXPECT_EQ(engine->machine()->NextTokenBetLevel(), bet);
  engine->PlayerPressSpinButton();
  EXPECT_EQ(player.credits() - player.total_level_up, after + engine->machine()->finalCreditPayout);
  Crash(MachineType::RerudUve);
  EXPECT_EQ(engine->machine()->NextToken(), SpinType::NONE);
}

// A beginner in need, one whom a gift of better odds helps, and a rich man, whose odds may be
// worse. By the next visit all that is over.
TEST_F(SlotsEngineTest, ASpinThatWasCutOffShowsTheSameReelsThoughTheOddsHaveChanged) {
  int drawnAgain = 0, given = 0;
  for (const int packs : {0, 10, 200}) {
    for (const MachineType type : {MachineType::RerudUve, MachineType::Racetrack,
                                   MachineType::ZovozidAruzide, MachineType::Lumeray}) {
      for (int spin = 0; spin < 10; ++spin) {
        SCOPED_TRACE(Str(EnumName(type), " ", packs, " ", spin));
        Crash(type);
        const Decimal lowest = engine->machine()->PlayPriceForBetLevel(Economy::getBet(0));
        SlotsRNGGod::maxFTUXLevel = SlotsRNGGod::maxFTUXDropoffLevel = packs == 0 ? 6 : 0;
        SlotsRNGGod::boostedSpins = packs > 0;
        player.SetCredits(std::max(packs * Game::base199CreditPackSize(), 3 * lowest));
        view->answers = false;
        engine->PlayerPressSpinButton();
        const SymbolGrid shown = engine->machine()->slotResults;
        drawnAgain += engine->rules()->steering.draws > 1;
        given += engine->rules()->steering.givesFeature;
        SlotsRNGGod::maxFTUXLevel = SlotsRNGGod::maxFTUXDropoffLevel = 0;
        SlotsRNGGod::boostedSpins = 0;
        for (int visit = 0; visit < 2; ++visit) {
          Crash(type);
          player.SetCredits(50 * Game::base199CreditPackSize());
          view->answers = false;
          engine->PlayerPressSpinButton();
          EXPECT_EQ(engine->machine()->slotResults, shown);
        }
        engine->ReelsStopped();
        engine->PostspinFinished();
      }
    }
  }
  EXPECT_GT(drawnAgain, 0);
  EXPECT_GT(given, 0);
}

// Many machines keep something from spin to spin, and a kill ends their memory.
TEST_F(SlotsEngineTest, OnEveryMachineASpinThatWasCutOffShowsWhatItHadShown) {
  SlotsRNGGod::maxFTUXLevel = SlotsRNGGod::maxFTUXDropoffLevel = 0;
  auto enter = [this](MachineType type, int game) {
    Crash(type);
    if (type != MachineType::ZovozidAruzide) return;
    engine->SetMachine(type, static_cast<FactoryMode>(game));
    Frame::Step(10);
  };
  auto pay = [this] {
    view->answers = false;
    engine->PlayerPressSpinButton();
  };
  auto shown = [this] {
    const MachineFront& machine = *engine->machine();
    std::string text;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.VisibleRows(reel) && !machine.reelsLocked[reel]; ++row)
        text += machine.slotResults[reel][row].ToText();
    }
    Decimal won = machine.scatterCreditValue + machine.minigameCreditValue;
    for (const Decimal& line : machine.lineCreditValues) won += line;
    return Str(text, " wins ", won, " and ", machine.freespinsGained, " free spins");
  };
  for (const MachineType type : MachineTypes()) {
    for (int round = 0; round < 12; ++round) {
      SCOPED_TRACE(Str(EnumName(type), " ", round));
      enter(type, round % 6);
      if (engine->machine()->noCharge()) break;
      player.SetCredits(10 * Game::base199CreditPackSize());
      do SpinAll(round);
      while (engine->machine()->NextToken() != SpinType::NONE);
      pay();
      const std::string reels = shown();
      engine->ReelsStopped();
      const std::string results = shown();
      enter(type, round % 6);
      pay();
      EXPECT_EQ(shown(), reels);
      engine->ReelsStopped();
      EXPECT_EQ(shown(), results);
      engine->PostspinFinished();
    }
  }
}

// Else it could be repeated for the highest bet.
TEST_F(SlotsEngineTest, AGivenSpinThatWasCutOffLeavesItsLuckToNoPaidOne) {
  FreeTimeBonusSlots::IsReadyToSpin.Replace([] { return true; });
  FreeTimeBonusSlots::PreSpinStart.Replace(
      [] { PlayedMachine().InsertToken(SpinType::NORMAL, 1, 1); });
  view->answers = false;
  engine->PlayerPressSpinButton();
  const PerReel<int> stops = engine->machine()->stops;
  FreeTimeBonusSlots::IsReadyToSpin.Restore();
  FreeTimeBonusSlots::PreSpinStart.Restore();
  Crash(MachineType::RerudUve);
  const Decimal before = player.credits();
  engine->PlayerPressSpinButton();
  EXPECT_LT(player.credits(), before);
  EXPECT_NE(engine->machine()->stops, stops);
}

// No spin comes back for it.
TEST_F(SlotsEngineTest, AGivenSpinThatIsLeftPaysItsJackpot) {
  FreeTimeBonusSlots::IsReadyToSpin.Replace([] { return true; });
  FreeTimeBonusSlots::PreSpinStart.Replace(
      [] { PlayedMachine().InsertToken(SpinType::NORMAL, 1, 1); });
  ProgressiveJackpotSlots::IsInitialized.Replace([] { return true; });
  ProgressiveJackpotSlots::IsAvailableForTotalBet.Replace([](const Decimal&) { return true; });
  ProgressiveJackpotSlots::Claim.Replace([](JackpotTier) { return 7'000'000_d; });
  for (const bool crashes : {true, false}) {
    const Decimal before = player.credits();
    view->answers = false;
    engine->debug.debugForceJackpot = true;
    engine->PlayerPressSpinButton();
    engine->debug.debugForceJackpot = false;
    if (!crashes) engine->LeaveMachine();
    for (int visit = 0; visit < 2; ++visit) {
      Crash(MachineType::RerudUve);
      EXPECT_GE(player.credits(), before + 7'000'000);
      EXPECT_LT(player.credits(), before + 14'000'000);
    }
  }
}

// He has left a dear spin unseen, and plays for less since.
TEST_F(SlotsEngineTest, TheBetOfAnUnseenSpinEndsWithAllThatItHasWon) {
  player.SetCredits(1'000'000'000);
  const Decimal old = Economy::getBet(4), chosen = Economy::getBet(1);
  view->answers = false;
  engine->SetBetLevel(old, false);
  engine->PlayerPressSpinButton();
  Crash(MachineType::Stacked);
  engine->SetBetLevel(chosen, false);
  SpinAll(1);
  const Decimal price = engine->machine()->PlayPriceForBetLevel(chosen);

  Crash(MachineType::RerudUve);
  EXPECT_EQ(SlotsEngine::betLevelSelection, old);
  engine->IncrementBet(false);
  EXPECT_EQ(SlotsEngine::betLevelSelection, old) << "it isn't the player's to change";
  view->answers = false;
  engine->PlayerPressSpinButton();
  engine->LeaveMachine();
  EXPECT_EQ(SlotsEngine::betLevelSelection, chosen);
  Crash(MachineType::RerudUve);
  EXPECT_EQ(SlotsEngine::betLevelSelection, old) << "he has left it once more";

  engine->debug.debugForceFreespin = true;
  engine->PlayerPressSpinButton();
  engine->debug.debugForceFreespin = false;
  Frame::Step(10);
  EXPECT_EQ(SlotsEngine::betLevelSelection, old) << "free spins wait";
  const Decimal before = player.credits() - player.total_level_up;
  view->spent = view->won = 0;
  engine->PlayerToggleAutospinButton(true);
  while (engine->machine()->spinType != SpinType::NORMAL) Frame::Step();
  EXPECT_EQ(engine->machine()->spinBetLevel, chosen);
  EXPECT_EQ(player.credits() - player.total_level_up, before - price + view->won);
  engine->PlayerToggleAutospinButton(false);
  Crash(MachineType::Stacked);
  EXPECT_EQ(engine->machine()->PlayPriceForBetLevel(chosen), engine->machine()->currentPlayPrice());
}

TEST_F(SlotsEngineTest, AMachineHoldsNoHigherBetThanThePlayersOwn) {
  const Decimal own = Economy::getBet(2);
  for (int lent : {1, 3}) {
    engine->SetBetLevel(own, true);
    engine->LendBet(Economy::getBet(lent));
    engine->LockBetSelection();
    Frame::Step();
    EXPECT_EQ(SlotsEngine::betLevelSelection, Economy::getBet(std::min(lent, 2)));
    engine->UnlockBetSelection();
    Frame::Step();
    EXPECT_EQ(SlotsEngine::betLevelSelection, own);
  }
}

TEST_F(SlotsEngineTest, ADamagedStoredSpinIsDropped) {
  for (auto [bet, lines] : std::initializer_list<std::pair<const char*, const char*>>{
           {"abc", "5"}, {"0", "5"}, {"-3", "5"}, {"10", "many"}, {"10", "99999"}}) {
    Preferences::Set("RerudUve_betLevel", bet);
    Preferences::Set("RerudUve_lineLevel", lines);
    engine->SetMachine(MachineType::RerudUve);
    Frame::Step(10);
    EXPECT_EQ(engine->machine()->NextToken(), SpinType::NONE) << bet << " " << lines;
    EXPECT_EQ(Preferences::GetText("RerudUve_betLevel"), "");
    EXPECT_GT(SlotsEngine::betLevelSelection.Sign(), 0);
  }
}

// Its pool is empty by then; and perhaps no jackpots are to be had when the spin comes back.
TEST_F(SlotsEngineTest, AJackpotThatWasCutOffComesBackWithItsSpinAndIsPaidOnce) {
  ProgressiveJackpotSlots::IsAvailableForTotalBet.Replace([](const Decimal&) { return true; });
  static int pool;
  ProgressiveJackpotSlots::Claim.Replace(
      [](JackpotTier) { return Decimal(std::exchange(pool, 5)); });
  for (const bool crashes : {true, false}) {
    for (const bool hasPools : {true, false}) {
      pool = 7'000'000;
      ProgressiveJackpotSlots::IsInitialized.Replace([] { return true; });
      engine->debug.debugForceJackpot = true;
      view->answers = false;
      engine->PlayerPressSpinButton();
      ASSERT_TRUE(engine->machine()->jackpotHit);
      if (!crashes) engine->LeaveMachine();
      Crash(MachineType::Knight);
      Crash(MachineType::RerudUve);
      const Decimal before = player.credits() - player.total_level_up;
      if (!hasPools) ProgressiveJackpotSlots::IsInitialized.Replace([] { return false; });
      engine->debug.debugForceJackpot = true;
      engine->PlayerPressSpinButton();
      EXPECT_EQ(engine->machine()->jackpotCreditValue, hasPools ? 7'000'000 : 0);
      EXPECT_EQ(player.credits() - player.total_level_up - before,
                engine->machine()->finalCreditPayout + (hasPools ? 0 : 7'000'000));
      Crash(MachineType::RerudUve);
      EXPECT_EQ(engine->machine()->NextToken(), SpinType::NONE);
    }
  }
}

// Older saves kept the claim until the respins behind it had ended.
TEST_F(SlotsEngineTest, AJackpotOfAnOlderSaveIsPaidOnce) {
  struct Save {
    MachineType type;
    bool isSettled, isOwed;
  };
  for (const Save& save : {Save{MachineType::RerudUve, true, false},
                           Save{MachineType::RerudUve, false, true},     // a spin of free time
                           Save{MachineType::Brassfell, true, true}}) {  // its respins pay the pool
    SCOPED_TRACE(Str(EnumName(save.type), save.isSettled));
    Preferences::Set(Str(EnumName(save.type), "_claims"), "[7000000]");
    if (!save.isSettled) Preferences::Set(Str(EnumName(save.type), "_spin_reelsLuck"), "1 2");
    const Decimal before = player.credits();
    for (int visit = 0; visit < 2; ++visit) {
      Crash(save.type);
      EXPECT_EQ(player.credits(), before + (save.isOwed ? 7'000'000 : 0));
    }
  }
}

// On every machine where respins may follow one.
TEST_F(SlotsEngineTest, AJackpotIsPaidOnceWhenTheGameIsCutOffInTheRespinsBehindIt) {
  constexpr Decimal kJackpot = 7'000'000'000;
  ProgressiveJackpotSlots::IsInitialized.Replace([] { return true; });
  ProgressiveJackpotSlots::IsAvailableForTotalBet.Replace([](const Decimal&) { return true; });
  ProgressiveJackpotSlots::Claim.Replace([](JackpotTier) { return kJackpot; });
  int machines = 0;
  for (const MachineType type : MachineTypes()) {
    SCOPED_TRACE(EnumName(type));
    Crash(type);
    if (!engine->machine()->supportsJackpot()) continue;
    engine->debug.debugForceJackpot = true;
    for (int spin = 0; spin < 60; ++spin) {
      const Decimal before = player.credits();
      engine->PlayerPressSpinButton();
      if (engine->machine()->jackpotHit && engine->machine()->NextToken() == SpinType::RESPIN) {
        ++machines;
        for (int visit = 0; visit < 2; ++visit) {
          Crash(type);
          EXPECT_EQ(((player.credits() - before) / kJackpot).Round(), 1);
        }
        break;
      }
      for (int wait = 0; wait < 10000 && !engine->IsIdle(); ++wait) Frame::Step();
    }
  }
  EXPECT_GE(machines, 5);
}

// Brass Star Railway pays it at the end of its respins.
TEST_F(SlotsEngineTest, APoolThatARespinHasEmptiedIsPaidOnceWhenTheGameIsCutOff) {
  FillPools();
  while (claims == 0 || engine->machine()->NextToken() != SpinType::RESPIN) {
    Crash(MachineType::Brassfell);
    claims = 0;
    player.SetCredits(100 * Game::base199CreditPackSize());
    engine->debug.debugForceMinigame = engine->debug.debugForceJackpot = true;
    engine->PlayerPressSpinButton();
    while (claims == 0 && engine->machine()->NextToken() == SpinType::RESPIN) Frame::Step();
  }
  const Decimal before = player.credits();
  engine->debug = {};
  Crash(MachineType::Brassfell);
  const Decimal paid = player.credits() - before;
  EXPECT_GE(paid, kPool);
  EXPECT_LT(paid, 2 * kPool);
  Crash(MachineType::Brassfell);
  EXPECT_EQ(player.credits() - before, paid);
}

// It can't be claimed before the next start knows the pools.
TEST_F(SlotsEngineTest, APoolThatRespinsHaveYetToWinIsOwedAndEmptiedOnce) {
  FillPools();
  int owed = 0;
  for (int round = 0; round < 200 && owed == 0; ++round) {
    Crash(MachineType::Brassfell);
    claims = 0;
    player.SetCredits(100 * Game::base199CreditPackSize());
    engine->debug.debugForceMinigame = engine->debug.debugForceJackpot = true;
    engine->PlayerPressSpinButton();
    if (claims > 0 || engine->machine()->NextToken() != SpinType::RESPIN) continue;
    const Decimal before = player.credits();
    Crash(MachineType::Brassfell);
    const int pools = static_cast<int>(OwedSpins::TakeEmptiedPools().size());
    EXPECT_EQ(player.credits() >= before + kPool, pools > 0);
    EXPECT_LT(player.credits(), before + (pools + 1) * kPool);
    EXPECT_TRUE(OwedSpins::TakeEmptiedPools().empty());
    EXPECT_EQ(claims, 0);
    owed += pools;
  }
  EXPECT_GT(owed, 0);
}

// Whoever has just lost his last coins sees free spins missed by one symbol, once a day.
TEST_F(SlotsEngineTest, ANearMissComesBackHoweverOftenItIsCutOff) {
  SlotsRNGGod::maxFTUXLevel = SlotsRNGGod::maxFTUXDropoffLevel = 0;
  SetLastPurchaseDate(GameClock::UtcNow() - TimeSpan::Days(100.0));
  for (int spin = 0; spin < 50; ++spin) {
    Crash(MachineType::WaysOne);
    engine->SetBetLevel(Economy::getBet(0), true);
    player.SetCredits(engine->machine()->currentPlayPrice());
    view->answers = false;
    engine->PlayerPressSpinButton();
    if (engine->rules()->steering.isNearMiss) break;
    engine->ReelsStopped();
    engine->PostspinFinished();
    while (!engine->IsIdle()) Frame::Step();
  }
  ASSERT_TRUE(engine->rules()->steering.isNearMiss);
  const SymbolGrid shown = engine->machine()->slotResults;
  for (int visit = 0; visit < 3; ++visit) {
    Crash(MachineType::WaysOne);
    view->answers = false;
    engine->PlayerPressSpinButton();
    EXPECT_EQ(engine->machine()->slotResults, shown) << visit;
  }
}

// Else who leaves each losing spin unseen would never lose.
TEST_F(SlotsEngineTest, NobodyGetsAnotherSpinByLeavingOften) {
  view->answers = false;
  engine->PlayerPressSpinButton();
  const PerReel<int> stops = engine->machine()->stops;
  for (int visit = 0; visit < 8; ++visit) {
    engine->LeaveMachine();
    Start(MachineType::RerudUve);
    view->answers = false;
    engine->PlayerPressSpinButton();
    EXPECT_EQ(engine->machine()->stops, stops);
  }
  for (int visit = 0; visit < 4; ++visit) {
    Crash(MachineType::RerudUve);
    view->answers = false;
    engine->PlayerPressSpinButton();
  }
  EXPECT_NE(engine->machine()->stops, stops) << "it may be what ends the game";
}

TEST_F(SlotsEngineTest, TheGamesSettingsSteerTheMachine) {
  const SlotMachine& machine = *engine->rules();
  EXPECT_NE(machine.Debug_GetNearMissFreeSpinStatus(), "DISABLED");
  Preferences::Set("gameplay", R"({"n_m": {"en": "False", "p_l_d": 7}})");
  EXPECT_EQ(machine.Debug_GetNearMissFreeSpinStatus(), "DISABLED");
  for (auto [variant, helps] :
       {std::pair("Skarnholt", true), {"Auremont", true}, {"Cindervane", false}}) {
    SetVariant(variant);
    EXPECT_EQ(SlotsRNGGod::TakeBias().desiresFTUXHits, helps) << variant;
  }
}

TEST_F(SlotsEngineTest, SamplingTakesNothingFromThePlayer) {
  Decimal before = player.credits();
  int updates = 0;
  bool isDone = false;
  engine->SampleSpins(250, false, false, [&] { ++updates; }, [&] { isDone = true; });
  EXPECT_FALSE(engine->IsIdle());
  Frame::Step(5);
  EXPECT_TRUE(isDone && engine->IsIdle());
  EXPECT_EQ(updates, 3);
  EXPECT_EQ(engine->rules()->sample.mg.spins, 250);
  EXPECT_EQ(engine->samplerProgress, 1);
  EXPECT_EQ(player.credits(), before);
}

TEST_F(SlotsEngineTest, ASampleRunTakesItsFramesAndNoOtherStartsOnTopOfIt) {
  SlotMachine& machine = *engine->rules();
  machine.InsertToken(SpinType::FREESPIN, 1, 1);
  engine->SampleSpins(10, false, false);
  EXPECT_FALSE(machine.sampling);  // it would play the player's free spin
  machine.tokens.assign(2, {SpinType::BONUS, 1, 1});

  std::string returns;
  const int listener = Log::Listen([&](LogLevel, std::string_view line) {
    if (Contains(line, "Sampled 5 sets of 100 Spins in RerudUve #+#+#+\n[")) returns = line;
  });
  engine->SampleVolatility(100, 5);
  engine->SampleSpins(10, false, false);
  Frame::Step(3);
  EXPECT_TRUE(machine.sampling && !engine->IsIdle());
  Frame::Step(5);
  EXPECT_TRUE(!machine.sampling && engine->IsIdle());
  EXPECT_EQ(machine.GetTokenCount(SpinType::BONUS), 2);
  EXPECT_EQ(std::ranges::count(returns, ','), 4);
  Log::Unlisten(listener);
}

TEST_F(SlotsEngineTest, AnErrorInAFeatureDoesntFreezeTheMachine) {
  SpinSlots::FeedHousePrize.Replace(
      [](const SettledSpin&) { throw std::runtime_error("broken feature"); });
  Decimal before = player.properties.total_spins;
  SpinAll(3);
  SpinSlots::FeedHousePrize.Restore();
  EXPECT_EQ(player.properties.total_spins, before + 3);
  EXPECT_NE(complaints.find("house prize: broken feature"), std::string::npos);
  complaints.clear();
}

TEST_F(SlotsEngineTest, BetsStepAlongTheLadderAndStandStillWhileLocked) {
  engine->SetBetLevel(Economy::getBet(1), false);
  engine->IncrementBet(false);
  EXPECT_EQ(SlotsEngine::betLevelSelection, Economy::getBet(2));
  EXPECT_EQ(engine->betLevelIndex, 2);
  engine->SetBetLevel(Economy::getBet(1) + 0.5_d, false);
  engine->DecrementBet(false);
  EXPECT_EQ(SlotsEngine::betLevelSelection, Economy::getBet(1));
  engine->SetMaxBetLevel();
  Decimal top = SlotsEngine::betLevelSelection;
  engine->IncrementBet(false);
  EXPECT_EQ(SlotsEngine::betLevelSelection, top);
  engine->LockBetSelection();
  engine->DecrementBet(true);
  EXPECT_EQ(SlotsEngine::betLevelSelection, top);
}

}  // namespace
