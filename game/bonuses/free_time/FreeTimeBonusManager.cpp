/*
 * Gives timed stretches of free spins after days away, and again after enough paid spins. A track
 * goes from READY to READY_RUNNING at the first spin, to COLLECT when its seconds are gone, and
 * then to READY_LOCKED, from which paid spins lead back to READY or the clock leads to
 * UNAVAILABLE. PAUSED stops the countdown during the machine's own free spins. The spin code
 * enters through the slots, notices report how a spin begins and ends, and one timer serves the
 * track that timed_ names. GetCurrentState first applies changes that have fallen due.
 */
#include "game/bonuses/free_time/FreeTimeBonusManager.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/app/time/GameClock.h"
#include "game/app/time/TMRDateTime.h"
#include "game/app/time/Timer.h"
#include "game/bonuses/free_time/FreeTimeBonusEconomy.h"
#include "game/bonuses/free_time/FreeTimeBonusPopup.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/OwedSpins.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/player/Game.h"
#include "game/player/PlayerProperties.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/reels/view/ReelsManager.h"
#include "game/storage/DaysAndMoments.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/features/FeatureLocker.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

using FreeTimeNumbers = FreeTimeBonusEconomy;

REGISTER_COMPONENT(FreeTimeBonusManager, Component)
void FreeTimeBonusManager::Describe(ClassTable<FreeTimeBonusManager>& t) {
  using Self = FreeTimeBonusManager;
  t.Call(kDataReady, &Self::OnDataReady).Call("OnFocus", &Self::OnFocus);
  t.Call(kLobbyLoadingComplete, &Self::OnLobbyLoadingComplete);
  t.Call(kSpinStarted, &Self::OnSpinStarted).Call(kSpinEnded, &Self::OnSpinEnded);
  t.Call(kFreeSpinsStart, &Self::OnFreeSpinsStart);
}

// Where free time isn't offered spins are paid, though the clock of another machine still runs.
static bool IsFreeTimeHere(FreeTimeState state) {
  FreeTimeBonusManager* manager = FreeTimeBonusManager::Instance();
  // The manager is tested first because there may be none. Asking for the state can itself end
  // free time, so this question may have effects.
  return manager && manager->GetCurrentState() == state && manager->CheckFreeSpin();
}

FILL_SLOTS {
  using Self = FreeTimeBonusManager;
  FreeTimeBonusSlots::IsReadyToSpin = Self::IfThere<&Self::IsAvailableCanBeShownAndReady>();
  FreeTimeBonusSlots::PreSpinStart = Self::IfThere<&Self::PreSpinStart>();
  FreeTimeBonusSlots::AddCurrentFreeWin = Self::IfThere<&Self::AddCurrentFreeWin>();
  FreeTimeBonusSlots::IsRunning = [] { return IsFreeTimeHere(FreeTimeState::READY_RUNNING); };
  FreeTimeBonusSlots::IsPaused = [] { return IsFreeTimeHere(FreeTimeState::PAUSED); };
  FreeSpinResultSlots::FreeSpinsCollected.Add(Self::IfThere<&Self::FreeSpinsCollected>());
  ControlSlots::HidesTwinvale.Add(Self::IfThere<&Self::IsOn>());
}

// --- what the device remembers

std::string FreeTimeBonusManager::Track::Key(const char* what) const {
  // The prefix keeps the tracks apart on the device. Changing any part of a key abandons the
  // progress stored under it.
  return Str(keyPrefix, "freetime_", what, "_v1");
}

std::string FreeTimeBonusManager::Track::SecondsKey() const {
  return Str(keyPrefix, "free_time_seconds_left_v1");
}

void FreeTimeBonusManager::Track::Load() {
  // Negative stored numbers are read as 0.
  auto count = [](const std::string& key) { return std::max(0, Preferences::GetInt(key)); };
  const int state = count(Key("current_state"));
  // A number above PAUSED names no state and leaves the track's initial one.
  if (state <= static_cast<int>(FreeTimeState::PAUSED)) currentState = FreeTimeState{state};
  // The machine's free spins are gone; the clock waits for the next spin.
  if (currentState == FreeTimeState::PAUSED) currentState = FreeTimeState::READY_RUNNING;
  // A date that can't be read gives nothing: it is never due, and a window is over.
  nextAvailable = TMRDateTime::Parse(Preferences::GetText(Key("next_available")), DateTime::Max());
  retriggerExpireTime = TMRDateTime::Parse(Preferences::GetText(Key("retrigger_expire")), {});
  retriggerSpinsCount = count(Key("retrigger_spins"));
  retriggeredCount = count(Key("retrigger_count"));
  freeTimeSpinsCount = count(Key("freetime_spins"));
  freeWinnings = Decimal::ParseOr(Preferences::GetText(Key("winnings_amount")), 0);
  timeLeft = count(SecondsKey());
  // Needs timeLeft, so it comes after the line above. The span is the sum that OpenRetriggerWindow
  // adds: with no seconds left and the default 2400, it is 40 minutes.
  Moment::Limit(retriggerExpireTime,
                TimeSpan::Seconds(timeLeft + FreeTimeNumbers::retriggerTimeSeconds));
}

