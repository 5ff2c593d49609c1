#pragma once
// What the player would be paid if he left the machine now, kept with every write of the save: a
// kill leaves no time to play out what he has won. The next start pays it.
//
//   owed.Keep();           before each write, in place of what was kept before
//   OwedSpins::Forget();   or, when nothing is owed
#include <map>
#include <set>
#include <string>

#include "core/Decimal.h"
#include "game/engine/machine/JackpotPool.h"

struct OwedSpins {
  Decimal credits;
  std::map<std::string, std::string, std::less<>> texts;  // that the machine has stored by then
  std::set<JackpotPool> emptiedPools;

  void Keep() const;
  static void Forget();
  static void Pay();                  // as the game starts
  static inline Decimal paidAtStart;  // for free time, which counts what it has won
  // Once the shared pools are known: those that are still full of what Pay has paid.
  static std::set<JackpotPool> TakeEmptiedPools();
};
