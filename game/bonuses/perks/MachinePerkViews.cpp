// What a machine's screen shows of the timed perks: their button, and the one that is on sale.
#include <optional>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/text/TimeTool.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

// Tells the time of the perk that ends first.
class PerksButton : public FrameSkipper {
 public:
  static void Describe(ClassTable<PerksButton>& t) {
    t.Field("timerLabel", &PerksButton::timerLabel).Field("perksSprite", &PerksButton::perksSprite);
    t.Field("face", &PerksButton::face);
  }
  Ref<Label> timerLabel;
  Ref<Object> perksSprite, face;

  void OnStart() override { framesToSkip = 60; }
  void UpdateLogic() override {
    const std::optional<TimedSale> perk = TimedSalesHandler::GetFirstActiveLTO(true);
    const TimeSpan left = perk ? perk->GetRemainingActiveTime() : TimeSpan();
    const bool runs = left > TimeSpan();
    face->SetActive(runs || SalesHandler::Enabled());
    timerLabel->SetActive(runs);
    perksSprite->SetActive(!runs);
    timerLabel->SetText(TimeTool::FormatTimer(left));
  }
};
REGISTER_COMPONENT(PerksButton, FrameSkipper)

// Until the first spin: the perk that is the current sale, to get or to renew.
class FeaturedPerkSalePopup : public FrameSkipper {
 public:
  static void Describe(ClassTable<FeaturedPerkSalePopup>& t) {
    using P = FeaturedPerkSalePopup;
    t.Field("banner", &P::banner).Field("limitedTimedSaleLabel", &P::limitedTimedSaleLabel);
    t.Field("currentLimitedTimedSaleLabel", &P::currentLimitedTimedSaleLabel);
    t.Field("getLimitedTimedSaleButton", &P::getLimitedTimedSaleButton);
    t.Field("renewLimitedTimedSaleButton", &P::renewLimitedTimedSaleButton);
    t.Call("OnClickGetLimitedTimeSale", &P::OnClickGetLimitedTimeSale);
    t.Call("RenewTimedSale", &P::RenewTimedSale).Call(kSpinStarted, &P::HidePopup);
  }
  Ref<Object> banner, getLimitedTimedSaleButton, renewLimitedTimedSaleButton;
  Ref<Label> limitedTimedSaleLabel, currentLimitedTimedSaleLabel;

  void OnCreated() override { NotificationCenter::AddObserver(this, kSpinStarted); }

  void OnStart() override {
    const LevelDefinition* level = LevelManager::CurrentLevel();
    if (!FeatureLocker::IsFeatureUnlocked(FeatureNames::FEATURE_PERK_BANNER, 6) ||
        (level && level->IsGameEvent())) {
      return HidePopup();
    }
    const SaleRef sale = SalesHandler::Instance()->GetCurrentSale();
    if (!sale || !Sale::IsPerkByType(sale->saleType) || !IsOfUse(sale->saleType)) {
      return HidePopup();
    }
    for (const TimedSale& perk : TimedSalesHandler::GetAllActiveTimedSalesForCurrentMode()) {
      if (!_timedSale && perk.saleType == sale->saleType) _timedSale = perk;
    }
    const bool renews = _timedSale.has_value();
    limitedTimedSaleLabel->SetText(TextOf(sale->saleType, "offer"));
    limitedTimedSaleLabel->SetActive(!renews);
    getLimitedTimedSaleButton->SetActive(!renews);
    currentLimitedTimedSaleLabel->SetActive(renews);
    renewLimitedTimedSaleButton->SetActive(renews);
    banner->SetActive(!limitedTimedSaleLabel->Text().empty());
  }

  void UpdateLogic() override {
    if (!_timedSale || !TimedSalesHandler::IsAnyTimedSaleActive()) return;
    const TimeSpan left = TimedSalesHandler::GetRemainingTimeForLTO(_timedSale->saleType);
    currentLimitedTimedSaleLabel->SetText(Str("[cdb8f7]", TextOf(_timedSale->saleType, "running"),
                                              "[-] ", TimeTool::FormatTimer(left)));
  }

 private:
  static std::string TextOf(SaleType type, const char* which) {
    const Json& key = Resources::ReadJson("bonuses/perks.json")["featured"][EnumName(type)][which];
    return key.IsText() ? Localization::Localize(key.AsText()) : "";
  }
  // Not every machine takes part in the shared jackpots.
  static bool IsOfUse(SaleType type) {
    const bool isForJackpots =
        type == SaleType::TimedSale1_Jackpot || type == SaleType::TimedSale7_2xChanceToWinJackpot;
    return !isForJackpots || PlayedMachine().supportsJackpot();
  }
  void HidePopup() { SetActive(false); }
  void OnClickGetLimitedTimeSale() { SaleWindowManager::Instance()->ShowOnClick(); }
  void RenewTimedSale() {
    if (_timedSale) SaleWindowManager::Instance()->SetSaleAndShow(_timedSale->saleType);
  }

  std::optional<TimedSale> _timedSale;
};
REGISTER_COMPONENT(FeaturedPerkSalePopup, FrameSkipper)

}  // namespace
