#pragma once
// The three moods of a hot streak: off, warming while the bet is locked, and the streak itself,
// with the scenery on fire and a running total. A machine's own is built on "streak/HotStreak" and
// named among the panels of its free spins.
#include <string>
#include <vector>

#include "core/Enum.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/sound/SlotsSounds.h"

class CountUpLabel;
class WerewolfSlotMachine;

NAMED_ENUM(HotStreakState, Off = 0, Warming = 1, HotStreak = 2)

class WereWolfHotStreakEffect : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<WereWolfHotStreakEffect>& t);
  static bool IsMagic();  // the machine that is played burns with magic, not with fire

  HotStreakState state = HotStreakState::Off;
  Ref<Object> warmingRoot, hotStreakRoot, fireSpinsRoot;
  std::vector<Ref<Object>> fires, magics;
  Ref<Object> fireBG;
  Ref<CountUpLabel> winningsLabel;
  std::string fireTemplate;  // a sprite that covers the machine's background

  void StartHotStreak();

  void Init() override;
  void OnPlayerWin(const Notification&) override;
  void OnFreeSpinsEnd(const Notification&) override;

 private:
  void SetupFireBackground();
  void OnSpinEndedEarly();
  void StartWarming();
  void StopHotStreak();
  void Enter(HotStreakState mood, const SoundClip& sound);
  void ShowFireBackground(bool show);
  Routine UpdateTotal();

  WerewolfSlotMachine* werewolfMachine = nullptr;
  Ref<Object> machineBackground, fireBackground;
  RoutineHandle updating_;
};
