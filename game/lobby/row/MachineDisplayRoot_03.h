#pragma once
// One machine in the lobby. It is a bare button until it comes near the window; only then its
// poster is made, so that a hundred cost little more than a dozen. The poster's elements, the
// objects below "Elements", are switched on and off by the machine's state; the widgets in it
// (MachineDisplay) fill in what they show. Features add theirs by files in
// assets/templates/places/poster/star and places/poster/ribbon.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/lobby/row/MachineButtonState.h"
#include "runtime/scene/Component.h"

struct LevelDefinition;

class MachineDisplayRoot_03 : public Component {
 public:
  static void Describe(ClassTable<MachineDisplayRoot_03>& t);

  std::string posterTemplate = "lobby/Poster";

  std::string machineName;
  MachineButtonState currentState = MachineButtonState::uninitialized;
  bool downloading = false;
  bool awaitingDownload = false;  // until the player asks for it

  void SetMachineName(const std::string& name);
  const LevelDefinition* Level() const;  // none for a machine that isn't listed
  void updateButtonDisplay(MachineButtonState state, bool soft = false);
  void Refresh() { updateButtonDisplay(currentState); }
  void SetDownloadProgress(float progress);
  void MarkToDestroy();  // it shrinks away

  Object* Poster();  // made now, if need be
  void ShowPosterIfNear();
  void OnLateFrame() override { ShowPosterIfNear(); }

 private:
  std::vector<std::string_view> ElementsToShow() const;
  void UpdateDownloadProgress();
  Routine Shrink();

  Ref<Object> poster_;
  float downloadProgress_ = 0;
};

// The base of what shows something of a machine. It lies anywhere below the machine's display.
class MachineDisplay : public Component {
 public:
  virtual void onUpdate(MachineButtonState /*state*/) {}
  virtual void softUpdate(MachineButtonState /*state*/) {}  // without loading anything

  MachineDisplayRoot_03* machineRoot() const { return Owner()->GetAbove<MachineDisplayRoot_03>(); }
  std::string machineName() const;

 protected:
  const LevelDefinition* Level() const;
};
