#pragma once
// Shows the settings' button to write to the staff to those who have bought something lately.
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

class SettingsManager : public SelfGeneratingSingleton<SettingsManager> {
 public:
  static constexpr Notice<> PurchaseMade{"PurchaseMade"};
  static bool CanShowContactUsBtn();
  void MadePurchase();  // tells the settings' window, if it is open
};
