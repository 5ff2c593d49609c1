#pragma once
// How win boxes look and move, as assets/reels/winboxes.json lists it. A machine names its look
// as "winBoxFXDefinition".
#include <deque>
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"

NAMED_ENUM(WinBoxUnderlayStlye, None = 0, ColorGlow = 1, Shadow = 2)

struct WinBoxFXDefinition {
  static void Describe(ClassTable<WinBoxFXDefinition>& t);

  std::string name;
  std::string animatedEffect;  // a template for every box (WinBoxEffects.h); may be empty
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

// All looks by number, as the staff chooses them.
struct WinBoxFXDefinitionDebug {
  static std::deque<WinBoxFXDefinition>& allWinBoxFXDefinitions();
  static int numberOfWinBoxFX() { return static_cast<int>(allWinBoxFXDefinitions().size()); }
  static int GetIndex(const WinBoxFXDefinition& look);  // one of a new name joins them
};