void FreeTimeBonusManager::Track::Store() const {
  // A grant doesn't outlive the process, and must not come back as ordinary free time.
  Preferences::Set(Key("current_state"), static_cast<int>(grant ? grant->prevState : currentState));
  Preferences::Set(Key("next_available"), TMRDateTime::Serialize(nextAvailable));
  Preferences::Set(Key("retrigger_expire"), TMRDateTime::Serialize(retriggerExpireTime));
  Preferences::Set(Key("retrigger_spins"), retriggerSpinsCount);
  Preferences::Set(Key("retrigger_count"), retriggeredCount);
  Preferences::Set(Key("freetime_spins"), freeTimeSpinsCount);
  Preferences::Set(Key("winnings_amount"), freeWinnings.ToText());
  Preferences::Set(SecondsKey(), timeLeft);
}

void FreeTimeBonusManager::SaveLocal() {
  // Stores just the current track; the other keeps what was last stored for it.
  track().Store();
  Preferences::Save();
}

// --- days away

void FreeTimeBonusManager::InitSceneSingleton() {
  NotificationCenter::AddObserver(
      this, {kDataReady, kLobbyLoadingComplete, kSpinStarted, kSpinEnded, kFreeSpinsStart});
  spinsTimer = Owner()->Add<Timer>();
  spinsTimer->onTimerUpdate.Add(this, [this] { OnTimerUpdate(); });
  spinsTimer->mayRun = MayBetNow;
  // Loading comes before everything below, which reads or changes the loaded tracks.
  for (Track& each : tracks_) each.Load();
  // What a kill had cut off amid free time was won there.
  const Decimal cutOff = std::exchange(OwedSpins::paidAtStart, 0);
  // Load has already turned PAUSED into READY_RUNNING, so a kill during the machine's free spins
  // is covered too. The exchange above empties the amount, so it can't be added twice.
  if (track().currentState == FreeTimeState::READY_RUNNING ||
      track().currentState == FreeTimeState::COLLECT) {
    track().freeWinnings += cutOff;
  }
  // Must come before ResetNextFreeTime, which moves the date on and would wipe out the absence
  // that earned the grant.
  GrantIfDue();
  ResetNextFreeTime();
}

void FreeTimeBonusManager::OnDataReady() {
  FreeTimeNumbers::GetValueFromKnobs();
  // Later knob updates refresh the numbers but leave the state and the date alone.
  if (std::exchange(syncedKnobs, true)) return;
  if (!IsAvailable()) track().currentState = FreeTimeState::UNAVAILABLE;
  ResetNextFreeTime();
}

void FreeTimeBonusManager::OnAppFocus(bool focused) {
  // Saved at once on losing focus, because the process may be ended in the background without
  // another call.
  focused ? CallLater("OnFocus", 0.1f) : SaveLocal();
}

void FreeTimeBonusManager::OnFocus() {
  // The same order as at startup: test the old date first, then set a new one.
  if (GrantIfDue()) AnnounceReset();
  ResetNextFreeTime();
}

bool FreeTimeBonusManager::GrantIfDue() {
  // A date equal to now is already due.
  if (track().nextAvailable > GameClock::UtcNow()) return false;
  // The next retrigger asks for the base number of spins again.
  track().retriggeredCount = 0;
  track().currentState = FreeTimeState::READY;
  return true;
}

// Every visit pushes the date on, so only an absence reaches it.
void FreeTimeBonusManager::ResetNextFreeTime() {
  constexpr int kNever = 99999;
  // With the feature off, the date lies over 270 years ahead, so GrantIfDue won't find it due.
  const int days = IsAvailable() ? FreeTimeNumbers::RandomDaysToAdd() : kNever;
  track().nextAvailable = GameClock::UtcNow() + TimeSpan::Days(days);
  // The old reminder goes even when no new one follows, or it would announce a date that no longer
  // holds.
  LocalNotificationsPlugin::KillNotification(NotificationType::FREE_TIME);
  if (IsAvailable()) ScheduleReminder();
  SaveLocal();
}

