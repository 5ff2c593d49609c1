// What the floors below ask of the store.
#include <algorithm>

#include "game/ads/AdsSlots.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/config/AppConfigs.h"
#include "game/engine/controller/AtRest.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/store/OOCFlow.h"
#include "game/store/StoreController.h"
#include "game/store/StoreRootOnDemand.h"
#include "game/store/StoreViewUI.h"
#include "game/sync/ServerAwards.h"
#include "game/ui/hud/HudSlots.h"
#include "game/ui/labels/RandomMessage.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/WindowSlots.h"
#include "game/vip/VipScreenSlots.h"

// Matches the two enums by the names of their values, not by their numbers, so a currency and its
// consumable must be spelled alike. A currency without a namesake opens the credits tab.
static Consumable ConsumableShownAs(VariableSpriteType currency) {
  return ParseEnum<Consumable>(EnumName(currency)).value_or(Consumable::credits);
}

// Buying
FILL_SLOTS {
  PurchaseSlots::MakeStore = [] { return StoreViewUI::GetInstance() != nullptr; };
  PurchaseSlots::Refused.Add(StoreViewUI::IfThere<&StoreViewUI::CloseAfterWindows>());
  PurchaseSlots::UpdateUIPrePurchase = [] { StoreViewUI::GetInstance()->UpdateUIPrePurchase(); };
  PurchaseSlots::ShowCoinEffectsBank = [] {
    StoreController::ShowCoinEffectsBank(StoreViewUI::GetInstance()->bankPos);
  };
  PurchaseSlots::HandlePurchased = StoreController::HandlePurchased;
  PurchaseSlots::StorePurchaseFailed = StoreController::HandlePurchaseFailed;
  AwardSlots::UpdateStore = StoreController::UpdateStore;
}

// In and out
FILL_SLOTS {
  WindowSlots::ShowCreditsStore = [](const std::string& specialMode) {
    // The tab is fixed to credits here; only the special mode varies, and OpenStore acts on it
    // after it has switched the tab.
    StoreController::ShowBuyWindow(Consumable::credits, specialMode);
  };
  HudSlots::ShowBuyWindow = [](VariableSpriteType currency) {
    StoreController::ShowBuyWindow(ConsumableShownAs(currency));
  };
  WindowSlots::CloseStore = StoreViewUI::IfThere<&StoreViewUI::TakeBackKey>();
  SceneSlots::CloseWindows.Add(StoreViewUI::IfThere<&StoreViewUI::CloseAfterWindows>(), -1);
  AdsSlots::IsBlockingWindowOpen.Add(StoreViewUI::IsShowing);
  AtRestSlots::IsPlayCovered.Add(StoreViewUI::IsShowing);
  AtRestSlots::IsPlayerBuying = StoreViewUI::IsPlayerBuying;
  VipScreenSlots::ShowVipWindow = StoreViewUI::ShowVipWindow;
  VipScreenSlots::IsStoreShowing = StoreViewUI::IsShowing;
  VipScreenSlots::UseOldStore = StoreRootOnDemand::UseOldStore;
}

// Packages
FILL_SLOTS {
  HudSlots::IsSold = [](VariableSpriteType currency) {
    // Read from the config at each call, so the answer follows the config in force at that moment.
    const auto& sold = AppConfigs::Get().storeConfig.availablePurchases;
    // There is no fallback to credits here, unlike in ConsumableShownAs: a name that doesn't parse
    // equals no entry, the count is 0 and the currency passes for not sold.
    return std::ranges::count(sold, ParseEnum<Consumable>(EnumName(currency))) > 0;
  };
  BigWinSlots::LowestCreditPack = [] {
    // Packages are looked through from the cheapest up and the first already reaches a price of 0,
    // so this finds the cheapest. Without any package the amount is 0.
    PurchaseRef cheapest = StoreController::GetPackage_TargetPrice(Consumable::credits, 0);
    return cheapest ? cheapest->Credits() : 0;
  };
  RandomMessageSetting::LocalPriceReaching = [](float price) {
    // With packs at 1.99, 4.99 and 9.99, a price of 5 gives the text for 9.99, and so does a price
    // of 20, since the largest stands in when none reaches it. The text is empty when there are no
    // packs.
    PurchaseRef pack = StoreController::GetPackage_TargetPrice(Consumable::credits, price);
    return pack ? pack->LocalPrice() : "";
  };
}

// Out of credits
FILL_SLOTS {
  ControlSlots::ShowOutOfCreditsFlow = OOCFlow::Show;
  VideoSlots::IsOOCFlowShowing = OOCFlow::Showing;
  VideoSlots::usesOOCV2 = OOCFlow::usesOOCV2;
  VideoSlots::GetVideoAdTracking = OOCFlow::GetVideoAdTracking;
  VipScreenSlots::HasOOCFlow = [] { return OOCFlow::Instance() != nullptr; };
}
