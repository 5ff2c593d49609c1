/*
 * Takes the reels on screen through one spin after another, moved on by notices from the slots
 * engine and by what the reels report. SetUp waits for the machine, then builds the handler, the
 * reels, their effects, the symbol places and the win boxes, and only then counts as initialized.
 * StartSpin sets the reels going; their reports change the counters, and the counters change the
 * spin state. When no reel turns any more, AllReelsHaveStopped hands back to the engine. The spin
 * button reads the same state to decide between starting, stopping and remembering the press.
 */
#include "game/reels/view/ReelsManager.h"

#include <algorithm>
#include <array>
#include <span>
#include <utility>

#include "core/EnumTable.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/ads/AdsUIController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/reel/Reel2DSymbolsStrip.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/LinesManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/staff/StaffBar.h"
#include "game/ui/coins/CoinStackManager.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/toasts/ToastNotificationManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Music.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/SceneView.h"

static constexpr Notice<> kReadyToShowFullScreenUIAtStart{"OnReadyToShowFullScreenUIAtStart"};

REGISTER_COMPONENT(ReelsManager, Component)

void ReelsManager::Describe(ClassTable<ReelsManager>& t) {
  t.Field("winDelay", &ReelsManager::winDelay);
  t.Field("respinWaitTime", &ReelsManager::respinWaitTime);
  t.Field("bigWinBeforeResults", &ReelsManager::bigWinBeforeResults);
  t.Field("symbolsPanel", &ReelsManager::symbolsPanel_);
  t.Field("reelsBGPanel", &ReelsManager::reelsBGPanel_);
  t.Field("highlightersPanel", &ReelsManager::highlightersPanel_);
  t.Field("borderPanel", &ReelsManager::borderPanel_);
  t.Field("reelsGrid", &ReelsManager::reelsGrid_).Field("reelFX", &ReelsManager::reelFX_);
  // The six notices that InitSceneSingleton observes are tied to their methods here.
  t.Call(kSlotsEngineSpinStarted, &ReelsManager::OnSlotsEngine_SpinStarted);
  t.Call(kSlotsEnginePostspin, &ReelsManager::OnSlotsEngine_Postspin);
  t.Call(kSlotsEngineSpinEnded, &ReelsManager::OnSlotsEngine_SpinEnded);
  t.Call(kStartFreeSpin, &ReelsManager::StartFreeSpin);
  t.Call(kFreeSpinsEnd, &ReelsManager::OnFreeSpinsEnd);
  // These names are used as strings elsewhere: SpinButtonPressed looks for a pending "WinPost",
  // and RepositionSymbols schedules "ResetSymbolPositions". A rename has to change both places.
  t.Call("SpinButtonPressed", &ReelsManager::SpinButtonPressed);
  t.Call("WinPost", &ReelsManager::WinPost).Call("HighlightNudge", &ReelsManager::HighlightNudge);
  t.Call(kBannerChanged, &ReelsManager::RepositionSymbols);
  t.Call("ResetSymbolPositions", &ReelsManager::ResetSymbolPositionManagerPositions);
  t.Call("ResetFlashingSymbolSound", &ReelsManager::ResetFlashingSymbolSound);
}

namespace {

// Which way each reel turns: 1 is down. Each spin takes the next pattern.
using SpinDirectionPattern = std::array<int, 5>;
// Both rows are the same, so outside free spins every reel turns down whichever row is taken.
constexpr SpinDirectionPattern kNormalPatterns[] = {{1, 1, 1, 1, 1}, {1, 1, 1, 1, 1}};
constexpr SpinDirectionPattern kFreeSpinPatterns[] = {
    {1, 1, 1, 1, 1}, {1, -1, 1, -1, 1}, {-1, -1, -1, -1, -1}, {-1, 1, -1, 1, -1}};

constexpr float kSpinLoopFadeOut = 0.25f;
constexpr float kFadeIn = 0.5f;
constexpr const char* kDebugDisplay = "ReelFXTypeDebugReelsManager";

}  // namespace

