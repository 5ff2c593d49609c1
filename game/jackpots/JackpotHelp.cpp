/*
 * Explains on screen how jackpots are won, in a paged book and in a tooltip with a row of symbols.
 * Both fit themselves to the shown machine's number of jackpot reels in OnEnabled, through one
 * helper that answers 5 when no machine is shown. The book recounts on each enabling, while the
 * tooltip rebuilds its row only when the machine type has changed.
 */
#include "game/jackpots/JackpotHelp.h"

#include <algorithm>

#include "core/Text.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/MachineFront.h"
#include "game/engine/machine/OwnAnswers.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(JackpotDisplayBook, HelpDisplayBook)
REGISTER_COMPONENT(ProgressiveJackpotTooltip, Component)

static int ShownJackpotReels() {
  const MachineFront* machine = ReelsViewSlots::ShownMachine();
  return machine ? OwnAnswers::Of(*machine).JackpotReels(*machine) : 5;
}

void JackpotDisplayBook::Describe(ClassTable<JackpotDisplayBook>& t) {
  t.Field("prePageObjects", &JackpotDisplayBook::prePageObjects);
  t.Field("lineSymbols", &JackpotDisplayBook::lineSymbols);
}

void JackpotDisplayBook::Open() {
  ConnectionlessPopupManager::EnableWindow<JackpotDisplayBook>(128, true);
}

void JackpotDisplayBook::LoadPages() {
  // Starts from the pages already in the book, so a second call adds no page or dot twice.
  for (std::size_t i = bookPages.size(); i < prePageObjects.size(); ++i) {
    Object* dot = Template::Make(dotTemplate, dotGrid);
    dot->SetName(Str("dot_", i));
    bookPages.push_back({prePageObjects[i], dot->Get<UIToggleState>()});
  }
  SetPage(0, true);
}

void JackpotDisplayBook::OnEnabled() {
  HelpDisplayBook::OnEnabled();
  for (std::size_t i = 0; i < lineSymbols.size(); ++i) {
    lineSymbols[i]->SetActive(static_cast<int>(i) < ShownJackpotReels());
  }
}

void ProgressiveJackpotTooltip::Describe(ClassTable<ProgressiveJackpotTooltip>& t) {
  using Self = ProgressiveJackpotTooltip;
  t.Field("Grid", &Self::Grid).Field("JackpotSymbol", &Self::JackpotSymbol);
  t.Field("Background", &Self::Background);
}

void ProgressiveJackpotTooltip::OnEnabled() {
  const MachineFront* machine = ReelsViewSlots::ShownMachine();
  const MachineType type = machine ? machine->type : MachineType{};
  // machineType_ begins empty, which equals no type, so the first enabling builds the row even
  // without a machine.
  if (std::exchange(machineType_, type) == type) return;
  for (Object* symbol : std::exchange(symbolsList_, {})) symbol->DestroyNow();

  // 5 jackpot reels give 4 symbols, 3 give 2, and 1 or 0 still give 1.
  const int count = std::clamp(ShownJackpotReels() - 1, 1, 4);
  for (int i = 0; i < count; ++i) {
    Object* symbol = symbolsList_.emplace_back(Template::Clone(JackpotSymbol, Grid));
    symbol->SetIndex(0);
    symbol->SetActive(true);
  }
  Vec3 scale = Background->Scale();
  Background->SetScale(Vec3{count > 2 ? 500.f : 330.f, scale.y, scale.z});
}
