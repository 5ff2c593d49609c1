#pragma once
// A ring of lights that fade up and down, each a panel. It plays a list of patterns in order:
//
//   using enum CircleLightEffectsMode;
//   ring->AddActions(false, {{RoundSingle, 2}, {EvenSkip, -1}});   two rounds, then blinks on
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

// One, two or three lights that run around; two that run against each other; every other one.
NAMED_ENUM(CircleLightEffectsMode, RoundSingle, RoundTwo, RoundThree, RoundCross, EvenSkip)

class CircleLightEffects : public Component {
 public:
  static void Describe(ClassTable<CircleLightEffects>& t);

  struct EffectsActionCommand {
    CircleLightEffectsMode mode;
    int repeat;  // passes; -1 is without end
  };

  float RoundSingleFlashDuration = 0.5f, RoundSingleFlashGap = 0.05f;
  float EvenSkipFlashDuration = 0.1f, EvenSkipFlashGap = 0.1f;
  std::vector<Ref<Panel>> lights;  // in their order; the panels below it, unless told otherwise
  std::vector<Ref<Object>> lightParts;  // ornaments, switched on at every reset
  bool IsRepeat = false, IsPlaying = false;
  std::vector<EffectsActionCommand> actionList;

  // In place of what plays. With `repeat` the whole list starts again when it ends.
  void AddActions(bool repeat, const std::vector<EffectsActionCommand>& effectCommands);
  void AddActionToExistingPlaying(EffectsActionCommand command);
  void Play(bool repeat);  // the last list once more
  void Stop();
  void ResetEffects();

  void OnEnabled() override;

 private:
  Routine PlayActionList();
  Routine PlayActionCommand(EffectsActionCommand command);
  Routine Chase(CircleLightEffectsMode mode);
  Routine EvenSkip();
  Routine Flash(int light);
  void Fade(int light, float from, float to, float seconds);
  int Count() const { return static_cast<int>(lights.size()); }

  RoutineHandle playing_;
};
