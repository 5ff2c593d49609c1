#pragma once
// Small award systems around every spin: rubies for experience, keys, the progressive jackpots, and
// the stake of double or nothing.
struct SettledSpin;
class SlotsEngine;

class SpinAwards {
 public:
  // When the machine has drawn the spin.
  static void RunRubySystem(SlotsEngine& engine);
  static void RunJackpotSystem(SlotsEngine& engine);
  // When it is settled.
  static void RunKeySystem(const SettledSpin& spin);
  static void CheckRubySystem(const SettledSpin& spin);
  static void CheckJackpotSystem(const SettledSpin& spin);
  static void RunTwinvaleSystem(const SettledSpin& spin);

  static inline bool hasKeys = false;         // one of the game's variants drops them
  static inline int keyLevelRequirement = 0;  // 0: never
};