ReelsManager::ReelsManager() = default;
ReelsManager::~ReelsManager() = default;

MachineFront& ReelsManager::machine() const { return PlayedMachine(); }

// Any number outside the reels gives nullptr, so callers can pass a computed number but must check
// the result.
Reel* ReelsManager::GetReel(int reel) const {
  return reel >= 0 && reel < static_cast<int>(reels_.size()) ? reels_[reel].Get() : nullptr;
}

// --- opening the machine

void ReelsManager::InitSceneSingleton() {
  SlotsEngine::Instance();  // made on first use
  SlotsSoundManager::Instance();
  NotificationCenter::AddObserver(
      this, {kSlotsEngineSpinStarted, kSlotsEnginePostspin, kSlotsEngineSpinEnded, kStartFreeSpin,
             kFreeSpinsEnd, kBannerChanged});
  // These slots look the instance up at each call instead of capturing this, so they still answer,
  // with false or nullptr, when there is no ReelsManager.
  ReelsViewSlots::IsInFreeSpins = [] { return Instance() && Instance()->isFreeSpin(); };
  ReelsViewSlots::ShownMachine = [] {
    return Instance() && Instance()->handler_ ? &Instance()->handler_->machine : nullptr;
  };
  AtRestSlots::IsPlayShown = [] {
    return Instance() && (Instance()->GetSpinState() != ReelsSpinState::Idle ||
                          FreeSpinSlots::Status() != FreeSpinStatus::Disabled);
  };
  AtRestSlots::IsResultShown = [] {
    if (!Instance()) return false;
    const ReelsSpinState state = Instance()->GetSpinState();
    // EndOfSpin begins when the first reel stops, so the state alone is not enough. With two of
    // five reels still turning there is no result yet; at zero there is.
    const bool haveStopped = state == ReelsSpinState::EndOfSpin && Instance()->reelsSpinning_ == 0;
    return haveStopped || state == ReelsSpinState::Nudging ||
           FreeSpinSlots::Status() != FreeSpinStatus::Disabled;
  };
  AtRestSlots::AreFreeSpinsShown = [] {
    const FreeSpinStatus status = FreeSpinSlots::Status();
    return status != FreeSpinStatus::Disabled && status != FreeSpinStatus::Ended;
  };
  // Keeps the wait as it is now, so that SetRespinWaitTimeToDefault can return to it after
  // SetRespinWaitTime.
  originalRespinWaitTime_ = respinWaitTime;
}

void ReelsManager::OnStart() { Start(SetUp()); }

Routine ReelsManager::SetUp() {
  // Everything below reads machine(), so nothing may be built before the engine has one and has
  // finished loading it.
  co_await Until([] {
    SlotsEngine* engine = SlotsEngine::Instance();
    return engine && engine->machine() && !engine->IsLoadingMachine();
  });
  // Must come first: the spin style and the grid's measures are read from MachineLook::Current()
  // further down.
  MachineLook::Use(machine());
  animConfig_ = ReelAnimationConfiguration::Load();
  spinStyle = MachineLook::Current().spinStyle;
  reelsCamera_ = Owner()->GetAbove<Camera>();
  // Made before the reels, and its Init runs before CreateReelFX, so effects that a handler asks
  // for in Init are still in time.
  handler_ = MachineReelsHandler::Create(machine().type);
  CreateReels();
  // All effects are asked for before any is made.
  reelFX_->LoadOnDemand("Anticipation (ReelFX)");
  for (const std::string& path : MachineTypeDefinition::Current().reelFX) reelFX_->LoadReelFX(path);
  Survive([&] { handler_->Init(); });
  if (CompanyDevices::CompanyDevice()) {
    for (const char* overlay : {"DebugFixedLine", "DebugReelArrays", "DebugReelsManager"}) {
      reelFX_->LoadOnDemand(Str(overlay, " (ReelFX)"));
    }
  }
  reelFX_->CreateReelFX();
  co_await CreateLinesAndWinboxes();
}

