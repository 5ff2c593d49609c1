#pragma once
// The offer to buy the adverts off, with coins on top.
#include <optional>

#include "core/ClassTableFwd.h"
#include "game/ads/AdsSlots.h"
#include "game/ui/windows/ConnectionlessPopupSingleton.h"

class Button;
class Label;

class NoAdsPopup : public ConnectionlessPopupSingleton<NoAdsPopup> {
 public:
  static void Describe(ClassTable<NoAdsPopup>& t);
  enum class SourceContext { None, SettingsWindow, GameScene };
  static void Show(SourceContext source, int priority);

  Ref<Label> mainDescription, buttonDescription, buyButtonPriceLabel;  // each may be missing
  Ref<Label> creditValue;
  Ref<Button> buyButton;
  SourceContext Source = SourceContext::None;  // the settings come back when it closes

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Buy();
  void OnPurchaseCompleted();
  void OnPurchaseFailed() { isInPurchase = false; }

  std::optional<RemoveAdsSlots::Package> removeAdsPackage;
  bool isInPurchase = false;
};
