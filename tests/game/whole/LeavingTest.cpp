// Whenever and however the player goes, what was paid for and what was won is theirs, once.
#include <gtest/gtest.h>

#include <optional>

#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/machines/jackpots/LocalJackpotSlotMachine.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/presentation/freespins/FreeSpinResults.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/reels/view/ReelsManager.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Frame.h"
#include "tests/game/player/PlayerTest.h"
#include "tests/game/tracking/TrackedEvents.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/SaveOfAKilledGame.h"
#include "tests/game/whole/WholeGame.h"

namespace {

enum class Luck { FreeSpins, BigWin };

struct LeavingMoment {
  const char* name;
  const char* machine;
  Luck luck;
  bool (*hasCome)();
  float later = 0;     // seconds
  bool isSeen = true;  // else the spin waits for the next visit
};

bool IsSpinning(SpinType type) {
  return SlotsEngine::Instance()->HasState(SlotsEngineState::SPINNING) &&
         PlayedMachine().spinType == type;
}
bool FreeSpinsAre(FreeSpinStatus status) { return FreeSpinUI::Instance()->status() == status; }

Decimal DrawnWin(const MachineFront& machine) {
  Decimal win =
      machine.scatterCreditValue + machine.freespinHitCreditValue + machine.minigameCreditValue;
  for (const Decimal& line : machine.lineCreditValues) win += line;
  return win;
}

// The total that he has seen is taken back for that.
bool IsPlayingFreeSpinsOnceMore() {
  auto* results = Scenes::Find<FreeSpinResults>();
  if (results && FreeSpinsAre(FreeSpinStatus::Ended)) {
    TimedSalesHandler::GrantSale(SaleType::TimedSale4_Respin);
    results->OnRespinClick();
  }
  return IsSpinning(SpinType::FREESPIN) && PlayedMachine().freespinRetryCount > 0;
}

constexpr LeavingMoment kLeavingMoments[] = {
    {"the reels turn", "Stacked", Luck::FreeSpins, [] { return true; }, 0.5f, false},
    {"the pick", "Knight", Luck::FreeSpins, [] { return !PlayedMachine().tokens.empty(); }, 3},
    {"the start window", "Stacked", Luck::FreeSpins,
     [] { return FreeSpinsAre(FreeSpinStatus::WaitingForUserToStartFreespins); }, 0.5f},
    {"a free spin", "RerudUve", Luck::FreeSpins,
     [] { return IsSpinning(SpinType::FREESPIN) && PlayedMachine().tokens.size() < 8; }, 0.5f},
    {"the result", "Stacked", Luck::FreeSpins, [] { return FreeSpinsAre(FreeSpinStatus::Ended); },
     2},
    {"free spins once more", "Stacked", Luck::FreeSpins, IsPlayingFreeSpinsOnceMore, 0.5f},
    {"a respin", "LockingWins", Luck::BigWin, [] { return IsSpinning(SpinType::RESPIN); }, 0.5f},
    {"a big win", "Stacked", Luck::BigWin,
     [] { return ReelsManager::Instance()->playingBigWinEffect; }, 1},
};

// One paid spin up to the moment, and the sum that it must come to.
class Round {
 public:
  Round(WholeGame& game, const LeavingMoment& moment) : moment_(moment) {
    game.SetLevel(200);  // far from the gift of the next
    EXPECT_TRUE(game.EnterMachine(moment.machine) && game.CloseWindows());
    Random::Rules().Seed(7);
    machine_ = &PlayedMachine();
    paidFor_ = Player::Instance().credits() - machine_->currentPlayPrice();
    DebugSwitches& debug = SlotsEngine::Instance()->debug;
    (moment.luck == Luck::BigWin ? debug.debugGetBigWins : debug.debugForceFreespin) = true;
    EXPECT_TRUE(game.Tap("Controls/Spin"));
    EXPECT_TRUE(game.WaitUntil([] { return IsSpinning(SpinType::NORMAL); }, 2));
    debug.debugGetBigWins = debug.debugForceFreespin = false;
    // A chain of locked wins pays at its end.
    if (machine_->type != MachineType::LockingWins) firstWin_ = DrawnWin(*machine_);
    auto play = [&] {
      if (moment.hasCome()) return true;
      if (FreeSpinsAre(FreeSpinStatus::WaitingForUserToStartFreespins)) game.Tap("Start");
      return false;
    };
    EXPECT_TRUE(game.WaitUntil(play, 300));
    game.Wait(moment.later);
  }

