#include "game/leagues/LeaguesPowerPlay.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/GameClock.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/MachineFront.h"
#include "game/leagues/LeaguesManager.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "game/storage/DaysAndMoments.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

constexpr SaleType kPowerPlaySale = SaleType::TimedSale19_LeaguePowerPlay;
constexpr int kExtensionPriority = 110;

constexpr auto kOnceLocal = StoredMoment::Before::Local;
constexpr StoredMoment kFreeEnd("LeaguesPowerPlayFreeExpire", kOnceLocal);
constexpr StoredMoment kExtensionEnd("LeaguesPowerPlayExtensionExpire", kOnceLocal);
constexpr StoredMoment kAwardEnd("LeaguesPowerPlayAdminExpire", kOnceLocal);
constexpr TimeSpan kLongest = TimeSpan::Days(7);  // of what was bought or awarded together

constexpr StoredDay kFreeDay("FreePowerPlayPurchaseToday");
constexpr StoredDay kFreeDayBefore("FreePowerPlayPurchasePreviousday");
constexpr StoredDay kExtensionDay("ExtensionPowerPlayPurchaseToday");
constexpr StoredDay kOfferedDay("IsPopedExtensionInEventManchineOnceTime");

constexpr const char* kFreeStarts = "FreePowerPlayPurchaseTotalTimes";
constexpr const char* kExtensions = "ExtensionPowerPlayPurchaseTotalTimes";
constexpr const char* kExtensionsToday = "ExtensionPowerPlayPurchaseTotalTimesToday";
constexpr const char* kExtensionsYesterday = "ExtensionPowerPlayPurchaseTotalTimesPreviousday";
constexpr const char* kOffered = "IsPopedExtensionInEventManchineOnce";

void CountOneMore(const char* key) { Preferences::Set(key, Preferences::GetInt(key) + 1); }

bool IsInWonSpins() {
  if (!GameLevelLoadLogic::InGame() && !GameLevelLoadLogic::InAdventureMap()) return false;
  const SlotsEngine* engine = SlotsEngine::IfMade();
  const MachineFront* machine = engine ? engine->machine() : nullptr;
  if (!machine) return false;
  return IsFeatureNext() || machine->spinType == SpinType::FREESPIN ||
         engine->HasState(SlotsEngineState::RESPIN) || ReelsViewSlots::IsInFreeSpins();
}

}  // namespace

// On the label of the extension's window that tells its length.
class LeaguesPowerPlayExtensionPopupLocalization : public Component {
 public:
  static void Describe(ClassTable<LeaguesPowerPlayExtensionPopupLocalization>& t) {
    t.Call(kLocalize, &LeaguesPowerPlayExtensionPopupLocalization::OnLocalize);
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
  expireTime = GameClock::UtcNow();
  duration = free;
}

void LeaguesPowerPlay::Reload() {
  BeginNewDay();
  const DateTime freeEnd = kFreeEnd.Get(TimeSpan::Days(1));
  const DateTime extensionEnd = kExtensionEnd.Get(kLongest);
  freeActivated = kFreeDay.IsToday();
  if (!freeActivated) CheckTrackingOnNewDay();
  extensionActivated = extensionEnd > expireTime;
  if (extensionActivated || (freeActivated && freeEnd <= expireTime)) {
    state = LeaguesPowerPlayState::EXTENSION;
    duration = extension;
  }
  expireTime = std::max({expireTime, freeEnd, extensionEnd, kAwardEnd.Get(kLongest)});
  Announce(SecondsLeft() > 0);
}

// --- time

int LeaguesPowerPlay::SecondsLeft() const {
  return static_cast<int>(std::clamp((expireTime - GameClock::UtcNow()).TotalSeconds(), 0.0, 2e9));
}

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
  LeaguesManager::NOTIFY_API()->Notify(running ? kPowerPlayStarted : kPowerPlayfinish);
}

