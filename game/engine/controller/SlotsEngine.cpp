#include "game/engine/controller/SlotsEngine.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "core/Log.h"
#include "core/LogPause.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/FreeSpinsDue.h"
#include "game/engine/controller/OwedSpins.h"
#include "game/engine/controller/SlotsGameSessionEventTracker.h"
#include "game/engine/controller/SlotsRNGGod.h"
#include "game/engine/controller/SpinAwards.h"
#include "game/engine/controller/SpinLuck.h"
#include "game/engine/controller/SpinSettlement.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/LocalJackpots.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/OwnAnswers.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/player/CurrencyMode.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Larkholm.h"
#include "game/player/LastPurchaseDate.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/player/ZuzEdara.h"
#include "game/storage/KnobsModel.h"
#include "game/sync/ServerHandler.h"
#include "game/tracking/TrackerManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(SlotsEngine, Component)

void SlotsEngine::Describe(ClassTable<SlotsEngine>& t) {
  t.Field("betWrapping", &SlotsEngine::betWrapping);
  t.Call("Spin", &SlotsEngine::Spin);
  t.Call(kPurchaseCompleted, &SlotsEngine::OnPurchaseCompleted);
  t.Call(kCloseFreeSpinResults, &SlotsEngine::OnCloseFreeSpinResults);
  t.Call("racewayStartAIMove", &SlotsEngine::racewayStartAIMove);
  t.Call("racewayAIMove", &SlotsEngine::racewayAIMove);
}

namespace {

constexpr MachineType kUntilOneIsChosen{1};  // the first of their list
constexpr int kSaveThrottle = 20;            // of the calls of Spin
constexpr float kOverlayRetry = 0.1f;
constexpr float kNextSpin = 0.8f, kNextSpinAfterNudge = 1.2f;
constexpr SlotsEngineState kGoesOn =
    SlotsEngineState::RESPIN | SlotsEngineState::AUTOSPIN | SlotsEngineState::TURBOSPIN;

constexpr SlotsEngineState kAuto = SlotsEngineState::AUTOSPIN | SlotsEngineState::TURBOSPIN;

// For the slots of lower floors, which must not bring an engine into being.
Ref<SlotsEngine> running;
SlotMachine* Machine() { return running ? running->rules() : nullptr; }

void Track(const std::string& event, const Json& amount) {
  TrackerManager::track(event, "Amount", amount);
}

std::string Coins(const Decimal& amount) { return FormatNumber(amount, Game::numberFormatInt); }

bool IsWon(SpinType type) { return type == SpinType::FREESPIN || type == SpinType::RESPIN; }

SettledSpin Settled(SlotsEngine& engine) {
  SlotMachine& machine = *engine.rules();
  return {engine,
          machine,
          machine.spinType,
          machine.finalCreditPayout,
          machine.currentPlayPrice(),
          MachineSlots::currentLevelName()};
}

// Where a machine stands in what it has won. As long as it stands there, it owes the same.
struct Place {
  std::array<std::uint64_t, 2> dice;
  bool isOpen;
  int toCome;
  Decimal won, win, factor;
  bool operator==(const Place&) const = default;
};
Place PlaceOf(const SlotMachine& machine, bool isOpen) {
  Decimal win = machine.scatterCreditValue + machine.freespinHitCreditValue +
                machine.minigameCreditValue + machine.minigameHitCreditValue +
                machine.jackpotCreditValue;
  for (const Decimal& line : machine.lineCreditValues) win += line;
  return {std::bit_cast<std::array<std::uint64_t, 2>>(Random::Rules()),
          isOpen,
          machine.GetTokenCount(SpinType::FREESPIN) + machine.GetTokenCount(SpinType::RESPIN),
          machine.totalFreespinPayout + machine.totalRespinPayout,
          win,
          machine.creditWinningsMult};
}

struct RetiredMachine : Component {
  std::unique_ptr<SlotMachine> machine;
};
REGISTER_COMPONENT(RetiredMachine, Component)

}  // namespace

MachineFront& PlayedMachine() {
  MachineFront* shown = ReelsViewSlots::ShownMachine();
  return shown ? *shown : *SlotsEngine::Instance()->machine();
}

// What the machine sees of the game.
class SlotsEngine::Host : public MachineHost {
 public:
  explicit Host(SlotsEngine& engine) : engine_(engine) {}

