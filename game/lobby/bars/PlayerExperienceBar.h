#pragma once
// The player's level with its bar, in the lobby and above the reels.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class ProgressBar;

class PlayerExperienceBar : public Component {
 public:
  static void Describe(ClassTable<PlayerExperienceBar>& t);

  Ref<Label> levelLabel, expLabel;
  Ref<ProgressBar> expSlider;
  Ref<Label> nextLevelLabel;  // what is missing until then

  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
  void Refresh();
};
