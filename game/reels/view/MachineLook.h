#pragma once
// How the machine that is open looks: what its lobby.json says beside the lobby's own entry, with
// the measures of its reels worked out where it leaves them open. What one machine alone wants to
// know stands in its own templates instead.
//
// Its art is the atlas "machines/TITLE" (see LevelAtlasLoader.h): symbols by their codes, and
// background, frame, glass, column and sign. The template machines/TITLE/Scenery is what moves
// behind the reels.
#include <string>
#include <string_view>
#include <vector>

#include "core/Enum.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "game/reels/view/ReelAnimationConfiguration.h"
#include "game/ui/labels/FillColorStyle.h"

class MachineFront;
enum class SpinType;

NAMED_ENUM(WINLINE_STYLE, MECHANICAL, VIDEO)  // how won lines are drawn

struct SpecialSymbolColor {
  std::string symbolName = "bo";
  Colour color{1, 0, 1, 1};
};

struct MachineLook : LevelDefinition {
  static void Describe(ClassTable<MachineLook>& t);

  static const MachineLook& Current() { return current_; }
  static void Use(const MachineFront& machine);         // from now on
  static std::string Picture(std::string_view sprite);  // "machine/05"
  static void MarkAnimated() { current_.IsAnimated = true; }

  static MachineLook Of(const LevelDefinition& level);  // as it is written
  static MachineLook Of(const LevelDefinition& level, const MachineFront& machine);

  // --- reels
  SpinStyle spinStyle = SpinStyle::Staggered;
  bool IsAnimated = false;                    // symbols have animated effects
  Vec3 viewportTopLeft, viewportBottomRight;  // of the reels, in the machine screen
  int overrideLeftOffset = 0, overrideRightOffset = 0;
  int symbolHeight = 200, symbolWidth = 200;  // as they are drawn in the atlas
  // What is left 0 here and below is filled in from the shape of the machine's window.
  float symbolScale = 0;
  float symbolSpacing = 0;    // from row to row
  float gridColumnWidth = 0;  // from reel to reel
  float lockedSymbolScale = 1;
  std::string reelColumnBGTemplate = "reels/Column";  // behind each reel; may be none
  std::string reelColumnTexture;                      // a picture for it, instead of its own
  Colour reelColumn;
  float reelColumnBGWidth = 0, reelColumnBGHeight = 0;
  bool usesMechanicalReels = false;  // three by three, as in the old days
  bool hasComboWins = false;         // the paytable shows mixed wins
  bool useMotionBlur = true;
  float motionBlurRadius = 0;
  int motionBlurSymbolsCount = 0;
  std::string backgroundTileTemplate;
  Vec3 customBackgroundScale, customBackgroundPosition;
  int reelsPerLine = 0;  // 0: all side by side
  float overhang = 0;    // in rows: how much a window of one row shows of those above and below

  // --- symbols
  bool useSymbolRankFrames = false;
  bool specialSymbolFX = true;
  std::vector<SpecialSymbolColor> specialSymbolColors;  // "bo #ff00ff"
  std::vector<Colour> zirozezIroziColorScheme = std::vector<Colour>(4, Colour{0, 0, 0, 0});
  std::vector<Colour> DidizIzOravColorScheme;
  std::string SymbolBackground, SymbolDecoration, TopSymbolLockEffectTemplate, VidavezoReelsEffect,
      AnimatedReelSymbol;

  // --- wins
  WINLINE_STYLE normalSpinsWinStyle = WINLINE_STYLE::VIDEO;
  WINLINE_STYLE freeSpinsWinStyle = WINLINE_STYLE::VIDEO;
  WINLINE_STYLE respinsWinStyle = WINLINE_STYLE::VIDEO;
  Colour winLineColor{0.8f, 0.2f, 0.5f, 1};
  std::string winBoxFXDefinition;
  bool HideWinBoxHighlighterColor = false, HideWinBoxHighlighter = false, HideWinBoxShadow = false;
  std::string HideWinBoxHighlighterForSymbol, HideWinBoxShadowForSymbol;
  float UnhighlightedDarkenStrength = -1;
  float winBoxWidthScale = 1;
  bool abbreviatedMetricColors = true;
  Vec3 textLocalPos;  // of the amounts on symbols
  FILL_COLOR_STYLE fillColorStyle = FILL_COLOR_STYLE::single;
  Colour textColor, textColorBottom;
  Colour textOutlineColor{0, 0, 0, 1};

  // --- templates around the reels
  std::string MiniGameTemplate;
  std::vector<std::string> machineSpecificFX, AdditionalMachineUI, AdditionalMachineUI_Background;
  bool useBackgroundEffects = false, useBGffects = true;

  // --- answers
  bool useSpecialSymbolFX() const { return specialSymbolFX; }
  bool disableSpecialSymbolFXGlow() const;
  WINLINE_STYLE GetWinLineStyleFromSpinType(SpinType spinType) const;
  Colour GetSpecialSymbolColor(std::string_view symbol, Colour otherwise) const;
  Vec2 WindowSize(const MachineFront& machine) const;
  float CellWidth() const { return symbolScale * static_cast<float>(symbolWidth); }
  float CellHeight() const { return symbolScale * static_cast<float>(symbolHeight); }

 private:
  void FitTo(int reels, int rows);
  static MachineLook current_;
};
