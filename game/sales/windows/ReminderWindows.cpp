// The windows of the two reminders: for players who haven't bought, and for VIPs.
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/VipHandler.h"
#include "game/purchases/CreditsToCome.h"
#include "game/sales/SaleClocks.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/current/WaterfallSaleHandler.h"
#include "game/sales/windows/SaleWindow.h"
#include "game/ui/hud/HudSlots.h"
#include "game/ui/text/TimeTool.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

// A stage of the waterfall. Stage 0 has its own parts, and leads to the store.
class SalesWaterFallWindow : public SaleWindowParent {
 public:
  static void Describe(ClassTable<SalesWaterFallWindow>& t) {
    using Self = SalesWaterFallWindow;
    t.Field("titleObject", &Self::titleObject).Field("descObject", &Self::descObject);
    t.Field("storeButtonObject", &Self::storeButtonObject);
    t.Field("waterfallTitleObject", &Self::waterfallTitleObject);
    t.Field("waterfallDescObject", &Self::waterfallDescObject);
    t.Field("waterfallStoreButtonObject", &Self::waterfallStoreButtonObject);
    t.Field("waterfallDescText", &Self::waterfallDescText);
    t.Field("waterfallBuyButtonLabel", &Self::waterfallBuyButtonLabel);
    t.Field("waterfallRegPriceText", &Self::waterfallRegPriceText);
    t.Field("countDownLabel", &Self::countDownLabel).Field("creditsLabel", &Self::creditsLabel);
    t.Field("discountLabel", &Self::discountLabel).Call("OpenStore", &Self::OpenStore);
  }
  Ref<Object> titleObject, descObject, storeButtonObject;
  Ref<Object> waterfallTitleObject, waterfallDescObject, waterfallStoreButtonObject;
  Ref<Label> waterfallDescText, waterfallBuyButtonLabel, waterfallRegPriceText, countDownLabel;
  Ref<Label> creditsLabel, discountLabel;

 private:
  void RegisterListeners() override {
    if (waterfallStoreButtonObject) BuyWith(waterfallStoreButtonObject->Get<Button>());
  }

  void Refresh() override {
    using Waterfall = WaterfallSaleHandler;
    const int level = currentSale->packageIndex;
    for (Object* part : {titleObject, descObject, storeButtonObject}) Switch(part, level < 1);
    for (Object* part : {waterfallTitleObject, waterfallDescObject, waterfallStoreButtonObject}) {
      Switch(part, level >= 1);
    }
    if (level >= 1) {
      Write(waterfallDescText, Waterfall::GetDescriptionText(level));
      Write(waterfallRegPriceText, Waterfall::GetRegPriceText(level));
      Write(waterfallBuyButtonLabel, Waterfall::GetPriceText(level));
      Write(creditsLabel, FormatNumber(Waterfall::GetCredits(level), "##,##0"));
      Write(discountLabel, Format(Localization::Localize("sale_percent_off"),
                                  {Waterfall::GetDiscountPercent(level)}));
    }
    RefreshTimer();
  }

  void RefreshTimer() override {
    if (CloseIfExpired()) return;
    Write(countDownLabel, SaleClocks::Countdown(*currentSale, currentSale->RemainingTime(), true));
  }

  void OpenStore() {
    Hide();
    HudSlots::ShowBuyWindow(VariableSpriteType::credits);
  }
};
REGISTER_COMPONENT(SalesWaterFallWindow, SaleWindowParent)

// A package of the store, and what it is worth with the player's VIP bonus. Its clock is that of
// the status boost, so it never runs out.
class ReminderVipSaleWindow : public SaleWindow {
 public:
  static void Describe(ClassTable<ReminderVipSaleWindow>& t) {
    using Self = ReminderVipSaleWindow;
    t.Field("bannerGroup", &Self::bannerGroup).Field("raysGroup", &Self::raysGroup);
    t.Field("timerLabel", &Self::timerLabel);
    t.Field("otherCreditsQuantityLabel", &Self::otherCreditsQuantityLabel);
    t.Field("descriptionVipCredits", &Self::descriptionVipCredits);
  }
  Ref<Object> bannerGroup, raysGroup;
  Ref<Label> timerLabel, otherCreditsQuantityLabel, descriptionVipCredits;

 private:
  void Refresh() override {
    const PurchaseRef package = SalesHandler::GetNearestSalePackage(*currentSale);
    if (!package) return;
    // A new buyer's extra, which may wait even for a VIP, is none of the VIP's.
    const char* bonus = VipHandler::IsFirstQualifyingPurchase()
                            ? "Vip_Bonus_Percent_On_Next_Purchase"
                            : "percent_vip_bonus_upper";
    Write(descriptionVipCredits, Format(Localization::Localize(bonus),
                                        {FormatNumber(100 * Decimal(ExtraToCome(*package)), "0")}));
    Write(saleDescriptionLabel, package->LocalPrice());
    Write(creditsQuantityLabel, FormatNumber(CreditsToCome(*package), "##,##0"));
    Write(otherCreditsQuantityLabel, FormatNumber(package->Credits(), "##,##0"));
    RefreshTimer();
  }

  void RefreshTimer() override {
    for (Object* part : {bannerGroup, raysGroup})
      Switch(part, VipHandler::IsStatusBoostLTOActive());
    Write(timerLabel, TimeTool::FormatTimer(TimedSalesHandler::GetRemainingTimeForLTO(
                          SaleType::TimedSale13_VipStatusBoost)));
  }
};
REGISTER_COMPONENT(ReminderVipSaleWindow, SaleWindow)
