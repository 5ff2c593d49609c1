#pragma once
// The badge of a machine that is open for two days only. No feature opens one so at present.
#include <map>
#include <string>

#include "core/DateTime.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"

class Label;

class MachineNewTemporaryUnlock : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineNewTemporaryUnlock>& t);
  static constexpr TimeSpan temporaryFreeTime = TimeSpan::Days(2);

  Ref<Label> newUnlockedForLabel, unlockedTime;
  DateTime startedTime;

  static bool isNewTemporaryUnlocked(const std::string& /*machine*/) { return false; }
  static bool isTemporaryTimeExpired(const std::string& machine);
  static void saveDataToPrefs();
  void slowUpdate();  // the countdown, for a ticker beside it

  void OnCreated() override;

 private:
  static std::map<std::string, DateTime>& machineNameToTemporaryTestTime();
  void lockMachine();
};
