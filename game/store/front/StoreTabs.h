#pragma once
// A tab of packages for each kind that the store sells. The old store switches between them by
// buttons, when there are several; the new one shows them all.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/data/Reward.h"
#include "runtime/scene/Component.h"

class StoreTabContentsRadio;
class VariableGameBasedSprite;

class StoreTabButton : public Component {
 public:
  static void Describe(ClassTable<StoreTabButton>& t);
  Ref<VariableGameBasedSprite> sprite;
  Consumable tabCurrency = Consumable::credits;
  Ref<Object> tab;

  void SetSprite(Consumable consumable);
  void ActivateTab(bool state);
};

class StoreTabs : public Component {
 public:
  static void Describe(ClassTable<StoreTabs>& t);
  std::string tabButtonTemplate, tabContentsTemplate;
  std::vector<Consumable> hideInStore;
  Ref<Object> tabButtonsGrid, tabContentsRoot;
  std::vector<Ref<Object>> creditTabActivePartners;  // seen with the credits alone

  void SwitchToTab(Consumable selection);
  void RefreshTabContents();
  void UpdateForSpecialMode(const std::string& mode);
  void ClearSpecialMode();

  void OnCreated() override;

 private:
  void AddTabButton(int index, Consumable kind, Object* contents);

  std::vector<Ref<StoreTabContentsRadio>> radios_;
  std::vector<Ref<StoreTabButton>> tabButtons;  // one for each radio, or none at all
  std::size_t lastTabIndex = 0;
};
