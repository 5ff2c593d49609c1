#pragma once
// The controls around the reels: hides and shows the bars for whoever needs the room, counts bonus
// spins, and leads on when the coins run out. The bars themselves are ToggleStatusBar components;
// a bar that is locked stays hidden until it is unlocked, whoever asks for it.
#include <array>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "core/Slot.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/ui/behaviours/StatusBars.h"

class ExperienceStars;
class Label;
class Panel;
class Particles;
class PlayerExperienceBar;
class TweenScale;

NAMED_ENUM(InGameCoinStacksOption, AllWins, BigWinsOnly)

class GameControlUI : public SceneSingleton<GameControlUI> {
 public:
  static void Describe(ClassTable<GameControlUI>& t);
  void InitSceneSingleton() override;
  void OnStart() override;

  // --- the bars
  void HideStatusBar(ControlsType bar, bool setAsLocked = false);
  void ShowStatusBar(ControlsType bar);  // the bottom bar brings the bet with it
  void LockStatusBar(ControlsType bar, bool locked) { locks_[Index(bar)] = locked; }
  void LockAllStatusBars(bool locked) { locks_.fill(locked); }
  void HideAllControls();
  void ShowAllControls();
  void FinishSpinResults();
  void TweenReelFrames(bool forward);
  void ToggleGiftIndicator(bool show);
  // The bars of the lobby, for windows that want it all.
  static void HideMainMenuUI();
  static void ShowMainMenuUI();

  // --- bets
  void OnDoubleBetPress();
  void OnMaxBetPress() { SetMaxBet(false); }
  void OnHighestAffordableBetPress() { SetMaxBet(true); }
  bool ShowNotCreditsMaxBetPrompt();  // once; true when it is shown

  // Double or nothing, offered now and then after a win.
  void ToggleTwinvaleButton(bool show);

  void OnQuitGamePressed();
  void ShowPowerUpActivate() { CancelAutoSpinButton(); }
  // For screens that show the machine's multiplier.
  void ShowMultiplier();
  void HideMultiplier() { lastMultiplier = 0; }
  Decimal lastMultiplier = 1;
  bool firstEntryToGame = false;  // for a moment after the reels are ready

  InGameCoinStacksOption showCoinStacks = InGameCoinStacksOption::AllWins;

  // Each may be missing.
  Ref<Object> notCreditsMaxBetPrompt, bonusSpinCount, twinvaleButton;
  Ref<Label> bonusSpinsRemainingLabel;
  Ref<PlayerExperienceBar> playerExpBar;
  Ref<Particles> scoreParticle;  // when coins reach the balance
  Ref<Particles> particleBetExp, particleBetExpPortrait;
  Ref<ExperienceStars> effectObjectBetExp;
  Ref<Object> newBetShine;
  Ref<TweenScale> ReelsFrameFreeSpin;

  void OnDataReady();
  void OnReelsInitialized();
  void OnSpinStarted();
  void OnSpinEnded();
  void OnFreeSpinUI();
  void ShowOutOfCredits();
  void CancelAutoSpinButton();

 private:
  static std::size_t Index(ControlsType bar) { return static_cast<std::size_t>(bar); }
  void SetMaxBet(bool highestAffordable);
  void BonusSpinMode(bool on);
  void UpdateBonusSpinsText();
  void ShowBetBecomingExperience();

  std::array<bool, MembersOf<ControlsType>()> locks_{};
  std::vector<Ref<Object>> hideDuringBonusSpins;
  bool promptAppeared_ = false;
  bool firstMaxBetEver_ = true;
};

// Its counterpart in the lobby.
class GameControlUIMenu : public SceneSingleton<GameControlUIMenu> {
 public:
  static void Describe(ClassTable<GameControlUIMenu>& t);
  std::vector<Ref<Panel>> mainMenuUIPanels;
};

// What the controls ask of features that may not be there.
struct ControlSlots {
  // True when the store's flow for empty purses is under way.
  static inline constinit Slot<bool()> ShowOutOfCreditsFlow;
  static inline constinit SlotList<bool()> HidesTwinvale;  // another offer is shown in its place
  static inline constinit SlotList<void(bool show)> ShowJackpots;  // at once
  static inline constinit Slot<void()> TwinvaleOffered;
  static inline constinit Slot<void()> HideSpinXLabels;  // "2x" and "3x" of the free spins
};

inline constexpr Notice<> kCancelAutoSpinButton{"CancelAutoSpinButton"};
inline constexpr Notice<> kDisplayUIElement{"OnDisplayUIElement"};
