#include "game/bonuses/gifts/CashBackController.h"

#include <algorithm>
#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/time/GameClock.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/UnpaidPrize.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/storage/DaysAndMoments.h"
#include "game/store/StoreSlots.h"
#include "game/tracking/Events.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(CashBackController, Component)
void CashBackController::Describe(ClassTable<CashBackController>& t) {
  t.Call(kDataReady, &CashBackController::Initialize);
  t.Call(kPurchaseCompleted, &CashBackController::OnPurchaseCompleted);
}

FILL_SLOTS {
  StoreSlots::AddCashBackCredits =
      CashBackController::IfThere<&CashBackController::AddCashBackCredits>();
}

static constexpr TimeSpan kCashBackWeek = TimeSpan::Days(7);
static constexpr StoredMoment kCashBackFrom("cashback_date", StoredMoment::Before::Local);
static const ShownPrize kCashBack{"Cash Back"};

static Day FridayAfterToday() { return (Day::Today() + 1).Next(CashBackController::CASHBACK_DAY); }

static Decimal StoredCashBackPot(const char* key) {
  return std::max(Decimal(), Decimal::ParseOr(Preferences::GetText(key), 0));
}

void CashBackController::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, kDataReady);
  NotificationCenter::AddObserver(this, kPurchaseCompleted);
}

void CashBackController::Initialize() {
  if (std::exchange(initialized, true)) return;
  FD::RegisterManager(this);
  cashBackCredits = StoredCashBackPot(CASHBACK_CREDITS);
  cashBackCreditsNextWeek = StoredCashBackPot(CASHBACK_CREDITS_NEXT_WEEK);
  if (!kCashBackFrom.Exists()) kCashBackFrom.Set(Day::Today().Next(CASHBACK_DAY).Begin());
  CheckCashBackCollectTime();
}

void CashBackController::OnFrame() {
  if (frameSkipper == 0 && initialized) CheckCashBackCollectTime();
  frameSkipper = (frameSkipper + 1) % FRAMES_TO_SKIP;
}

bool CashBackController::IsCashBackUnlocked() {
  return VipTiers::GetTierNameFromVipLevel(VipHandler::GetVIPLevel()) >= MIN_TIER_UNLOCKED;
}

TimeSpan CashBackController::CashBackRemainingTime() const {
  const DateTime now = GameClock::UtcNow();
  return kCashBackFrom.Get(FridayAfterToday().Begin() - now) - now;
}

Decimal CashBackController::CashBackCurrAmount() const {
  const Decimal amount = cashBackCredits * (VipHandler::GetCashBackPercentByLevel() / 100);
  return IsCashBackAvailable() ? kCashBack.Show(amount) : amount;
}

// --- buying

bool CashBackController::Purchase(const PurchaseRef& package) {
  package->AddInstruction(PurchaseCommands::Add_30_Percent_Credits);
  package->AddInstruction(PurchaseCommands::CashBack_LastChance_Purchased);
  return PurchaseProxy::Purchase(package);
}

void CashBackController::OnPurchaseCompleted(const Notification& notice) {
  const auto purchase = notice.Get(kPurchaseCompleted);
  purchasedLastChance =
      purchase && purchase->ContainsInstruction(PurchaseCommands::CashBack_LastChance_Purchased);
}

void CashBackController::AddCashBackCredits(const Decimal& credits) {
  Initialize();
  if (std::exchange(purchasedLastChance, false)) {
    cashBackCreditsNextWeek += std::exchange(cashBackCredits, credits);
    kCashBack.Take();  // it showed the pot that now waits for next week
    kCashBackFrom.SetNow();
  } else {
    (IsCashBackAvailable() ? cashBackCreditsNextWeek : cashBackCredits) += credits;
  }
  SaveCashBack();
}

// --- the turn of the week

void CashBackController::CollectCashBackAmount() {
  PlayerScore::AddCredits(CashBackCurrAmount(), 0, false, true, Events::FRIDAY_CASHBACK);
  Player::Instance().SoftSave();
  StartWeek(FridayAfterToday().Begin());
}

void CashBackController::CheckCashBackCollectTime() {
  const TimeSpan late = -CashBackRemainingTime();
  // What its window offers to collect is paid, and the week turns after that.
  const Component* window = ConnectionlessPopupManager::DoGetWindow("CashBackPopup");
  if (late <= kCashBackWeek || OtherWindowsManager::IsComing(window)) return;
  if (late > kCashBackWeek + kCashBackWeek) cashBackCreditsNextWeek = 0;
  StartWeek((FridayAfterToday() - 7).Begin());
}

void CashBackController::StartWeek(DateTime collectTime) {
  kCashBackFrom.Set(collectTime);
  cashBackCredits = std::exchange(cashBackCreditsNextWeek, Decimal());
  kCashBack.Take();
  SaveCashBack();
}

void CashBackController::SaveCashBack() const {
  Preferences::Set(CASHBACK_CREDITS, cashBackCredits.ToText());
  Preferences::Set(CASHBACK_CREDITS_NEXT_WEEK, cashBackCreditsNextWeek.ToText());
  Preferences::Save();
}
