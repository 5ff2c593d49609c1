/*
 * Builds the resting cells of one reel, places them and sets what they show. Init must run first,
 * since it stores the reel that heights, depths and symbol lookups depend on, and fills symbols_.
 * SetSymbol then fills a cell, and StackSymbols moves the cells afterwards where symbols differ in
 * height. Calls that take a row add one to reach the cell, while GetSymbolByIndex takes the cell
 * itself. A second pool, grown on demand, serves SetScrollingSymbols. A cell that could not be
 * made stays in its vector as null, so the others keep their index.
 */
#include "game/reels/reel/Reel2DSymbolsStrip.h"

#include <cstdlib>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/reel/SymbolColorSet.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(Reel2DSymbolsStrip, Component)

void Reel2DSymbolsStrip::Describe(ClassTable<Reel2DSymbolsStrip>& t) {
  t.Field("symbolsRoot", &Reel2DSymbolsStrip::symbolsRoot_);
  t.Field("symbolBackgroundsRoot", &Reel2DSymbolsStrip::symbolBackgroundsRoot_);
}

namespace {
constexpr int kStripDepth = 200, kLineSymbol = 5, kSpecialSymbol = 10;
constexpr int kTileDepth = 100;
}  // namespace

// The rows that the reel has stand around its middle; further ones lie below, out of sight.
float Reel2DSymbolsStrip::HeightOf(float index) const {
  // With 3 rows the middle is (3 + 1) / 2 = 2, so cell 2 stands at 0, cell 0 at +2 spacings and
  // cell 4 at -2. Y grows upwards, hence the minus sign.
  int rows = PlayedMachine().ReelHeight(reel_->reelNumber);
  return -MachineLook::Current().symbolSpacing * (index - static_cast<float>(rows + 1) / 2);
}

ReelSymbol* Reel2DSymbolsStrip::MakeSymbol(const std::string& name, int row) {
  Object* cell = Template::Make("reels/ReelSymbol", symbolsRoot_);
  ReelSymbol* symbol = cell ? cell->Get<ReelSymbol>() : nullptr;
  if (!symbol) {
    // The caller gets null after the log entry and must cope with a missing cell.
    Log::Error(Str("No symbol for ", name, " of ", reel_->Name()));
    return nullptr;
  }
  cell->SetName(name);
  symbol->SetupReelPos(reel_->reelNumber, row);
  return symbol;
}

void Reel2DSymbolsStrip::Init(Reel* parentReel) {
  // Set before the loop, because MakeSymbol and HeightOf both read it.
  reel_ = parentReel;
  symbolColorSet_ = Scenes::Find<SymbolColorSet>();
  const std::string& tile = MachineLook::Current().backgroundTileTemplate;
  // One cell more at each end of the visible rows: 3 rows give 5 cells, for rows -1 to 3.
  int count = PlayedMachine().numberOfRows + 2;
  symbols_.resize(count);
  for (int i = 0; i < count; ++i) {
    ReelSymbol* symbol = MakeSymbol(Str("s", i), i - 1);
    // The slot stays null instead of being dropped, so cell i still belongs to row i - 1.
    if (!symbol) continue;
    symbols_[i] = symbol;
    Vec2 place{0, HeightOf(static_cast<float>(i))};
    symbol->Owner()->SetPosition(place);
    if (auto* animated = symbol->Get<AnimatedReelSymbol>()) {
      animated->SetupReelPos(reel_->reelNumber, i - 1, false);
    }
    // A look that names no tile template gets no tiles, and backgroundTile stays unset on its
    // symbols.
    if (tile.empty()) continue;
    if (Object* made = Template::Make(tile, symbolBackgroundsRoot_)) {
      made->SetName(Str("s-BG", i));
      made->SetPosition(place);
      symbol->backgroundTile = made->Get<Sprite>();
      // Below the strip's symbols, whose depths start from kStripDepth.
      if (symbol->backgroundTile) symbol->backgroundTile->depth = kTileDepth;
    }
  }
}

void Reel2DSymbolsStrip::SetSymbol(const std::string& spriteName, int position) {
  int i = position + 1;
  ReelSymbol* symbol = GetSymbolByIndex(i);
  if (!symbol) return;
  const MachineFront& machine = PlayedMachine();
  bool isLine = machine.IsLineSymbol(Symbol::Parse(spriteName));
  // Special symbols lie above the others, lower rows above upper ones.
  int depth =
      machine.numberOfReels * machine.numberOfRows + (isLine ? kLineSymbol : kSpecialSymbol);
  const MachineTypeDefinition& looks = MachineTypeDefinition::Current();
  // With 5 reels and 3 rows, a line symbol in row 0 is cell 1 and gets 15 + 5 + 1 = 21, then 221
  // with kStripDepth. With upperSymbolsAbove it gets 219, so the order of the rows turns round.
  depth += looks.upperSymbolsAbove ? -i : i;
  if (std::ranges::count(looks.wideSymbols, spriteName) > 0) {
    // Wide symbols are lifted more the further left their reel is, so they cover their right
    // neighbours: with 5 reels the first term is 25 on reel 0 and 5 on reel 4.
    depth += machine.numberOfReels * (machine.numberOfReels - reel_->reelNumber) + i + 5;
  }
  symbol->SetSprite(spriteName, depth + kStripDepth, true, true);
  if (symbol->backgroundTile && symbolColorSet_) {
    symbol->backgroundTile->colour = symbolColorSet_->GetColor(spriteName);
  }
}