void ReelsManager::SetUpGridForReels(GridLayout* grid) const {
  const MachineLook& look = MachineLook::Current();
  grid->cell = {look.gridColumnWidth, look.symbolSpacing};
  grid->perLine = look.reelsPerLine;
  grid->centre = Centring::Both;
  grid->watches = false;
}

float ReelsManager::GetReelsGridWidth() const { return MachineLook::Current().gridColumnWidth; }

void ReelsManager::CreateReels() {
  SetUpGridForReels(reelsGrid_);
  for (int number = 0; number < machine().numberOfReels; ++number) {
    Object* made = Template::Make("reels/Reel", reelsGrid_->Owner());
    made->SetName(Str("reel", number));
    Reel* reel = made->Get<Reel>();
    reel->reelNumber = number;
    reels_.emplace_back(reel);
    reel->Init(this);
  }
  // Arranged once all reels exist and before kReelsBuilt goes out, so whoever hears that notice
  // finds them in their places.
  reelsGrid_->Arrange();
  NotificationCenter::PostNotification(this, kReelsBuilt);
}

Routine ReelsManager::CreateLinesAndWinboxes() {
  co_await NextFrame();
  // Two rows more than the window shows: one above it and one below.
  SymbolPositionManager::Instance()->Init(machine().numberOfReels, machine().numberOfRows + 2,
                                          Owner());
  SetSymbolPositionManagerPositions();
  RepositionSymbols();
  LinesManager::Instance()->Init();
  // Started but not awaited, unlike the win boxes below, which must be there before the reels
  // count as initialized.
  Start(WinEffects::CacheWindows());
  Fade(true, kFadeIn);
  co_await WinBoxes::Instance()->CreateWinBoxes();
  OnWinboxCreationComplete();
}

// Fills the table anew. Index i holds symbol position i - 1, so with 3 rows the indices 0 to 4
// hold positions -1 to 3, and the window's top row is at index 1.
void ReelsManager::SetSymbolPositionManagerPositions() {
  auto* places = SymbolPositionManager::Instance();
  places->Cleanup();
  for (Reel* reel : reels_) {
    for (int i = 0; i < machine().numberOfRows + 2; ++i) {
      places->SetItem(reel->reelNumber, i, reel->GetSymbolPosition(i - 1));
    }
  }
}

// Unlike SetSymbolPositionManagerPositions this clears nothing and only renews the x of each
// place, with the same shift of one row.
void ReelsManager::ResetSymbolPositionManagerPositions() {
  auto* places = SymbolPositionManager::Instance();
  for (Reel* reel : reels_) {
    for (int i = 0; i < machine().numberOfRows + 2; ++i) {
      places->ResetItemX(reel->reelNumber, i, reel->GetSymbolPosition(i - 1));
    }
  }
}

void ReelsManager::RepositionSymbols() {
  // Drops a call that still waits, so several banner changes in a row end in one reset, timed from
  // the last of them.
  CancelCall("ResetSymbolPositions");
  CallLater("ResetSymbolPositions", 2);
}

void ReelsManager::OnWinboxCreationComplete() {
  isInitialized_ = true;
  Survive([&] { handler_->OnReelsInitialized(); });
  NotificationCenter::PostNotification(this, kReelsInitialized);
  // Only a waiting normal spin or respin is resumed here. With any other next token the notice
  // goes out and no spin is started.
  if (machine().NextToken() != SpinType::NORMAL && machine().NextToken() != SpinType::RESPIN) {
    NotificationCenter::PostNotification(this, kReadyToShowFullScreenUIAtStart);
    return;
  }
  // Paid for or won, and not played before the game was left.
  ToastNotificationManager::ShowMessage(Localization::Localize("resuming_saved_spin_upper"), 1);
  Start(ResumeSpin());
}