void FreeTimeBonusManager::ScheduleReminder() {
  const std::string text = Localization::Localize("freetime_notification");
  LocalNotificationsPlugin::PostNotification(
      NotificationType::FREE_TIME, track().nextAvailable,
      Format(text, {FormatNumber(Decimal(FreeTimeNumbers::freeTimeSeconds), "#,##0")}),
      Json::MakeMap({{"monolith", "FreeTimeBonusPopup"}, {"notification_type", "50"}}));
}

void FreeTimeBonusManager::OnLobbyLoadingComplete() {
  // Returns before showPopup is cleared, so the popup waits for a later lobby load.
  if (PlayerProperties::ShouldShowGdprConsent()) return;
  // Clearing the flag while reading it shows the popup once for each time it is set.
  if (std::exchange(track().showPopup, false)) FreeTimeBonusPopup::Show(-1);
}

// --- questions

bool FreeTimeBonusManager::FeatureCanBeShown() {
  // Both the machine and the feature lock must allow it.
  return !MachineTypeDefinition::Current().Lacks(FeatureNames::FREE_TIME) &&
         FeatureLocker::FeatureCanBeShown(FeatureNames::FREE_TIME);
}

bool FreeTimeBonusManager::IsAvailable() { return FreeTimeNumbers::freeTimeSeconds > 0; }
bool FreeTimeBonusManager::IsAdventureMode() { return AdsSlots::IsAdventureMachineRunning(); }

bool FreeTimeBonusManager::IsFreeTimeValid() {
  return LevelManager::currentLevelName() != "RizudoZuzarira";
}

FreeTimeState FreeTimeBonusManager::GetCurrentState() {
  // Brings the state up to date first, so a mere question can save, post kFreeTimeEnded and start
  // the summary.
  UpdateState();
  return track().currentState;
}

bool FreeTimeBonusManager::CheckFreeSpin() {
  const FreeTimeState state = GetCurrentState();
  return (state == FreeTimeState::READY_RUNNING || state == FreeTimeState::PAUSED) &&
         IsAvailableCanBeShownAndReady();
}

bool FreeTimeBonusManager::IsOn() {
  return GetCurrentState() != FreeTimeState::READY_LOCKED && IsAvailableCanBeShownAndReady();
}

int FreeTimeBonusManager::currentRetriggerSpinsReq() const {
  // With the defaults, the first retrigger takes 250 spins and the third 250 + 2 * 15 = 280.
  return FreeTimeNumbers::retriggerSpinsCount +
         track().retriggeredCount * FreeTimeNumbers::retriggerSpinsIncrement;
}

TimeSpan FreeTimeBonusManager::currentRetriggerTimeRemaining() const {
  // Zero once the window is over, never negative.
  return std::max(track().retriggerExpireTime - GameClock::UtcNow(), TimeSpan());
}

void FreeTimeBonusManager::UpdateState() {
  Track& now = track();
  if (now.currentState == FreeTimeState::READY_RUNNING && now.timeLeft < 1) {
    // Set before the notice goes out: an observer who asks for the state then finds COLLECT and
    // doesn't set off the ending a second time.
    now.currentState = FreeTimeState::COLLECT;
    SaveLocal();
    NotificationCenter::PostNotification(this, kFreeTimeEnded);
    ShowSummary();
  } else if (now.currentState == FreeTimeState::READY_LOCKED &&
             GameClock::UtcNow() > now.retriggerExpireTime) {
    now.currentState = FreeTimeState::UNAVAILABLE;
  }
}

// --- a spin

void FreeTimeBonusManager::PreSpinStart() {
  SlotsEngine& engine = *SlotsEngine::Instance();
  MachineFront& machine = *engine.machine();
  Track& now = track();
  FreeSpinsCollected();  // no token is left, so they are over, whether their result was seen or not
  // A player who taps on as the time runs out hears of it before his coins are taken again.
  if (now.currentState == FreeTimeState::COLLECT) return ShowSummary();
  // Begin makes the state READY_RUNNING, so the check below can already give this spin for free.
  if (now.currentState == FreeTimeState::READY) Begin();
  hasGivenSpin_ = CheckFreeSpin();
  if (hasGivenSpin_) {
    // A free spin gets its token here and never reaches PayForToken.
    machine.InsertToken(SpinType::NORMAL, BetLevel(), 1);
    ++now.freeTimeSpinsCount;
  } else if (engine.PayForToken() && now.currentState == FreeTimeState::READY_LOCKED &&
             machine.currentPlayPrice() >= FreeTimeNumbers::RetriggerMinBet()) {
    ++now.retriggerSpinsCount;
  }
  SaveLocal();
}

