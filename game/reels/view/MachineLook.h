#pragma once
// How the machine that is played looks: its art, and the measures of its reels. What its file
// assets/machines/looks/NAME.json leaves open follows from the shape of its window.
//
// The art is the atlas "machines/NAME". It stands in for the atlas "machine", so scenes and symbols
// name pictures as "machine/frame" and "machine/05" and get those of the machine that is open.
#include <string>
#include <string_view>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/lobby/LevelDefinition.h"
#include "runtime/math/Geometry.h"

class SlotMachine;

struct MachineLook {
  static void Describe(ClassTable<MachineLook>& t);
  static const MachineLook& Current() { return current_; }
  static void Use(const SlotMachine& machine);          // from now on
  static std::string Picture(std::string_view sprite);  // "machine/05"

  std::string levelName;
  SpinStyle spinStyle = SpinStyle::Staggered;
  bool isAnimated = false;

  // Units of the screen, but for the scale.
  float gridColumnWidth = 0;  // from one reel to the next
  float symbolSpacing = 0;    // from one row to the next
  float symbolScale = 0;      // of the symbols' pictures, which are symbolWidth x symbolHeight
  int symbolWidth = 200, symbolHeight = 200;
  int reelsPerLine = 0;       // 0: all side by side

  // The drum that shows while a reel spins.
  bool useMotionBlur = true;
  float motionBlurRadius = 0;
  int motionBlurSymbolsCount = 0;

  bool useSymbolRankFrames = false;
  std::string symbolBackground, symbolDecoration, backgroundTile;  // templates
  std::string scenery;                        // a template that moves behind the reels
  Colour freeSpinColumn{1, 0.82f, 0.45f, 1};  // the grounds behind the reels glow in it
  Colour bonusColour{1, 0, 1, 1}, bonusWonColour{0, 1, 1, 1};  // of the free-spin symbol's boxes

  Vec2 WindowSize(const SlotMachine& machine) const;
  float CellWidth() const { return symbolScale * static_cast<float>(symbolWidth); }
  float CellHeight() const { return symbolScale * static_cast<float>(symbolHeight); }

 private:
  void FitTo(int reels, int rows);
  static MachineLook current_;
};
