/*
 * Builds the store's tabs from the configured kinds and switches between them. OnCreated makes the
 * contents for each kind that is not hidden and, in the old store, a button in the same pass, so
 * that one index fits both radios_ and tabButtons. SwitchToTab records that index, and
 * UpdateForSpecialMode uses it to find the radio to tag.
 */
#include "game/store/front/StoreTabs.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/store/StoreRootOnDemand.h"
#include "game/store/front/StoreTabContentsRadio.h"
#include "game/ui/themes/VariableGameBasedSprite.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/CheckBox.h"

REGISTER_COMPONENT(StoreTabButton, Component)
void StoreTabButton::Describe(ClassTable<StoreTabButton>& t) {
  t.Field("sprite", &StoreTabButton::sprite);
}

void StoreTabButton::SetSprite(Consumable consumable) {
  tabCurrency = consumable;
  sprite->ChangeSprite(consumable, 1);
}

void StoreTabButton::ActivateTab(bool state) {
  Get<CheckBox>()->SetChecked(state);
  tab->SetActive(state);
}

REGISTER_COMPONENT(StoreTabs, Component)
void StoreTabs::Describe(ClassTable<StoreTabs>& t) {
  t.Field("tabButtonTemplate", &StoreTabs::tabButtonTemplate, "template");
  t.Field("tabContentsTemplate", &StoreTabs::tabContentsTemplate, "template");
  t.Field("hideInStore", &StoreTabs::hideInStore);
  t.Field("tabButtonsGrid", &StoreTabs::tabButtonsGrid);
  t.Field("tabContentsRoot", &StoreTabs::tabContentsRoot);
  t.Field("creditTabActivePartners", &StoreTabs::creditTabActivePartners);
}

void StoreTabs::OnCreated() {
  const std::vector<Consumable>& kinds = AppConfigs::Get().storeConfig.availablePurchases;
  // The index counts hidden kinds too and serves only for the button's name: if the first kind is
  // hidden, the first button's name starts with 1.
  for (int i = 0; i < std::ssize(kinds); ++i) {
    if (std::ranges::count(hideInStore, kinds[i]) > 0) continue;
    Object* contents = Template::Make(tabContentsTemplate, tabContentsRoot);
    radios_.emplace_back(contents->Get<StoreTabContentsRadio>())->Setup(kinds[i]);
    if (StoreRootOnDemand::UseOldStore()) AddTabButton(i, kinds[i], contents);
  }
  // A single button would offer no choice, so the grid is shown from two upwards.
  if (tabButtonsGrid) tabButtonsGrid->SetActive(tabButtons.size() > 1);
  // Without buttons this call finds no match and changes nothing, so the contents stay as their
  // template made them.
  if (!radios_.empty()) SwitchToTab(radios_.front()->TabType);
}

void StoreTabs::AddTabButton(int index, Consumable kind, Object* contents) {
  Object* made = Template::Make(tabButtonTemplate, tabButtonsGrid);
  made->SetName(Str(index, " - ", EnumName(kind)));
  // The kind is captured by value because the callback outlives this call.
  made->Get<CheckBox>()->onClick.Add(this, [this, kind] { SwitchToTab(kind); });
  StoreTabButton* button = tabButtons.emplace_back(made->Get<StoreTabButton>());
  button->SetSprite(kind);
  button->tab = contents;
}

void StoreTabs::SwitchToTab(Consumable selection) {
  auto chosen = std::ranges::find_if(
      tabButtons, [&](const auto& button) { return button->tabCurrency == selection; });
  // A kind without a button leaves the present tab and lastTabIndex as they were.
  if (chosen == tabButtons.end()) return;
  lastTabIndex = static_cast<std::size_t>(chosen - tabButtons.begin());
  for (const auto& button : tabButtons) button->ActivateTab(button->tabCurrency == selection);
  for (Object* partner : creditTabActivePartners) {
    partner->SetActive(selection == Consumable::credits);
  }
}

void StoreTabs::RefreshTabContents() {
  for (const auto& radio : radios_) radio->Refresh();
}

void StoreTabs::UpdateForSpecialMode(const std::string& mode) {
  // The index is still 0 when there are no radios, so the bound must be checked. Without buttons
  // it stays 0 and the first radio is used.
  if (mode != "multiplier" || lastTabIndex >= radios_.size()) return;
  StoreTabContentsRadio& radio = *radios_[lastTabIndex];
  // Picks the last package: with 6 buttons to make, index 5.
  radio.TagAsMultiplierUnlock(radio.numButtonsToMake - 1);
}

void StoreTabs::ClearSpecialMode() {
  // Goes through all radios, since the tab may have been switched after one was tagged.
  for (const auto& radio : radios_) radio->ClearSpecialMode();
}
