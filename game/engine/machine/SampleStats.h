#pragma once
// What a run of sampled spins adds up to. Runs of several threads are added together.
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/Decimal.h"
#include "game/engine/machine/Symbol.h"

struct SampleStats {
  // One kind of spin.
  struct Part {
    std::int64_t spins = 0;
    std::int64_t hits = 0;
    std::int64_t priTrigs = 0;  // free spins
    std::int64_t secTrigs = 0;  // the mini-game
    Decimal win;                // without the features' own wins
    Decimal secWin;
    void Add(const Part& other);
  };
  // A machine's own line of the report.
  struct Note {
    std::string name;
    std::int64_t times = 0;
    Decimal win;
  };

  void Reset();
  void Add(const SampleStats& other);
  void Count(std::string_view name, const Decimal& win = 0, std::int64_t times = 1);

  // Price and win of a spin; 0 for one that wasn't paid for. `ends` when nothing follows from it.
  void LogRound(const Decimal& price, const Decimal& win, bool ends);

  Decimal TotalWin() const;
  double Return() const;       // of what was spent
  double ReturnError() const;  // one standard deviation of it
  double HitRate() const;      // of the rounds

  Decimal spend;
  Part mg, mgRespins;       // the main game: normal and bonus spins, and their respins
  Part fg, fgRespins;       // free spins
  std::vector<Note> notes;  // by name

  // Rounds: a paid spin with all that it brought, by its win in steps of half a bet; 20 and more
  // share the last bucket. Lost rounds are in none.
  static constexpr int kBuckets = 41;
  std::int64_t rounds = 0;
  std::array<std::int64_t, kBuckets> buckets{};
  Decimal roundSpend, roundWin;  // of the round that is being played
  double biggestWin = 0;         // of a round, in bets
  double squares = 0;            // of all rounds' wins in bets

  SymbolTable<std::int64_t> symbols;  // cells seen
  std::int64_t fullLines = 0;
};
