#pragma once
// A collection card: a few of the machine's symbols, each to be landed a number of times, faster at
// higher bets; the prize grows with the bets.
#include <array>
#include <vector>

#include "core/Decimal.h"
#include "game/engine/machine/Symbol.h"

class SlotsEngine;

class SymbolCollect {
 public:
  explicit SymbolCollect(const SlotsEngine& engine) : engine_(engine) {}

  void Generate();
  void IncrementPrize(const Decimal& bet);
  void IncrementSymbols();  // those of the current grid
  bool IsComplete() const;
  int CollectMult() const;  // at the current bet
  int PrizeMult() const;    // at which most bets were placed
  Decimal FinalPrize() const { return prize_ * PrizeMult(); }
  void Print() const;  // the card, into the log

  struct Entry {
    Symbol symbol;
    int target;
    int count = 0;
  };
  const std::vector<Entry>& card() const { return card_; }

 private:
  const SlotsEngine& engine_;
  std::vector<Entry> card_;
  std::array<int, 6> tallies_{};
  Decimal prize_;
};
