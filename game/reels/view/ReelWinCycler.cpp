/*
 * Gathers the wins of a spin in a list, shows them together and then one at a time. ShowWinnings
 * fills the list from clusters, ways or lines and starts the clock; OnFrame runs it down and lets
 * ChangeWin move to the next win. When another free spin or respin follows, the wins are cleared
 * away once instead of taking turns. ShowWinnings only adds to the list, so HideWinnings has to
 * empty it and reset the index before the wins of the next spin.
 */
#include "game/reels/view/ReelWinCycler.h"

#include <algorithm>
#include <utility>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/LinesManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/ui/behaviours/FullScreenSlots.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(ReelWinCycler, Component)

void ReelWinCycler::Describe(ClassTable<ReelWinCycler>& t) {
  t.Field("cycleTimeDuration", &ReelWinCycler::cycleTimeDuration);
  t.Field("initialResultsSpeed", &ReelWinCycler::initialResultsSpeed);
  t.Field("cycleSpeed", &ReelWinCycler::cycleSpeed);
  t.Call(kSlotsEnginePostspin, &ReelWinCycler::OnSlotsEngine_Postspin);
}

namespace {

constexpr float kNextLineLater = 0.07f;  // lines that show together start one after the other
constexpr int kLinesInTurn = 8;

// Another spin follows by itself, so that there is no time for single wins.
bool IsFreeSpinOrRespin() {
  return FreeSpinSlots::Status() == FreeSpinStatus::InProgress && IsFeatureNext();
}

}  // namespace

// Mechanical wins get a fully transparent highlight; the win's own colour stays stored.
Colour ReelWinProperties::highlightColor() const {
  return LinesManager::IsMechanicalWinType(PlayedMachine().spinType) ? Colour{0, 0, 0, 0} : colour;
}

void ReelWinCycler::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, kSlotsEnginePostspin);
}

// --- the wins of a spin

void ReelWinCycler::ShowWinnings() {
  // A handler that gives a list of clusters replaces ways and lines even if that list is empty;
  // only null lets the machine's own wins through.
  if (auto* clusters = ReelsManager::Instance()->currentmachineReelsHandler()->ClusterWins())
    AddCellWins(*clusters);
  else if (PlayedMachine().waysPay)
    AddCellWins(PlayedMachine().waysWinningSymbols);
  else
    AddLineWins();
  cyclingEnabled_ = showingAllWins_ = true;
  // The speed divides the time, so a higher one shortens it: 2 seconds at a speed of 0.5 would
  // last 4.
  currentCyclingTimeLeft_ = cycleTimeDuration / initialResultsSpeed;
  onAllWinsHighlighted.Emit();
}

void ReelWinCycler::AddLineWins() {
  LinesManager* lines = LinesManager::Instance();
  // Not its number of lines, which may be that of the next spin by now.
  for (int line = 0; line < std::ssize(PlayedMachine().lineWinningSymbols); ++line) {
    // Lines that pay nothing are left out, but the others keep their numbers, so a position in the
    // list is not a line number.
    if (PlayedMachine().lineCreditValues[line].Sign() <= 0) continue;
    std::vector<SymbolCoordinates> cells;
    for (int reel = 0; reel < PlayedMachine().numberOfReels; ++reel) {
      int row = PlayedMachine().lineWinningSymbols[line][reel];
      // A negative row marks a reel that has no part in this line's win.
      if (row >= 0) cells.push_back({reel, row});
    }
    AddWinProperty({.reelSymbolPos = std::move(cells),
                    .colour = lines ? lines->GetLineColor(line + 1) : Colour(),
                    .lineNumber = line + 1});
  }
}

void ReelWinCycler::AddCellWins(const std::vector<CellSet>& wins) {
  for (CellSet win : wins) {
    std::vector<SymbolCoordinates> cells;
    for (int reel = 0; reel < PlayedMachine().numberOfReels; ++reel) {
      for (int row = 0; row < PlayedMachine().numberOfRows; ++row) {
        if (win.Has(reel, row)) cells.push_back({reel, row});
      }
    }
    if (cells.empty()) continue;
    Random& random = Random::Looks();
    Colour colour{random.Range(0, 1), random.Range(0, 1), random.Range(0, 1), 1};
    AddWinProperty({.reelSymbolPos = std::move(cells), .colour = colour});
  }
}

void ReelWinCycler::AddWinProperty(ReelWinProperties added) {
  // Taken before the push, so it is the position the new win is about to have.
  int index = ReelWinPropCount();
  reelWinProps_.push_back(std::move(added));
  const ReelWinProperties& win = reelWinProps_.back();
  WinBoxes* boxes = WinBoxes::Instance();
  if (!boxes) return;
  // A box is tied to its win either by line number or by position in the list; line wins get -1
  // for the position.
  for (SymbolCoordinates cell : win.reelSymbolPos) {
    boxes->AddWinBox({.reel = cell.column,
                      .row = cell.row,
                      .lineNumber = win.lineNumber,
                      .colour = win.highlightColor(),
                      .reelWinIndex = win.lineNumber > 0 ? -1 : index,
                      .cycleWithOthers = win.cyclWithOthers});
  }
  if (win.lineNumber > 0 && boxes->showAllWinLinesOnWin) {
    // Lines start 0.07 seconds apart: the third, at index 2, waits 0.14, and from index 8 on all
    // wait 0.56. This must stay the last use of win, since its showAction may add wins and move
    // the list.
    ShowReelWin(win, kNextLineLater * static_cast<float>(std::min(index, kLinesInTurn)));
  }
}

