#pragma once
// The reels on the screen: they show a spin that the controller has settled. For each spin one
// course, told by the spin state:
//
//   Windup     the reels pull back, one after the other
//   Spin       all turn; from now on a press of the spin button stops them at once
//   EndOfSpin  they stop strictly from left to right, each counting down only when it is its turn.
//              Then the controller pays, and the wins are shown
//   Idle
//
// On the way the hooks of the machine's own handler are called (MachineReelsHandler.h). The
// controller starts no spin before the overlay "ReelsManager.OnSlotsEngine_SpinEnded" is gone.
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "core/Enum.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/reels/reel/AnimatedReelSymbol.h"
#include "game/reels/view/ReelAnimationConfiguration.h"
#include "runtime/scene/Signal.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Pin.h"

class Camera;
class GridLayout;
class MachineFront;
class MachineReelsHandler;
class Panel;
class Reel;
class ReelFXRoot;
class ReelSymbol;
enum class ReelState;

NAMED_ENUM(ReelsSpinState, Idle = 0, Windup = 1, Spin = 2, EndOfSpin = 3, Nudging = 4)

class ReelsManager : public SceneSingleton<ReelsManager> {
 public:
  static void Describe(ClassTable<ReelsManager>& t);
  ReelsManager();
  ~ReelsManager() override;

  // --- what the player does
  void SpinButtonPressed();         // starts a spin, or stops the reels
  void SpinButtonPressedFromWeb();  // or whatever the free spins wait for
  void StopButtonPressed();         // all reels, now

  // --- how it stands
  ReelsSpinState GetSpinState() const { return spinState_; }
  void ChangeSpinState(ReelsSpinState toSpinState);
  int GetReelsSpinning() const { return reelsSpinning_; }
  int GetNextReelToStop() const { return nextReelToStop_; }
  ReelState GetLastReelState() const;
  bool isFreeSpin() const;
  bool IsInitialized() const { return isInitialized_; }  // reels and win boxes are there
  bool isPreHighlighting = false;  // from all reels spinning until the wins are shown
  bool spinCancelled = false;      // the player stopped the reels

  MachineReelsHandler* currentmachineReelsHandler() const { return handler_.get(); }
  const ReelAnimationConfiguration& AnimConfig() const { return animConfig_; }
  ReelFXRoot* reelFX() const { return reelFX_; }
  Camera* reelsCamera() const { return reelsCamera_; }
  const std::vector<Ref<Reel>>& reels() const { return reels_; }
  Reel* GetReel(int reel) const;  // none where there is none

  SpinStyle spinStyle = SpinStyle::Staggered;
  // Awaited, one after the other, before the controller hears that the reels stopped.
  std::vector<std::function<Routine()>> preReelStoppedAnims;
  Signal<> onPostspinAnims;  // all reels stand, nothing is shown yet

  // --- what reels tell
  void OnReelsFinishedWindUp();
  void OnReelsStopping(int reelNumber);
  void ReelChangedSpinningState(bool isAnimating);

  // --- steps of a spin, for machines that start reels again
  void CalculateSpinTimes();
  void SetSpinDirections();
  void ResetCurrentSpinPattern() { currentPattern_ = -1; }
  void SetRespinWaitTime(float newWaitTime) { respinWaitTime = newWaitTime; }
  void SetRespinWaitTimeToDefault() { respinWaitTime = originalRespinWaitTime_; }
  void AddExtraWaitTimeAfterResults(float extraWaitTime) {
    extraWaitTimeAfterResults_ += extraWaitTime;
  }
  void ClearUIForRespin();
  void PlayMiniGame();

  // --- the end of a spin
  Decimal payout, bet;
  Decimal payoutForMW;  // what the multiplier wheel may multiply
  bool jackpotWonThisSet = false;
  int remainFreespin = 0;  // as a machine's handler saw them last, to notice when there are more
  bool playingBigWinEffect = false;  // the spin's end waits for it
  bool bigWinBeforeResults = false;  // else the wins are shown first
  float winDelay = 1.3f;             // until coins fly
  float respinWaitTime = 2;          // after a win that another spin follows by itself
  void WinPost();
  void PostspinComplete();
  void OnRespinDelayedFinished();