void LeaguesPowerPlay::Lengthen(int minutes, const StoredMoment& end) {
  expireTime = std::max(expireTime, GameClock::UtcNow()) + TimeSpan::Minutes(minutes);
  end.Set(expireTime);
  Announce(true);
}

// --- starts

void LeaguesPowerPlay::FreePowerPlayActive() {
  if (!enabled || freeActivated) return;
  SetPopedExtensionInEventManchineOnce(false);
  duration = free;
  freeActivated = true;
  CountOneMore(kFreeStarts);
  kFreeDay.SetToday();
  Lengthen(free, kFreeEnd);
}

// Also while power play is off: a purchase may be granted before the server has answered.
void LeaguesPowerPlay::ExtensionPowerPlayActive(int minutes) {
  if (minutes == 0) return;
  if (!enabled) expireTime = std::max(expireTime, kExtensionEnd.Get(kLongest));
  duration = minutes == -1 ? extension : minutes;
  SetPopedExtensionInEventManchineOnce(false);
  PurchaseWhenActive = SecondsLeft() > 0;
  if (enabled && PurchaseWhenActive && IsFree()) {
    freeActivated = true;
    kFreeEnd.Set(expireTime);
  }
  state = LeaguesPowerPlayState::EXTENSION;
  extensionActivated = true;
  CountOneMore(kExtensions);
  CountOneMore(kExtensionsToday);
  kExtensionDay.SetToday();
  Lengthen(duration, kExtensionEnd);
}

void LeaguesPowerPlay::AdminPowerPlayActive(int minutes) {
  if (enabled && minutes != 0) Lengthen(minutes, kAwardEnd);
}

// --- days

bool LeaguesPowerPlay::CheckAndUpdateStatus() {
  if (kFreeDay.IsToday()) return false;
  CheckTrackingOnNewDay();
  if (extensionActivated || !IsFreeFinished() || SecondsLeft() > 0) return false;
  BeginNewDay();
  return true;
}

void LeaguesPowerPlay::CheckTrackingOnNewDay() {
  const Day yesterday = Day::Today() - 1;
  if (kFreeDay.Get() == yesterday) kFreeDayBefore.Set(yesterday);
  if (kExtensionDay.IsToday()) return;
  Preferences::Set(kExtensionsYesterday,
                   kExtensionDay.Get() == yesterday ? Preferences::GetInt(kExtensionsToday) : 0);
  Preferences::Set(kExtensionsToday, 0);
  kExtensionDay.SetToday();
}

int LeaguesPowerPlay::FreePowerPlayPurchaseTotalTimes() { return Preferences::GetInt(kFreeStarts); }
int LeaguesPowerPlay::ExtensionPowerPlayPurchaseTotalTimes() {
  return Preferences::GetInt(kExtensions);
}
int LeaguesPowerPlay::ExtensionPowerPlayPurchaseTotalTimesPreviousday() {
  return Preferences::GetInt(kExtensionsYesterday);
}
bool LeaguesPowerPlay::DoPurchasePreviousday() { return kFreeDayBefore.Get() == Day::Today() - 1; }

// --- the offer

void LeaguesPowerPlay::OfferExtension(TrackerPurchasePoints entryPoint) {
  const auto show = [entryPoint] {
    SaleWindowManager* sales = SaleWindowManager::Instance();
    if (!sales) return;
    sales->SetSaleAndShow(kPowerPlaySale, false, kExtensionPriority);
    sales->SetSaleEntryPointOn2xLeaguePoints(entryPoint);
  };
  LeaguesManager::Instance()->Start(ShowBetweenSpins(show));
}

bool LeaguesPowerPlay::IsPopedExtensionInEventManchineOnce() {
  return kOfferedDay.IsToday() && Preferences::GetInt(kOffered) != 0;
}

void LeaguesPowerPlay::SetPopedExtensionInEventManchineOnce(bool offered) {
  Preferences::Set(kOffered, int{offered});
  kOfferedDay.SetToday();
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