  const DebugSwitches& Debug() const override { return engine_.debug; }
  OutcomeBias TakeBias() override { return SlotsRNGGod::TakeBias(); }
  void ReturnBias(const OutcomeBias& bias) override {
    if (!ahead) SlotsRNGGod::ReturnBias(bias);
  }

  Decimal betLevelSelection() const override { return SlotsEngine::betLevelSelection; }
  bool betSelectionLocked() const override { return engine_.betSelectionLocked; }
  void OnLineLevelChanged() override {
    NotificationCenter::PostNotification(&engine_, kBetSelectionChange);
  }
  Decimal getBet(int index) const override { return Economy::getBet(index); }
  bool IsSpinningOrRedeeming() const override {
    return engine_.HasState(State::SPINNING | State::REDEEMING);
  }
  Decimal independentMinigameValue() const override { return Economy::independentMinigameValue; }

  Decimal credits() const override { return Player::Instance().credits(); }
  int level() const override { return Player::Instance().level(); }
  Decimal initialCredits() const override { return Economy::initialCredits; }
  Decimal base199CreditPackSize() const override { return Game::base199CreditPackSize(); }
  int DaysSinceLastPurchase() const override { return ::DaysSinceLastPurchase(); }
  void DeductWinnings(const Decimal& amount) override {
    PlayerScore::RemoveCredits(amount);
    FreeTimeBonusSlots::AddCurrentFreeWin(-amount);
    SpinSlots::UpdateReleaseEvent(-amount, true);
    SlotsGameSessionEventTracker::CreditsEarnedDeduct(amount);
  }
  void RestoreWinnings(const Decimal& amount) override {
    PlayerScore::AddCredits(amount, 0, false, true, Events::DO_NOT_TRACK);
    FreeTimeBonusSlots::AddCurrentFreeWin(amount);
    SlotsGameSessionEventTracker::CreditsEarnedDeduct(-amount);
  }
  void OnFreespinsRetried() override { Game::ZuzEdara::last_awarded_amount = 0; }

  bool IsJackpotAvailable(const Decimal& totalBet) const override {
    return ProgressiveJackpotSlots::IsAvailableForTotalBet(totalBet);
  }
  bool IsJackpotChanceDoubled() const override {
    return ProgressiveJackpotSlots::IsChanceDoubled();
  }
  Decimal ClaimJackpot(JackpotTier tier) override {
    return *Claim([tier] { return std::optional(ProgressiveJackpotSlots::Claim(tier)); });
  }
  std::optional<Decimal> PoolValue(JackpotPool pool) const override {
    if (ahead && ahead->emptiedPools.contains(pool)) return {};
    return ProgressiveJackpotSlots::PoolValue(pool);
  }
  std::optional<Decimal> ClaimPool(JackpotPool pool) override {
    if (!ahead) return Claim([pool] { return ProgressiveJackpotSlots::ClaimPool(pool); });
    const std::optional<Decimal> value = PoolValue(pool);
    if (value) ahead->emptiedPools.insert(pool);
    return value;
  }
  NearMissKnob GetNearMissKnob() const override {
    JsonDictionary knobs = KnobsModel::nearMissKnobs();
    if (knobs.IsNone()) return {};
    bool isWhole = knobs.Contains("en") && knobs.Contains("p_l_d");
    return {isWhole && !EqualsIgnoreCase(knobs.getString("en"), "false"), knobs.getInt("p_l_d")};
  }
  void OnNearMissFreeSpin() override { SlotsGameSessionEventTracker::NearMissFreeSpinTriggered(); }
  DateTime UtcNow() const override { return GameClock::UtcNow(); }

  std::string GetText(std::string_view key, std::string_view fallback) const override {
    if (ahead) {
      const auto found = ahead->texts.find(key);
      if (found != ahead->texts.end()) return found->second;
    }
    return Preferences::GetText(key, fallback);
  }
  void SetText(std::string_view key, std::string_view value) override {
    if (ahead) return void(ahead->texts.insert_or_assign(std::string(key), value));
    Preferences::Set(key, value);
    Preferences::Save();
  }
  int GetInt(std::string_view key, int fallback) const override {
    return Preferences::GetInt(key, fallback);
  }
  void SetInt(std::string_view key, int value) override {
    if (ahead) return;
    Preferences::Set(key, value);
    Preferences::Save();
  }
  std::string Localize(std::string_view key, std::string_view fallback) const override {
    return Localization::Get(key, fallback);
  }

