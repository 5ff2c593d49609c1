#pragma once
// A mini reel of Last Dinosaur Picnic: three by three, with weighted stops, and pays in total bets
// of the machine that it belongs to. Each kind is given its own table of the machine's rules.
// It takes no tokens and is never drawn again: SetupToken, RunMachineReelsSpinning,
// RunMachinePayout.
#include <array>

#include "game/engine/machine/SlotMachine.h"

class FireMeteorBonus9Line : public SlotMachine {
 public:
  explicit FireMeteorBonus9Line(std::shared_ptr<const MachineData> kind);

  void SetupToken(const Decimal& betLev, int lineCt);
  void RunMachineReelsSpinning() override;
  void RunMachinePayout() override { SetFinalPayout(); }

  // The narrowest family that the three share, or their symbol; none if there is none.
  Symbol Match(const std::array<Symbol, 3>& symbols) const;

 protected:
  void InitMachineData() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  Decimal GetLineValue(const Line& line, Line& winningSymbols) override;
  // What a symbol widens to when it is held against another.
  virtual Symbol FamilyBeside(Symbol symbol, Symbol) const { return symbolFamilies[symbol]; }

 private:
  std::shared_ptr<const MachineData> kind_;
  std::array<RandomSet, 3> reelsWeights_;
  int lineCount_ = 1;  // of the great machine
};

// Has a symbol that joins whichever family it meets.
class FireMeteorBonus5Line final : public FireMeteorBonus9Line {
 public:
  static constexpr Symbol SYMBOL_ALLFAM{"af"};  // that symbol's family
  using FireMeteorBonus9Line::FireMeteorBonus9Line;

 private:
  Symbol FamilyBeside(Symbol symbol, Symbol other) const override {
    return symbolFamilies[symbolFamilies[symbol] == SYMBOL_ALLFAM ? other : symbol];
  }
};

// Its families have a family in turn, which Match climbs to like any other.
class FireMeteorBonus1Line final : public FireMeteorBonus9Line {
 public:
  using FireMeteorBonus9Line::FireMeteorBonus9Line;
};
