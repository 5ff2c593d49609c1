// Features that no staff switch forces, played on the real screens.
#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/ChartRoomVoyage/VudovuvUzorSlotMachine.h"
#include "machines/ChartRoomVoyage/screens/VudovuvUzorUXDisplay.h"
#include "machines/FoggyCaseFiles/PISlotMachine.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// Gives each test a fresh game with the steps they share. Enter comes first, since the machine
// exists only after it; StopAt then holds for every spin until it is called again.
class TrackScreens : public testing::Test {
 protected:
  // ASSERT can't be used in a function that returns a value, so failures are only noted here. The
  // cast throws if another machine is on screen.
  template <class Machine>
  Machine& Enter(const std::string& name) {
    EXPECT_TRUE(game.EnterLobby());
    game.SetLevel(20);
    EXPECT_TRUE(game.EnterMachine(name) && game.CloseWindows());
    return dynamic_cast<Machine&>(PlayedMachine());
  }
  static void StopAt(std::vector<int> stops) {
    SlotsEngine::Instance()->debug.debugForceFixed = true;
    SlotsEngine::Instance()->debug.debugReelStops = std::move(stops);
  }
  bool Reaches(FreeSpinStatus status) {
    return game.WaitUntil([&] { return FreeSpinSlots::Status() == status; }, 200);
  }
  void Look(const char* picture, float after) {
    // The condition never comes true, so this simply lets the game run for that time.
    game.WaitUntil([] { return false; }, after);
    TakePicture(picture);
  }
  WholeGame game;
};

TEST_F(TrackScreens, FreeSpinsAtSeaThatWinNothingGiveTheControlsBack) {
  auto& ship = Enter<VudovuvUzorSlotMachine>("VudovuvUzor");
  // Puts the ship one cell before a free spin bonus, so that the next spin reaches it.
  ship.shipPos = 10, ship.shipNextPos = 11;
  ship.bonusTrack[11] = {TrackBonus::FREESPIN_BONUS, 0, 1};
  StopAt({0, 7, 12, 0, 21});
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(Reaches(FreeSpinStatus::WaitingForUserToStartFreespins));
  FreeSpinUI::Instance()->StartFreeSpin();
  Look("VudovuvUzor-free", 4);
  ASSERT_TRUE(Reaches(FreeSpinStatus::Disabled));
  // Three cells beyond the bonus at 11: the ship sails on during the free spins.
  EXPECT_EQ(ship.shipPos, 14);
  Look("VudovuvUzor-after", 2);
  // A spin that goes through proves that the controls work again.
  EXPECT_TRUE(game.Spin());
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(TrackScreens, TheShipCollectsAMultiplierAndAChest) {
  auto& ship = Enter<VudovuvUzorSlotMachine>("VudovuvUzor");
  auto* track = ReelsManager::Instance()->reelFX()->GetReelFX<ReelFXTypeVudovuvUzor>(0);
  ship.shipPos = 16, ship.shipNextPos = 17;
  ship.bonusTrack[17] = {TrackBonus::MULT_BONUS, 3, 1000};
  ship.bonusTrack[18] = {TrackBonus::CHEST_BONUS, 2, 1000};
  // The screen was built before these cells were changed, so it has to be told about them.
  for (int cell : {17, 18}) track->vudovuvUzorUXDisplay->AddBonus(cell, ship.bonusTrack[cell]);
  StopAt({0, 7, 12, 0, 21});
  // The multiplier on cell 17 pays nothing by itself; the chest on cell 18 pays in the second
  // spin.
  for (auto [shown, pay] : {std::pair{"Call", 0}, {"Wake", 200'000}}) {
    ASSERT_TRUE(game.Tap("Controls/Spin"));
    const int next = ship.shipNextPos;
    ASSERT_TRUE(game.WaitUntil([&] { return ship.shipNextPos != next; }));
    Look(shown, 0.5f);
    EXPECT_TRUE(track->Owner()->FindBelow(shown)->IsActive());
    ASSERT_TRUE(game.WaitUntil([] { return SlotsEngine::Instance()->IsIdle(); }));
    Look("VudovuvUzor-paid", 3);
    EXPECT_EQ(ship.finalCreditPayout, pay);
  }
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(TrackScreens, TheLastEvidenceAgainstTheThiefClosesTheCase) {
  auto& detective = Enter<PISlotMachine>("PI");
  // Leaves the case one step from its end. An innocent suspect has all the evidence and is
  // revealed; the guilty one lacks the last piece and is not.
  for (auto& suspect : detective.currentCase.suspectList) {
    suspect.evidenceGot.fill(true);
    suspect.evidenceGot.back() = suspect.revealed = !suspect.guilty;
  }
  StopAt({7, 7, 7, 7, 0, 0});
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(Reaches(FreeSpinStatus::WaitingForUserToStartFreespins));
  // Set before the free spins start, so that the first of them already brings the evidence.
  StopAt({3, 17, 3, 22, 5, 5});
  FreeSpinUI::Instance()->StartFreeSpin();
  Look("PI-evidence", 4);
  ASSERT_TRUE(game.WaitUntil([&] { return detective.inCaseClosedBonus; }, 200));
  StopAt({5, 0, 0, 0, 0, 0});
  Look("PI-hearing", 3.5f);
  Look("PI-closed", 12);
  ASSERT_TRUE(Reaches(FreeSpinStatus::Ended));
  // The innocent were revealed above, so a count of zero means that a new case has begun.
  EXPECT_EQ(std::ranges::count(detective.currentCase.suspectList, true,
                               &DetectiveCase::Suspect::revealed),
            0);
  EXPECT_EQ(game.Complaints(), "");
}

}  // namespace
