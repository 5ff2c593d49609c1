/*
 * Owns the single VaultEconomy and passes contributions and purchases on to it. A sale takes three
 * steps: Purchase writes the prize into the purchase record, TheVaultPurchaseHandler credits it
 * and lifts the purchase lock, and OnPurchaseCompleted has the economy move on and the window
 * redraw. Each CheckVaultToBeReset also schedules the phone reminders again, so that they follow
 * the current expiry. A further reminder, for a huge prize, is posted when the player leaves the
 * app.
 */
#include "game/sales/vault/TheVaultController.h"

#include "core/Log.h"
#include "game/ads/InterstitialAdsManager.h"
#include "game/app/ServiceSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/VaultSlots.h"
#include "game/staff/HudRow.h"
#include "game/storage/DaysAndMoments.h"
#include "game/tracking/Events.h"
#include "runtime/scene/Describe.h"

namespace {
constexpr StoredMoment kLastReminder("vault_reminder");

void PostVaultNotice(DateTime when, const char* key, const char* kind,
                     DateTime until = DateTime::Max(), bool besideOthers = false) {
  LocalNotificationsPlugin::Request request{};
  request.type = NotificationType::THE_VAULT;
  request.when = when;
  request.until = until;
  request.message = Localization::Localize(key);
  // All the vault's notices share one NotificationType; this text tells them apart.
  request.extraData = Json::MakeMap({{"notification_type", kind}});
  request.joinsBatch = besideOthers;
  LocalNotificationsPlugin::PostNotif(request);
}

std::string getVaultLogicTraceString() { return TraceText(TheVault().DebugLogicLogs()); }

const StaffOptions vaultOptions("DebugOptions_Store", [](StaffPage& page) {
  page.Category("Vault");
  page.Value("Vault Value:", [] { return FormatNumber(TheVault().GetCurrentPrizeAmount(), "n0"); });
  page.Button("Maxout Vault!", [] { TheVault().MakeHugePrize(); });
  page.Button("+10% Prize", [] { TheVault().AddTenPercentPrize(); });
  AddHud(page, "Contributions", getVaultLogicTraceString, "Vault");
});

const StaffOptions vaultTrace("DebugOptions_DebugHUDs", [](StaffPage& page) {
  page.Category("Debug HUDs");
  AddHud(page, "Vault Logic HUD", getVaultLogicTraceString).Sort(55);
});
}  // namespace

// Code on the purchases side can ask for the amount through this slot without including the vault.
FILL_SLOTS {
  VaultSlots::GetLastAmountAddedFromPurchase = []() -> Decimal {
    return TheVault().GetLastAmountAddedFromPurchase();
  };
}

REGISTER_COMPONENT(TheVaultController, Component)
void TheVaultController::Describe(ClassTable<TheVaultController>& t) {
  t.Call(kIncreaseVaultPrize, &TheVaultController::IncreaseVaultPrize);
  t.Call(kPurchaseCompleted, &TheVaultController::OnPurchaseCompleted);
}

void TheVaultController::OnCreated() {
  NotificationCenter::AddObserver(this, kIncreaseVaultPrize);
  NotificationCenter::AddObserver(this, kPurchaseCompleted);
  // Packages that are already listed stay as they are; adding the range again would list each of
  // them twice.
  if (!PackagesManager::GetTheVaultPackages().empty()) return;
  PackageList entries;
  for (const VaultPackage& package : VaultPackage::All()) {
    entries.emplace_back(package.entry).Add(PackagesManager::PRICE, package.price);
  }
  PackagesManager::AddRangeToSpecialPackages(entries);
}

// Creates the economy at its first use. Nothing here replaces it later, so the reference holds as
// long as the controller does.
VaultEconomy& TheVaultController::VaultEcon() { return economy_ ? *economy_ : economy_.emplace(); }

void TheVaultController::IncreaseVaultPrize(const Notification& notice) {
  using Source = VaultEconomy::Source;
  // Comes before the amount is added, so that a contribution goes to the vault that stands now and
  // not to one that has run out.
  VaultEcon().CheckVaultReset();
  const NotificationData& data = notice.data;
  if (!data.Has("amount") || !data.Has("isSpin")) return;
  // isAward wins over isSpin: with both true the source is Award, and with both false it is
  // Purchase.
  auto source = data.Get<bool>("isAward")  ? Source::Award
                : data.Get<bool>("isSpin") ? Source::Spin
                                           : Source::Purchase;
  VaultEcon().IncreaseVaultPrize(data.Get<Decimal>("amount"), source);
}

void TheVaultController::CheckVaultToBeReset() {
  // A reset in the middle of a purchase would change the vault that the player is paying for. The
  // reminders are scheduled again either way.
  if (!PurchaseInProgress()) VaultEcon().CheckVaultReset();
  // Without this, two calls in a row would leave two routines, each posting its own reminders.
  Stop(scheduling_);
  scheduling_ = Start(ScheduleNewVaultNotifications());
}

std::string TheVaultController::GetLocalPricePoint() {
  const VaultPackage& package = VaultEcon().GetCurrentVaultPack().Package();
  return PackagesManager::LocalPrice(package.id, package.price);
}

