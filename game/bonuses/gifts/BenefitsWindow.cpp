#include "game/bonuses/gifts/BenefitsWindow.h"

#include "core/EnumTable.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/Localization.h"
#include "game/store/StoreController.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

struct BenefitLook {
  const char *key, *picture;
};
constexpr EnumTable<Benefits, BenefitLook> kBenefitLooks{
    {Benefits::VIP_POINTS, {"benefits_vip_points", "vip/crest_gold"}},
    {Benefits::CASH_BACK, {"benefits_cash_back", "gifts/cash-back"}},
    {Benefits::SCRATCH_CARD, {"benefits_scratch_card", "store/scratch-card"}},
    {Benefits::VAULT_CONTRIBUTION, {"benefits_vault_contribution", "vault/icon"}},
    {Benefits::REBUY_BONUS, {"benefits_rebuy_bonus", "currencies/credits_gold_3"}},
    {Benefits::THREE_HOUR_POWER, {"benefits_3hr_power", "frames/clock"}},
    {Benefits::CARD_COLLECTION, {"gmcc_benefits", "gifts/cards"}}};

}  // namespace

REGISTER_COMPONENT(BenefitDisplay, Component)
void BenefitDisplay::Describe(ClassTable<BenefitDisplay>& t) {
  t.Field("explanationLabel", &BenefitDisplay::explanationLabel);
  t.Field("graphic", &BenefitDisplay::graphic).Call(kLocalize, &BenefitDisplay::OnLocalize);
}

std::string BenefitDisplay::GetLocalizedBenefit(Benefits benefit) {
  return Localization::Localize(kBenefitLooks[benefit].key);
}

std::string BenefitDisplay::GetParameterBenefit(Benefits benefit) {
  if (benefit != Benefits::SCRATCH_CARD) return "";
  PurchaseRef cheapest = StoreController::GetPackage_TargetPrice(
      Consumable::credits, AppConfigs::Get().storeConfig.ScratchCardPriceThreshold);
  return cheapest ? cheapest->LocalPrice() : "";
}

void BenefitDisplay::Display(Benefits benefit) {
  currentBenefits = benefit;
  graphic->SetPicture(kBenefitLooks[benefit].picture);
  OnLocalize();
}

void BenefitDisplay::OnLocalize() {
  explanationLabel->SetText(
      Format(GetLocalizedBenefit(currentBenefits), {GetParameterBenefit(currentBenefits)}));
}

REGISTER_COMPONENT(BenefitsWindow, Component)
void BenefitsWindow::Describe(ClassTable<BenefitsWindow>& t) {
  using Self = BenefitsWindow;
  t.Field("BenefitsToShow", &Self::BenefitsToShow).Field("maxPerLine", &Self::maxPerLine);
  t.Field("tileTemplate", &Self::tileTemplate);
  t.Field("gridTop", &Self::gridTop).Field("gridBottom", &Self::gridBottom);
  t.Call("OnCloseButtonClicked", &Self::OnCloseButtonClicked);
}

void BenefitsWindow::OnStart() {
  int place = 0;
  for (Benefits benefit : BenefitsToShow) {
    Object* tile = Template::Make(tileTemplate, place++ < maxPerLine ? gridTop : gridBottom);
    if (tile) tile->Get<BenefitDisplay>()->Display(benefit);
  }
}

void BenefitsWindow::OnCloseButtonClicked() {
  SetActive(false);
  if (auto action = onCloseAction) action();
}
