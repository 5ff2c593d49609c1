#include "game/sales/perks/LimitedTimePerksWindow.h"

#include "game/app/data/Localization.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"

REGISTER_COMPONENT(LimitedTimePerksWindow, Component)

void LimitedTimePerksWindow::OnEnabled() {
  std::vector<PerkRow> perks = PerkRowSlots::GetAllActiveTimedSalesForCurrentMode();
  for (int type : PerkRowSlots::GetAllNonActiveAvailableSales()) perks.push_back({type});
  std::erase_if(perks, [](const PerkRow& perk) {
    return perk.isVipPerk || !PerkRowSlots::IsPerkByType(perk.saleType);
  });
  Get<WindowFrame>()->ShowRows(
      static_cast<int>(perks.size()), [this, perks](Object* row, int i) { Fill(row, perks[i]); },
      Localization::Localize("no_perks", "There are no perks just now."));
}

void LimitedTimePerksWindow::Fill(Object* row, const PerkRow& perk) {
  auto* sale = row->GetBelow<Button>(Inactive::Include);
  sale->onClick.Remove(this);
  sale->onClick.Add(this, [this, perk] {
    PerkRowSlots::ExtendTiming(perk);
    SetActive(false);
  });
  PerkRowSlots::refresh(row, perk);
}
