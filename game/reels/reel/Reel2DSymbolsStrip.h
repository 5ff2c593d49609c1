#pragma once
// The symbols of one reel as they stand: the visible rows, one above the window and one below it.
// Cell 0 is the one above; a visible row r is cell r + 1.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/reels/reel/AnimatedReelSymbol.h"
#include "runtime/scene/Component.h"

class Reel;
class ReelSymbol;
class SymbolColorSet;

class Reel2DSymbolsStrip : public Component {
 public:
  static void Describe(ClassTable<Reel2DSymbolsStrip>& t);
  void Init(Reel* parentReel);

  // Rows from -1, the one above the window, to the one below it.
  void SetSymbol(const std::string& spriteName, int position);
  void StackSymbols();  // on machines whose symbols differ in height, after all are set
  ReelSymbol* GetSymbolByIndex(int index) const;
  const std::vector<Ref<ReelSymbol>>& getSymbols() const { return symbols_; }

  void SetAlpha(float alpha);
  void HideSymbol(int pos);  // while a win box shows it instead, if those want that
  void ShowSymbol(int pos);
  void setSymbolActive(int pos, bool state);
  void SetPeripherierySymbolsVisible(bool state);  // those above and below the window

  void SwapSymbol(int pos, const std::string& to, bool animated, AnimatedSwapStyle animatedStyle,
                  bool skipAnimate);
  void ExplodeSymbol(int pos, const std::string& to);

  // Further cells beyond the window, which a nudge brings in: above it for a count over 0, below it
  // for one under 0.
  void SetScrollingSymbols(int symbolsCount, int offset);
  void PoolSymbols(int count);

  void OnShow();  // the reel has stopped

 private:
  ReelSymbol* MakeSymbol(const std::string& name, int row);
  float HeightOf(float index) const;  // where a cell stands

  Ref<Object> symbolsRoot_, symbolBackgroundsRoot_;
  std::vector<Ref<ReelSymbol>> symbols_, scrollingSymbols_;
  Ref<Reel> reel_;
  Ref<SymbolColorSet> symbolColorSet_;
};
