/*
 * Lays out and fills the columns that are drawn over the reels: a strip that can be turned, the
 * cells of a grid, or a reel's own text. Init has to come first, as it takes the size from the
 * played machine and makes the cells that later calls fill. On the strip, turning and dragging
 * only change a position and a slip, from which OnFrame draws the cells. The symbol chooser is a
 * separate button that tells its receiver of a click by calling a named function.
 */
#include "game/debug/reels/ReelColumns.h"

#include <algorithm>
#include <cmath>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/reels/layout/ReelAnchors.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/CheckBox.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

// --- DebugReelColumn

REGISTER_COMPONENT(DebugReelColumn, Component)
void DebugReelColumn::Describe(ClassTable<DebugReelColumn>& t) {
  t.Field("ground", &DebugReelColumn::ground_);
}

void DebugReelColumn::Init(int reel) {
  constexpr float kSeam = 4;
  const MachineLook& look = MachineLook::Current();
  reelNumber = reel;
  numberOfRows = PlayedMachine().ReelHeight(reel);
  ground_->size = {look.gridColumnWidth - kSeam,
                   look.symbolSpacing * static_cast<float>(numberOfRows)};
  // The object stands on the first row, so the middle of the ground is half way to the last. With
  // 3 rows spaced 100 apart, the last is at -200 and the centre at -100.
  ground_->Owner()->SetPosition(CellPlace(numberOfRows - 1) / 2);
}

Vec2 DebugReelColumn::CellPlace(int row) const {
  return {0, -MachineLook::Current().symbolSpacing * static_cast<float>(row)};
}

void DebugReelColumn::PrepAnchor(int column, int row) {
  Get<AnchorToSymbolPosition2D>()->SetParams(column, row + 1);
}

// --- DebugFixedLineReel

REGISTER_COMPONENT(DebugFixedLineReel, DebugReelColumn)
void DebugFixedLineReel::Describe(ClassTable<DebugFixedLineReel>& t) {
  using R = DebugFixedLineReel;
  t.Field("window", &R::window_)
      .Field("stopLabel", &R::stopLabel_)
      .Field("checkBox", &R::checkBox_);
  t.Call("Turn", &R::Turn).Call("OnDrag", &R::OnDrag).Call("OnScroll", &R::OnScroll);
}

void DebugFixedLineReel::Init(int reel) {
  DebugReelColumn::Init(reel);
  // The clip needs the ground's size and place, so the base Init runs before it. It hides the two
  // spare cells until a slip moves them into view.
  window_->Get<Panel>()->clip = Rect::Around(ground_->Owner()->Position().XY(), ground_->size);
  // Three rows make five cells, numbered -1 to 3.
  for (int row = -1; row <= numberOfRows; ++row) {
    Object* cell = Template::Make("debug/StripCell", window_);
    const MachineLook& look = MachineLook::Current();
    cells_.emplace_back(cell->Get<Sprite>())->size = {look.CellWidth(), look.CellHeight()};
    cell->Child("Code")->SetPosition(Vec2{ground_->size.x / 2 - 8, 0});
  }
}

void DebugFixedLineReel::ShowStrip(std::vector<Symbol> strip, int stop, bool checked) {
  strip_ = std::move(strip);
  // The strip's place is kept for the middle row, while a stop names the first. With 3 rows the
  // offset is -1, so stop 10 is kept as 11; with 4 rows it is -1 too, which takes the upper of the
  // two middle rows.
  centred_ = stop - PosZeroOffsetFromCenter();
  checkBox_->SetChecked(checked);
}

int DebugFixedLineReel::GetCurrentReelStop() const {
  // The kept place may run past either end of the strip, and is wrapped only when read. With 3
  // rows and 30 symbols, place 0 gives -1 and so stop 29.
  return strip_.empty()
             ? 0
             : Mod(centred_ + PosZeroOffsetFromCenter(), static_cast<int>(strip_.size()));
}

bool DebugFixedLineReel::IsChecked() const { return checkBox_->IsChecked(); }

void DebugFixedLineReel::Turn(int steps) {
  checkBox_->SetChecked(true);
  centred_ += steps;
  // The slip takes back what the place has gained, so the picture stays put and then glides. It is
  // held within one row because there is just one spare cell at each end; longer turns jump.
  slip_ = std::clamp(slip_ - static_cast<float>(steps), -1.f, 1.f);
}

void DebugFixedLineReel::CentreOn(Symbol symbol) {
  const int length = static_cast<int>(strip_.size());
  // The search starts one step on, so repeated calls go from one match to the next. A symbol that
  // is found only in the middle row costs a full turn and ends at the same stop. Without a match
  // the box stays as it was.
  for (int steps = 1; steps <= length; ++steps) {
    if (strip_[Mod(centred_ + steps, length)] == symbol) return Turn(steps);
  }
}

void DebugFixedLineReel::OnDrag(Vec2 by) {
  slip_ += by.y / (MachineLook::Current().symbolSpacing * Owner()->WorldScale().y);
  // A slip of 0.6 turns the strip by one and becomes -0.4, which draws it at the same height.
  // Below half a row the turn is 0, but the box is still ticked.
  Turn(static_cast<int>(std::round(slip_)));
}

