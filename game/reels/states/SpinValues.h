#pragma once
// Writes one number of the machine into the label beside it. Whoever changes the number between
// two spins posts kUpdateLabelToMachineVariable with its "VariableType".
#include <optional>
#include <string>

#include "core/Enum.h"
#include "game/app/bus/Notice.h"
#include "game/app/bus/Notification.h"
#include "game/reels/states/SpinListener.h"

class MachineFront;

NAMED_ENUM(MachineVariables, LastWin, FreeSpinsRemaining, FreeSpinsTotalCredits, CreditWinningsMult,
           DudazazoTotalFreespinBonusSymbols, DudazazoTotalFreespinPayout, FreeSpinsGained,
           CreditWinningMultNoX, LinesPlayed, RespinsRemaining)

class SetLabelToMachineVariable : public SpinListener {
 public:
  static void Describe(ClassTable<SetLabelToMachineVariable>& t);
  MachineVariables machineVariable = MachineVariables::LastWin;
  bool refreshOnSpinStarted = true, refreshOnSpinEnded = true, refreshOnEnable = true;
  std::string updateCountSound;  // when the count of bonus symbols changes

  void UpdateLabel();

  void OnCreated() override;
  void OnStart() override { UpdateLabel(); }
  void OnEnabled() override;
  void OnSpinStarted() override;
  void OnSpinEnded() override;

 private:
  void UpdateLabelToMachineVariable(const Notification& notice);
  std::optional<std::string> TextOf(const MachineFront& machine) const;  // none: another machine's

  bool firstEnable = true;
};

inline constexpr Notice<MachineVariables> kUpdateLabelToMachineVariable{
    "UpdateLabelToMachineVariable", "VariableType"};
