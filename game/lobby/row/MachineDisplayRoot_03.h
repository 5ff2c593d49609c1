#pragma once
// One machine in the lobby. Its elements, the objects below "Elements", are switched on and off by
// the machine's state; the widgets below it (MachineDisplay) fill in what they show.
#include <string>

#include "core/ClassTableFwd.h"
#include "game/lobby/row/MachineButtonState.h"
#include "runtime/scene/Component.h"

class Label;
class ProgressBar;
struct LevelDefinition;

class MachineDisplayRoot_03 : public Component {
 public:
  static void Describe(ClassTable<MachineDisplayRoot_03>& t);

  Ref<Object> elements;
  Ref<ProgressBar> downloadBar;
  Ref<Label> downloadLabel;

  std::string machineName;
  MachineButtonState currentState = MachineButtonState::uninitialized;
  bool downloading = false;
  bool awaitingDownload = false;  // until the player asks for it

  void SetMachineName(const std::string& name);
  const LevelDefinition* Level() const;  // none for a machine that isn't listed
  void updateButtonDisplay(MachineButtonState state);
  void Refresh() { updateButtonDisplay(currentState); }
  void SetDownloadProgress(float progress);
};

// The base of what shows something of a machine. It lies anywhere below the machine's display.
class MachineDisplay : public Component {
 public:
  virtual void onUpdate(MachineButtonState /*state*/) {}

 protected:
  MachineDisplayRoot_03* Root() const { return Owner()->GetAbove<MachineDisplayRoot_03>(); }
  const LevelDefinition* Level() const;
};
