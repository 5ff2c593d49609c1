#pragma once
// The player's level with its bar, in the lobby and above the reels. What was earned counts up
// within a second, while the tip of the bar glows.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Slot.h"
#include "game/ui/layout/MountPoints.h"

class Label;
class Particles;
class ProgressBar;
class SliderParticleEffect;
class Sprite;

class PlayerExperienceBar : public Component {
 public:
  static void Describe(ClassTable<PlayerExperienceBar>& t);

  Ref<Label> levelLabel, percentLabel;
  Ref<ProgressBar> slider;
  Ref<Label> expUntilNextLevelLabel;  // what the level takes
  Ref<Sprite> starSprite;             // shows what kind of star the level has
  Ref<SliderParticleEffect> sliderEffect;
  Ref<Particles> expBurst;          // when experience flies in
  Ref<Sprite> AnticipationShimmer;  // over the fill, when the next level is near

  // What slides in below the bar at a new level; none in the lobby.
  template <class SlideIn>
  SlideIn* playerLevelUpFrictionless() const {
    Object* seat = UIMountPoint::Find("LevelDrop/NewLevel");
    return seat ? seat->GetBelow<SlideIn>(Inactive::Include) : nullptr;
  }

  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
  void Refresh();  // without counting

 private:
  Routine CountUp(float delay);
  void Show(float part);
  void HandleOnValueChange(float value);
  void OnDestinationReachedEXP();

  float shown_ = 0;                // the part of the level
  float lastSliderValue_ = 0.51f;  // so that a bar that begins past the half teases nobody
  Rect shimmer_;                   // over a full bar
  RoutineHandle counting_;
};

struct LevelBarSlots {
  // Half-way to a level, its reward shows in the seat "LevelDrop/Teaser", unless it is there.
  static inline constinit Slot<void(int level)> ShowNextRewardTeaser;
  static inline constinit Slot<std::string(int level)> StarPicture{
      [](int) { return std::string("ui/star"); }};
};
