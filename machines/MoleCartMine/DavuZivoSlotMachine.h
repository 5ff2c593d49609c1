#pragma once
// Mole Cart Mine. Wilds drop on random cells; one that hits TNT turns the cells around it wild,
// too. They join the grid when the reels stand, so outcome control never sees them.
#include "game/engine/machine/SlotMachine.h"

class DavuZivoSlotMachine : public SlotMachine {
 public:
  static constexpr Symbol SYMBOL_TNT{"10"};
  enum class WildLanding : std::uint8_t { NoWild, Wild, BigWild, BigWildSplash };

  Grid<WildLanding> wildLandings{};  // of this spin
  bool HasDrops() const { return wildCountRoll > 0; }

  void AddMinigameScatter() override {}  // the switch is read when the drops are drawn
  void SetFreespinNearMiss() override {}

 private:
  void InitMachineData() override;
  void InitSymbols() override;
  void TallyMinigameFeature() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void LogSample() override;

  int RollWildCount();
  void Drop(int reel, int row);

  RandomSet wildCountRoller, freespinWildCountRoller, positionRoller;
  int wildCountRoll = 0;
};