  // While the machine plays ahead, what it stores and wins is only noted here.
  OwedSpins* ahead = nullptr;
  // Where it last did so: a newcomer's spins may be drawn a thousand times each, which is too much
  // for writes between which nothing has happened.
  std::optional<Place> owedAt;

  // The claims of a stored spin are kept with it: their pools are empty from now on, and when it
  // was cut off, it claims them again. All others are owed with what their spins pay.
  void BeginClaims() { claimsMade_ = 0; }
  std::vector<Decimal> KeptClaims() const {
    return LocalJackpots::ReadAmounts(Preferences::GetText(engine_.StoredKey("claims")));
  }
  void ForgetClaimsMade() {  // they are paid
    if (claimsMade_ == 0) return;
    std::vector<Decimal> claims = KeptClaims();
    claims.erase(claims.begin(), claims.begin() + std::min(claimsMade_, std::ssize(claims)));
    KeepClaims(claims);
    BeginClaims();
  }

 private:
  void KeepClaims(const std::vector<Decimal>& claims) {
    const std::string key = engine_.StoredKey("claims");
    if (claims.empty()) return Preferences::Remove(key);
    SetText(key, LocalJackpots::WriteAmounts(claims));
  }
  template <class TakeFromPool>
  std::optional<Decimal> Claim(TakeFromPool take) {
    if (!engine_.IsTokenStored()) return take();
    std::vector<Decimal> claims = KeptClaims();
    if (claimsMade_ >= std::ssize(claims)) {
      const std::optional<Decimal> amount = take();
      if (!amount) return amount;
      claims.push_back(*amount);
      KeepClaims(claims);
    }
    return claims[claimsMade_++];
  }

  SlotsEngine& engine_;
  std::ptrdiff_t claimsMade_ = 0;
};

SlotsEngine::SlotsEngine() : host_(std::make_unique<Host>(*this)) {}
SlotsEngine::~SlotsEngine() = default;

void SlotsEngine::OnCreated() {
  Owner()->KeepAcrossLoads();
  running = this;
  EngineSlots::machinePrice = [] { return running ? running->machinePrice_ : Decimal(1); };
  EngineSlots::betBaseMult = [] { return Machine() ? Machine()->betBaseMult() : Decimal(1); };
  EngineSlots::betLevelSelection = [] { return betLevelSelection; };
  EngineSlots::betLevelIndex = [] { return running ? running->betLevelIndex : 0; };
  EngineSlots::WaitForLevelUp = [] { WaitForLevelUp = true; };
  EngineSlots::ActivateBonusSpins = [](int count, const Decimal& bet) {
    if (running) running->ActivateBonusSpins(count, bet);
  };
  EngineSlots::PlayerToggleAutospinButton = [](bool on) {
    if (running) running->PlayerToggleAutospinButton(on);
  };
  EngineSlots::CancelAutoAndPending = [] {
    if (running) running->CancelAutoAndPending();
  };
  EngineSlots::RunOpponentTournamentSpin = [] {
    return Machine() ? Machine()->RunOpponentTournamentSpin() : Decimal();
  };

  if (!machine_) SetMachine(kUntilOneIsChosen);
  if (betLevelSelection.IsZero()) betLevelSelection = 1;
  NotificationCenter::AddObserver(this, {kPurchaseCompleted, kCloseFreeSpinResults});
  static bool joined = false;
  if (std::exchange(joined, true)) return;
  Preferences::BeforeWrite([] {
    if (running) running->KeepWhatIsOwed();
  });
}

void SlotsEngine::OnFrame() {
  if (machine_) machine_->OnTimeProcess();
  if (IsBetLent() && IsPlayAtRest()) TakeBetBack();
}

void SlotsEngine::OnPurchaseCompleted() { SlotsRNGGod::luckyDayPurchaseMade(); }
void SlotsEngine::OnCloseFreeSpinResults() { SpinSlots::CommitFreeSpinsWinnings(); }

// --- state

void SlotsEngine::SetState(State bits) {
  State before = std::exchange(state_, state_ | bits);
  if (state_ != before) NotificationCenter::PostNotification(nullptr, kSlotMachineStateChanged);
}
void SlotsEngine::ClearState(State bits) {
  state_ &= ~bits;
  NotificationCenter::PostNotification(nullptr, kSlotMachineStateChanged);
}
bool SlotsEngine::HasState(State bits) const { return Has(state_, bits); }
bool SlotsEngine::HasOnlyState(State value) const { return state_ == value; }
bool SlotsEngine::IsIdle() const { return state_ == State::IDLE; }

