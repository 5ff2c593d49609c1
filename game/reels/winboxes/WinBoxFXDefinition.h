#pragma once
// How win boxes look and move, as assets/reels/winboxes.json lists it. A machine's look may name
// one; the first is for all others.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"

NAMED_ENUM(WinBoxUnderlayStlye, None = 0, ColorGlow = 1, Shadow = 2)

struct WinBoxFXDefinition {
  static void Describe(ClassTable<WinBoxFXDefinition>& t);
  static const std::vector<WinBoxFXDefinition>& All();
  static int Preferred();  // of the machine that is played

  std::string name;
  bool winBoxColorAnimate = true;
  bool useWinBoxParticles = false;
  bool visibleBoxOutline = true;
  WinBoxUnderlayStlye underlay = WinBoxUnderlayStlye::ColorGlow;
  // The symbols' dance, when they win and while wins take turns.
  float winBurstScale = 0.1f, winBurstDuration = 0.2f;
  float lineCycleScale = 0.1f, lineCycleScaleDuration = 0.2f;
  bool highlightScaleOnWin = false, highlightScaleOnCycling = false;
  float staggerAnimDelay = 0;
  float popoutEffectMultiplier = 24;

  void Apply() const;
};
