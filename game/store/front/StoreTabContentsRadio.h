#pragma once
// The packages of one tab, the dearest first. In the old store a tap chooses one, and the tab's own
// button buys it; in the new store the tap buys.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class ItemDisplay;
class Label;
class StoreTabContentsRadioButton;

class StoreTabContentsRadio : public Component {
 public:
  using PackageButton = StoreTabContentsRadioButton;
  static void Describe(ClassTable<StoreTabContentsRadio>& t);
  std::string buttonTemplate;
  Ref<Object> RadioButtonGrid;
  int numButtonsToMake = 6;
  Consumable TabType = Consumable::credits;
  // The old store shows the chosen package large, above its price.
  Ref<ItemDisplay> showcase;
  Ref<Label> buyLabel;

  void Setup(Consumable consumable);
  void Refresh() { Setup(TabType); }
  void Selected(PackageButton* button);
  void BuyClicked();
  void TagAsMultiplierUnlock(int index);  // and chooses it, but never buys
  void ClearSpecialMode();

  bool DidUserPurchaseFromHere() const { return buyClickedHereLast; }
  bool DidUserPurchaseDefault(const std::string& sku) const;

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void EstablishDefaultSelection();
  void MakeDefault(PackageButton* chosen);
  void ChangeSelectedView(PackageButton* chosen);
  void FillShowcase();
  void Preview();

  std::vector<Ref<PackageButton>> radioButtons;
  Ref<PackageButton> selected_;
  bool buyClickedHereLast = false;
};