void ReelWinCycler::HideWinnings() {
  // The list is emptied before the first hideAction runs, so an action that adds a win does not
  // disturb the loop.
  for (const ReelWinProperties& win : std::exchange(reelWinProps_, {})) HideReelWin(win);
  cyclingEnabled_ = showingAllWins_ = false;  // until ShowWinnings, whatever is added before
  currentCyclingTimeLeft_ = 0;
  currentCyclingIndex_ = 0;
  if (auto* lines = LinesManager::Instance()) lines->HideAllLines();
  if (auto* reels = ReelsManager::Instance()) reels->StopAllBlinks();
  if (auto* boxes = WinBoxes::Instance()) boxes->HideAll(true);
}

// The pointer holds only until the list changes.
const ReelWinProperties* ReelWinCycler::GetReelWinPropertyByIndex(int index) const {
  return index >= 0 && index < ReelWinPropCount() ? &reelWinProps_[index] : nullptr;
}

// --- one win

void ReelWinCycler::ShowReelWin(const ReelWinProperties& win, float delay) {
  LinesManager* lines = LinesManager::Instance();
  if (win.lineNumber > 0 && lines && MachineTypeDefinition::Current().drawsLines) {
    if (LinesManager::IsMechanicalWinType(PlayedMachine().spinType))
      lines->HideLine(win.lineNumber - 1);
    else
      lines->ShowLine(win.lineNumber - 1, delay);
  }
  // The action is copied out first, so that it stays alive while it runs even if the win it came
  // from is moved.
  if (auto show = win.showAction) show();  // it may add wins, and so move this one
}

void ReelWinCycler::HideReelWin(const ReelWinProperties& win) {
  if (auto* lines = LinesManager::Instance()) lines->HideLine(win.lineNumber - 1);
  if (auto hide = win.hideAction) hide();
}

// --- in turn

void ReelWinCycler::OnFrame() {
  // These returns come before the clock is reduced, so time stands still while the reels are
  // hidden or a big win plays, and the wins get their full time afterwards.
  if (reelWinProps_.empty() || FullScreenSlots::isHidingReels()) return;
  // What a celebration has covered is still to be seen after it.
  if (const auto* reels = ReelsManager::Instance(); reels && reels->playingBigWinEffect) return;
  currentCyclingTimeLeft_ -= Time::Delta();
  if (currentCyclingTimeLeft_ > 0) return;
  LinesManager* lines = LinesManager::Instance();
  WinBoxes* boxes = WinBoxes::Instance();
  if (IsFreeSpinOrRespin()) {
    // The flag makes this happen once; on later frames there is nothing left to hide. The list
    // itself is kept.
    if (!showingAllWins_) return;
    showingAllWins_ = false;
    if (boxes) boxes->HideAll(true);
    if (lines) lines->HideAllLines();
    return;
  }
  if (!cyclingEnabled_) return;
  currentCyclingTimeLeft_ = cycleTimeDuration / cycleSpeed;
  if (showingAllWins_) {
    if (PlayedMachine().waysPay && !MachineLook::Current().IsAnimated) {
      if (boxes) boxes->HideOnlyCyclingWins(true);
    } else if (lines) {
      lines->HideAllLines();
    }
  }
  // showingAllWins_ stays true here and the index does not move, so single wins never get their
  // turn on such a machine.
  if (PlayedMachine().alwaysShowAllWins) return;
  showingAllWins_ = false;
  ChangeWin();
}

void ReelWinCycler::ChangeWin() {
  int count = ReelWinPropCount();
  // Also catches an empty list, for which the modulo below would divide by zero.
  if (currentCyclingIndex_ >= count) {
    Log::Error(
        Str("currentCyclingIndex: ", currentCyclingIndex_, " is out of range Length: ", count));
    return;
  }
  if (count == 1) cyclingEnabled_ = false;  // shown once more, and stays
  HideReelWin(reelWinProps_[currentCyclingIndex_]);
  int last = currentCyclingIndex_;
  // Skips wins without cells. With three wins the index goes 0, 1, 2, 0; coming back to where it
  // started ends the search, which would otherwise never stop if all were empty.
  do {
    currentCyclingIndex_ = (currentCyclingIndex_ + 1) % count;
  } while (reelWinProps_[currentCyclingIndex_].reelSymbolPos.empty() &&
           currentCyclingIndex_ != last);
  ShowReelWin(reelWinProps_[currentCyclingIndex_]);
  onWinLineHighlighted.Emit();
}

// With the flag off, OnFrame leaves its branch for free spins and respins without hiding anything,
// until ShowWinnings sets the flag again.
void ReelWinCycler::OnSlotsEngine_Postspin() {
  if (!IsFreeSpinOrRespin()) return;
  showingAllWins_ = false;
  currentCyclingTimeLeft_ = cycleTimeDuration / initialResultsSpeed;
}

// The time left may show as negative, because OnFrame goes on subtracting while the wins of a free
// spin or respin wait in the list.
std::string ReelWinCycler::GetDebugInfo() const {
  std::string info = Str("reelWinProps: <b>", ReelWinPropCount(), "</b>");
  if (reelWinProps_.empty()) return info + "\n\n";
  if (showingAllWins_) info += " (Showing All...)";
  return Str(info, "\n\ncurrentCyclingIndex: <b>", currentCyclingIndex_, "</b>\n  t-: <b>",
             currentCyclingTimeLeft_, "</b>");
}
