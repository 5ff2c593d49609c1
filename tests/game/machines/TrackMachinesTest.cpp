// The ship's track and the detective's case: rules that no staff switch reaches.
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "machines/ChartRoomVoyage/VudovuvUzorSlotMachine.h"
#include "machines/FoggyCaseFiles/PISlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

namespace {

// No line of this grid pays, since its five symbols all differ, so whatever a spin pays or grants
// comes from the track.
constexpr std::string_view kCalmSea = "00 01 02 03 04/00 01 02 03 04/00 01 02 03 04";

TEST(VudovuvUzor, FreeSpinsLastToTheCornerAtTheBetThatPlacedThem) {
  // The spins equal the cells left to the next corner, which fits corners at 14, 23 and 47: 14 - 0
  // = 14, 14 - 13 = 1, 23 - 15 = 8 and 47 - 46 = 1.
  for (auto [cell, spins] : {std::pair{0, 14}, {13, 1}, {15, 8}, {46, 1}}) {
    StoppedAt<VudovuvUzorSlotMachine> ship(MachineType::VudovuvUzor);
    ship->shipNextPos = cell;
    ship->shipPos = 47;
    // The last value is the bet level at which the bonus was placed, and the free spins must take
    // it over whatever the current bet is.
    ship->bonusTrack[cell] = {TrackBonus::FREESPIN_BONUS, 0, 7};
    ship.Play(kCalmSea);
    EXPECT_EQ(ship.FreeSpins(), spins);
    EXPECT_EQ(ship->NextTokenBetLevel(), 7);
  }
}

TEST(VudovuvUzor, MultipliersCountByTheirBetAndEndWithTheSide) {
  StoppedAt<VudovuvUzorSlotMachine> ship(MachineType::VudovuvUzor);
  ship->shipPos = 11, ship->shipNextPos = 12;
  ship->bonusTrack[12] = {TrackBonus::MULT_BONUS, 3, 2};
  ship->bonusTrack[13] = ship->bonusTrack[15] = {TrackBonus::CHEST_BONUS, 4, 1};
  // The ship moves one cell a spin, from 12 to 15. The chest on 13 pays its 100 and, for the
  // multiplier 3 placed at bet level 2, another 100 * 3 * 2 = 600. Cell 14 is the corner that ends
  // the multiplier, so the same chest on 15 pays 100 alone.
  for (int pay : {0, 100 + 600, 0, 100}) {
    ship.Play(kCalmSea);
    EXPECT_EQ(ship->finalCreditPayout, pay) << "at " << ship->shipPos;
  }
}

// A host with a single stored text, handed back whatever key is asked for, so a test can read or
// replace the saved case directly.
struct Office : MachineHost {
  std::string GetText(std::string_view, std::string_view) const override { return file; }
  void SetText(std::string_view, std::string_view text) override { file = text; }
  // Stands for opening the game anew. The machine of the visit before is destroyed here, so
  // references to it must not be used afterwards.
  PISlotMachine& Visit() {
    machine = SlotMachine::CreateMachine(MachineType::PI, this);
    return static_cast<PISlotMachine&>(*machine);
  }
  // The type only matters when no token waits; otherwise the next queued spin is played.
  void Spin(SpinType type) {
    if (machine->tokens.empty()) machine->InsertToken(type, 1, 1);
    machine->RunMachineReelsSpinning();
    machine->RunMachineReelsStopped();
    machine->RunMachinePayout();
  }
  std::string file;
  std::unique_ptr<SlotMachine> machine;
};

TEST(PI, ACaseLeftAfterTheRevealIsStillClosedAndCountedOnce) {
  Office office;
  // A copy, because the next visit destroys the machine that owns the case.
  DetectiveCase left = office.Visit().currentCase;
  for (auto& suspect : left.suspectList) {
    // The guilty suspect gets all the evidence and is revealed, while the others get none: the
    // state just after the reveal, before the bonus has been played.
    suspect.evidenceGot.fill(suspect.guilty);
    suspect.revealed = suspect.guilty;
  }
  left.caseClosedMult = 6;
  office.file = left.getJson();
  PISlotMachine& detective = office.Visit();
  ASSERT_EQ(detective.currentCase.getJson(), left.getJson());

  // No token waits after a visit, so this spin is inserted as a free spin; it closes the case and
  // grants the 15 that pay sixfold.
  office.Spin(SpinType::FREESPIN);
  ASSERT_EQ(detective.GetTokenCount(SpinType::FREESPIN), 15);
  for (int spin = 0; spin < 15; ++spin) {
    office.Spin(SpinType::FREESPIN);
    EXPECT_EQ(detective.creditWinningsMult, 6);
  }
  EXPECT_TRUE(detective.tokens.empty());
  // Gives the replay a count it could grant, so that an empty queue shows it was refused.
  detective.startingFreespinCount = 5;
  detective.RetryFreespins();
  EXPECT_TRUE(detective.tokens.empty()) << "a replay would take the bonus back";
  EXPECT_EQ(office.Visit().currentCase.caseClosedMult, 0);
}

TEST(PI, FreeSpinsPlayedAgainLeaveAClearedSuspectAlone) {
  Office office;
  PISlotMachine& detective = office.Visit();
  // A reference into the list, so that the pointer set below and the last comparison mean the same
  // suspect.
  auto& cleared =
      *std::ranges::find(detective.currentCase.suspectList, false, &DetectiveCase::Suspect::guilty);
  cleared.evidenceGot.fill(true);
  detective.freespinSuspect = &cleared;
  office.Spin(SpinType::FREESPIN);
  ASSERT_TRUE(cleared.revealed);
  detective.startingFreespinCount = 5;
  detective.RetryFreespins();
  office.Spin(SpinType::FREESPIN);
  // The suspect was revealed by the first spin, so the replay has to choose another one.
  EXPECT_NE(detective.freespinSuspect, &cleared);
}

TEST(PI, ADamagedCaseIsDropped) {
  Office office;
  const std::string whole = office.Visit().currentCase.getJson();
  // Damages a copy at the first place where the good text occurs. That text must be in the case,
  // as replace throws when find comes back empty-handed.
  auto with = [&](std::string_view good, std::string_view bad) {
    return std::string(whole).replace(whole.find(good), good.size(), bad);
  };
  for (const std::string& text : {whole.substr(0, 90), with("sus3", "x"), with("True", "False"),
                                  with("innocent", "9x"), with("mult", "m")}) {
    office.file = text;
    office.Visit();
    EXPECT_FALSE(DetectiveCase::loadJson(text)) << text;
    office.Spin(SpinType::NORMAL);
    // One spin after a damaged text was met, the stored case is readable again.
    EXPECT_TRUE(DetectiveCase::loadJson(office.file));
  }
}

TEST(PI, OnlySymbolsThatWonAreEvidence) {
  StoppedAt<PISlotMachine> detective(MachineType::PI);
  detective->InsertToken(SpinType::FREESPIN, 1, 1);
  // Only the "09" of the third row make a win. "05" and "06" stand on the first reel without one,
  // and the further "09" in the last row does not enter the symbol twice.
  detective.Play("05 00 00 01 01 01/06 00 00 01 01 01/09 09 09 01 01 01/09 00 00 01 01 01");
  EXPECT_EQ(detective->evidenceFound, std::vector<Symbol>{"09"});
  EXPECT_EQ(detective.FreeSpins(), 1);
}

}  // namespace
