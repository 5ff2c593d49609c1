#include "game/leagues/LeaguesPowerPlay.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/app/time/TMRDateTime.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinNeighbours.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/leagues/LeaguesManager.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

constexpr SaleType kPowerPlaySale = SaleType::TimedSale19_LeaguePowerPlay;
constexpr int kExtensionPriority = 110;

constexpr const char* kFreeStarts = "FreePowerPlayPurchaseTotalTimes";
constexpr const char* kLastFreeStart = "FreePowerPlayPurchaseToday";
constexpr const char* kYesterdaysFreeStart = "FreePowerPlayPurchasePreviousday";
constexpr const char* kExtensions = "ExtensionPowerPlayPurchaseTotalTimes";
constexpr const char* kExtensionDay = "ExtensionPowerPlayPurchaseToday";
constexpr const char* kExtensionsToday = "ExtensionPowerPlayPurchaseTotalTimesToday";
constexpr const char* kExtensionsYesterday = "ExtensionPowerPlayPurchaseTotalTimesPreviousday";
constexpr const char* kOffered = "IsPopedExtensionInEventManchineOnce";
constexpr const char* kOfferedAt = "IsPopedExtensionInEventManchineOnceTime";

// The earliest date for what is missing or damaged.
DateTime StoredMoment(const char* key) {
  return DateTime::Parse(Preferences::GetText(key)).value_or(DateTime());
}

void StoreMoment(const char* key, DateTime moment) {
  Preferences::Set(key, TMRDateTime::Serialize(moment));
  Preferences::Save();
}

void CountOneMore(const char* key) { Preferences::Set(key, Preferences::GetInt(key) + 1); }

int DaysAgo(DateTime moment) { return (DateTimeCheat::Now().Date() - moment.Date()).Days(); }

int SecondsUntil(DateTime moment) {
  return static_cast<int>(std::clamp((moment - DateTimeCheat::Now()).TotalSeconds(), 0.0, 2e9));
}

bool IsInWonSpins() {
  if (!GameLevelLoadLogic::InGame() && !GameLevelLoadLogic::InAdventureMap()) return false;
  const SlotsEngine* engine = SlotsEngine::IfMade();
  const SlotMachine* machine = engine ? engine->machine() : nullptr;
  if (!machine) return false;
  return IsFeatureNext() || machine->spinType == SpinType::FREESPIN ||
         engine->HasState(SlotsEngineState::RESPIN) || ReelsViewSlots::IsInFreeSpins();
}

}  // namespace

// On the label of the extension's window that tells its length.
class LeaguesPowerPlayExtensionPopupLocalization : public Component {
 public:
  static void Describe(ClassTable<LeaguesPowerPlayExtensionPopupLocalization>& t) {
    t.Call("OnLocalize", &LeaguesPowerPlayExtensionPopupLocalization::OnLocalize);
  }
  void OnEnabled() override { OnLocalize(); }
  void OnLocalize() {
    const LeaguesManager* manager = LeaguesManager::Instance();
    if (manager && Get<Label>()) Get<Label>()->SetText(manager->PowerPlay.ExtensionText());
  }
};
REGISTER_COMPONENT(LeaguesPowerPlayExtensionPopupLocalization, Component)

void LeaguesPowerPlay::init() { BeginNewDay(); }

void LeaguesPowerPlay::BeginNewDay() {
  state = LeaguesPowerPlayState::FREE;
  freeActivated = extensionActivated = false;
  expireTime = DateTimeCheat::Now();
  duration = free;
}

void LeaguesPowerPlay::Reload() {
  BeginNewDay();
  const DateTime freeEnd = StoredMoment(expireFreeLPPKey);
  const DateTime extensionEnd = StoredMoment(expireExtensionLPPKey);
  freeActivated = DaysAgo(freeEnd) == 0;
  if (!freeActivated) CheckTrackingOnNewDay();
  extensionActivated = SecondsUntil(extensionEnd) > 0;
  if (extensionActivated || (freeActivated && SecondsUntil(freeEnd) == 0)) {
    state = LeaguesPowerPlayState::EXTENSION;
    duration = extension;
  }
  expireTime = std::max({expireTime, freeEnd, extensionEnd, StoredMoment(adminLPPKey)});
  Announce(SecondsLeft() > 0);
}

// --- time

int LeaguesPowerPlay::SecondsLeft() const { return SecondsUntil(expireTime); }

int LeaguesPowerPlay::GetRemainingTime() {
  if (const int seconds = SecondsLeft()) return seconds;
  // The state changes first: those who hear of the end ask again.
  const bool deservesOffer = (IsFree() && freeActivated) || extensionActivated;
  if (deservesOffer) {
    extensionActivated = false;
    if (!CheckAndUpdateStatus() && IsFree() && freeActivated) {
      state = LeaguesPowerPlayState::EXTENSION;
      duration = extension;
    }
  }
  if (wasRunning_) Announce(false);
  if (deservesOffer && IsInWonSpins()) {
    LeaguesManager::Instance()->hasPowerplayHappenInFreeGame = true;
  } else if (deservesOffer) {
    OfferExtension(TrackerPurchasePoints::power_play_upsell);
  }
  return 0;
}

