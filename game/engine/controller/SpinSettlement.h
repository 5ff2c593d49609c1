#pragma once
// What happens when a spin is settled: a table of named steps in a fixed order
// (SpinSettlement.cpp). Steps of other features call their slots. An error in one is logged and
// holds up no other.
#include <string>

#include "core/Decimal.h"

class SlotMachine;
class SlotsEngine;
enum class SpinType;

struct SettledSpin {
  SlotsEngine& engine;
  SlotMachine& machine;
  SpinType type;
  Decimal payout;
  Decimal price;        // of a spin at this bet, paid or not
  std::string level;    // the machine's name in the catalogue
  bool IsLast() const;  // no further token is queued; a step may have added some
};

class SpinSettlement {
 public:
  static void Run(const SettledSpin& spin);
  // For a player who has left: pays and counts the win, and shows and tells nothing.
  static void RunUnseen(const SettledSpin& spin);

 private:
  static void Credit(const SettledSpin& spin);
  static void UpdateStatistics(const SettledSpin& spin);
  static void ReportGoals(const SettledSpin& spin);
};
