#pragma once
// Questions that the game asks of every machine, and that few answer in a way of their own. Such a
// machine derives from this, too:
//
//   if (OwnAnswers::Of(machine).IsPrizeASecret()) ...
#include <algorithm>

#include "game/engine/machine/MachineFront.h"

class OwnAnswers {
 public:
  static const OwnAnswers& Of(const MachineFront& machine) {
    static const OwnAnswers usual;
    const auto* own = dynamic_cast<const OwnAnswers*>(&machine);
    return own ? *own : usual;
  }

  // What its respins are to the player: rounds like any other, a streak that counts as a whole, or
  // the free spins, which come one at a time.
  enum class Respins { Rounds, Streak, FreeSpins };
  virtual Respins respins() const { return Respins::Rounds; }
  // A wheel has yet to show what this spin has won: no counter may tell it before.
  virtual bool IsPrizeASecret() const { return false; }
  // On which a row of jackpot symbols wins.
  virtual int JackpotReels(const MachineFront& machine) const {
    return std::min(machine.numberOfReels, machine.lineRules.maxLength);
  }
  // As its labels tell them.
  virtual int ShownLines(const MachineFront& machine) const { return machine.lineLevelSelection; }
  virtual Decimal ShownMultiplier(const MachineFront& machine) const {
    return machine.creditWinningsMult;
  }
  // It keeps by itself what it has won, and goes on with it at the next visit.
  virtual bool ResumesWonSpins() const { return false; }

 protected:
  ~OwnAnswers() = default;
};
