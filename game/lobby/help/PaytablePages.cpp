/*
 * Fills two kinds of help page: the table of symbols with their prizes, and the list of a
 * machine's features. CreatePaytable copies the symbol order, makes the entries in one or two
 * grids and then evens out their numbers; FitGrid, which the line boards use too, chooses columns
 * and scale. The features page makes its sections when it is created and keeps the index of each
 * one's entry, by which refreshLabelText later writes the texts in the current language.
 */
#include "game/lobby/help/PaytablePages.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/Ways.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/lobby/help/PaytableSprites.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Layout.h"
#include "runtime/widgets/ScrollView.h"

// --- PaytableDisplayPage

REGISTER_COMPONENT(PaytableDisplayPage, Component)
void PaytableDisplayPage::Describe(ClassTable<PaytableDisplayPage>& t) {
  using Self = PaytableDisplayPage;
  t.Field("videoTemplate", &Self::videoTemplate, "template").Field("videoGrid", &Self::videoGrid);
  t.Field("videoUpGrid", &Self::videoUpGrid).Field("videoDownGrid", &Self::videoDownGrid);
  t.Field("classicTemplate", &Self::classicTemplate, "template");
  t.Field("classicGrid", &Self::classicGrid).Field("room", &Self::room);
  t.Field("payoutMulti", &Self::payoutMulti).Field("note", &Self::note);
  t.Call(kLocalize, &Self::WriteNote);
}

// "10:09:10:a7:ANY": three symbols in a row, in place of one.
bool PaytableDisplayPage::ShowsMixedWins(const MachineFront& machine) {
  return std::ranges::any_of(machine.paytableOrder(),
                             [](const std::string& entry) { return Contains(entry, ":"); });
}

void PaytableDisplayPage::CreatePaytable() {
  const SlotsEngine* engine = SlotsEngine::Instance();
  if (!engine->machine()) return;
  symbolCombo = engine->machine()->paytableOrder();
  int count = static_cast<int>(symbolCombo.size());
  WriteNote();
  // With 11 symbols and a paytableAbove of 4, entries 0 to 3 go to the upper grid and 4 to 10 to
  // the lower, each with half the height. If paytableAbove reaches the count, the lower grid gets
  // an empty range and is skipped.
  if (int above = std::min(count, MachineTypeDefinition::Current().paytableAbove); above > 0) {
    Vec2 half{room.x, room.y / 2};
    AddEntries(videoUpGrid, videoTemplate, 0, above, half);
    AddEntries(videoDownGrid, videoTemplate, above, count, half);
  } else if (ShowsMixedWins(*engine->machine())) {
    AddEntries(classicGrid, classicTemplate, 0, count, room);
  } else {
    AddEntries(videoGrid, videoTemplate, 0, count, room);
  }
  // Comes last, as it looks through the entries that have been made.
  GiveNumbersOneSize();
}

void PaytableDisplayPage::WriteNote() {
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  if (!note || !machine) return;
  // The label's key is taken once, so that each later call makes its choice from the same starting
  // point.
  if (noteKey_.empty()) noteKey_ = note->Key();
  const Decimal price = machine->betBaseMult();
  std::string key = noteKey_;
  // Paying by ways comes before any other choice. Otherwise only a label with the key
  // paytable_note changes: on 25 lines a price of 25 keeps it, a price of 1 gives the whole bet
  // note and a price of 20 the lines note.
  if (PaysByWays(*machine))
    key = "paytable_ways_note";
  else if (key == "paytable_note" && price != machine->numberOfLines())
    key = price == 1 ? "paytable_whole_bet_note" : "paytable_lines_note";
  note->SetText(Format(Localization::Localize(key), {price}));
}

void PaytableDisplayPage::AddEntries(GridLayout* grid, const std::string& entryTemplate, int from,
                                     int to, Vec2 space) {
  // An empty range must not reach FitGrid, which would find no fit and set the scale to 0.
  if (!grid || from == to) return;
  for (int i = from; i < to; ++i) {
    Object* made = Template::Make(entryTemplate, grid->Owner());
    if (!made) return;
    made->SetName(Str(FormatNumber(i, "00"), "_symbol_", symbolCombo[i]));
    made->Get<PaytableSprite>()->Init(symbolCombo[i], Decimal(payoutMulti));
  }
  FitGrid(*grid, to - from, space, 1.1f);
}

// A symbol with many prizes has small ones, and they stand beside those of others.
void PaytableDisplayPage::GiveNumbersOneSize() {
  std::vector<Label*> numbers;
  for (const PaytableSpriteCluster* entry : Owner()->GetAllBelow<PaytableSpriteCluster>()) {
    for (Label* column : {entry->count.Get(), entry->prize.Get()}) {
      if (column) numbers.push_back(column);
    }
  }
  float part = 1;
  // Finds the label that had to shrink most and applies its ratio to all. If one of size 40 is
  // shown at 30, the part is 0.75, and a label of size 20 becomes 15. Starting from 1 means that
  // nothing grows.
  for (Label* label : numbers) part = std::min(part, label->ShownFontSize() / label->FontSize());
  for (Label* label : numbers) label->SetFontSize(label->FontSize() * part);
}