std::string TheVaultController::GetLocalizedDaysRemaining() {
  // Whole days only, so the day that has begun is added below: 2 days and 5 hours left read as 3,
  // and 20 hours read as 1.
  int days = VaultEcon().TimeLeft().Days();
  if (days < 1) {
    return Format(Localization::Localize("vault_one_day_left_upper"), {1});
  }
  return Format(Localization::Localize("vault_days_remaining_upper"), {days + 1});
}

std::string TheVaultController::GetTimerText() {
  TimeSpan left = VaultEcon().TimeLeft();
  // Hours() leaves out whole days: 1 day and 5 hours would read "5:00:00", so the text suits the
  // last day only.
  return Format("{0}:{1:00}:{2:00}", {left.Hours(), left.Minutes(), left.Seconds()});
}

// --- buying

// A store that never answers doesn't lock the vault for good.
bool TheVaultController::PurchaseInProgress() const {
  return isPurchasing_ && ServiceSlots::InPurchaseIntent();
}

// The record holds the prize that the player saw: by the time it is paid, another vault may stand.
void TheVaultController::Purchase() {
  Log::Info(Str("Purchase() ", PurchaseInProgress()));
  if (PurchaseInProgress()) return;
  const VaultPackage& package = VaultEcon().GetCurrentVaultPack().Package();
  PurchaseRef purchase = PurchaseModel::WithId(package.id);
  purchase->sale_price = package.price;
  purchase->price = GetLocalPricePoint();
  // Credits are paid whole, and a half goes up: 1000.5 becomes 1001.
  purchase->AddReward("credits",
                      VaultEcon().GetCurrentPrizeAmount().Round(0, Rounding::AwayFromZero));
  // Raised before the store is asked, so that an answer arriving during the call can lower it. If
  // the proxy refuses, no answer will come, and the lock is lifted at once.
  isPurchasing_ = true;
  if (!PurchaseProxy::Purchase(purchase)) EndPurchase();
}

REGISTER_COMPONENT(TheVaultPurchaseHandler, SpecialPurchaseHandler)

void TheVaultPurchaseHandler::HandlePurchase(PurchaseModel& purchased) {
  const VaultPackage* package = VaultPackage::Find(purchased.id);
  if (!package) return;
  if (purchased.Credits() <= 0) {  // its record was lost
    // Compares addresses, so it counts on Find and Package() handing out the same entries. If
    // another vault stands by now, its prize isn't the one that was bought, and the package's
    // default is paid.
    bool isCurrent = package == &TheVault().GetCurrentVaultPack().Package();
    purchased.AddReward("credits", isCurrent ? TheVault().GetCurrentPrizeAmount()
                                             : VaultEconomy::GetDefaultPrizeAmount(*package));
  }
  Player::Instance().AddCredits(purchased.Credits(), Events::PURCHASES_HANDLER);
  // The prize is the whole deal: no bonus goes on top, and buying the vault doesn't feed the next
  // one.
  purchased.AddInstruction(PurchaseCommands::Do_Not_Add_VIP_Bonus);
  purchased.AddInstruction(PurchaseCommands::Do_Not_Add_To_Vault);
  purchased.sale_price = package->price;
  TheVaultController::Instance()->EndPurchase();
}

// By now the price is in the player's history, and the next vault is priced above it.
void TheVaultController::OnPurchaseCompleted(const Notification& notice) {
  auto purchase = notice.Get(kPurchaseCompleted);
  const VaultPackage* package = purchase ? VaultPackage::Find(purchase->id) : nullptr;
  if (!package) return;
  // Done before the window is told, so that its redraw shows the next vault and price.
  VaultEcon().HandleVaultPurchaseCollected(package->price);
  NotificationCenter::PostNotification(this, kUpdateVaultWindow);
}

// --- reminders

Routine TheVaultController::ScheduleNewVaultNotifications() {
  // A repeated call within these seconds stops this run before it has touched the phone's notices.
  co_await Seconds(5);
  DateTime expires = VaultEcon().GetCurrentVaultPack().ExpirationDate;
  // Clears what was posted for an earlier expiry, which would otherwise still appear at the old
  // time.
  LocalNotificationsPlugin::KillNotification(NotificationType::THE_VAULT);
  PostVaultNotice(expires, "NM_THE_VAULT_RESET", "36");
  const DateTime aDayBefore = expires - TimeSpan::Hours(24);
  // For an expiry on Friday at 18:00 the warning is due on Thursday at 18:00 and lapses at 19:00.
  PostVaultNotice(aDayBefore, "NM_THE_VAULT_WARN", "37", aDayBefore + TimeSpan::Hours(1), true);
}

void TheVaultController::OnAppPause(bool paused) {
  // The store and full-screen ads pause the app too, but the player is expected back from them.
  bool comesBack =
      ServiceSlots::InPurchaseIntent() || InterstitialAdsManager::ShowingVideoOrInterstitial;
  if (paused && !comesBack) ScheduleReminderNotification();
}

void TheVaultController::ScheduleReminderNotification() {
  // Looks at economy_ directly, because VaultEcon() would create an economy while the app is
  // closing. The 24 hours also keep a pause followed by a quit from posting twice.
  if (kLastReminder.Since() < TimeSpan::Hours(24) || !economy_ || !economy_->PrizeIsHuge()) return;
  PostVaultNotice(GameClock::UtcNow() + TimeSpan::Seconds(2), "NM_THE_VAULT_HUGE", "38",
                  economy_->GetCurrentVaultPack().ExpirationDate);
  kLastReminder.SetNow();
}
