#include "machines/TortoiseCountyRace/RacetrackSlotMachine.h"

#include <algorithm>
#include <cmath>
#include <utility>

REGISTER_MACHINE(Racetrack, RacetrackSlotMachine)

void RacetrackSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  initRace();
}

void RacetrackSlotMachine::initRace() {
  prize = playerContribute = 0;
  totalSteps = static_cast<int>((250 * hitrateAvg).Round().ToDouble()) + 150;
  playerPosition = opponentPosition = playerMoved = opponentMoved = 0;
  playerLeading = true;
  playerWins = opponentWins = false;
  lowWin = (host().base199CreditPackSize() / 20).Round();
  // With a chance p of one segment, a win moves 2.375 - 1.375 p on average.
  const Decimal wanted = totalSteps * 0.007407_d / hitrateAvg;
  default1Segment = (2.375_d - wanted) / 1.375_d;
  baseline1Segment = default1Segment / 2;
}

void RacetrackSlotMachine::Advance(int player, int opponent) {
  playerMoved = player;
  opponentMoved = opponent;
  playerPosition = std::min(playerPosition + player, totalSteps);
  opponentPosition = std::min(opponentPosition + opponent, totalSteps);
}

void RacetrackSlotMachine::OneTimeSpinPrep() {
  if (playerWins || opponentWins) initRace();
  opponentSpun = playerTookLead = opponentTookLead = false;
  opponentPayout = 0;
  playerContribute = (RandomSet::singleInRange(250, 500) * currentPlayPrice() / 100000).Round();
  prize += playerContribute;
  Advance(1, 1);
}

// The first draw is the opponent's, and costs no retry. Where there is none, the player shares it.
void RacetrackSlotMachine::TestRNGControl() {
  if (std::exchange(opponentSpun, true)) return SlotMachine::TestRNGControl();
  opponentPayout = CalcPayout();
}

void RacetrackSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  const int segments = rollSegmentsFromWin(CalcPayout());
  Advance(segments, rollSegmentsFromWin(opponentPayout));
  if (playerPosition != opponentPosition) {
    const bool hasLed = std::exchange(playerLeading, playerPosition > opponentPosition);
    playerTookLead = playerLeading && !hasLed;
    opponentTookLead = hasLed && !playerLeading;
  }
  playerWins = playerPosition >= totalSteps;
  opponentWins = !playerWins && opponentPosition >= totalSteps;
}

int RacetrackSlotMachine::rollSegmentsFromWin(const Decimal& winnings) const {
  if (winnings.Sign() <= 0) return 0;
  Decimal single = default1Segment;
  if (winnings >= lowWin) {
    const Decimal smallness(std::pow((lowWin / winnings).ToDouble(), 0.25));
    single = baseline1Segment + (default1Segment - baseline1Segment) * smallness;
  }
  constexpr int kMillion = 1000000;
  const Decimal first = (single * kMillion).Round();
  Decimal roll = RandomSet::singleInRange(0, kMillion) - first;
  int segments = 1;
  for (const Decimal& share : {0.75_d, 0.15_d, 0.075_d, 0.025_d}) {
    if (roll.Sign() <= 0) break;
    roll -= share * (kMillion - first);
    ++segments;
  }
  return segments;
}

void RacetrackSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (spinType != SpinType::NORMAL || !(playerWins || opponentWins)) return;
  sample.Count("Race finished");
  if (!playerWins) return;
  sample.Count("Race won", prize);
  sample.mg.secWin += prize;
}

void RacetrackSlotMachine::InsertSessionData(Json& summary) const {
  summary.Set("Racetrack player progress", Decimal(playerPosition) / totalSteps);
  summary.Set("Racetrack opponent progress", Decimal(opponentPosition) / totalSteps);
  summary.Set("Racetrack player leading", playerLeading);
}