void SlotsEngine::AddOverlay(std::string_view name) {
  overlays_.emplace_back(name);
  SetState(State::OVERLAY);
}

void SlotsEngine::RemoveOverlay(std::string_view name) {
  if (overlays_.empty()) return;
  auto found =
      name.empty() ? overlays_.begin() : std::find(overlays_.begin(), overlays_.end(), name);
  if (found != overlays_.end()) overlays_.erase(found);
  if (overlays_.empty()) ClearState(State::OVERLAY);
}

void SlotsEngine::ClearOverlays() {
  overlays_.clear();
  ClearState(State::OVERLAY);
}

bool SlotsEngine::HasOverlay(std::string_view name) const {
  return std::find(overlays_.begin(), overlays_.end(), name) != overlays_.end();
}

std::string SlotsEngine::GetOverlayName(int index) const {
  return index >= 0 && index < GetOverlayCount() ? overlays_[index] : "";
}

// --- the machine

MachineFront* SlotsEngine::machine() const { return machine_.get(); }

void SlotsEngine::SetMachine(MachineType type, FactoryMode mode, const Decimal& price) {
  CancelCalls();
  PlayOutWonSpins();
  Stop(loading_);
  loading_ = Start(LoadMachine(type, mode, price));
}

Routine SlotsEngine::LoadMachine(MachineType type, FactoryMode mode, Decimal price) {
  UnlockBetSelection();
  EndLoan();
  std::vector<SpinToken> bonusSpins;  // go along, at the bet that they were given for
  if (machine_) bonusSpins = machine_->tokens;
  std::erase_if(bonusSpins, [](const auto& token) { return token.spinType != SpinType::BONUS; });
  std::unique_ptr<SlotMachine> next = SlotMachine::CreateMachine(type, host_.get());
  if (!next) {
    Log::Error(Str("No machine of type ", EnumName(type)));
    co_return;
  }
  if (machine_) Object::Make("RetiredMachine")->Add<RetiredMachine>()->machine.swap(machine_);
  machine_ = std::move(next);
  machine_->SetFactoryMode(factoryMode_ = mode);
  co_await NextFrame();

  machinePrice_ = price;
  Economy::recalcPercentageBets();
  co_await NextFrame();

  state_ = State::IDLE;                        // first: a busy engine refuses the bet
  if (!machine_->noCharge()) SetDefaultBet();  // else it sets its own
  if (!bonusSpins.empty()) {
    co_await NextFrame();
    for (const auto& token : bonusSpins) machine_->InsertToken(token.spinType, token.betLevel, 1);
  } else {
    Game::InitBonusSpins();
  }
  if (!Game::tournamentMode) {
    co_await NextFrame();
    InitTokenStorageSystem();
  }
  ClearOverlays();
  co_await NextFrame();

  Game::Larkholm::init();
  totalMachineSessionLosses = totalMachineSessionLossesBeforeRecoup = 0;
  debug.debugReelStops.assign(machine_->numberOfReels, -1);
}

void SlotsEngine::LeaveMachine() {
  CancelAutoAndPending();
  CancelCalls();
  PlayOutWonSpins();
  EndLoan();
  freespinsGained = 0;
  overlays_.clear();
  state_ = State::IDLE;
  NotificationCenter::PostNotification(nullptr, kSlotMachineStateChanged);
}

// Its spins are played for points, at bets that nobody paid.
bool SlotsEngine::IsInTournament() const {
  return Game::tournamentMode || machine_->spinType == SpinType::TOURNAMENT ||
         machine_->GetTokenCount(SpinType::TOURNAMENT) > 0;
}

// The open spin, and then those that were won.
void SlotsEngine::PlayOut(bool isOpen, bool goesOn, const std::function<void()>& onSettled) {
  constexpr int kMostSpins = 10000;  // staff can force a retrigger on every one
  SlotMachine& machine = *machine_;
  auto finish = [&](bool stopped) {
    if (!stopped) machine.RunMachineReelsStopped();
    machine.RunMachinePayout();
    onSettled();
  };
  state_ |= State::SPINNING;  // the machine values its prizes by it
  std::erase_if(machine.tokens, [](const auto& token) { return !IsWon(token.spinType); });
  if (isOpen) finish(reelsHaveStopped_);
  machine.jackpotHit = false;
  for (int spin = 0; goesOn && spin < kMostSpins && !machine.tokens.empty(); ++spin) {
    machine.RunMachineReelsSpinning();
    finish(false);
  }
}