// Keeps the middle cell in place and works outwards, setting each cell against its neighbour so
// that their edges touch. It reads the names of the pictures shown, so the symbols must be set
// before.
void Reel2DSymbolsStrip::StackSymbols() {
  const MachineTypeDefinition& looks = MachineTypeDefinition::Current();
  if (looks.symbolHeights.empty()) return;
  auto heightOf = [&](int i) {
    return MachineLook::Current().symbolSpacing * looks.HeightOf(symbols_[i]->SpriteName());
  };
  int count = static_cast<int>(symbols_.size()), middle = count / 2;
  for (int step : {-1, 1}) {  // up, then down from the middle
    float y = symbols_[middle]->Owner()->Position().y;
    for (int i = middle + step; i >= 0 && i < count; i += step) {
      // Two half heights lie between two centres: at a spacing of 100, heights of 1 and 2 put them
      // 150 apart. Going up, step is -1 and y grows.
      y -= static_cast<float>(step) * (heightOf(i - step) + heightOf(i)) / 2;
      symbols_[i]->Owner()->SetPosition(Vec2{0, y});
    }
  }
}

ReelSymbol* Reel2DSymbolsStrip::GetSymbolByIndex(int index) const {
  // An index outside the strip gives null, as does a cell that could not be made; callers test for
  // both at once.
  bool known = index >= 0 && index < static_cast<int>(symbols_.size());
  return known ? symbols_[index].Get() : nullptr;
}

void Reel2DSymbolsStrip::SetAlpha(float alpha) {
  for (ReelSymbol* symbol : symbols_) symbol->SetAlpha(alpha);
}

void Reel2DSymbolsStrip::HideSymbol(int pos) {
  if (WinBoxes::Instance()->hideBackgroundSymbolWhenHighlighting) setSymbolActive(pos, false);
}
void Reel2DSymbolsStrip::ShowSymbol(int pos) {
  if (WinBoxes::Instance()->hideBackgroundSymbolWhenHighlighting) setSymbolActive(pos, true);
}
void Reel2DSymbolsStrip::setSymbolActive(int pos, bool state) {
  // The tile is an object of its own and not part of the cell, so it stays as it is.
  if (ReelSymbol* symbol = GetSymbolByIndex(pos + 1)) symbol->SetActive(state);
}

void Reel2DSymbolsStrip::SetPeripherierySymbolsVisible(bool state) {
  // Needs the cells from Init, as front and back have no meaning on an empty vector.
  for (ReelSymbol* symbol : {symbols_.front().Get(), symbols_.back().Get()}) {
    if (!symbol) continue;
    symbol->SetActive(state);
    if (symbol->backgroundTile) symbol->backgroundTile->SetActive(state);
  }
}

void Reel2DSymbolsStrip::SwapSymbol(int pos, const std::string& to, bool animated,
                                    AnimatedSwapStyle animatedStyle, bool skipAnimate) {
  ReelSymbol* symbol = GetSymbolByIndex(pos + 1);
  if (!symbol) return;
  // This form of SetSprite keeps the depth that the symbol already has.
  if (!animated) return symbol->SetSprite(to, true, true);
  if (auto* swap = symbol->Get<AnimatedReelSymbol>()) swap->Play(to, animatedStyle, skipAnimate);
}

void Reel2DSymbolsStrip::ExplodeSymbol(int pos, const std::string& to) {
  ReelSymbol* symbol = GetSymbolByIndex(pos + 1);
  auto* animated = symbol ? symbol->Get<AnimatedReelSymbol>() : nullptr;
  // A cell that already shows the wanted symbol does not explode.
  if (animated && symbol->SpriteName() != to) animated->PlayExplosion(to);
}

void Reel2DSymbolsStrip::PoolSymbols(int count) {
  // Starts at the present size, so earlier cells are used again and the pool never shrinks here.
  for (int i = static_cast<int>(scrollingSymbols_.size()); i < count; ++i) {
    scrollingSymbols_.emplace_back(MakeSymbol(Str("scrollingSymbol ", i), -1));
  }
}

void Reel2DSymbolsStrip::SetScrollingSymbols(int symbolsCount, int offset) {
  const MachineFront& machine = PlayedMachine();
  int step = symbolsCount < 0 ? -1 : 1, count = std::abs(symbolsCount);
  PoolSymbols(count);
  // The symbols carry on where the strip ends. With 3 rows and offset 0, a count of 2 takes rows 4
  // and 5 for cells 5 and 6, below the strip; a count of -2 takes rows -2 and -3 for cells -1 and
  // -2, above it.
  int row = offset + step + (step < 0 ? -1 : machine.numberOfRows);
  int next = step < 0 ? -1 : machine.numberOfRows + 2;  // the cell that would follow the last
  for (int i = 0; i < static_cast<int>(scrollingSymbols_.size()); ++i, row += step) {
    ReelSymbol* symbol = scrollingSymbols_[i];
    if (!symbol) continue;
    // Cells left over from a larger count are switched off; a count of 0 switches off the whole
    // pool.
    symbol->SetActive(i < count);
    if (i >= count) continue;
    symbol->SetSprite(machine.GetSymbol(reel_->reelNumber, row).ToText(), true, true);
    symbol->Owner()->SetPosition(Vec2{0, HeightOf(static_cast<float>(next + i * step))});
  }
}

void Reel2DSymbolsStrip::OnShow() {
  for (ReelSymbol* symbol : symbols_) {
    if (symbol) symbol->OnReelColunmStop();
  }
}
