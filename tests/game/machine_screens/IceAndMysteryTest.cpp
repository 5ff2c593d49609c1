/*
 * Checks pay rules on bare machine models first and then the screens of these machines in a whole
 * game. The model tests put in a token, spin, overwrite symbols where a certain result is wanted,
 * and read the payout or the counters. The screen tests force results through the engine's debug
 * fields and compare what is drawn with the model, above all the ice that melts in paid spins,
 * stays away during free spins and is back after them. In both halves the order of tokens decides
 * what a spin is.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>

#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/machines/ways/DerazudIdudazSlotMachine.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/reels/controls/ButtonBackToMenu.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/PenguinThaw/ReverAvuveSlotMachine.h"
#include "machines/PenguinThaw/screens/MeltyReelEffects.h"
#include "runtime/scene/Scenes.h"
#include "runtime/sound/Music.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// Spins, and lays these symbols on the middle row from that reel on.
Decimal PlayRow(SlotMachine& machine, int firstReel, std::array<Symbol, 3> symbols,
                const Decimal& bet = 1) {
  machine.InsertToken(SpinType::NORMAL, bet, 1);
  machine.RunMachineReelsSpinning();
  // The spin has already been tallied for the symbols it drew, so the result has to be tallied
  // again after these are overwritten and before the reels stop and pay.
  for (int i = 0; i < 3; ++i) machine.SetSymbol(firstReel + i, 1, symbols[i]);
  machine.RetallyAfterMod();
  machine.RunMachineReelsStopped();
  machine.RunMachinePayout();
  return machine.finalCreditPayout;
}

TEST(IceAndMystery, ShortLinesPayTheirCombinations) {
  using enum MachineType;
  // Order matters as well as kind: 02, 05, 02 pays 1, while 05, 02, 02 pays 3. A wi in the line
  // can raise the win, as 04, 05, 03 pays 1 but 04, wi, 03 pays 10. All pays are for the default
  // bet of 1.
  const struct {
    MachineType type;
    std::array<Symbol, 3> symbols;
    int pay;
  } kCases[] = {{ReverAvuve, {"10", "10", "10"}, 2000}, {ReverAvuve, {"02", "05", "02"}, 1},
                {ReverAvuve, {"05", "02", "02"}, 3},    {ReverAvuve, {"05", "05", "09"}, 0},
                {VuzidaRivar, {"04", "05", "03"}, 1},   {VuzidaRivar, {"04", "wi", "03"}, 10},
                {VuzidaRivar, {"wi", "04", "wi"}, 100}, {VuzidaRivar, {"wi", "wi", "03"}, 8},
                {VuzidaRivar, {"03", "wi", "03"}, 2},   {VuzidaRivar, {"wi", "wi", "wi"}, 500},
                {VuzidaRivar, {"05", "wi", "06"}, 6},   {VuzidaRivar, {"wi", "wi", "10"}, 200},
                {VuzidaRivar, {"05", "03", "05"}, 0},   {VuzidaRivar, {"08", "10", "09"}, 10}};
  for (const auto& [type, symbols, pay] : kCases) {
    // The comparison serves as the first reel: ReverAvuve gets its symbols on reels 1 to 3, the
    // other machine on reels 0 to 2.
    EXPECT_EQ(PlayRow(*SlotMachine::CreateMachine(type), type == ReverAvuve, symbols), pay)
        << symbols[0].ToText() << symbols[1].ToText() << symbols[2].ToText();
  }
}

TEST(IceAndMystery, TheThawPaysAtTheAverageBetAndFreezesBeforeBonusSpins) {
  ReverAvuveSlotMachine machine;
  machine.Init(MachineType::ReverAvuve);
  // Each sun melts one block on its own reel. The outer two reels lose 4 each, but the middle one
  // has only 2 to lose, so the sum is 4 + 2 + 4 = 10 and not 12.
  for (int bet : {100, 100, 200, 200}) PlayRow(machine, 1, {"bo", "bo", "bo"}, bet);
  EXPECT_EQ(machine.meltedSymbolCount(), 10);
  EXPECT_FALSE(machine.scatterWinningSymbols.Has(2, 1)) << "the middle reel had no ice left";
  // These two bonus spins wait behind the free spins that the next spin wins.
  machine.InsertToken(SpinType::BONUS, 1, 2);
  // Two suns on the outer reels melt the last two of the 12 blocks, which brings the free spins.
  PlayRow(machine, 1, {"bo", "03", "bo"}, 200);
  EXPECT_EQ(machine.GetTokenCount(SpinType::FREESPIN), 7);
  // Agrees with the bets weighted by the blocks they melted: (3 x 100 + 3 x 100 + 3 x 2 x 200) /
  // 12 = 150. A plain mean of the five spins would be 160.
  EXPECT_EQ(machine.NextTokenBetLevel(), 150);
  // Seven free spins and then the two bonus spins make nine. At index 6 the last free spin has
  // stopped, so the ice has to be back before the first bonus spin.
  for (int spin = 0; spin < 9; ++spin) {
    machine.RunMachineReelsSpinning();
    machine.RunMachineReelsStopped();
    if (spin == 6) {
      EXPECT_EQ(machine.meltedSymbolCount(), 0);
    }
  }
  EXPECT_TRUE(machine.tokens.empty());
}

TEST(IceAndMystery, NoRubyLandsUnderTheIceOrOnASun) {
  ReverAvuveSlotMachine machine;
  machine.Init(MachineType::ReverAvuve);
  for (int reel : {1, 2, 3}) machine.SetSymbol(reel, 1, reel == 2 ? Symbol("bo") : Symbol("05"));
  // Adds rubies until the machine refuses one. Of the three cells set above, the middle one holds
  // a sun, which leaves room for 2, and a higher count would mean that some had gone under the
  // ice.
  while (machine.AddGameFeatureSymbol(SlotMachine::SYMBOL_XP)) {
  }
  EXPECT_EQ(machine.numRubySymbols, 2);
  EXPECT_EQ(machine.slotResults[2][1], Symbol("bo"));
}

TEST(IceAndMystery, OpponentsWinWhatPaidSpinsDo) {
  for (MachineType type : {MachineType::ReverAvuve, MachineType::DerazudIdudaz}) {
    const auto machine = SlotMachine::CreateMachine(type);
    Decimal own, theirs;
    // Both sums come from chance, so many spins are needed before their ratio settles to within a
    // quarter of 1. Each round adds one spin to either side, which keeps the two comparable.
    for (int spin = 0; spin < 200000; ++spin) {
      machine->InsertToken(SpinType::TOURNAMENT, 1, 1);
      machine->RunMachineReelsSpinning();
      machine->RunMachinePayout();
      own += machine->finalCreditPayout;
      theirs += machine->RunOpponentTournamentSpin();
    }
    EXPECT_NEAR((theirs / own).ToDouble(), 1, 0.25) << EnumName(type);
  }
}

bool TakeASeatAt(WholeGame& game, const std::string& machine) {
  if (!game.EnterLobby()) return false;
  game.SetLevel(25);
  PlayerScore::SetCredits(1'000'000'000);
  return game.EnterMachine(machine) && game.CloseWindows();
}

// After a great loss that offer comes before any other.
void DeclineToRecoup(WholeGame& game) {
  game.Wait(1);
  // Escape is pressed only when that offer is there, since it could otherwise close the warning
  // that the tests look for next.
  if (game.Find("RecoupYourLossesPopup")) game.Press("Escape");
  game.Wait(2);
}

TEST(IceAndMystery, TheIceMeltsWarnsAndComesBack) {
  WholeGame game;
  ASSERT_TRUE(TakeASeatAt(game, "ReverAvuve"));
  FreeSpinResultSlots::IsRespinOffered.Replace([] { return true; });
  FreeSpinResultSlots::IsRespinSaleActive.Replace([] { return true; });
  auto blocks = [] {
    return std::ranges::count(Scenes::FindAll<ReverAvuvEymbolEffects>(),
                              ReverAvuvEymbolEffects::EffectStage::BLOCKED,
                              [](auto cell) { return cell->CurrentStage(); });
  };
  // Forces the result for a single spin and waits for the ice to reach the given count. The debug
  // fields are cleared whether or not it did, so that the next spin is not forced by accident.
  auto meltUntil = [&](int left) {
    SlotsEngine::Instance()->debug.debugForceFreespin = true;
    const bool melted =
        game.Tap("Controls/Spin") && game.WaitUntil([&] { return blocks() == left; }, 30);
    SlotsEngine::Instance()->debug = {};
    game.Wait(8);
    return melted;
  };
  EXPECT_EQ(blocks(), 12);
  ASSERT_TRUE(meltUntil(9));
  // With 9 of the 12 blocks left there is too little to lose, and the warning does not open. At 6
  // it does, when the player goes back.
  EXPECT_FALSE(LeaveOfferSlots::OpenMeltyReelLossAversion());
  ASSERT_TRUE(meltUntil(6));
  TakePicture("ReverAvuve-half");
  Scenes::FindAll<ButtonBackToMenu>().at(0)->ButtonClick();
  DeclineToRecoup(game);
  TakePicture("ReverAvuve-leaving");
  ASSERT_TRUE(game.Tap("ReverAvuveLossAversion/Buttons/First"));
  game.Wait(1);
  // The middle reel lost its 2 blocks in the first two spins, so from here each spin melts 2 in
  // place of 3.
  for (int left : {4, 2, 0}) ASSERT_TRUE(meltUntil(left));

  ASSERT_TRUE(game.Tap("StartBar/Content/Start"));
  game.Wait(9);
  TakePicture("ReverAvuve-free");
  EXPECT_EQ(blocks(), 0);
  // The ice has to return only when no token is left, which is checked right after the count is
  // back at 12.
  ASSERT_TRUE(game.WaitUntil([&] { return blocks() == 12; }, 400));
  EXPECT_EQ(PlayedMachine().NextToken(), SpinType::NONE);
  ASSERT_TRUE(game.WaitUntil([] { return FreeSpinSlots::Status() == FreeSpinStatus::Ended; }, 60));

  game.Wait(4);
  ASSERT_TRUE(game.Tap("Respin"));
  game.Wait(5);
  ASSERT_TRUE(game.Tap("StartBar/Content/Start"));
  // Stops in the middle of the repeated set, with 3 spins to go, to see that the ice stays away in
  // a replay too.
  ASSERT_TRUE(
      game.WaitUntil([] { return PlayedMachine().GetTokenCount(SpinType::FREESPIN) == 3; }, 400));
  TakePicture("ReverAvuve-again");
  EXPECT_EQ(blocks(), 0);
  ASSERT_TRUE(game.WaitUntil([] { return FreeSpinSlots::Status() == FreeSpinStatus::Ended; }, 400));
  game.Wait(1);
  EXPECT_EQ(blocks(), 12);
  EXPECT_EQ(game.Complaints(), "");
  FreeSpinResultSlots::IsRespinOffered.Restore();
  FreeSpinResultSlots::IsRespinSaleActive.Restore();
}

TEST(IceAndMystery, TheOpenCellsWinAJackpotAndAWarnedPlayerMayLeave) {
  WholeGame game;
  ASSERT_TRUE(TakeASeatAt(game, "ReverAvuve"));
  SlotsEngine& engine = *SlotsEngine::Instance();
  const MachineFront& machine = PlayedMachine();
  engine.debug.debugForceFreespin = true;
  // Two melting spins open cells first, as the jackpot is to be won in them.
  for (int spin = 0; spin < 2; ++spin) ASSERT_TRUE(game.Spin() && game.CloseWindows());

  engine.debug = {};
  engine.debug.debugForceJackpot = true;
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  game.Wait(20);
  engine.debug = {};
  EXPECT_GT(machine.jackpotCreditValue, 0);
  ASSERT_TRUE(game.CloseWindows());
  // A lower bound, because the same spin may pay other wins besides the jackpot.
  EXPECT_GE(Player::Instance().credits(),
            before - machine.currentPlayPrice() + machine.jackpotCreditValue);

  game.Wait(3);
  ASSERT_TRUE(game.CloseWindows() && game.Tap("Home/Back"));
  DeclineToRecoup(game);
  // The first button keeps the player at the machine, this one lets the player go to the lobby.
  ASSERT_TRUE(game.Tap("ReverAvuveLossAversion/Buttons/Second"));
  EXPECT_TRUE(game.WaitUntil(WholeGame::InLobby, 10));
  EXPECT_EQ(game.Complaints(), "");
}

TEST(IceAndMystery, ALaunchedMachineBringsItsSounds) {
  WholeGame game;
  ASSERT_TRUE(TakeASeatAt(game, "ReverAvuve"));
  // Goes straight from one machine to another, so sounds left over from the first would show up in
  // the checks below.
  ASSERT_TRUE(MachineStateManager_03::LaunchMachineFromAnyScene("VuzidaRivar"));
  game.Wait(3);
  ASSERT_TRUE(game.WaitForTheCurtain());
  EXPECT_EQ(SlotsSoundManager::GetMachineSound("CherrySound"), "machines/GelatoScooter/cherry");
  EXPECT_EQ(Music::CurrentPlaylist(), "VuzidaRivar");
}

TEST(IceAndMystery, CardsLandFaceDownAndShowWhatPaid) {
  WholeGame game;
  ASSERT_TRUE(TakeASeatAt(game, "DerazudIdudaz2"));
  SlotsEngine::Instance()->debug.debugForceFixed = true;
  SlotsEngine::Instance()->debug.debugReelStops = {1, 1, 1, 1, 1};
  const auto& machine = static_cast<DerazudIdudaz2SlotMachine&>(PlayedMachine());
  auto shown = [](int row) {
    return ReelsManager::Instance()->GetSymbolObject(0, row)->SpriteName();
  };
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  // The model turns its cards before the screen does. At this moment the rows on view still show
  // ms, while the row above them already shows the symbol that the cards will become.
  ASSERT_TRUE(game.WaitUntil([&] { return machine.mysterySymbolsFlipped; }, 30));
  TakePicture("DerazudIdudaz2-down");
  EXPECT_EQ(shown(-1), machine.mysterySymbols[0].ToText());
  EXPECT_EQ(shown(0), "ms");
  game.Wait(0.9f);
  TakePicture("DerazudIdudaz2-turning");
  game.Wait(0.6f);
  // After 0.9 + 0.6 = 1.5 seconds the turning is over, and each of the four rows has to show what
  // the model holds.
  for (int row = 0; row < 4; ++row) EXPECT_EQ(shown(row), machine.slotResults[0][row].ToText());
  EXPECT_EQ(game.Complaints(), "");
}

}  // namespace
