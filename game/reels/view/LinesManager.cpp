/*
 * Makes a line for each pay line of the machine, works out the points it leads through and chooses
 * its colour. Init must come first, with the reels in place, since it finds the root in whose
 * space the points are measured. Showing a line works out its points again and leaves the growing
 * to the line itself. Win boxes' lit cells are gathered here as rectangles in that same space, and
 * the lines read them as they draw.
 */
#include "game/reels/view/LinesManager.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/view/LineMaker.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(LinesManager, Component)

void LinesManager::Describe(ClassTable<LinesManager>& t) {
  t.Field("linesRoot", &LinesManager::linesRoot).Field("lineColor", &LinesManager::lineColor);
  t.Field("extendLineDistance", &LinesManager::extendLineDistance);
}

namespace {

constexpr int kBelowBoxes = -50;
constexpr float kOverlap = 20;  // lines end below the frames of lit cells

}  // namespace

void LinesManager::Init() {
  if (!linesRoot) linesRoot = Scenes::FindTag("Lines");
  // Without a root no lines are made, and the calls that show or hide them find nothing to do.
  if (!linesRoot) {
    Log::Error("Unable to find lines root, should be tagged with 'Lines'");
    return;
  }
  linesRoot->SetActive(true);
  for (int line = 0; line < PlayedMachine().numberOfLines(); ++line) {
    Object* made = Object::Make(Str("Line ", line + 1), linesRoot);
    // Hidden until ShowLine; its place in the list is the index counted from 0, while its name
    // counts from 1.
    made->SetActive(false);
    made->SetLayer(linesRoot->Layer());
    lines_.emplace_back(made->Add<LineMaker>());
    lines_.back()->depth = kBelowBoxes;
  }
  RefreshLineColors();
  ResetLinesPosition();
}

Vec2 LinesManager::PointOf(int reel, int row) const {
  auto* places = SymbolPositionManager::Instance();
  // The distance is turned from columns into world units, since the position comes back in world
  // space and is made local only afterwards.
  float beyond =
      extendLineDistance * MachineLook::Current().gridColumnWidth * linesRoot->WorldScale().x;
  return linesRoot->ToLocal(places->GetLinePosition(reel, row + 1, beyond)).XY();
}

std::vector<Vec2> LinesManager::PointsOf(int index) const {
  // A machine whose reels grow has other lines at each height.
  std::span<const Line> played = PlayedMachine().PlayedLines();
  // Lines were made for the machine's full number, but fewer may be played at this height. One
  // left over gets no points, and so draws nothing.
  if (index >= static_cast<int>(played.size())) return {};
  const Line& line = played[index];
  std::vector<Vec2> points;
  // Where reels of one row stand in lines, a pay line names those that it crosses.
  const int crossed = MachineLook::Current().reelsPerLine;
  if (crossed == 0) {
    int last = PlayedMachine().numberOfReels - 1;
    // Goes one reel past each side: five reels give seven points, -1 to 5. The clamp gives the
    // outer two the rows of reels 0 and 4, so the line's ends run out level.
    for (int reel = -1; reel <= last + 1; ++reel) {
      points.push_back(PointOf(reel, line[std::clamp(reel, 0, last)]));
    }
    return points;
  }
  // Here the entries of a line are reels, not rows, and each such reel has row 0 only.
  for (int i = 0; i < crossed; ++i) points.push_back(PointOf(line[i], 0));
  // A share of the whole span. With points at 0, 100 and 200 and a distance of 0.5, it is 200 *
  // 0.25 = 50, half a column, and the line runs from -50 to 250.
  Vec2 beyond = (points.back() - points[0]) * (extendLineDistance / 2);
  points.insert(points.begin(), points[0] - beyond);
  points.push_back(points.back() + beyond);
  return points;
}

void LinesManager::ResetLinesPosition() {
  for (std::size_t i = 0; i < lines_.size(); ++i) {
    lines_[i]->linePoints = PointsOf(static_cast<int>(i));
  }
}

// --- colours

Colour LinesManager::GetLineColor(int index) const {
  WinBoxes* boxes = WinBoxes::Instance();
  if (lineColor.empty() || (boxes && boxes->useCustomWinLineColorFromMachine())) {
    return MachineLook::Current().winLineColor;
  }
  return lineColor[index % lineColor.size()];
}

Colour LinesManager::GetWinColor(int lineIndex) const {
  // Fully transparent, so that whoever tints with it shows no colour for wins without lines.
  return IsMechanicalWinType(PlayedMachine().spinType) ? Colour{0, 0, 0, 0}
                                                       : GetLineColor(lineIndex);
}

bool LinesManager::IsMechanicalWinType(SpinType spinType) {
  const MachineLook& look = MachineLook::Current();
  return look.GetWinLineStyleFromSpinType(spinType) == WINLINE_STYLE::MECHANICAL;
}

void LinesManager::RefreshLineColors() {
  for (std::size_t i = 0; i < lines_.size(); ++i) {
    // From an index that counts from 0 to a line that counts from 1.
    lines_[i]->colour = GetLineColor(static_cast<int>(i) + 1);
  }
}

// --- showing

void LinesManager::ShowLine(int indexNumber, float delay) {
  if (indexNumber < 0 || indexNumber >= static_cast<int>(lines_.size())) return;
  // Worked out at each showing, as the reels may have changed their height since the last one.
  lines_[indexNumber]->linePoints = PointsOf(indexNumber);
  lines_[indexNumber]->SetLineActive(true, delay);
}

void LinesManager::HideLine(int indexNumber) {
  if (indexNumber < 0 || indexNumber >= static_cast<int>(lines_.size())) return;
  lines_[indexNumber]->SetLineActive(false);
}

void LinesManager::HideAllLines() {
  for (LineMaker* line : lines_) line->SetLineActive(false);
}

void LinesManager::ShowLinesPreview(int lineNumber) {
  if (auto* cycler = ReelWinCycler::Instance()) cycler->HideWinnings();
  if (auto* boxes = WinBoxes::Instance()) boxes->DarkenReels();
  // Such machines still lose their shown winnings and have their reels darkened, but get no lines.
  if (MachineLook::Current().normalSpinsWinStyle == WINLINE_STYLE::MECHANICAL) return;
  for (int i = 0; i < static_cast<int>(lines_.size()); ++i) {
    // With 3, indices 0 to 2 are shown and the rest hidden; 0 hides them all.
    if (i < lineNumber)
      ShowLine(i);
    else
      HideLine(i);
  }
}

void LinesManager::ShowRoot(bool show) {
  if (linesRoot) linesRoot->SetActive(show);
}

void LinesManager::SetLit(int reel, int row, bool lit) {
  // No change spares the rebuilding. The root is needed because PointOf measures in its space.
  if (lit_.Has(reel, row) == lit || !linesRoot) return;
  lit_.Set(reel, row, lit);
  litCells_.clear();
  const MachineLook& look = MachineLook::Current();
  // A cell 200 wide cuts a hole of 180, so a line reaches 10 into it from either side.
  Vec2 size{look.CellWidth() - kOverlap, look.CellHeight() - kOverlap};
  for (int x = 0; x < PlayedMachine().numberOfReels; ++x) {
    for (int y = 0; y < PlayedMachine().numberOfRows; ++y) {
      if (lit_.Has(x, y)) litCells_.push_back(Rect::Around(PointOf(x, y), size));
    }
  }
}