// Whoever resumes respins can't press the button, so the press must not be lost on a window.
Routine ReelsManager::ResumeSpin() {
  // The number of waiting tokens serves as a mark: if it has changed once the pause is over and
  // the engine is idle, a spin was already taken and a second one must not follow.
  const std::size_t waiting = machine().tokens.size();
  co_await Seconds(0.8f);
  while (!SlotsEngine::Instance()->IsIdle()) co_await NextFrame();
  if (machine().tokens.size() != waiting) co_return;   // the player was quicker
  if (VideoSpinSlots::CanSpin()) SpinButtonPressed();  // as the button asks: it has been paid for
}

// --- what the player does

bool ReelsManager::isFreeSpin() const {
  // The ended state still counts, so the free spin look and sounds hold until the status changes
  // again; the two states that wait for the player do not count.
  FreeSpinStatus status = FreeSpinSlots::Status();
  return status == FreeSpinStatus::InProgress || status == FreeSpinStatus::Ended;
}

void ReelsManager::SpinButtonPressed() {
  switch (spinState_) {
    case ReelsSpinState::Idle:
      if (SlotsEngine::Instance()->HasState(SlotsEngineState::OVERLAY)) {
        // He has seen enough of what he has won, and what waits for that comes now.
        if (IsCallPending("WinPost")) {
          // Cancelled before it is called directly, so the delayed call can't run it a second
          // time.
          CancelCall("WinPost");
          WinPost();
        }
        if (auto* coins = CoinStackManager::Instance()) coins->UpdatePlayerStats();
        CurrencyStatView::FinishCounting();
      }
      return SlotsEngine::Instance()->PlayerPressSpinButton();
    // A nudge can't be stopped or cut short, so the press is dropped and not queued.
    case ReelsSpinState::Nudging:
      return;
    case ReelsSpinState::EndOfSpin:
      CurrencyStatView::FinishCounting();  // the wheel after a MEGA WIN waits for it
      return StopButtonPressed();
    default:
      return StopButtonPressed();
  }
}

void ReelsManager::SpinButtonPressedFromWeb() {
  switch (FreeSpinSlots::Status()) {
    case FreeSpinStatus::Disabled:
      // While the engine is busy, a press from the web gets through only during a normal spin,
      // where it can stop the reels.
      if (SlotsEngine::Instance()->IsIdle() || machine().spinType == SpinType::NORMAL) {
        SpinButtonPressed();
      }
      return;
    case FreeSpinStatus::WaitingForUserChoice:
      return FreeSpinSlots::ClickPrizePicker();
    case FreeSpinStatus::WaitingForUserToStartFreespins:
      return FreeSpinSlots::OnStartFreeSpinPressed();
    case FreeSpinStatus::Ended: {
      Object* next = Scenes::FindTag("FreespinContinue");
      if (next && SceneView::PlaceToTap(next)) next->Send("OnClick");  // not under an offer
      return;
    }
    default:
      return;
  }
}

void ReelsManager::StopButtonPressed() {
  // spinCancelled lets one stop through per spin; StartSpin clears it. During autospin a press
  // neither stops the reels nor is queued.
  if (spinCancelled || SlotsEngine::Instance()->HasState(SlotsEngineState::AUTOSPIN)) return;
  if (spinState_ == ReelsSpinState::Windup) {
    // The reels can't stop while they pull back. OnFrame repeats the press as soon as the state is
    // Spin.
    stopQueued_ = true;
    return;
  }
  if (spinState_ != ReelsSpinState::Spin && spinState_ != ReelsSpinState::EndOfSpin) return;
  spinCancelled = true;
  NotificationCenter::PostNotification(this, kSpinCancelled);
  StopSpinSound();
  Start(StopReelsInSequence());
}

Routine ReelsManager::StopReelsInSequence() {
  // Walks over a copy, because the loop can last several frames and reels_ might change in
  // between.
  for (Reel* reel : std::vector<Ref<Reel>>(reels_)) {
    if (reel->GetReelState() != ReelState::spinning) continue;
    reel->Stop();
    // With five turning reels the last one is told to stop four frames after the first. Without
    // the cascade all are told in the same frame.
    if (cascadeStopOnSpinCancel) co_await NextFrame();
  }
}

