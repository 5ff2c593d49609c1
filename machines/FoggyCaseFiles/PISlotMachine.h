#pragma once
// Foggy Case Files. A detective's case that lasts across visits. Free spins investigate one
// suspect: each piece of evidence that wins for the first time adds a spin. A suspect with all six
// is revealed at their end, which raises the case's multiplier; the guilty one brings 15 more spins
// at that multiplier, and then a new case.
#include <optional>
#include <string>
#include <vector>

#include "game/engine/machine/SlotMachine.h"
#include "machines/FoggyCaseFiles/DetectiveCase.h"

class PISlotMachine : public SlotMachine {
 public:
  static constexpr int kCaseClosedSpins = 15;

  DetectiveCase currentCase;
  DetectiveCase::Suspect* freespinSuspect = nullptr;  // of currentCase
  bool inCaseClosedBonus = false;
  // What this spin brought.
  std::vector<Symbol> evidenceFound;
  bool revealsSuspect = false;

  int PortraitOf(const DetectiveCase::Suspect& suspect) const;  // the place of its name in the list

  void AddMinigameScatter() override {}
  void AddFreespinScatter() override {}

 private:
  void InitMachineData() override;
  void OneTimeSpinPrep() override;
  void PrepMachine() override;
  void SetMultiplier() override;
  void ActuateResults() override;
  void SetFinalPayout() override;

  void ChooseSuspect();
  void CollectEvidence();
  void EndFreeSpins();
  void BeginCaseClosedBonus();
  void store();

  std::string prefKey, lastprinted;
};