void SlotsEngine::PlayOutWonSpins() {
  if (!machine_ || machine_->sampling) return;
  SlotMachine& machine = *machine_;
  if (currentSpin_ > 0) SpinLuck::Outlive(StoredKey("spin"));  // else nobody has played yet
  bool isOpen = HasState(State::SPINNING);
  const bool comesBack =
      machine.spinType == SpinType::NORMAL && IsTokenStored() && !MachineSlots::isBorrowed();
  // A paid spin whose result was not seen yet stays stored, and is the next to be played.
  if (isOpen && comesBack && !reelsHaveStopped_) {
    machine.TakeSpinBack(tokensBeforeSpin_);
    host_->BeginClaims();
    isOpen = false;
  }
  tokensBeforeSpin_ = machine.tokens;  // what waits for the next visit
  std::erase_if(tokensBeforeSpin_, [](const auto& token) { return IsWon(token.spinType); });

  bool wasPlayed = false;
  auto pay = [&] {
    SpinSettlement::RunUnseen(Settled(*this));
    if (machine.spinType == SpinType::NORMAL) RemoveStoredToken();
    wasPlayed = true;
  };
  if (IsInTournament() || Try("playing out won spins", [&] { PlayOut(isOpen, true, pay); }))
    machine.tokens = tokensBeforeSpin_;
  state_ &= ~(State::SPINNING | State::RESPIN);
  if (wasPlayed) Player::Instance().SaveState(true);
}

// The machine plays ahead, unheard, and is brought back. A paid spin that is stored comes back by
// itself, and so does what a machine resumes: of that, only the spin that shows is played.
void SlotsEngine::KeepWhatIsOwed() {
  if (!machine_ || machine_->sampling) return;
  const bool isOpen = HasState(State::SPINNING);
  const bool goesOn = !OwnAnswers::Of(*machine_).ResumesWonSpins();
  const bool isWaiting =
      goesOn && std::ranges::any_of(machine_->tokens, IsWon, &SpinToken::spinType);
  if ((!isOpen && !isWaiting) || IsTokenStored() || IsInTournament()) {
    host_->owedAt.reset();
    return OwedSpins::Forget();
  }
  const Place here = PlaceOf(*machine_, isOpen);
  if (host_->owedAt == here) return;

  const std::function<void()> bringBack = machine_->Remember();
  const Random dice = Random::Rules();
  const State state = state_;
  OwedSpins owed;
  host_->ahead = &owed;
  try {
    LogPause pause;
    PlayOut(isOpen, goesOn, [&] { owed.credits += machine_->finalCreditPayout; });
  } catch (...) {
    LogHandlerError("playing ahead");
  }
  host_->ahead = nullptr;
  state_ = state;
  Random::Rules() = dice;
  bringBack();
  owed.Keep();
  host_->owedAt.reset();
  if (owed.emptiedPools.empty()) host_->owedAt = here;  // else it grows with them
}

// --- spins

void SlotsEngine::PlayerPressSpinButton() {
  if (IsIdle() || HasOnlyState(State::AUTOSPIN) || HasOnlyState(State::TURBOSPIN)) Spin();
}

void SlotsEngine::PlayerToggleAutospinButton(bool on) {
  if (!on) return CancelAutoAndPending();
  SetState(State::AUTOSPIN);
  Spin();
}

void SlotsEngine::PlayerToggleTurbospinButton(bool on) {
  if (!on) return CancelAutoAndPending();
  SetState(State::TURBOSPIN);
  Spin();
}

// The store opens by itself when an autospin has used up the coins. It doesn't cover the last win.
static bool IsStoreTooSoon(const SlotsEngine& engine) {
  const MachineFront* machine = engine.machine();
  return machine && engine.HasState(kAuto) && !machine->noCharge() &&
         !FreeTimeBonusSlots::IsReadyToSpin() &&
         machine->currentPlayPrice() > Player::Instance().credits() && AtRestSlots::IsWinNew();
}

