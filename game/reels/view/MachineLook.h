#pragma once
// How the machine that is open looks: all that the catalogue says of it, with the measures of its
// reels worked out where the catalogue leaves them open.
//
// Its art is the atlas "machines/TITLE" (see LevelAtlasLoader.h): symbols by their codes, and
// background, frame, glass, column and sign. The template machines/TITLE/Scenery is what moves
// behind the reels.
#include <string>
#include <string_view>

#include "game/lobby/catalogue/LevelDefinition.h"

class SlotMachine;

struct MachineLook : LevelDefinition {
  static const MachineLook& Current() { return current_; }
  static void Use(const SlotMachine& machine);          // from now on
  static std::string Picture(std::string_view sprite);  // "machine/05"
  static void MarkAnimated() { current_.IsAnimated = true; }

  static MachineLook Of(const LevelDefinition& level, const SlotMachine& machine);

  int reelsPerLine = 0;  // 0: all side by side
  float overhang = 0;    // in rows: how much a window of one row shows of those above and below

  Vec2 WindowSize(const SlotMachine& machine) const;
  float CellWidth() const { return symbolScale * static_cast<float>(symbolWidth); }
  float CellHeight() const { return symbolScale * static_cast<float>(symbolHeight); }

 private:
  void FitTo(int reels, int rows);
  static MachineLook current_;
};