// Whole, as paid bets are: wins would else leave fractions of a coin in the balance.
Decimal FreeTimeBonusManager::BetLevel() const {
  const auto& grant = track().grant;
  const Decimal share = grant ? grant->betMultiplier : FreeTimeNumbers::betMultiplier;
  const Decimal price = share * Game::base199CreditPackSize();
  // With a pack of 1,600,000 coins, a share of 0.0015625 is 2,500 coins; on a machine whose
  // betBaseMult is 30 that makes 83.33, rounded to a bet level of 83. The level is at least 1,
  // however small the share.
  return std::max((price / PlayedMachine().betBaseMult()).Round(), Decimal(1));
}

Decimal FreeTimeBonusManager::SpinPrice() const {
  return PlayedMachine().PlayPriceForBetLevel(BetLevel());
}

void FreeTimeBonusManager::Begin() {
  Track& now = track();
  // A grant brings its own length. This must be set before RunCountdown, which gives timeLeft to
  // the timer.
  now.timeLeft =
      now.grant ? now.grant->seconds : static_cast<int>(FreeTimeNumbers::freeTimeSeconds);
  now.freeTimeSpinsCount = 0;
  now.freeWinnings = 0;
  RunCountdown();
  const Decimal bet = FreeTimeNumbers::betMultiplier * Game::base199CreditPackSize();
  TrackerManager::track(
      Events::FREE_TIME_START,
      Json::MakeMap({{"Bet Value", bet}, {"Retrigger", now.retriggeredCount > 0}}));
}

void FreeTimeBonusManager::RunCountdown() {
  track().currentState = FreeTimeState::READY_RUNNING;
  // Remembers whose seconds are being counted, since the current track can change while the timer
  // runs.
  timed_ = &track();
  // The timer is stopped and set up afresh, so it counts from this track's timeLeft and not from
  // what an earlier run left.
  spinsTimer->PauseTimer();
  spinsTimer->SetupTimer(track().timeLeft, 1);
  spinsTimer->StartTimer();
}

void FreeTimeBonusManager::OnTimerUpdate() {
  if (timed_ != &track()) return spinsTimer->PauseTimer();  // until a spin on its own track
  track().timeLeft = std::max(0, spinsTimer->TotalSeconds());
  // Each tick writes this one key and not the whole track. After a restart the countdown goes on
  // from about here.
  Preferences::Set(track().SecondsKey(), track().timeLeft);
  UpdateState();  // before autospin can pay for another
}

void FreeTimeBonusManager::AddCurrentFreeWin(const Decimal& amount) {
  // Wins of a paid spin stay out of the free time total.
  if (!countsWins_) return;
  track().freeWinnings += amount;
  track().Store();
}

void FreeTimeBonusManager::OnSpinStarted() {
  // What follows from a free spin belongs to it, however late it comes.
  if (PlayedMachine().spinType == SpinType::NORMAL) {
    // PreSpinStart sets hasGivenSpin_, and the normal spin that follows uses it up. Spins of other
    // types leave countsWins_ alone, so their wins go where those of the spin before them went.
    countsWins_ = std::exchange(hasGivenSpin_, false);
  }
  const bool isCounting = spinsTimer->Running() && timed_ == &track();
  // Picks the clock up again after a restart or a change of track, when the state says running but
  // no timer counts for it. The machine's free spins don't start it.
  if (!isCounting && CheckFreeSpin() && track().currentState == FreeTimeState::READY_RUNNING &&
      PlayedMachine().spinType != SpinType::FREESPIN) {
    RunCountdown();
  }
}

void FreeTimeBonusManager::OnSpinEnded() {
  Track& now = track();
  // Tested before GetCurrentState below, which could find the window expired and discard a
  // requirement this spin has just met.
  if (now.currentState == FreeTimeState::READY_LOCKED &&
      now.retriggerSpinsCount >= currentRetriggerSpinsReq()) {
    now.currentState = FreeTimeState::READY;
    // Raises the next requirement, by default from 250 to 265.
    ++now.retriggeredCount;
    SaveLocal();
  }
  // Time may have run out during the spin. If the summary is already on its way, ShowSummary does
  // nothing more.
  if (GetCurrentState() == FreeTimeState::COLLECT) ShowSummary();
}

