#pragma once
// A tap on a machine in the lobby: plays it, fetches it, or says why it can't be played yet.
#include "game/lobby/row/MachineDisplayRoot_03.h"

class MachineButton : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineButton>& t);
  void onUpdate(MachineButtonState state) override { lastState = state; }

  bool disallowClickIfPartiallyInView = false;
  bool useCorners = false;  // else only its middle must be in view

  void FireAction();
  bool AvailableAndDownloaded() const;
  bool checkOutOfView() const;
  void ShowAdventureMap();
  void OnPress(bool pressed);
  MachineButtonState lastState = MachineButtonState::available;

 private:
  void LaunchOrDownload();
  void ShowDownloadingWindow();
  void ShowVipUnlockWindow();
  void ShowComingSoonWindow();
};