void SlotsEngine::Spin() {
  cachedCredits_ = Player::Instance().credits();
  ++currentSpin_;
  // What was won goes on behind a window. A bet waits until the player can see what it brings.
  const bool waits = HasState(kGoesOn) && (IsFeatureNext() ? HasState(State::OVERLAY)
                                                           : !MayBetNow() || IsStoreTooSoon(*this));
  if (waits && !IsCallPending("Spin")) CallLater("Spin", kOverlayRetry);
  if (waits || HasState(~kGoesOn) || !machine_) return;
  if (&PlayedMachine() != machine_.get()) return;  // its screen is still to come

  creditsSpentThisSpin = 0;
  debugStartBalance = Coins(cachedCredits_);
  debugSpinCost.clear();
  if (machine_->NextToken() == SpinType::NONE) {
    TakeBetBack();
    if (FreeTimeBonusSlots::IsReadyToSpin())
      FreeTimeBonusSlots::PreSpinStart();
    else
      PayForToken();
  }
  if (machine_->NextToken() == SpinType::NONE) return EndAutospin();
  SetState(State::SPINNING);
  tokensBeforeSpin_ = machine_->tokens;
  reelsHaveStopped_ = false;
  if (!Try("the draw of a spin", [this] { DrawSpin(); })) return EndSpin(kNextSpin);
  NotificationCenter::PostNotification(this, kSlotsEngineSpinStarted);
}

void SlotsEngine::DrawSpin() {
  RunOnSpinMiscellany();
  if (machine_->NextToken() == SpinType::NORMAL) {
    host_->BeginClaims();
    SpinLuck::DrawReels(StoredKey("spin"), *machine_);
  } else {
    machine_->RunMachineReelsSpinning();
  }
  Preferences::Save();  // what it shows is owed
  debugBetLevel = Coins(machine_->spinBetLevel);
  if (machine_->spinType != SpinType::NORMAL) {
    debugSpinCost = Str("FREE (", EnumName(machine_->spinType), ")");
  }
  SpinAwards::RunRubySystem(*this);
  SpinAwards::RunJackpotSystem(*this);
  SetDebugOverrides();
}

bool SlotsEngine::Try(const char* step, const std::function<void()>& work) {
  try {
    work();
    return true;
  } catch (...) {
    LogHandlerError(step);
  }
  machine_->TakeSpinBack(std::exchange(tokensBeforeSpin_, {}));
  SpinLuck::Forget(StoredKey("spin"));
  host_->BeginClaims();
  PayClaimedJackpot();
  EndAutospin();
  return false;
}

void SlotsEngine::EndAutospin() {
  if (!HasState(kAuto)) return;
  ClearState(kAuto);
  NotificationCenter::PostNotification(this, kSlotsEngineCancelAutospin);
}

void SlotsEngine::CancelSpinInvoke() { CancelCall("Spin"); }

void SlotsEngine::CancelAutoAndPending() {
  ClearState(State::AUTOSPIN);
  ClearState(State::TURBOSPIN);
  if (!HasState(State::RESPIN)) CancelCalls();
}

bool SlotsEngine::PayForToken() {
  if (Game::tournamentMode) {
    int queued = machine_->GetTokenCount(SpinType::TOURNAMENT);
    machine_->InsertToken(SpinType::TOURNAMENT, machine_->currentPlayPrice(),
                          Game::tournamentSpins - queued);
    return true;
  }
  bool charged = !machine_->noCharge();
  if (charged && !IsBetSeen()) return false;
  if (charged && machine_->currentPlayPrice() > Player::Instance().credits() &&
      !SetHighestAffordableBet(true)) {
    EndAutospin();
    CancelAutoAndPending();
    NotificationCenter::PostNotification(this, kShowOutOfCredits);
    return false;
  }
  Decimal price = machine_->currentPlayPrice();
  if (charged) PlayerScore::RemoveCredits(price);
  machine_->InsertToken(SpinType::NORMAL, betLevelSelection, 1);
  StoreToken();
  debugSpinCost = Coins(price);
  Economy::AddDebugLogicLog(Str(EnumName(machine_->type), ": ", debugSpinCost, " at bet level ",
                                Coins(betLevelSelection), charged ? "" : ", not charged"));

  NotificationCenter::PostNotification(this, kIncreaseVaultPrize,
                                       {{"amount", price}, {"isSpin", true}});
  if (currentSpin_ % kSaveThrottle == 0) {
    Player::Instance().SaveState(false);
    ServerHandler::RequestDataFlush();
  }
  std::string level = MachineSlots::currentLevelName();
  Track(Str(Events::SPIN_SPEND, " ", level), price.ToText());
  Track(Str(Events::LOCATION_SPIN, " ", level), 1);
  SpinSlots::AddAdventureSpend(price);
  PlayerScore::AddExp(
      Economy::rubySymbolsPerSpinPercent < 1 ? price : (price * Economy::rubyEarnMult).Round());
  if (charged) RememberPrice();
  return true;
}

