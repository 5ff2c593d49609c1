#pragma once
// Runs the spins of the machine that is played: charges for them, lets the machine settle them,
// waits for the reels view, credits what they pay, and goes on by itself in autospin and free
// spins. One engine serves the whole run of the app.
//
//   Spin          pays, settles, posts kSlotsEngineSpinStarted; the view moves the reels
//   ReelsStopped  the view: all stand still. Posts kSlotsEnginePostspin
//   PostspinFinished  the view: all is shown. Credits, posts kSlotsEngineSpinEnded, goes on
//
// Whatever must end before the next spin adds an overlay by name and removes it when done.
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/Enum.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/engine/controller/Raceway.h"
#include "game/engine/controller/SymbolCollect.h"
#include "game/engine/machine/DebugSwitches.h"
#include "game/engine/machine/FactoryMode.h"
#include "game/engine/machine/MachineFront.h"

// What keeps a spin from starting; RESPIN, AUTOSPIN and TURBOSPIN go on by themselves.
NAMED_FLAGS(SlotsEngineState, IDLE = 0, WINDUP = 1, SPINNING = 2, OVERLAY = 4, MINIGAME = 8,
            REDEEMING = 16, RESPIN = 32, AUTOSPIN = 64, TURBOSPIN = 128)

class SlotMachine;
struct SettledSpin;

class SlotsEngine : public SelfGeneratingSingleton<SlotsEngine> {
 public:
  static void Describe(ClassTable<SlotsEngine>& t);
  SlotsEngine();
  ~SlotsEngine() override;
  void OnCreated() override;
  void OnFrame() override;
  void OnAppQuit() override { PlayOutWonSpins(); }
  void OnPurchaseCompleted();
  void OnCloseFreeSpinResults();

  // --- state
  using State = SlotsEngineState;
  void SetState(State bits);
  void ClearState(State bits);
  bool HasState(State bits) const;
  bool HasOnlyState(State value) const;
  bool IsIdle() const;
  State state() const { return state_; }

  void AddOverlay(std::string_view name);
  void RemoveOverlay(std::string_view name);  // the first of that name; "" is the oldest of all
  void ClearOverlays();
  bool HasOverlay(std::string_view name) const;
  int GetOverlayCount() const { return static_cast<int>(overlays_.size()); }
  std::string GetOverlayName(int index) const;

  // --- the machine
  // The one before lives until the scene closes, whose screens may still hold it.
  void SetMachine(MachineType type, FactoryMode mode = {}, const Decimal& price = 1);
  MachineFront* machine() const;
  SlotMachine* rules() const { return machine_.get(); }  // the same, for drawing and sampling
  bool IsLoadingMachine() const { return loading_.IsRunning(); }
  const Decimal& machinePrice() const { return machinePrice_; }
  FactoryMode factoryMode() const { return factoryMode_; }  // counts for one type of machine alone

  // --- spins
  void PlayerPressSpinButton();
  void PlayerToggleAutospinButton(bool on);
  void PlayerToggleTurbospinButton(bool on);
  void Spin();
  void CancelSpinInvoke();
  void CancelAutoAndPending();
  bool PayForToken();  // the door to every bet: false where none is taken
  void ActivateBonusSpins(int count, const Decimal& betLevel);
  void ReelsStopped();
  void PostspinFinished();
  // Also in mid-spin: what was paid is played at the next visit, what was won at once.
  void LeaveMachine();

  Decimal creditsSpentThisSpin;
  Decimal totalMachineSessionLosses;
  Decimal totalMachineSessionLossesBeforeRecoup;
  int freespinsGained = 0;  // in this set of free spins
  static inline bool WaitForLevelUp = false;
  Raceway& raceway() { return raceway_; }
  SymbolCollect& symbolCollect() { return symbolCollect_; }