void FreeTimeBonusManager::OnFreeSpinsStart() {
  if (!CheckFreeSpin()) return;
  // UpdateState ends free time from READY_RUNNING alone, so PAUSED also protects it from ending in
  // the middle of the machine's free spins.
  track().currentState = FreeTimeState::PAUSED;
  spinsTimer->PauseTimer();
}

void FreeTimeBonusManager::FreeSpinsCollected() {
  // Goes on with the seconds that were left. Both the result slot and PreSpinStart call this;
  // whichever comes second finds the state changed and does nothing.
  if (track().currentState == FreeTimeState::PAUSED) RunCountdown();
}

// --- grants and the end

void FreeTimeBonusManager::SetFreeTimeReady(int time, const Decimal& betMultiplier) {
  Track& now = track();
  // A grant on top of a grant keeps the first one's prevState, so the end leads back to the state
  // before either.
  now.grant = Grant{time, betMultiplier, now.grant ? now.grant->prevState : now.currentState};
  // Stops a countdown in progress, which would otherwise go on lowering timeLeft until the next
  // spin begins the grant.
  spinsTimer->PauseTimer();
  SetFreeTimeReady();
}

void FreeTimeBonusManager::ShowSummary() {
  // Off the reels nothing is shown, but the state stays COLLECT, so a later spin asks again.
  if (!ReelsManager::Instance() || !FeatureCanBeShown()) return;
  if (!summary_.IsRunning()) summary_ = Start(ShowSummaryAtRest());
}

Routine FreeTimeBonusManager::ShowSummaryAtRest() {
  co_await ComeToRest();
  // Checked again because the player may have left the machine or collected during the wait.
  if (ReelsManager::Instance() && GetCurrentState() == FreeTimeState::COLLECT) {
    FreeTimeBonusPopup::Show();
  }
}

void FreeTimeBonusManager::SetRetriggerExpireTime() {
  Track& now = track();
  // A second call finds another state, so the end is reported once and the window isn't opened
  // anew.
  if (now.currentState != FreeTimeState::COLLECT) return;
  TrackerManager::track(Events::FREE_TIME_END,
                        Json::MakeMap({{"# Spins", now.freeTimeSpinsCount},
                                       {"Total credits", now.freeWinnings},
                                       {"# Times shown", now.retriggeredCount}}));
  if (now.grant)
    now.currentState = std::exchange(now.grant, std::nullopt)->prevState;
  else
    OpenRetriggerWindow();
  AnnounceReset();
  // The machine's prizes go by the player's own bet again.
  NotificationCenter::PostNotification(this, kBetSelectionChange);
}

void FreeTimeBonusManager::OpenRetriggerWindow() {
  Track& now = track();
  now.currentState = FreeTimeState::READY_LOCKED;
  // With no seconds left and the default 2400, the window closes in 40 minutes.
  now.retriggerExpireTime =
      GameClock::UtcNow() + TimeSpan::Seconds(now.timeLeft + FreeTimeNumbers::retriggerTimeSeconds);
  // Paid spins count afresh in each window, while retriggeredCount stays and sets how many are
  // needed.
  now.retriggerSpinsCount = 0;
}

void FreeTimeBonusManager::AnnounceReset() {
  // Saved first, so the device already holds the new state when observers act on the notice.
  SaveLocal();
  NotificationCenter::PostNotification(this, kFreeTimeReset);
}

// --- for the staff

void FreeTimeBonusManager::SetFreeTimeReady() {
  // The seconds and totals are set later, when the next spin calls Begin.
  track().currentState = FreeTimeState::READY;
  AnnounceReset();
}

void FreeTimeBonusManager::SetFreeTimeReadyLocked() {
  // The timer stops first, or a tick could write its seconds back over the zero below.
  spinsTimer->PauseTimer();
  // OpenRetriggerWindow adds timeLeft to the expiry, so leftover seconds would lengthen the
  // window.
  track().timeLeft = 0;
  OpenRetriggerWindow();
  AnnounceReset();
}

void FreeTimeBonusManager::SetRetriggerAlmostFinish() {
  // One short of the goal, 249 of 250 at first, so a single paid spin of sufficient price in an
  // open window completes it.
  track().retriggerSpinsCount = currentRetriggerSpinsReq() - 1;
  AnnounceReset();
}

void FreeTimeBonusManager::SetFreeTimeNotification() {
  // Sets the date directly, because ResetNextFreeTime would put it days away. The reminder below
  // is scheduled for this same moment.
  track().nextAvailable = GameClock::UtcNow() + TimeSpan::Minutes(1);
  LocalNotificationsPlugin::KillNotification(NotificationType::FREE_TIME);
  ScheduleReminder();
  SaveLocal();
}
