/*
 * Stores an award that grows with the largest purchase and pays it out through a popup. A
 * completed purchase may raise the stored amount; GetReadyToGrantLowCreditAward sets a flag, which
 * the next end of a spin takes back before it tries the popup. The amount lives in the preferences
 * as text and is cleared only on collecting, so a popup that never came or was closed unpaid loses
 * nothing.
 */
#include "game/vip/ConsolationAward.h"

#include <utility>

#include "core/Text.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/PurchaseModel.h"
#include "game/tracking/Events.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/QConsts.h"
#include "game/vip/VipScreenSlots.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

FILL_SLOTS {
  VideoSlots::IsConsolationAwardShowing = [] {
    // The cast gives null both for no window and for one of another class, and the answer is then
    // false.
    auto* popup = dynamic_cast<ConsolationAwardPopup*>(
        ConnectionlessPopupManager::DoGetWindow("ConsolationAwardPopup"));
    return popup && popup->showing();
  };
}

namespace {
constexpr const char* kConsolationKey = "locred_award";
constexpr float kWhaleDollars = 90;
}  // namespace

REGISTER_COMPONENT(ConsolationAward, Component)
void ConsolationAward::Describe(ClassTable<ConsolationAward>& t) {
  t.Call(kPurchaseCompleted, &ConsolationAward::OnPurchaseCompleted);
  t.Call(kSpinEnded, &ConsolationAward::OnSpinEnded);
}

void ConsolationAward::OnCreated() {
  // The flag is static and outlives the component, so a new one must not inherit a wait from the
  // one before.
  waitingToShowAtSpinEnd = false;
  NotificationCenter::AddObserver(this, kPurchaseCompleted);
  NotificationCenter::AddObserver(this, kSpinEnded);
}

bool ConsolationAward::PlayerIsWhale() {
  return Player::Instance().total_purchased > kWhaleDollars;
}

float ConsolationAward::EstimatedCreditsPurchased() {
  return Player::Instance().total_purchased * PackagesManager::GetAmountPerUnitSpent();
}

Decimal ConsolationAward::StoredLowCreditsAward() {
  // Text that doesn't parse reads as 0, which the callers take for no award.
  return Decimal::ParseOr(Preferences::GetText(kConsolationKey), 0);
}

void ConsolationAward::SetStoredLowCreditsAward(const Decimal& amount) {
  Preferences::Set(kConsolationKey, amount.ToText());
  Preferences::Save();
}

void ConsolationAward::OnPurchaseCompleted(const Notification& notice) {
  auto purchase = notice.Get(kPurchaseCompleted);
  if (!purchase) return;
  Decimal candidate = purchase->Credits() * consolationAwardPercentage;
  // The award is a maximum and not a sum: a purchase of 1,000,000 credits offers 250,000, which
  // replaces a stored 200,000 but leaves a stored 300,000 alone.
  if (candidate > StoredLowCreditsAward()) SetStoredLowCreditsAward(candidate);
}

bool ConsolationAward::GetReadyToGrantLowCreditAward() {
  if (StoredLowCreditsAward() <= 0) return false;
  // The assignment is meant: it sets the flag and returns true.
  return waitingToShowAtSpinEnd = true;
}

void ConsolationAward::OnSpinEnded() {
  // The exchange stands first so that the flag is cleared even when an out-of-credits flow takes
  // over. Otherwise it would linger and bring the popup after some later spin.
  if (std::exchange(waitingToShowAtSpinEnd, false) && !VipScreenSlots::HasOOCFlow()) {
    TryShowConsolation();
  }
}

bool ConsolationAward::TryShowConsolation() {
  if (!PlayerIsWhale() || StoredLowCreditsAward() <= 0) return false;
  auto* popup = ConnectionlessPopupManager::GetWindow<ConsolationAwardPopup>();
  // A popup that is already up or queued keeps its amount and isn't queued again.
  if (popup && !popup->showing()) popup->Show(StoredLowCreditsAward());
  // Asked anew, because Show does nothing visible when there is no queue to take the window.
  return popup && popup->showing();
}

// --- the popup

REGISTER_COMPONENT(ConsolationAwardPopup, Component)
void ConsolationAwardPopup::Describe(ClassTable<ConsolationAwardPopup>& t) {
  t.Call("collectButtonPressed", &ConsolationAwardPopup::collectButtonPressed);
}

void ConsolationAwardPopup::Show(const Decimal& creditsAmount) {
  creditsToGive = creditsAmount;
  Get<WindowFrame>()->SetAmount(creditsAmount);
  queue_ = OtherWindowsManager::Instance();
  if (queue_) queue_->ShowWindow(Owner(), QConsts::ConsolationAwardPopup);
}

bool ConsolationAwardPopup::showing() const {
  return IsActive() || (queue_ && Contains(queue_->GetQueuedWindowNames(), Name()));
}

void ConsolationAwardPopup::collectButtonPressed() {
  // After a payment creditsToGive is 0, so another press merely closes the popup.
  if (creditsToGive <= 0) return SetActive(false);
  Get<WindowFrame>()->PayAndClose([this] {
    const Decimal amount = std::exchange(creditsToGive, 0);
    // A larger purchase meanwhile has set aside the next award.
    if (ConsolationAward::StoredLowCreditsAward() <= amount) {
      ConsolationAward::SetStoredLowCreditsAward(0);
    }
    Player::Instance().AddCredits(amount, Events::CONSOLATION_AWARD);
    Player::Instance().SoftSave();  // with the zero above
    NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  });
}