  // Right after the player has gone, while the machine is still there.
  Decimal Due() const {
    if (!moment_.isSeen) return paidFor_;
    Decimal won = firstWin_ + machine_->totalFreespinPayout + machine_->totalRespinPayout;
    EXPECT_GT(won, 0);
    return paidFor_ + won;
  }

  void ExpectNextVisit(WholeGame& game) const {
    ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
    Decimal spins = Player::Instance().properties.total_spins;
    ASSERT_TRUE(game.EnterMachine(moment_.machine));
    game.Wait(2);
    EXPECT_EQ(Player::Instance().properties.total_spins - spins, moment_.isSeen ? 0 : 1);
    EXPECT_TRUE(game.WaitUntil([] { return !IsSpinning(SpinType::NORMAL); }, 30));
  }

 private:
  const LeavingMoment& moment_;
  const MachineFront* machine_;
  Decimal paidFor_, firstWin_;
};

TEST(Leaving, ByClosingOrKillingTheGameCostsNoCoin) {
  ASSERT_TRUE(Device::ClaimDataFolder());
  int number = 0;
  for (const LeavingMoment& moment : kLeavingMoments) {
    SCOPED_TRACE(moment.name);
    std::string save = Str(Device::DataFolder(), "/", ++number, ".save");
    std::optional<WholeGame> game(std::in_place, WholeGame::Options{.save = save});
    Round round(*game, moment);
    TakePicture(Str("quit at ", moment.name));
    std::vector<std::string> saves{save};
    // After a kill, a paid spin comes back as a whole.
    if (!IsSpinning(SpinType::NORMAL)) saves.push_back(SaveOfAKilledGame(save));
    Frame::Quit();
    Decimal due = round.Due(), won = Player::Instance().properties.total_won;

    for (const std::string& left : saves) {
      SCOPED_TRACE(left);
      game.emplace(WholeGame::Options{.save = left});
      EXPECT_EQ(Player::Instance().credits(), due);
      EXPECT_EQ(Player::Instance().properties.total_won, won);
      round.ExpectNextVisit(*game);
    }
  }
}

TEST(Leaving, ByALinkCostsNoCoinAndEndsTheVisit) {
  for (bool toLobby : {true, false}) {
    WholeGame game;
    for (const LeavingMoment& moment : kLeavingMoments) {
      SCOPED_TRACE(Str(moment.name, toLobby ? ", to the lobby" : ", to a machine"));
      Round round(game, moment);
      TrackedEvents events;
      if (toLobby)
        TMRWrapper::LoadLevel("Generic_MainMenu");
      else
        ASSERT_TRUE(MachineStateManager_03::LaunchMachineFromAnyScene("Sorrelwick"));
      Decimal due = round.Due();
      for (int frame = 0; frame < 45; ++frame) {
        if (!toLobby) SlotsEngine::Instance()->PlayerPressSpinButton();  // under the curtain
        if (frame == 15) TakePicture(Str("link at ", moment.name));
        game.Step();
      }
      game.Wait(8);
      EXPECT_EQ(Player::Instance().credits(), due);
      EXPECT_TRUE(SlotsEngine::Instance()->IsIdle());
      EXPECT_EQ(events.count[Events::GAME_SESSION_COMPLETE], 1);
      EXPECT_EQ(events.last[Events::GAME_SESSION_COMPLETE]["Machine Name"].AsText(),
                moment.machine);
      round.ExpectNextVisit(game);
    }
  }
}

// The spin that waits there would wait until he has bought enough to be a VIP.
TEST(Leaving, AMachineThatABoostHasOpenedSettlesTheSpin) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(200);
  for (bool isBoosted : {false, true}) {
    if (isBoosted) TimedSalesHandler::GrantSale(SaleType::TimedSale13_VipStatusBoost);
    ASSERT_TRUE(game.EnterMachine(isBoosted ? "Zurevizi2" : "Knight") && game.CloseWindows());
    const Decimal paidFor = Player::Instance().credits() - PlayedMachine().currentPlayPrice();
    SlotsEngine::Instance()->debug.debugGetBigWins = true;
    ASSERT_TRUE(game.Tap("Controls/Spin"));
    game.Wait(0.5f);
    EXPECT_EQ(Preferences::Has("owed_spins"), isBoosted) << "should the game be killed now";
    ASSERT_TRUE(IsSpinning(SpinType::NORMAL) && game.EnterLobby() && game.CloseWindows());
    EXPECT_EQ(Player::Instance().credits() > paidFor, isBoosted);
    EXPECT_EQ(Preferences::GetText("Zurevizi2_betLevel"), "");
  }
}