  // --- the bet
  static inline Decimal betLevelSelection;
  int betLevelIndex = 0;
  bool betSelectionLocked = false;
  bool betWrapping = false;  // from the highest bet on to the lowest, and back
  // Refused while locked, and while the engine is busy or the bet is lent unless `autoadjust`.
  void SetBetLevel(const Decimal& level, bool autoadjust);
  // To spins with a bet that the player hasn't chosen now, such as those of an earlier visit. His
  // own bet comes back when they are over with all that they have won, or when he leaves the
  // machine. Where more of them may follow, `goesOn` says so.
  void LendBet(const Decimal& level, std::function<bool()> goesOn = {});
  bool IsBetLent() const { return loan_.has_value(); }
  Decimal OwnBet() const { return loan_ ? loan_->ownBet : betLevelSelection; }
  // By itself, after an empty purse had lowered it.
  void RestoreBet(const Decimal& level);
  // A bet that has risen by itself ends the autospin, and is taken only after the field has shown
  // it for a moment: the player presses again.
  bool IsBetSeen() const;
  void RememberPrice() const;  // that was paid at the selected bet, for the next machine
  void AdjustBetLevel(const Decimal& value) { betLevelSelection = value; }  // unchecked, untold
  void CalcBetLevelIndex();
  void IncrementBet(bool autoadjust);
  void DecrementBet(bool autoadjust);
  bool CanIncrementBet();
  bool CanDecrementBet();
  void SetMaxBetLevel();
  void DoubleBetLevel();
  bool SetHighestAffordableBet(bool autoadjust);
  void SetDefaultBet();
  void SetPercentBetLevel(const Decimal& percent);
  void SetBetLevelFromMode();  // as the game's variant prefers
  void LockBetSelection() { betSelectionLocked = true; }
  void UnlockBetSelection() { betSelectionLocked = false; }
  std::vector<Decimal> GetPromptedBets();  // four prices of a spin
  void SetPromptedBet(int index);

  // --- for the staff
  DebugSwitches debug;
  // Of the last spin.
  std::string debugStartBalance, debugSpinCost, debugBetLevel, debugTotalPayout,
      debugDonationAmount, debugEndBalance;
  const Decimal& cachedCredits() const { return cachedCredits_; }  // when the last spin began
  int spinAttempts() const { return currentSpin_; }
  // Plays the machine without a view, for nothing: some spins a frame, or sets of spins at once,
  // whose returns are logged.
  void SampleSpins(int count, bool sampleFTUX, bool sampleNegRNG,
                   std::function<void()> onUpdate = {}, std::function<void()> onComplete = {});
  void SampleVolatility(int spinCount, int numSamples);
  float samplerProgress = 0;
  bool cancelSampler = false;

 private:
  friend class SpinSettlement;
  friend class SlotsGameSessionEventTracker;
  class Host;

  Routine LoadMachine(MachineType type, FactoryMode mode, Decimal price);
  Routine Sample(int count, std::function<void()> onUpdate, std::function<void()> onComplete);
  Routine CheckChallengeTrackers(int freespinsEarned);
  void racewayStartAIMove() { raceway_.StartAIMove(); }
  void racewayAIMove() { raceway_.AIMove(); }
  bool IsPaidSpin() const;
  void DrawSpin();
  // Runs a step of the machine. When that fails, the spin is taken back to be played anew.
  bool Try(const char* step, const std::function<void()>& work);
  void EndFailedSpin();
  void EndSpin(float pause);  // until the next, if one follows by itself
  void PlayOutWonSpins();     // without a view: the player is leaving
  void KeepWhatIsOwed();      // for the next start, should the game be killed
  void PlayOut(bool isOpen, bool goesOn, const std::function<void()>& onSettled);
  bool IsInTournament() const;
  void RunOnSpinMiscellany();
  void SetDebugOverrides();
  void ShowAllSymbols();

  void EndAutospin();

  void SwitchBet(const Decimal& level, const Decimal& before);
  void SwitchBetByItself(const Decimal& level);
  void TakeBetBack();  // if it is due
  void EndLoan();
  void ReleaseHeldBet();

  // The paid spin that is not settled yet, kept on the device.
  void StoreToken();
  bool IsTokenStored() const;
  void InitTokenStorageSystem();
  void RemoveStoredToken();
  void PayClaimedJackpot();  // of a spin that was never settled
  std::string StoredKey(std::string_view what) const;

  std::unique_ptr<Host> host_;
  std::unique_ptr<SlotMachine> machine_;
  std::vector<SpinToken> tokensBeforeSpin_;
  bool reelsHaveStopped_ = false;  // of the spin that is not settled yet
  RoutineHandle loading_;
  State state_ = State::IDLE;
  std::vector<std::string> overlays_;
  std::vector<int> promptedBetIndexes_;
  struct Loan {
    Decimal ownBet;
    std::function<bool()> goesOn;
  };
  std::optional<Loan> loan_;
  double roseAt_ = -1;        // when a bet last rose by itself
  bool isBetChosen_ = false;  // else it is what the game took for the price that he had chosen
  Raceway raceway_{*this};
  SymbolCollect symbolCollect_{*this};
  Decimal machinePrice_ = 1;
  FactoryMode factoryMode_{};
  Decimal cachedCredits_;
  int currentSpin_ = 0;  // calls of Spin, refused ones too
  bool firstSpinEver_ = true;
  bool isAutoSpinning_ = false;
};

// For the machine screen, where there always is one. A screen keeps its own until it closes, though
// the engine may have the next already.
MachineFront& PlayedMachine();

inline constexpr Notice<> kSlotMachineStateChanged{"OnSlotMachineStateChanged"};
