#include "game/lobby/help/PaytablePages.h"

#include <algorithm>

#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/help/PaytableSpriteCluster.h"
#include "runtime/draw/Canvas.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TableLayout.h"

// --- PaytablePage

REGISTER_COMPONENT(PaytablePage, Component)
void PaytablePage::Describe(ClassTable<PaytablePage>& t) {
  t.Field("grid", &PaytablePage::grid).Field("itemTemplate", &PaytablePage::itemTemplate);
}

void PaytablePage::OnEnabled() {
  const SlotMachine* machine = SlotsEngine::Instance()->machine();
  if (!machine || !grid) return;
  while (!grid->Children().empty()) grid->Children().back()->DestroyNow();
  Fill(*machine);
  if (auto* layout = grid->Get<Layout>()) layout->Arrange();
  if (auto* view = grid->GetAbove<ScrollView>()) {
    view->Measure();
    view->Jump(0);
  }
}

template <class T>
T* PaytablePage::AddItem() {
  Object* made = Template::Make(itemTemplate, grid);
  return made ? made->Get<T>() : nullptr;
}

// --- PaytableDisplayPage

REGISTER_COMPONENT(PaytableDisplayPage, PaytablePage)
void PaytableDisplayPage::Describe(ClassTable<PaytableDisplayPage>& t) {
  t.Field("classicTemplate", &PaytableDisplayPage::classicTemplate)
      .Field("cell", &PaytableDisplayPage::cell)
      .Field("classicCell", &PaytableDisplayPage::classicCell)
      .Field("payoutMulti", &PaytableDisplayPage::payoutMulti);
}

void PaytableDisplayPage::Fill(const SlotMachine& machine) {
  std::vector<std::string> order = machine.paytableOrder();
  bool classic = std::ranges::any_of(
      order, [](const std::string& entry) { return entry.find(':') != entry.npos; });
  if (classic) itemTemplate.swap(classicTemplate);
  float scale = 1;
  if (auto* layout = grid->Get<GridLayout>()) {
    layout->cell = classic ? classicCell : cell;
    // All at a glance, where they needn't become much smaller for it.
    Vec2 room = grid->GetAbove<ScrollView>()->Size();
    auto perLine = [&] { return std::max(1, static_cast<int>(room.x / (layout->cell.x * scale))); };
    auto fits = [&] {
      int lines = (static_cast<int>(order.size()) + perLine() - 1) / perLine();
      return static_cast<float>(lines) * layout->cell.y * scale <= room.y;
    };
    while (!fits() && scale > 0.8f) scale -= 0.01f;
    if (!fits()) scale = 1;
    layout->perLine = perLine();
    layout->cell = layout->cell * scale;
    layout->centre = Centring::Horizontal;
    layout->centresLines = true;
  }
  for (const std::string& entry : order) {
    auto* item = AddItem<PaytableSpriteCluster>();
    if (!item) continue;
    item->Owner()->SetScale({scale, scale, 1});
    item->Init(entry, payoutMulti);
  }
  if (classic) itemTemplate.swap(classicTemplate);
}

// --- PaytableFocusPage

REGISTER_COMPONENT(PaytableFocusPage, PaytablePage)
void PaytableFocusPage::Fill(const SlotMachine& machine) {
  for (const FocusInfo& info : machine.paytableFocusPageInfo) {
    if (auto* item = AddItem<PaytableFocusedItem>()) {
      item->SetInfo(info.symbolName, info.localizationText(), info.header());
    }
  }
}

REGISTER_COMPONENT(PaytableFocusedItem, Component)
void PaytableFocusedItem::Describe(ClassTable<PaytableFocusedItem>& t) {
  t.Field("symbol", &PaytableFocusedItem::symbol)
      .Field("headerLabel", &PaytableFocusedItem::headerLabel)
      .Field("detailLabel", &PaytableFocusedItem::detailLabel);
}
void PaytableFocusedItem::SetInfo(const std::string& symbolName, const std::string& details,
                                  const std::string& header) {
  if (symbol) symbol->Get<Sprite>()->SetPicture("machine/" + symbolName);
  if (headerLabel) headerLabel->SetText(header);
  if (detailLabel) detailLabel->SetText(details);
}

