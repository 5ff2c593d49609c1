#pragma once
// A mini reel of Last Dinosaur Picnic: three by three, with weighted stops, and pays in total bets
// of the machine that it belongs to. Its kinds, of nine lines, five and one, differ in data alone.
// It takes no tokens and is never drawn again: SetupToken, RunMachineReelsSpinning,
// RunMachinePayout.
#include <array>

#include "game/engine/machine/SlotMachine.h"

class FireMeteorBonus final : public SlotMachine {
 public:
  // The family of a symbol that joins whichever family it meets.
  static constexpr Symbol SYMBOL_ALLFAM{"af"};

  explicit FireMeteorBonus(std::shared_ptr<const MachineData> kind);

  void SetupToken(const Decimal& betLev, int lineCt);
  void RunMachineReelsSpinning() override;
  void RunMachinePayout() override { SetFinalPayout(); }

  // The narrowest family that the three share, or their symbol; none if there is none.
  Symbol Match(const std::array<Symbol, 3>& symbols) const;

 protected:
  void InitMachineData() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  Decimal GetLineValue(const Line& line, Line& winningSymbols) override;

 private:
  std::shared_ptr<const MachineData> kind_;
  std::array<RandomSet, 3> reelsWeights_;
  int lineCount_ = 1;  // of the great machine
};