// The wheel has shown its prize, but the spin isn't paid.
TEST(Leaving, ByAKillBringsTheSameSpinOnceMore) {
  ASSERT_TRUE(Device::ClaimDataFolder());
  const std::string save = Device::DataFolder() + "/killed.save";
  std::optional<WholeGame> game;
  PerReel<int> stops{};
  Decimal prize;
  for (bool isKilled : {false, true}) {
    game.emplace(WholeGame::Options{.save = save});
    ASSERT_TRUE(game->EnterLobby());
    if (!isKilled) game->SetLevel(200);
    SlotsEngine::Instance()->debug.debugForceFreespin = true;
    ASSERT_TRUE(game->EnterMachine("BoostedBonus"));
    if (!isKilled) {
      ASSERT_TRUE(game->CloseWindows() && game->Tap("Controls/Spin"));
    }
    ASSERT_TRUE(game->WaitUntil([&] { return game->Find("BoostedBonusWheel"); }, 30));
    const MachineFront& machine = PlayedMachine();
    const Decimal shown = machine.freespinsGained + DrawnWin(machine);
    if (isKilled) {
      EXPECT_EQ(machine.stops, stops);
      EXPECT_EQ(shown, prize);
    }
    stops = machine.stops;
    prize = shown;
  }
}

TEST(Leaving, ABoardOfRespinsThatWasLeftWaitsForTheStore) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(200);
  std::vector<Decimal> board{100, 3};  // at this bet, so many respins
  for (int cell = 0; cell < 15; ++cell) board.insert(board.end(), {cell < 6 ? 1 : 0, 0});
  Preferences::Set("VideravEdorev_respins", LocalJackpots::WriteAmounts(board));

  ASSERT_TRUE(game.EnterMachine("VideravEdorev"));
  StoreViewUI::GetInstance()->OpenStore(Consumable::credits, "");
  game.Wait(5);  // the first may have begun
  const int left = PlayedMachine().GetTokenCount(SpinType::RESPIN);
  ASSERT_GT(left, 0);
  game.Wait(5);
  ASSERT_EQ(PlayedMachine().GetTokenCount(SpinType::RESPIN), left);
  StoreViewUI::Instance()->CloseStore();
  EXPECT_TRUE(game.WaitUntil([] { return IsSpinning(SpinType::RESPIN); }, 5));
  EXPECT_TRUE(game.WaitUntil([&] { return game.Find("Night/Dark"); }, 1));
}

// A spin that was left at a low bet is played first, and the field shows its price. An autospin
// that he begins meanwhile must not go on at the higher one that he has chosen since.
TEST(Leaving, NoAutospinTakesADearerBetThanTheFieldHasShown) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(60);
  PlayerScore::SetCredits(100'000'000'000);
  SlotsEngine& engine = *SlotsEngine::Instance();
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  engine.SetBetLevel(Economy::getBet(3), false);
  engine.debug.debugForceLoss = true;
  ASSERT_TRUE(game.Tap("Controls/Spin") && game.Tap("Home/Back"));
  ASSERT_TRUE(game.WaitUntil(&WholeGame::InLobby, 30));
  ASSERT_TRUE(game.EnterMachine("Stacked") && game.CloseWindows());
  engine.SetBetLevel(Economy::getBet(8), false);
  ASSERT_TRUE(game.Spin() && game.EnterMachine("Knight"));

  EXPECT_EQ(SlotsEngine::betLevelSelection, Economy::getBet(3));
  const Decimal before = Player::Instance().credits();
  ButtonAutoSpin::Instance()->StartAutoSpin();
  EXPECT_TRUE(game.WaitUntil([&] { return engine.IsIdle(); }, 20));
  EXPECT_FALSE(ButtonAutoSpin::Instance()->autoSpinActive());
  game.Tap("Controls/Spin");  // too soon to have seen it
  EXPECT_EQ(Player::Instance().credits(), before);
  EXPECT_EQ(SlotsEngine::betLevelSelection, Economy::getBet(8));
  game.Wait(1);
  EXPECT_TRUE(game.Spin());
  EXPECT_EQ(Player::Instance().credits(), before - PlayedMachine().currentPlayPrice());
}

}  // namespace