void FitGrid(GridLayout& grid, int count, Vec2 room, float largest) {
  float best = 0;
  // Tries each number of lines and keeps the largest scale. Five cells of 100 by 100 in a room of
  // 300 by 200 get 0.6 in one line, 1 in two and 0.67 in three, so the grid takes 3 per line at
  // scale 1. The count must be at least 1.
  for (int lines = 1; lines <= count; ++lines) {
    int perLine = (count + lines - 1) / lines;
    float scale = std::min({room.x / (grid.cell.x * static_cast<float>(perLine)),
                            room.y / (grid.cell.y * static_cast<float>(lines)), largest});
    // On a tie the fewer lines stay, which matters once several layouts reach the limit of
    // largest.
    if (scale > best) best = scale, grid.perLine = perLine;
  }
  grid.Owner()->SetScale(best);
  grid.Arrange();
}

// --- PaytableFocusPage

REGISTER_COMPONENT(PaytableFocusedItem, Component)
void PaytableFocusedItem::Describe(ClassTable<PaytableFocusedItem>& t) {
  using Self = PaytableFocusedItem;
  t.Field("paytableSprite", &Self::paytableSprite).Field("payoutGroup", &Self::payoutGroup);
  t.Field("headerLabel", &Self::headerLabel).Field("detailLabel", &Self::detailLabel);
}

void PaytableFocusedItem::SetInfo(const std::string& symbol, const std::string& details,
                                  const std::string& header) {
  // The payouts and the detail text exclude each other: a feature without details shows what its
  // symbol pays.
  payoutGroup->SetActive(details.empty());
  detailLabel->SetActive(!details.empty());
  detailLabel->SetText(details);
  headerLabel->SetText(header);
  paytableSprite->Init(symbol, 1);
}

REGISTER_COMPONENT(PaytableFocusPage, Component)
void PaytableFocusPage::Describe(ClassTable<PaytableFocusPage>& t) {
  t.Field("grid", &PaytableFocusPage::grid);
  t.Field("sectionTemplate", &PaytableFocusPage::sectionTemplate, "template");
  t.Call(kLocalize, &PaytableFocusPage::OnLocalize);
}

const std::vector<FocusInfo>& PaytableFocusPage::GetInfo() {
  // Static, because a reference to it is returned and has to outlive the call.
  static const std::vector<FocusInfo> none;
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  return machine ? machine->paytableFocusPageInfo : none;
}

void PaytableFocusPage::OnCreated() {
  NotificationCenter::AddObserver(this, kLocalize);
  CreateSections();
}

void PaytableFocusPage::CreateSections() {
  const std::vector<FocusInfo>& info = GetInfo();
  for (std::size_t i = 0; i < info.size(); ++i) {
    if (LobbySlots::IsAdventureRunning() && info[i].header() == JACKPOT) continue;
    Object* made = Template::Make(sectionTemplate, grid);
    // The index is stored with the item because skipped or failed sections shift the positions: if
    // entry 1 of three is left out, the items hold 0 and 2.
    if (made) paytableFocusedItems.push_back({made->Get<PaytableFocusedItem>(), i});
  }
}

// A machine with few features has them in the middle of the page.
void PaytableFocusPage::OnStart() {
  auto* view = grid->GetAbove<ScrollView>();
  if (!view) return;
  // The order counts: the layout gives the sections their places, Measure takes the length from
  // them, and the margin is worked out from that.
  grid->Get<Layout>()->Arrange();
  view->Measure();
  // Half of the spare length goes before the content: 400 in a view of 720 starts at 160. Content
  // longer than the view would give a negative margin, so it is held at 0.
  view->before = std::max(0.f, (view->ViewLength() - view->Length()) / 2);
  view->Jump(0);
}

void PaytableFocusPage::refreshLabelText() {
  const std::vector<FocusInfo>& info = GetInfo();
  for (const auto& [item, i] : paytableFocusedItems) {
    // The entries are fetched anew from the present machine and may be fewer than when the
    // sections were made; a section without an entry keeps its text.
    if (i < info.size())
      item->SetInfo(info[i].symbolName, info[i].localizationText(), info[i].header());
  }
  mLanguage = Localization::currentLanguage();
}

void PaytableFocusPage::OnLocalize() {
  // refreshLabelText records the language it wrote, so a repeated notice in the same language does
  // no work.
  if (mLanguage != Localization::currentLanguage()) refreshLabelText();
}