void ReelsManager::OnFrame() {
  // The flag stays set after the press; spinCancelled turns further calls away, and
  // AllReelsHaveStopped clears the flag.
  if (stopQueued_ && spinState_ == ReelsSpinState::Spin) StopButtonPressed();
}

// --- the spin

void ReelsManager::ChangeSpinState(ReelsSpinState toSpinState) {
  spinState_ = toSpinState;
  NotificationCenter::PostNotification(this, kSpinStateChanged);
}

ReelState ReelsManager::GetLastReelState() const {
  Reel* last = handler_ ? GetReel(handler_->LastReelInPlay()) : nullptr;
  return last ? last->GetReelState() : ReelState::idle;
}

Routine ReelsManager::StartSpin() {
  // Set before the first wait, so a press from here on is queued as a stop and can't ask for
  // another spin.
  ChangeSpinState(ReelsSpinState::Windup);
  spinCancelled = false;
  bool isRespin = machine().spinType == SpinType::RESPIN;
  // True only for the first other spin after a respin: in the order respin, respin, normal, the
  // tints are restored at the third.
  if (std::exchange(wasRespin_, isRespin) && !isRespin) RestoreSymbolTints();
  UnlockSymbols();
  WinBoxes::Instance()->ShowUnderneithSymbol(true);
  ReelWinCycler::Instance()->HideWinnings();
  co_await Seconds(0.1f);

  LockSymbols(false);
  RefreshLockedTopSymbols();
  co_await Survive(handler_->DoWindUpSpecialAnimations());

  SetSpinDirections();
  if (isFreeSpin()) FreeSpinSlots::UpdateFreeSpinsRemaining();
  // Cleared before any reel moves, since the reels' reports count up and down from here.
  reelsSpinning_ = reelsWindingUp_ = nextReelToStop_ = 0;
  payoutForMW = 0;
  extraWaitTimeAfterResults_ = 0;
  // A respin belongs to the same set, so it keeps what the spin before it found.
  if (machine().spinType != SpinType::RESPIN) jackpotWonThisSet = machine().jackpotHit;
  // Must run before the loop below, which hands the first reel's time on to another reel.
  CalculateSpinTimes();

  bool isFirst = true;
  for (Reel* reel : reels_) {
    int number = reel->reelNumber;
    if (machine().reelsLocked[number]) {
      reelFX_->Play<ReelFXTypeReelLock>(number);
      continue;
    }
    // Whichever moves first takes the time of the first.
    if (std::exchange(isFirst, false)) {
      // With reels 0 and 1 locked, reel 2 moves first: it becomes the next to stop and gets reel
      // 0's full spin time in place of its own short increment.
      nextReelToStop_ = number;
      reel->SetSpinTime(reels_.front()->GetSpinTime());
    }
    if (machine().nudging) {
      reel->Nudge(machine().reelNudgeSteps[number], 0);
      HighlightNudge();
      ChangeSpinState(ReelsSpinState::Nudging);
    } else {
      ++reelsWindingUp_;
      reel->Spin();
    }
  }
  co_await Survive(handler_->OnSpinStart());
  PlaySpinSound();
  NotificationCenter::PostNotification(this, kSpinStarted);
  // Still true only if no reel was set moving. Then no reel will report a stop, so the end of the
  // spin is brought about by hand.
  if (!isFirst) co_return;
  ChangeSpinState(ReelsSpinState::EndOfSpin);  // every reel is locked
  co_await AllReelsHaveStopped();
}