void DebugFixedLineReel::OnFrame() {
  bool isShown = IsChecked() && !strip_.empty();
  window_->SetActive(isShown);
  ground_->SetAlpha(isShown ? 1 : 0.45f);
  stopLabel_->SetAlpha(IsChecked() ? 1 : 0);
  stopLabel_->SetText(strip_.empty() ? "?" : Str(GetCurrentReelStop()));
  if (!isShown) return;
  // After the drag, the slip shrinks by a factor for each frame: 1, 0.7, 0.49 and so on.
  if (!Pointer::IsDragging()) slip_ *= 0.7f;
  for (int row = -1; Sprite * cell : cells_) {
    int place = Mod(GetCurrentReelStop() + row, static_cast<int>(strip_.size()));
    std::string code = strip_[place].ToText(), picture = MachineLook::Picture(code);
    cell->SetPicture(LevelAtlasLoader::HasPicture(picture) ? picture : "");  // blanks have none
    cell->Owner()->Child("Code")->Get<Label>()->SetText(code);
    cell->Owner()->SetPosition(CellPlace(row++) - CellPlace(1) * slip_);
  }
}

// --- DebugReelArrayDisplay

REGISTER_COMPONENT(DebugReelArrayDisplay, DebugReelColumn)

void DebugReelArrayDisplay::Init(int reel) {
  DebugReelColumn::Init(reel);
  for (int row = 0; row < numberOfRows; ++row) {
    Object* cell = Template::Make("debug/ArrayCell", Owner());
    cell->SetName(Str(row));
    cell->SetPosition(CellPlace(row));
    // The row's number stands in the cell until a grid is shown.
    labels_.emplace_back(cell->Get<Label>())->SetText(Str(row));
  }
}

void DebugReelArrayDisplay::SetTextArray(const SymbolGrid& symbols) {
  for (int row = 0; row < numberOfRows; ++row) SetText(row, symbols[reelNumber][row].ToText());
}

void DebugReelArrayDisplay::SetTextArray(const Grid<int>& numbers) {
  for (int row = 0; row < numberOfRows; ++row) SetText(row, Str(numbers[reelNumber][row]));
}

void DebugReelArrayDisplay::SetTextArray(CellSet flags) {
  for (int row = 0; row < numberOfRows; ++row) {
    SetText(row, flags.Has(reelNumber, row) ? "[CCFFCC]T[-]" : "[9999BB]F[-]");
  }
}

void DebugReelArrayDisplay::SetText(int row, const std::string& text) {
  if (row >= 0 && row < std::ssize(labels_)) labels_[row]->SetText(text);
}

// --- DebugReelInfoDisplay

REGISTER_COMPONENT(DebugReelInfoDisplay, DebugReelColumn)
void DebugReelInfoDisplay::Describe(ClassTable<DebugReelInfoDisplay>& t) {
  t.Field("label", &DebugReelInfoDisplay::label_);
}

void DebugReelInfoDisplay::Init(int reel) {
  DebugReelColumn::Init(reel);
  label_->size = ground_->size * 0.92f;
}

void DebugReelInfoDisplay::OnLateFrame() {
  const Reel* reel = ReelsManager::Instance()->GetReel(reelNumber);
  // Without a reel the label keeps its last text.
  if (reel) label_->SetText(reel->GetDebugText());
}

// --- the chooser of symbols

using SymbolChooser = SetPopupListChoicesToAvailableSymbols;

REGISTER_COMPONENT(SetPopupListChoicesToAvailableSymbols, Component)
void SymbolChooser::Describe(ClassTable<SymbolChooser>& t) {
  t.Field("eventReceiver", &SymbolChooser::eventReceiver);
  t.Field("functionName", &SymbolChooser::functionName);
  t.Call("OnClick", &SymbolChooser::OnClick);
}

void SymbolChooser::Setup(Object* receiver) {
  eventReceiver = receiver;
  functionName = "OnPopupChanged";
}

void SymbolChooser::OnStart() {
  for (Symbol symbol : PlayedMachine().allSymbols) allSymbols.push_back(symbol.ToText());
  std::ranges::sort(allSymbols);
  // A name given to SetSymbol before the start was only remembered, as there was no list to find
  // it in; now it can be selected. With no symbols SetSymbol returns early, so the label is
  // updated separately.
  SetSymbol(cachedSymbolToSet);
  UpdateLabel();
}

void SymbolChooser::SetSymbol(const std::string& name) {
  cachedSymbolToSet = name;
  if (allSymbols.empty()) return;
  // A name that isn't found gives an index equal to the size, which the remainder turns into 0.
  selection = (std::ranges::find(allSymbols, name) - allSymbols.begin()) % allSymbols.size();
  UpdateLabel();
}

void SymbolChooser::OnClick() {
  if (allSymbols.empty()) return;
  selection = (selection + 1) % allSymbols.size();
  UpdateLabel();
  // Only a click tells the receiver; SetSymbol changes the choice silently.
  if (eventReceiver) eventReceiver->Call(functionName);
}

void SymbolChooser::UpdateLabel() { Owner()->GetBelow<Label>()->SetText(GetSymbol()); }