void SlotsEngine::ActivateBonusSpins(int count, const Decimal& betLevel) {
  if (machine_) machine_->InsertToken(SpinType::BONUS, betLevel, count);
}

bool SlotsEngine::IsPaidSpin() const {
  return machine_->NextToken() == SpinType::NORMAL && !FreeTimeBonusSlots::IsRunning();
}

void SlotsEngine::RunOnSpinMiscellany() {
  Player& player = Player::Instance();
  Decimal price = machine_->currentPlayPrice();
  SpinType next = machine_->NextToken();
  SlotsGameSessionEventTracker::OnSpin(IsPaidSpin());
  if (IsPaidSpin()) {
    CurrencyMode::makeCreditBet(betLevelSelection);
    creditsSpentThisSpin = price;
    Economy::AddSpinSpendToLifetimeAverageBet();
    SlotsGameSessionEventTracker::CreditsSpentOnSpin(price, player.credits() + price);
  }
  ++player.lifetimePlays;

  std::string level = MachineSlots::currentLevelName();
  if (next == SpinType::FREESPIN) Track(Str(Events::LOCATION_FREE_SPIN, " ", level), 1);
  if (next == SpinType::BONUS) Track(Str(Events::LOCATION_BONUS_SPIN, " ", level), 1);
  Vec2 window = SceneView::Size();
  Track(window.x < window.y ? Events::PLAY_PORTRAIT : Events::PLAY_LANDSCAPE, 1);
  if (std::exchange(firstSpinEver_, false) && player.isNew) {
    TrackerManager::track(Events::GAME_INITIATED_FTUX, "First Time User", "true");
  }
  raceway_.SpinStarted(price);

  PlayerProperties& stats = player.properties;
  stats.total_spins += 1;
  if (next == SpinType::NORMAL) {
    Decimal before = player.credits() + price;
    Decimal share = before.IsZero() ? Decimal() : price / before;
    Decimal known = stats.average_normalized_bet * stats.paid_spins;
    stats.paid_spins += 1;
    stats.average_normalized_bet = (known + share) / stats.paid_spins;
    stats.total_spent += price;
    ++player.spins_paid_new;
    player.amount_paid_new += price;
  }
  isAutoSpinning_ = HasState(kAuto);
  SlotsRNGGod::longSessionSpinStart();
  SlotsRNGGod::SpinStart(next);
}

void SlotsEngine::ReelsStopped() {
  if (!HasState(State::SPINNING) || std::exchange(reelsHaveStopped_, true)) return;
  auto tally = [this] {
    if (machine_->spinType == SpinType::NORMAL)
      SpinLuck::DrawResults(StoredKey("spin"), *machine_);
    else
      machine_->RunMachineReelsStopped();
    Preferences::Save();  // what they show must last
  };
  if (!Try("the results of a spin", tally)) return EndFailedSpin();
  NotificationCenter::PostNotification(this, kSlotsEnginePostspin);
}

void SlotsEngine::PostspinFinished() {
  if (!HasState(State::SPINNING)) return;
  SetState(State::REDEEMING);
  ClearState(State::SPINNING);
  if (!Try("the payout of a spin", [this] { machine_->RunMachinePayout(); })) {
    return EndFailedSpin();
  }

  SettledSpin spin = Settled(*this);
  SpinSettlement::Run(spin);
  debugTotalPayout = Coins(spin.payout);
  debugDonationAmount = Coins(spin.payout.Sign() > 0 ? SpinSlots::LastSpinDonation() : Decimal());
  debugEndBalance = Coins(Player::Instance().credits());
  EndSpin(machine_->nudging && spin.payout.Sign() > 0 ? kNextSpinAfterNudge : kNextSpin);
}

// The view comes to rest as after a loss.
void SlotsEngine::EndFailedSpin() {
  NotificationCenter::PostNotification(this, kSlotsEngineSpinEnded);
  EndSpin(kNextSpin);
}

