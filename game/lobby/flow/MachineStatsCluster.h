#pragma once
// What the curtain shows of a machine: its hero and logo, its lines, its jackpot, and either hints
// or its release event. Features add theirs by files in assets/templates/places/transition, which
// attach to "Transition/Jackpot", "Transition/Hints" or "Transition/ReleaseEvent" and ask
// GetAbove<MachineStatsCluster>()->machine() when they are shown.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;
struct LevelDefinition;

class MachineStatsCluster : public Component {
 public:
  static void Describe(ClassTable<MachineStatsCluster>& t);

  Ref<Sprite> hero, logo, tweenedLogo;
  Ref<Label> title;  // of a machine without a logo
  Ref<Label> lines, hint;
  Ref<Object> machineLogoRoot, logoTweenToTransform, jackpotObject;
  Ref<Object> exitButton, playButton, loadingGraphic;
  Ref<Object> HintSection, ReleaseEventSection;

  void Show(const LevelDefinition& machine);  // with hints, and no way out
  // Not always the one that is played: looking at a machine doesn't choose it.
  const LevelDefinition* machine() const { return machine_; }

  void SetupForTweenedLogo(const Sprite& onPoster);  // the logo comes flying from there
  void SetupForMachineToMachine();                   // it stands in its place at once
  void SetupHintUI(bool show);
  void SetupReleaseEventUI(bool show);
  void ShowExitButton(bool show);  // else it is loading
  void ExitOnClick();

 private:
  const LevelDefinition* machine_ = nullptr;
};
