#pragma once
// A tap on a machine in the lobby: plays it, fetches it, or tells why it can't be played yet.
#include "game/lobby/row/MachineDisplayRoot_03.h"

class MachineButton : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineButton>& t);
  void onUpdate(MachineButtonState state) override { lastState = state; }

  void FireAction();
  void OnPress(bool pressed);
  void ShowMachineInfo();  // its help, before it is opened
  MachineButtonState lastState = MachineButtonState::available;

 private:
  void LaunchOrDownload();
  void ShowComingSoonWindow();
};