void ReelsManager::CalculateSpinTimes() {
  bool isFree = machine().spinType == SpinType::FREESPIN;
  // Two free spin or minigame symbols together, in any mix, are enough for the scatter increments.
  bool isTense = machine().numFreespinSymbols + machine().numMinigameSymbols >= 2;
  const auto& more =
      isTense ? animConfig_.scatterSpinTimeIncrements : animConfig_.normalSpinTimeIncrements;
  for (Reel* reel : reels_) {
    float times = machine().reelSpinModifiers[reel->reelNumber].timeMultiplier;
    // Reel 0 gets the full time, the others only what they add, as each counts down when its turn
    // comes.
    float seconds =
        times * (reel->reelNumber == 0 ? animConfig_.spinTime : animConfig_.spinTimeIncrement);
    // From the third reel on a random extra is added, after the multiplier: with multiplier 2,
    // increment 0.5 and extra 0.3 the reel gets 1.3. Free spins go without it.
    if (reel->reelNumber >= 2 && !isFree) {
      seconds += more[Random::Looks().Next(static_cast<int>(more.size()))];
    }
    reel->PlayAnticipationEffects(false);
    reel->SetSpinTime(seconds);
  }
}

void ReelsManager::SetSpinDirections() {
  // A handler that spins backwards overrides the patterns, and the pattern index stays where it
  // is.
  if (handler_->SpinsBackwards()) {
    for (Reel* reel : reels_) reel->SetSpinDirection(-1);
    return;
  }
  std::span<const SpinDirectionPattern> patterns = kNormalPatterns;
  if (isFreeSpin()) patterns = kFreeSpinPatterns;
  // Advances before it reads: from 0 the next free spin takes row 1, and after row 3 comes row 0.
  // Normal spins move the same index, so ResetCurrentSpinPattern sets it to -1 to make row 0 the
  // next.
  if (++currentPattern_ >= static_cast<int>(patterns.size())) currentPattern_ = 0;
  const SpinDirectionPattern& pattern = patterns[currentPattern_];
  for (Reel* reel : reels_) {
    // Patterns cover five reels; a sixth and later ones turn down.
    bool isGiven = reel->reelNumber < static_cast<int>(pattern.size());
    reel->SetSpinDirection(isGiven ? pattern[reel->reelNumber] : 1);
  }
}

void ReelsManager::OnReelsFinishedWindUp() {
  // StartSpin counted each reel it set spinning, so the state changes when the last of them has
  // finished pulling back.
  if (--reelsWindingUp_ <= 0) ChangeSpinState(ReelsSpinState::Spin);
}

void ReelsManager::OnReelsStopping(int reelNumber) {
  // Only the first reel to stop changes the state; for the later ones it is EndOfSpin already, and
  // during a nudge it stays as it is.
  if (spinState_ == ReelsSpinState::Spin) ChangeSpinState(ReelsSpinState::EndOfSpin);
  // Handler and notice count reels from 1, while reelNumber counts from 0.
  Survive([&] { handler_->OnReelStop(reelNumber + 1); });
  NotificationCenter::PostNotification(this, kEngineReelStopping, reelNumber + 1);
  for (int next = reelNumber + 1; next < static_cast<int>(reels_.size()); ++next) {
    // Locked reels are passed over: if reel 2 stops and reel 3 is locked, reel 4 is next and gets
    // the anticipation. After the last reel nextReelToStop_ keeps its value.
    if (machine().reelsLocked[next]) continue;
    nextReelToStop_ = next;
    reels_[next]->PlayAnticipationEffects(true);
    return;
  }
}

void ReelsManager::ReelChangedSpinningState(bool isAnimating) {
  reelsSpinning_ = std::max(0, reelsSpinning_ + (isAnimating ? 1 : -1));
  // Reached only when all reels turn at once; with one of five locked the count peaks at 4 and the
  // flag is not set here.
  if (reelsSpinning_ == machine().numberOfReels) isPreHighlighting = true;
  if (reelsSpinning_ == 0) Start(AllReelsHaveStopped());
}

