#include "game/sales/perks/LimitedTimePerksWindow.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/lobby/bars/TopMenu.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/perks/LimitedTimePerksDisplay.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/text/TimeTool.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LimitedTimePerksWindow, Component)
void LimitedTimePerksWindow::Describe(ClassTable<LimitedTimePerksWindow>& t) {
  t.Field("saleLead", &LimitedTimePerksWindow::saleLead);
  t.Field("levelLead", &LimitedTimePerksWindow::levelLead);
  t.Call(TimedSalesHandler::LTOPurchased, &LimitedTimePerksWindow::OnEnabled);
}

void LimitedTimePerksWindow::OnCreated() {
  NotificationCenter::AddObserver(this, TimedSalesHandler::LTOPurchased);
}

void LimitedTimePerksWindow::OnEnabled() {
  const SaleRef sale = CurrentSaleSlots::GetCurrentSale();
  const bool sellsPerk = sale && Sale::IsPerkByType(sale->saleType);
  saleLead->SetActive(sellsPerk);
  levelLead->SetActive(!sellsPerk);

  std::vector<TimedSale> running = TimedSalesHandler::GetAllActiveTimedSalesForCurrentMode();
  std::erase_if(running, [](const TimedSale& perk) { return !Sale::IsPerkByType(perk.saleType); });
  const std::vector<SaleType> others =
      TimedSalesHandler::GetAllNonActiveAvailableSales(SalesHandler::GameTimedSalesPerks());

  auto fill = [this, running, others](Object* object, std::size_t i) {
    auto* row = object->Get<LimitedTimePerksDisplay>();
    i < running.size() ? row->Show(running[i]) : row->Show(others[i - running.size()]);
    row->saleButton->onClick.Remove(this);
    row->saleButton->onClick.Add(this, [this, row] { OnExtendLTOClick(row); });
  };
  Get<WindowFrame>()->ShowRows(static_cast<int>(running.size() + others.size()), fill,
                               Localization::Localize("no_perks"));
}

void LimitedTimePerksWindow::OnExtendLTOClick(LimitedTimePerksDisplay* row) {
  row->ExtendTiming();
  SetActive(false);
}

// The lobby's button to that window, there while a perk runs, with the time of the first to end.
class LimitedTimePerksManager : public UILobbyTopMenuButton {
 public:
  static void Describe(ClassTable<LimitedTimePerksManager>& t) {
    t.Field("timerLabel", &LimitedTimePerksManager::timerLabel);
  }
  Ref<Label> timerLabel;

  void OnCreated() override {
    Owner()->GetOrAdd<FrameSkipper>()->updateLogic.Add(this, [this] { Refresh(); });
  }

 private:
  void Refresh() {
    const std::optional<TimedSale> firstActiveLTO = TimedSalesHandler::GetFirstActiveLTO(false);
    SetActiveStateAndHanldeGrid(firstActiveLTO.has_value());
    if (firstActiveLTO && timerLabel) {
      timerLabel->SetText(TimeTool::FormatTimer(firstActiveLTO->GetRemainingActiveTime()));
    }
  }
};
REGISTER_COMPONENT(LimitedTimePerksManager, UILobbyTopMenuButton)