void LeaguesPowerPlay::Announce(bool running) {
  wasRunning_ = running;
  if (running) {
    TimedSalesHandler::GrantSale(kPowerPlaySale);
  } else {
    TimedSalesHandler::RemoveSale(kPowerPlaySale);
  }
  LeaguesManager::NOTIFY_API()->Notify(running ? LeaguesNotifyType::OnPowerPlayStarted
                                               : LeaguesNotifyType::OnPowerPlayfinish);
}

void LeaguesPowerPlay::Lengthen(int minutes, const char* key) {
  expireTime = (SecondsLeft() > 0 ? expireTime : DateTimeCheat::Now()) + TimeSpan::Minutes(minutes);
  StoreMoment(key, expireTime);
  Announce(true);
}

// --- starts

void LeaguesPowerPlay::FreePowerPlayActive() {
  if (!enabled || freeActivated) return;
  SetPopedExtensionInEventManchineOnce(false);
  duration = free;
  freeActivated = true;
  CountOneMore(kFreeStarts);
  StoreMoment(kLastFreeStart, DateTimeCheat::Now());
  Lengthen(free, expireFreeLPPKey);
}

// Also while power play is off: a purchase may be granted before the server has answered.
void LeaguesPowerPlay::ExtensionPowerPlayActive(int minutes) {
  if (minutes == 0) return;
  if (!enabled) expireTime = std::max(expireTime, StoredMoment(expireExtensionLPPKey));
  duration = minutes == -1 ? extension : minutes;
  SetPopedExtensionInEventManchineOnce(false);
  PurchaseWhenActive = SecondsLeft() > 0;
  if (enabled && PurchaseWhenActive && IsFree()) {
    freeActivated = true;
    StoreMoment(expireFreeLPPKey, expireTime);
  }
  state = LeaguesPowerPlayState::EXTENSION;
  extensionActivated = true;
  CountOneMore(kExtensions);
  CountOneMore(kExtensionsToday);
  StoreMoment(kExtensionDay, DateTimeCheat::Now());
  Lengthen(duration, expireExtensionLPPKey);
}

void LeaguesPowerPlay::AdminPowerPlayActive(int minutes) {
  if (enabled && minutes != 0) Lengthen(minutes, adminLPPKey);
}

// --- days

bool LeaguesPowerPlay::CheckAndUpdateStatus() {
  if (DaysAgo(expireTime) == 0) return false;
  CheckTrackingOnNewDay();
  if (extensionActivated || !IsFreeFinished() || SecondsLeft() > 0) return false;
  BeginNewDay();
  return true;
}

void LeaguesPowerPlay::CheckTrackingOnNewDay() {
  if (const DateTime start = StoredMoment(kLastFreeStart); DaysAgo(start) == 1) {
    StoreMoment(kYesterdaysFreeStart, start);
  }
  const int days = DaysAgo(StoredMoment(kExtensionDay));
  if (!Preferences::Has(kExtensionDay) || days == 0) return;
  Preferences::Set(kExtensionsYesterday, days == 1 ? Preferences::GetInt(kExtensionsToday) : 0);
  Preferences::Set(kExtensionsToday, 0);
  StoreMoment(kExtensionDay, DateTimeCheat::Now());
}

int LeaguesPowerPlay::FreePowerPlayPurchaseTotalTimes() { return Preferences::GetInt(kFreeStarts); }
int LeaguesPowerPlay::ExtensionPowerPlayPurchaseTotalTimes() {
  return Preferences::GetInt(kExtensions);
}
int LeaguesPowerPlay::ExtensionPowerPlayPurchaseTotalTimesPreviousday() {
  return Preferences::GetInt(kExtensionsYesterday);
}
bool LeaguesPowerPlay::DoPurchasePreviousday() {
  return DateTimeCheat::Now() - StoredMoment(kYesterdaysFreeStart) < TimeSpan::Hours(24);
}

// --- the offer

void LeaguesPowerPlay::OfferExtension(TrackerPurchasePoints entryPoint) {
  SaleWindowManager* sales = SaleWindowManager::Instance();
  if (!sales) return;
  sales->SetSaleAndShow(kPowerPlaySale, false, kExtensionPriority);
  sales->SetSaleEntryPointOn2xLeaguePoints(entryPoint);
}

bool LeaguesPowerPlay::IsPopedExtensionInEventManchineOnce() {
  return DaysAgo(StoredMoment(kOfferedAt)) == 0 && Preferences::GetInt(kOffered) != 0;
}

void LeaguesPowerPlay::SetPopedExtensionInEventManchineOnce(bool offered) {
  Preferences::Set(kOffered, int{offered});
  StoreMoment(kOfferedAt, DateTimeCheat::Now());
}

std::string LeaguesPowerPlay::ExtensionText() const {
  const int hours = extension / 60, minutes = extension % 60;
  if (minutes == 0) {
    return Format(Localization::Localize("extend_power_play_upper_2", {}, hours == 1), {hours});
  }
  if (hours == 0) {
    return Format(Localization::Localize("extend_power_play_upper_2_minutes"), {minutes});
  }
  return Format(Localization::Localize("extend_power_play_upper_2_mixed"), {hours, minutes});
}
