#pragma once
// What the staff's overlays lay over each reel (ReelOverlays.h).
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/engine/machine/Grid.h"
#include "runtime/scene/Component.h"

class CheckBox;
class Label;
class Sprite;

// As large as its reel. Its object stands on a cell, and the rows go down from there.
class DebugReelColumn : public Component {
 public:
  static void Describe(ClassTable<DebugReelColumn>& t);

  virtual void Init(int reel);
  void PrepAnchor(int column, int row);

 protected:
  Vec2 CellPlace(int row) const;

  int reelNumber = 0, numberOfRows = 3;
  Ref<Sprite> ground_;
};

// The reel's strip, to be turned to a stop by dragging, by the wheel or by its arrows.
class DebugFixedLineReel : public DebugReelColumn {
 public:
  static void Describe(ClassTable<DebugFixedLineReel>& t);
  static int Mod(int x, int m) { return (x % m + m) % m; }

  void Init(int reel) override;
  void ShowStrip(std::vector<Symbol> strip, int stop, bool checked);

  int GetCurrentReelStop() const;  // what the first row shows; 0 without a strip
  bool IsChecked() const;
  CheckBox* checkBox() const { return checkBox_; }

  // Each ticks the box.
  void Turn(int steps);
  void CentreOn(Symbol symbol);  // the next such, if the strip has one

  void OnDrag(Vec2 by);
  void OnScroll(Vec2 steps) { Turn(steps.y > 0 ? -1 : 1); }
  void OnFrame() override;

 private:
  int PosZeroOffsetFromCenter() const { return (numberOfRows % 2 == 0) - numberOfRows / 2; }

  Ref<Object> window_;
  Ref<Label> stopLabel_;
  Ref<CheckBox> checkBox_;
  std::vector<Ref<Sprite>> cells_;  // one more above and below than there are rows
  std::vector<Symbol> strip_;
  int centred_ = 0;
  float slip_ = 0;  // rows by which the strip is drawn above its place
};

// One reel's part of a grid of the machine.
class DebugReelArrayDisplay : public DebugReelColumn {
 public:
  static void Describe(ClassTable<DebugReelArrayDisplay>&) {}

  void Init(int reel) override;
  void SetTextArray(const SymbolGrid& symbols);
  void SetTextArray(const Grid<int>& numbers);
  void SetTextArray(CellSet flags);
  void SetText(int row, const std::string& text);  // rows that it hasn't are ignored

 private:
  std::vector<Ref<Label>> labels_;
};

// How the reel's spin stands.
class DebugReelInfoDisplay : public DebugReelColumn {
 public:
  static void Describe(ClassTable<DebugReelInfoDisplay>& t);

  void Init(int reel) override;
  void OnLateFrame() override;

 private:
  Ref<Label> label_;
};

// A button that goes through the machine's symbols, and tells its receiver.
class SetPopupListChoicesToAvailableSymbols : public Component {
 public:
  static void Describe(ClassTable<SetPopupListChoicesToAvailableSymbols>& t);

  Ref<Object> eventReceiver;
  std::string functionName;

  void Setup(Object* receiver);
  void SetSymbol(const std::string& name);  // the first one, if the machine has none such
  std::string GetSymbol() const { return allSymbols.empty() ? "07" : allSymbols[selection]; }
  void OnClick();
  void OnStart() override;

 private:
  void UpdateLabel();

  std::vector<std::string> allSymbols;
  std::size_t selection = 0;
  std::string cachedSymbolToSet;
};
