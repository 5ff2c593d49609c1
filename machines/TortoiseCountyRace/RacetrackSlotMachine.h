#pragma once
// Tortoise County Race. The classic, with a race against an opponent who plays hidden draws of the
// same reels. Both take a step with every spin and more for a win. The pot is for the screen to
// pay. Nothing is stored.
#include "machines/NeonDiner/SorrelwickSlotMachine.h"

class RacetrackSlotMachine : public SorrelwickSlotMachine {
 public:
  Decimal prize, playerContribute, opponentPayout;
  int totalSteps = 0;
  int playerPosition = 0, opponentPosition = 0;
  int playerMoved = 0, opponentMoved = 0;  // at the start of a spin, then after its reels stopped
  bool playerLeading = true;               // a tie leaves the lead where it was
  bool playerTookLead = false, opponentTookLead = false;
  bool playerWins = false, opponentWins = false;  // until the next spin starts a new race

  int rollSegmentsFromWin(const Decimal& winnings) const;
  void InsertSessionData(Json& summary) const override;

 private:
  void InitMachineData() override;
  void OneTimeSpinPrep() override;
  void TestRNGControl() override;
  void ActuateResults() override;
  void LogSample() override;
  void initRace();
  void Advance(int player, int opponent);

  bool opponentSpun = false;
  Decimal lowWin, default1Segment, baseline1Segment;
};
