#pragma once
// Chart Room Voyage. A ship sails round the reels, one cell a spin. Three chests, spades or "bo"
// anywhere put a bonus on its track, which takes effect when the ship arrives, at the bet that
// placed it. Each visit begins with an empty track.
#include <algorithm>
#include <array>
#include <vector>

#include "game/engine/machine/CarriesOver.h"
#include "game/engine/machine/SlotMachine.h"

NAMED_ENUM(TrackBonus, EMPTY = 0, CHEST_BONUS = 1, MULT_BONUS = 2, FREESPIN_BONUS = 3)

class VudovuvUzorSlotMachine : public SlotMachine, public CarriesOver {
 public:
  static constexpr Symbol SYMBOL_CHEST{"05"}, SYMBOL_SPADE{"06"};
  static constexpr int kCells = 48;
  static constexpr std::array kCorners{14, 23, 38, 47};  // each ends a side, and holds no bonus
  static int CornerAhead(int cell) { return *std::ranges::lower_bound(kCorners, cell); }
  static Symbol SymbolOf(TrackBonus kind);  // that places it

  struct Bonus {
    TrackBonus kind = TrackBonus::EMPTY;
    int value = 0;  // a chest's bets, or the multiplier
    Decimal betLevel;
  };
  std::array<Bonus, kCells> bonusTrack;
  int shipPos = 0, shipNextPos = 0;
  std::vector<int> newBonusLocs;  // of this spin, in the order of placing
  CellSet newBonusSymbols;        // that placed them
  Decimal lastChestPayout;        // with what the multipliers added

  int currentMult() const;       // the sum of those collected; 1 without any
  int StepsToNextBonus() const;  // kCells on an empty track
  TrackBonus NextBonusType() const;

  void CarryOver(Luggage& each) override;
  void AddMinigameScatter() override {}
  void AddFreespinScatter() override {}
  void RetryFreespins() override {}  // the ship has sailed
  Decimal adjustedLeagueWinningsAfterBet(const Decimal&) const override { return leagueWinnings_; }
  void InsertSessionData(Json& summary) const override;

 private:
  void InitMachineData() override;
  void OneTimeSpinPrep() override;
  void PrepMachine() override;
  void TallyFreespinFeature() override;
  void SetNearHit() override;
  void ActuateResults() override;

  bool Places(TrackBonus kind) const;
  int RollFromPos(int cell);  // a free cell, on another side if there is one; else -1
  void Place(const Bonus& bonus);
  void Arrive(Bonus bonus);
  void PayMultipliers(const Bonus& reached);
  void CountLeagueWinnings(const Bonus& reached);

  std::vector<Bonus> currentMults;
  RandomSet trackRoller, chestBonusRoller, multBonusRoller;
  Decimal spinWinningsAfterBet, chestWinningsAfterBet, leagueWinnings_;
};