Routine ReelsManager::AllReelsHaveStopped() {
  if (SlotsSoundManager::loopSpinningSounds())
    StopSpinSound();
  else
    FadeOutReelSound();
  stopQueued_ = false;
  // A copy again, since an animation may change the list while it is awaited. The engine hears of
  // the stop only after the last one.
  for (auto& animation : std::vector(preReelStoppedAnims)) co_await Survive(animation());
  SlotsEngine::Instance()->ReelsStopped();
  SlotsSoundManager::reels().StopSpinLongerLoop();
  // This routine has not changed the state itself, but IsResultShown also depends on the count of
  // turning reels, so listeners are told to look again.
  NotificationCenter::PostNotification(this, kSpinStateChanged);
}

void ReelsManager::StartFreeSpin() {
  // The notices are observed from InitSceneSingleton on, but the handler is made later in SetUp,
  // so it may not be there yet.
  if (handler_) Survive([&] { handler_->StartFreeSpin(); });
}
void ReelsManager::OnFreeSpinsEnd() {
  if (handler_) Survive([&] { handler_->OnFreeSpinsEnd(); });
}
void ReelsManager::ClearUIForRespin() {
  Survive([&] { handler_->ClearUIForRespin(); });
}
void ReelsManager::PlayMiniGame() {
  Survive([&] { handler_->PlayMiniGame(); });
}

// --- sounds

void ReelsManager::PlaySpinSound() {
  const SoundClip& start =
      SlotsSoundManager::GetMachineSound(MachineSoundNormalType::spinButtonSound);
  if (machine().nudging) {
    SlotsSoundManager::PlaySFX(start);
    SlotsSoundManager::PlaySound(SlotsSoundManager::reels().nudge, "UI");
    return;
  }
  if (machine().spinType == SpinType::RESPIN) {
    // If the start sound plays for a respin, it stands alone and no loop follows.
    if (SlotsSoundManager::PlaySound(start, "respin")) return;
  } else {
    SlotsSoundManager::PlaySFX(start);
  }
  // During free spins, music that is already playing takes the place of the loop.
  if (isFreeSpin() && Music::IsPlaying()) return;
  const SoundClips& loops =
      SlotsSoundManager::GetMachineSounds(MachineSoundNormalType::spinningSounds);
  // With every reel locked nothing turns, so no loop is started that would have to be ended.
  if (loops.empty() || reelsSpinning_ == 0) return;
  // Starts from -1, so three loops are played in the order 0, 1, 2, 0.
  currentSpinLoopSoundIndex_ = (currentSpinLoopSoundIndex_ + 1) % static_cast<int>(loops.size());
  spinLoop_ = SlotsSoundManager::PlaySFX(loops[currentSpinLoopSoundIndex_],
                                         {.loop = SlotsSoundManager::loopSpinningSounds()});
}

void ReelsManager::FadeOutReelSound() { spinLoop_.FadeOut(kSpinLoopFadeOut); }

// --- for the staff

bool ReelsManager::debugReelDisplay() const { return reelFX_->IsPlaying(kDebugDisplay, 0); }

void ReelsManager::SetDebugReelDisplay(bool on) {
  if (on) return reelFX_->Play(kDebugDisplay, 0);
  reelFX_->Stop(kDebugDisplay, 0);
}

std::string ReelsManager::GetDebugText() const {
  struct Look {
    const char* colour;
    int blocks;
  };
  using enum ReelsSpinState;
  static constexpr EnumTable<ReelsSpinState, Look> kLooks{{Idle, {"[99CCFF]", 1}},
                                                          {Windup, {"[00FFFF]", 3}},
                                                          {Spin, {"[66FF66]", 7}},
                                                          {EndOfSpin, {"[FFFFAA]", 11}},
                                                          {Nudging, {"[FFFFFF]", 0}}};
  // The table is keyed by state, so a new spin state needs a colour and a bar length here too.
  const Look& look = kLooks[spinState_];
  return Str(look.colour, StaffBar(look.blocks), " ", EnumName(spinState_), "[-]  ",
             EnumName(machine().spinType),
             "  Spinning: ", reelsSpinning_ > 0 ? Str(reelsSpinning_) : " - ");
}
