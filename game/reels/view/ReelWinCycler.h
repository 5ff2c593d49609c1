#pragma once
// Shows what a spin has won: all of it together, then one win after the other, round and round
// until the next spin. Lines, ways and clusters come from the machine; features add wins of their
// own:
//
//   ReelWinCycler::Instance()->AddWinProperty({.reelSymbolPos = cells, .rewardValue = prize});
#include <functional>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/reels/reel/SymbolCoordinates.h"
#include "runtime/scene/Signal.h"

// One win: its cells, and how they are shown.
struct ReelWinProperties {
  std::vector<SymbolCoordinates> reelSymbolPos;
  Colour colour;
  int lineNumber = 0;           // from 1; 0 for what is no line
  bool cyclWithOthers = true;   // else its boxes stay while the others take turns
  std::string symbolText = {};  // on its boxes, or else
  Decimal rewardValue = {};     // an amount
  bool abbreviateText = true;
  std::function<void()> showAction = {}, hideAction = {};

  Colour highlightColor() const;  // none where wins show without colours
  bool isDisplayValueEmpty() const { return symbolText.empty() && rewardValue.Sign() <= 0; }
};

class ReelWinCycler : public SceneSingleton<ReelWinCycler> {
 public:
  static void Describe(ClassTable<ReelWinCycler>& t);

  float cycleTimeDuration = 3, initialResultsSpeed = 1, cycleSpeed = 1.5f;
  Signal<> onAllWinsHighlighted, onWinLineHighlighted;

  void ShowWinnings();
  void HideWinnings();
  void AddWinProperty(ReelWinProperties win);
  void ShowReelWin(const ReelWinProperties& win, float delay = 0);
  void HideReelWin(const ReelWinProperties& win);

  const ReelWinProperties* currentCyclingWin() const {
    return GetReelWinPropertyByIndex(currentCyclingIndex_);
  }
  int currentCyclingIndex() const { return currentCyclingIndex_; }
  int ReelWinPropCount() const { return static_cast<int>(reelWinProps_.size()); }
  const ReelWinProperties* GetReelWinPropertyByIndex(int index) const;
  bool showingAllWins() const { return showingAllWins_; }
  std::string GetDebugInfo() const;

  void InitSceneSingleton() override;
  void OnFrame() override;

 private:
  void OnSlotsEngine_Postspin();
  void AddLineWins();
  void AddCellWins(const std::vector<class CellSet>& wins);
  void ChangeWin();

  std::vector<ReelWinProperties> reelWinProps_;
  int currentCyclingIndex_ = 0;
  float currentCyclingTimeLeft_ = 0;
  bool showingAllWins_ = false, cyclingEnabled_ = false;
};
