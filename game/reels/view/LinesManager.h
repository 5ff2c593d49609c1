#pragma once
// The machine's pay lines over the reels, one LineMaker each. The win cycler shows and hides them;
// win boxes take their colours.
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/engine/machine/SpinResult.h"

class LineMaker;

class LinesManager : public SceneSingleton<LinesManager> {
 public:
  static void Describe(ClassTable<LinesManager>& t);

  Ref<Object> linesRoot;            // the object tagged "Lines", unless told otherwise
  std::vector<Colour> lineColor;    // of the lines, over and over; line 1 takes entry 1
  float extendLineDistance = 0.5f;  // beyond the outer reels' middles, in columns

  void Init();                // the reels stand where they belong
  void ResetLinesPosition();  // their height has changed
  const std::vector<Ref<LineMaker>>& lines() const { return lines_; }

  // Lines count from 1 here, ...
  Colour GetLineColor(int index) const;
  Colour GetWinColor(int lineIndex) const;  // none where wins show without lines
  static bool IsMechanicalWinType(SpinType spinType);
  void RefreshLineColors();

  // ... and from 0 here.
  void ShowLine(int indexNumber, float delay = 0);
  void HideLine(int indexNumber);
  void HideAllLines();
  void ShowLinesPreview(int lineNumber);  // the first so many
  void ShowRoot(bool show);

  // Cells that no line may cross.
  void SetLit(int reel, int row, bool lit);
  const std::vector<Rect>& LitCells() const { return litCells_; }

 private:
  std::vector<Vec2> PointsOf(int line) const;
  Vec2 PointOf(int reel, int row) const;

  std::vector<Ref<LineMaker>> lines_;
  CellSet lit_;
  std::vector<Rect> litCells_;
};