  // --- symbols; rows count from the top of the window
  void HighlightWinningLines();
  void StopAllBlinks();
  bool LockSymbols(bool playEffect);  // true when more are locked than before
  void UnlockSymbols();
  void RefreshLockedTopSymbols();
  bool HasLockedSymbols() const;
  void PlayLockedSymbolSound();
  void SwapSymbol(int reel, int row, const std::string& symbol, bool animated,
                  AnimatedSwapStyle animatedStyle, bool skipAnimate);
  void ExplodeSymbol(int reel, int row, const std::string& symbol);
  ReelSymbol* GetSymbolObject(int reel, int row) const;
  int GetPositionOfSymbolInReel(int reel, const std::string& symbolName) const;
  Vec3 GetReelAnchorPoint(int reel, Side side) const;
  void HighlightNudgeReel(float delay);
  void HighlightNudge();
  void PlaySymbolFlashingSound();  // one for all that flash together

  // --- the reels as a whole
  void Fade(bool state, float duration);
  void SetUpGridForReels(GridLayout* grid) const;
  float GetReelsGridWidth() const;
  void SetSymbolPositionManagerPositions();
  void ResetSymbolPositionManagerPositions();
  void RepositionSymbols();  // that, when the screen has come to rest; at kBannerChanged too

  // --- sounds
  void PlaySpinSound();
  void StopSpinSound() { spinLoop_.Stop(); }
  void FadeOutReelSound();

  // For the staff's console.
  static inline bool secondaryMotionOnSpinCancel = true, cascadeStopOnSpinCancel = true;
  static inline bool UseOldReelFX = false, hideMotionBlurAtEndOfFrame = true;
  static inline bool playCoinStackAnimation = true;
  static inline float spinCancelSecondaryMotionStrength = 0.0625f;
  bool debugLog = false;  // reels log their stops
  bool debugReelDisplay() const;
  void SetDebugReelDisplay(bool on);
  std::string GetDebugText() const;

  void InitSceneSingleton() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  MachineFront& machine() const;

  Routine SetUp();
  void CreateReels();
  Routine CreateLinesAndWinboxes();
  void OnWinboxCreationComplete();
  Routine ResumeSpin();

  void OnSlotsEngine_SpinStarted() { Start(StartSpin()); }
  void OnSlotsEngine_Postspin() { Start(Postspin()); }
  void OnSlotsEngine_SpinEnded() { Start(EndSpin()); }
  void StartFreeSpin();
  void OnFreeSpinsEnd();
  Routine StartSpin();
  Routine StopReelsInSequence();
  Routine AllReelsHaveStopped();
  Routine Postspin();
  Routine PostspinAnims();
  void AddScatterWins(bool beforePause);
  Routine EndSpin();
  Routine ShowResults();
  void ShowWinLabels();
  void RestoreSymbolTints();
  void DoWaysPayWinEffecs();
  Routine BlinkSymbolSets(float delay);
  void ResetFlashingSymbolSound() { flashingSoundPlayed_ = false; }

  std::unique_ptr<MachineReelsHandler> handler_;
  ReelAnimationConfiguration animConfig_;
  Ref<Camera> reelsCamera_;
  Ref<Panel> symbolsPanel_, reelsBGPanel_, highlightersPanel_, borderPanel_;
  Ref<GridLayout> reelsGrid_;
  Ref<ReelFXRoot> reelFX_;
  std::vector<Ref<Reel>> reels_;

  ReelsSpinState spinState_ = ReelsSpinState::Idle;
  bool isInitialized_ = false;
  bool stopQueued_ = false;  // pressed while the reels wound up
  int reelsSpinning_ = 0, reelsWindingUp_ = 0, nextReelToStop_ = 0;
  int currentPattern_ = 0;
  float originalRespinWaitTime_ = 2, extraWaitTimeAfterResults_ = 0;
  int lockedSymbolsCount_ = 0;
  bool wasRespin_ = false;
  RoutineHandle blinking_;
  bool flashingSoundPlayed_ = false;
  SoundHandle spinLoop_;
  int currentSpinLoopSoundIndex_ = -1;
};
