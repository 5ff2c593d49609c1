#include "game/bonuses/insurance/InsurancePolicyPopup.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/bonuses/insurance/InsurancePolicyManager.h"
#include "game/player/Player.h"
#include "game/purchases/CreditsToCome.h"
#include "game/store/StoreController.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

static InsurancePolicyManager& Insurer() { return *InsurancePolicyManager::Instance(); }

REGISTER_COMPONENT(InsurancePolicyPopup, Component)
void InsurancePolicyPopup::Describe(ClassTable<InsurancePolicyPopup>& t) {
  using Self = InsurancePolicyPopup;
  t.Field("offer", &Self::offer).Field("payout", &Self::payout);
  t.Field("reminder", &Self::reminder).Field("infoPopup", &Self::infoPopup);
  t.Call("SetInfoPopup", &Self::SetInfoPopup).Call("Purchase", &Self::Purchase);
  t.Call("OnBackKey", &Self::OnBackKey);
}

void InsurancePolicyPopup::ShowOnly(const Object* view) {
  for (Object* each : {offer->Owner(), payout->Owner(), reminder->Owner(), infoPopup.Get()}) {
    each->SetActive(each == view);
  }
}

void InsurancePolicyPopup::DisplayOffer(const JsonDictionary& deal) {
  offer->Init(deal);
  ShowOnly(offer->Owner());
  Insurer().onPurchaseSuccess = [popup = Ref<InsurancePolicyPopup>(this)] {
    if (popup) popup->Close();
  };
}

void InsurancePolicyPopup::DisplayPayout() {
  payout->Init(InsurancePolicyManager::getPayoutAmount());
  ShowOnly(payout->Owner());
}

void InsurancePolicyPopup::DisplayReminder() {
  reminder->Init(InsurancePolicyManager::expirationDate(),
                 InsurancePolicyManager::getPayoutAmount());
  ShowOnly(reminder->Owner());
}

void InsurancePolicyPopup::OnBackKey() {
  if (infoPopup->IsOn()) return SetInfoPopup(false);
  payout->Owner()->IsOn() ? payout->OnRedeem() : Close();
}

void InsurancePolicyPopup::Purchase() { Insurer().OnPurchase(); }

// --- the offer

REGISTER_COMPONENT(InsurancePolicyOffer, Component)
void InsurancePolicyOffer::Describe(ClassTable<InsurancePolicyOffer>& t) {
  using Self = InsurancePolicyOffer;
  t.Field("creditsTop", &Self::creditsTop).Field("creditsBottom", &Self::creditsBottom);
  t.Field("costTop", &Self::costTop).Field("moreCoinsText", &Self::moreCoinsText);
  t.Field("newUser", &Self::newUser);
}

// How many times as many coins as the store gives for the same price.
static int TimesTheStores(const Decimal& credits, float price) {
  const PurchaseRef usual = StoreController::GetPackage_TargetPrice(Consumable::credits, price);
  if (!usual || usual->Credits() <= 0) return 0;
  return (credits / CreditsToCome(*usual)).Truncate().ToInt();
}

void InsurancePolicyOffer::Init(const JsonDictionary& deal) {
  const Decimal credits = InsurancePolicyManager::CreditsOf(deal);
  creditsTop->SetText(FormatNumber(credits, "#,##0"));
  creditsBottom->SetText(FormatNumber(Insurer().PayoutFor(credits), "#,##0"));
  const float price = deal.getFloat(PackagesManager::PRICE);
  costTop->SetText(Format(Localization::Localize("for_only_x"),
                          {PackagesManager::LocalPrice(deal.getString("id"), price)}));
  const int times = TimesTheStores(credits, price);
  moreCoinsText->SetText(
      times > 1 ? Format(Localization::Localize("x_more_coins"), {times})
                : Format(Localization::Localize("insurance_covers_upper"),
                         {MetricSystem::Abbreviate(Insurer().PayoutFor(credits), 3, true, false)}));
  newUser->SetActive(Player::Instance().num_purchase == 0);
}

// --- the payout

REGISTER_COMPONENT(InsurancePolicyPayout, Component)
void InsurancePolicyPayout::Describe(ClassTable<InsurancePolicyPayout>& t) {
  t.Field("payoutValueText", &InsurancePolicyPayout::payoutValueText);
  t.Call("OnRedeem", &InsurancePolicyPayout::OnRedeem);
}

void InsurancePolicyPayout::Init(const Decimal& payout) {
  payoutValueText->SetText(FormatNumber(payout, "#,##0"));
}

void InsurancePolicyPayout::OnRedeem() {
  auto* popup = Owner()->GetAbove<InsurancePolicyPopup>();
  if (Insurer().Redeem()) {
    CoinsEffectsManager::Instance()->PlayEffect(payoutValueText->Owner(),
                                                popup->Owner()->Child("Bank"), true, 2.5f);
  }
  popup->Close();
}

// --- the reminder

REGISTER_COMPONENT(InsurancePolicyReminder, Component)
void InsurancePolicyReminder::Describe(ClassTable<InsurancePolicyReminder>& t) {
  using Self = InsurancePolicyReminder;
  t.Field("timeRemaining", &Self::timeRemaining).Field("creditInsurance", &Self::creditInsurance);
  t.Call("UpdateText", &Self::UpdateText);
}

void InsurancePolicyReminder::Init(DateTime expireAt, const Decimal& insuredCredits) {
  whenIExpire = expireAt;
  creditInsurance->SetText(FormatNumber(insuredCredits, "#,##0"));
  UpdateText();
}

void InsurancePolicyReminder::UpdateText() {
  const TimeSpan left = std::max(whenIExpire - GameClock::UtcNow(), TimeSpan());
  timeRemaining->SetText(Format("{0:#0}:{1:00}:{2:00}",
                                {left.Days() * 24 + left.Hours(), left.Minutes(), left.Seconds()}));
}