// --- LinesPageInfo

REGISTER_COMPONENT(LinesPageInfo, PaytablePage)
void LinesPageInfo::Describe(ClassTable<LinesPageInfo>& t) {
  t.Field("header", &LinesPageInfo::header).Field("detail", &LinesPageInfo::detail);
}

void LinesPageInfo::Fill(const SlotMachine& machine) {
  const auto& pages = machine.paytableLineInfo;
  if (header) header->SetText(pages.empty() ? "" : pages.front().header);
  if (detail) detail->SetText(pages.empty() ? "" : pages.front().detail);
  if (auto* table = grid->Get<TableLayout>()) table->columns = machine.waysPay ? 3 : 8;
  if (machine.waysPay) return AddWays(machine);
  for (const Line& line : machine.PlayedLines()) AddBoard(machine, line);
}

LineHelpBlock* LinesPageInfo::AddBoard(const SlotMachine& machine, const Line& line) {
  constexpr Colour kColours[] = {{1, 0.3f, 0.35f}, {1, 0.75f, 0.15f}, {0.3f, 0.85f, 0.35f},
                                 {0.25f, 0.7f, 1}, {0.75f, 0.4f, 1},  {1, 0.45f, 0.75f}};
  std::size_t number = grid->Children().size();
  auto* board = AddItem<LineHelpBlock>();
  if (board) {
    board->Init(line, machine.numberOfReels, machine.VisibleRows(0),
                kColours[number % std::size(kColours)]);
  }
  return board;
}

// Where there are no lines, a few wins tell it best: any place on each reel will do.
void LinesPageInfo::AddWays(const SlotMachine& machine) {
  constexpr int kPlaces[] = {2, 0, 1, 3, 0, 1, 2, 0, 3, 1, 2, 0};
  constexpr int kExamples = 6;
  for (int i = 0; i < kExamples; ++i) {
    Line win;
    win.fill(-1);
    int length = std::min(machine.numberOfReels, 3 + i % 3);
    for (int reel = 0; reel < length; ++reel) {
      win[static_cast<std::size_t>(reel)] =
          static_cast<std::int8_t>(kPlaces[reel + i] % machine.VisibleRows(reel));
    }
    if (LineHelpBlock* board = AddBoard(machine, win)) board->size = board->size * 2.35f;
  }
}

REGISTER_COMPONENT(LineHelpBlock, Widget)
void LineHelpBlock::Init(const Line& line, int reels, int rows, Colour lineColour) {
  line_ = line, reels_ = reels, rows_ = rows, lineColour_ = lineColour;
}

void LineHelpBlock::Draw(Canvas& canvas) {
  if (reels_ == 0 || rows_ == 0) return;
  constexpr Colour kEmpty{1, 1, 1, 0.16f};
  constexpr float kGap = 3;
  Rect area = Area();
  float cell =
      std::min(area.width / static_cast<float>(reels_), area.height / static_cast<float>(rows_));
  Vec2 middle = area.Centre();
  for (int reel = 0; reel < reels_; ++reel) {
    for (int row = 0; row < rows_; ++row) {
      Vec2 at =
          middle + Vec2{cell * (static_cast<float>(reel) - static_cast<float>(reels_ - 1) / 2),
                        cell * (static_cast<float>(rows_ - 1) / 2 - static_cast<float>(row))};
      canvas.Draw(Picture::Plain(), Owner()->World(), Rect::Around(at, {cell - kGap, cell - kGap}),
                  {line_[static_cast<std::size_t>(reel)] == row ? lineColour_ : kEmpty});
    }
  }
}