void SlotsEngine::EndSpin(float pause) {
  ClearState(State::RESPIN);
  const bool waits = AreFreeSpinsDue(*machine_);
  if (IsFeatureNext() && !waits) SetState(State::RESPIN);
  if (HasState(kGoesOn) && !waits && !IsCallPending("Spin")) CallLater("Spin", pause);
  ClearState(State::SPINNING | State::REDEEMING);
}

// Goals hear of the spin when its notices have gone round.
Routine SlotsEngine::CheckChallengeTrackers(int freespinsEarned) {
  co_await EndOfFrame();
  co_await EndOfFrame();
  const SlotMachine& spun = *machine_;
  const Decimal& payout = spun.finalCreditPayout;
  bool isLast = spun.NextToken() == SpinType::NONE;
  if (payout.Sign() > 0) ChallengeTracker::Won(payout);
  ChallengeTracker::Spun(MachineSlots::currentLevelName(), EnumName(spun.spinType),
                         FreeTimeBonusSlots::IsRunning());
  if (spun.bigWin) ChallengeTracker::GotBigWin(payout);
  if (spun.spinType == SpinType::NORMAL)
    ChallengeTracker::Bet(spun.currentPlayPrice());
  else if (spun.totalFreespinPayout.Sign() > 0 && isLast) {
    ChallengeTracker::FreespinsWon(spun.totalFreespinPayout);
  }
  if (spun.jackpotHit) ChallengeTracker::WonJackpot();
  if (freespinsEarned > 0 && isLast) ChallengeTracker::FreeSpinsEarned(freespinsEarned);
  if (auto* tracker = ChallengeTracker::Instance()) tracker->storeData();  // a kill may come
}

// --- the paid spin that is not settled yet

std::string SlotsEngine::StoredKey(std::string_view what) const {
  return Str(RulesName(machine_->type, factoryMode_), "_", what);
}

// Not where the player may be unable to come back for it: there it is owed, as won spins are.
void SlotsEngine::StoreToken() {
  if (!MachineSlots::isBorrowed()) {
    Preferences::Set(StoredKey("betLevel"), betLevelSelection.ToText());
    Preferences::Set(StoredKey("lineLevel"), Str(machine_->lineLevelSelection));
  }
  Player::Instance().SoftSave();  // the lower balance and what it bought go to the disk together
}

bool SlotsEngine::IsTokenStored() const {
  return !Preferences::GetText(StoredKey("betLevel")).empty();
}

void SlotsEngine::RemoveStoredToken() {
  Preferences::Set(StoredKey("betLevel"), "");
  Preferences::Set(StoredKey("lineLevel"), "");
  SpinLuck::Forget(StoredKey("spin"));
  host_->ForgetClaimsMade();
  PayClaimedJackpot();  // that a spin which came back hasn't claimed again
  Preferences::Save();
}

void SlotsEngine::PayClaimedJackpot() {
  Decimal owed;
  for (const Decimal& claim : host_->KeptClaims()) owed += claim;
  if (owed.Sign() <= 0) return;
  Preferences::Remove(StoredKey("claims"));
  PlayerScore::AddCredits(owed, 0, false, true, Events::DO_NOT_TRACK);
  Player::Instance().SoftSave();
}

void SlotsEngine::InitTokenStorageSystem() {
  host_->BeginClaims();
  std::string betText = Preferences::GetText(StoredKey("betLevel"));
  std::string lineText = Preferences::GetText(StoredKey("lineLevel"));
  // Spins that were given aren't stored. Their dice must not serve one that he pays for.
  if (betText.empty() || lineText.empty()) {
    // An older save kept a jackpot that was paid until the respins behind it had ended. The dice
    // were gone by then.
    if (machine_->supportsJackpot() && !SpinLuck::IsKept(StoredKey("spin")))
      Preferences::Remove(StoredKey("claims"));
    SpinLuck::Forget(StoredKey("spin"));
    return PayClaimedJackpot();
  }
  Decimal bet = Decimal::ParseOr(betText, 0);
  int lines = ParseInt(lineText).value_or(0);
  if (bet.Sign() <= 0 || lines < 1 || lines > std::max(1, machine_->numberOfLines())) {
    Log::Warning(Str("A stored spin of ", EnumName(machine_->type), " is damaged and dropped"));
    return RemoveStoredToken();
  }
  machine_->SetLineLevel(lines);
  SpinLuck::BringBackItsPast(StoredKey("spin"), *machine_);
  LendBet(bet);
  machine_->InsertToken(SpinType::NORMAL, bet, 1);
}
