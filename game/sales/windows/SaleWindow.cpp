#include "game/sales/windows/SaleWindow.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/purchases/CreditsToCome.h"
#include "game/sales/SaleClocks.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(SaleWindowParent, Component)
void SaleWindowParent::Describe(ClassTable<SaleWindowParent>& t) {
  t.Call(kPurchaseCompleted, &SaleWindowParent::Hide);
  t.Call(kLocalize, &SaleWindowParent::ShowAnew);
}

void SaleWindowParent::CheckIn() {
  if (std::exchange(registered, true)) return;
  NotificationCenter::AddObserver(this, kPurchaseCompleted);
  KeepOfferTrue(this, [this] { ShowAnew(); });
  RegisterListeners();
}

void SaleWindowParent::SetCurrentSale(const SaleRef& sale) {
  currentSale = sale;
  if (currentSale) Refresh();
}

void SaleWindowParent::ShowAnew() {
  if (currentSale) Refresh();
}

void SaleWindowParent::Show() {
  if (!currentSale) return;
  currentSale->SetSeen(true);
  SalesHandler::Instance()->PersistCurrent();
  // It darkens the scene itself when its trigger has jumped the queue.
  const Component* trigger = ConnectionlessPopupManager::DoGetWindow("SalesTrigger");
  const bool isQueued = trigger && !WindowStack::IsBesideQueue(trigger->Owner());
  WindowStack::Open(Owner(),
                    isQueued ? WindowStack::Through::Queue : WindowStack::Through::Nothing);
  Refresh();  // it may have waited long
}

void SaleWindowParent::OnEnabled() {
  if (auto* manager = SaleWindowManager::Instance()) manager->ShowBackground(true);
}

void SaleWindowParent::OnFrame() {
  if (++currentFrame % framesToSkip == 0 && currentSale) RefreshTimer();
}

void SaleWindowParent::OnDisabled() {
  if (auto* manager = SaleWindowManager::Instance()) manager->ShowBackground(false);
  NotificationCenter::PostNotification(this, kSalesClosed);
}

void SaleWindowParent::BuyWith(Button* button) {
  if (button) button->onClick.Add(this, [this] { OnPurchaseSale(); });
}

void SaleWindowParent::OnPurchaseSale() { SaleWindowManager::Instance()->Purchase(currentSale); }

bool SaleWindowParent::CloseIfExpired() {
  if (!IsActive() || currentSale->RemainingTimeSaleBtn() > TimeSpan()) return false;
  Hide();
  // Soon, not now: the queue may be in the middle of opening this very window.
  SaleWindowManager::Instance()->CallLater("InvokedCheckIn", 0);
  return true;
}

void SaleWindowParent::Write(Label* label, const std::string& text) {
  if (label) label->SetText(text);
}

void SaleWindowParent::Switch(Object* object, bool on) {
  if (object) object->SetActive(on);
}

std::string SaleWindowParent::LocalPriceOf(const Sale& sale) {
  const PurchaseRef package = SalesHandler::GetNearestSalePackage(sale);
  return package ? package->LocalPrice() : "";
}

REGISTER_COMPONENT(SaleWindow, SaleWindowParent)
void SaleWindow::Describe(ClassTable<SaleWindow>& t) {
  using Self = SaleWindow;
  t.Field("limitedTimeOfferLabel", &Self::limitedTimeOfferLabel);
  t.Field("concatToLTOLabel", &Self::concatToLTOLabel);
  t.Field("countDownLabel", &Self::countDownLabel).Field("showsHours", &Self::showsHours);
  t.Field("saleDescriptionLabel", &Self::saleDescriptionLabel);
  t.Field("creditsQuantityLabel", &Self::creditsQuantityLabel);
  t.Field("firstPurchaseLabel", &Self::firstPurchaseLabel);
  t.Field("purchaseButtonOne", &Self::purchaseButtonOne);
}

void SaleWindow::Reset() { SetCurrentSale(SalesHandler::Instance()->GetCurrentSale()); }

void SaleWindow::Refresh() {
  Write(saleDescriptionLabel,
        Format(Localization::Localize("for_no_color_lower_loc"), {LocalPriceOf(*currentSale)}));
  Write(limitedTimeOfferLabel, Localization::Localize("limited_time_offer") + concatToLTOLabel);
  const bool hasBought = Player::Instance().total_purchased > 0;
  Write(firstPurchaseLabel, Localization::Localize(hasBought ? "your_next_purchase_is_200"
                                                             : "your_first_purchase_is_200"));
  if (firstPurchaseLabel) firstPurchaseLabel->SetActive(VipHandler::IsFirstQualifyingPurchase());
  RefreshTimer();
}

void SaleWindow::RefreshTimer() {
  if (CloseIfExpired()) return;
  const TimeSpan left = currentSale->RemainingTime();
  Write(countDownLabel, left > TimeSpan() ? Countdown(left) : Localization::Localize("Expired"));
}

std::string SaleWindow::Countdown(TimeSpan left) const {
  return SaleClocks::Countdown(*currentSale, left, showsHours) + "[-]";
}
