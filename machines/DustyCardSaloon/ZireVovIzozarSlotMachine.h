#pragma once
// Dusty Card Saloon. Beat the dealer. Each row is a hand of cards, read from the left, that stands
// before the card which would bust it. It wins above the dealer's two cards, and the stronger these
// are, the more. An ace and a jack start free spins, in which only 21 pays and each win raises
// their multiplier.
#include <array>
#include <map>
#include <span>

#include "game/engine/machine/CoveredCells.h"
#include "game/engine/machine/OwnOpponents.h"
#include "game/engine/machine/SlotMachine.h"

class ZireVovIzozarSlotMachine : public SlotMachine, public ScoresOpponents, public CoversCells {
 public:
  static constexpr Symbol SYMBOL_ACE{"01"}, SYMBOL_JACK{"11"};
  static constexpr int kBestTotal = 21;

  struct Hand {
    int total = 0, length = 0;
  };
  Hand calcHand(std::span<const Symbol> cards) const;
  bool IsAceJack(int row) const;
  void printResults() const;  // into the log
  static char dispCard(Symbol card);

  std::array<int, kMaxRows> lineTotals{}, lineLengths{}, lineMults{};
  std::array<bool, kMaxRows> lineDidWin{};
  bool gotAceJack = false;
  int freespinMult = 1;
  std::array<Symbol, 2> dealerHand{};
  int dealerHandTotal = 0;
  std::map<int, int> dealerPayoutMults;  // by the dealer's total

  int OpponentLinePays(SymbolGrid grid) override;
  CellSet CoveredCells() const override;
  void RetryFreespins() override;
  void AddFreespinScatter() override;
  void AddMinigameScatter() override {}

 private:
  void InitMachineData() override;
  void PrepMachine() override;
  void TallyLines() override;
  Decimal GetLineValue(const Line& line, Line& winningSymbols) override;
  void TallyFreespinFeature() override;
  void TallyMinigameFeature() override {}
  void SetMultiplier() override;
  void SetNearHit() override;
  void SetFinalPayout() override;

  Hand HandOf(const SymbolGrid& grid, int row) const;
  static int HandMult(Hand hand) { return hand.length >= 4 ? 2 : 1; }
  Symbol DealerCard() { return lineSymbols[dealerCardRoller.roll()]; }

  SymbolTable<int> symbolValues;  // 0 for what is no card
  RandomSet dealerCardRoller;     // an index into lineSymbols
};
