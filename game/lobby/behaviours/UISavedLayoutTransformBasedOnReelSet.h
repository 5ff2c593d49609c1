#pragma once
// A part of the machine screen that stands elsewhere for some types of machine. Each entry is a
// type, then place, turn and scale in a wide window, then the same in an upright one:
//
//   <UISavedLayoutTransformBasedOnReelSet defaultLayout="0 400"
//       additionalLayouts="WaysOne | 0 440 | 0 | 0.8 | 0 700;"/>
#include <vector>

#include "game/engine/machine/MachineTypeFwd.h"
#include "game/ui/layout/SavedLayouts.h"
#include "game/ui/transforms/Pose.h"
#include "runtime/motion/Ease.h"

class UISavedLayoutTransformBasedOnReelSet : public UISavedLayout {
 public:
  static void Describe(ClassTable<UISavedLayoutTransformBasedOnReelSet>& t);
  struct LayoutSettings {
    MachineType applyIfReelSet{};
    LocalPose landscapeLayout, portraitLayout;
    auto Parts() {
      return std::tuple_cat(std::tie(applyIfReelSet), landscapeLayout.Parts(),
                            portraitLayout.Parts());
    }
  };
  std::vector<LayoutSettings> additionalLayouts;  // the last that fits counts
  LocalPose defaultLayout;

  // To the default place, or back to the machine's own.
  void TweenToNormal(bool state, float duration, Ease ease);
  static void TweenAllToNormal(bool state, float duration, Ease ease);

  void Reposition(UISavedLayoutType type) override;
  void OnCreated() override;

 private:
  MachineType currentMachineType{1};
  LocalPose current_;
};
