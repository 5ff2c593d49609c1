#pragma once
// Free spins, from the trigger until the player has seen what they won. The machine grants and pays
// them, the spin controller plays them; this announces, starts, counts and ends them, and holds the
// controller wherever the player must be waited for:
//
//   WaitingToShowFreeSpinStart      other windows go first
//   WaitingForUserToStartFreespins  the start window is up
//   InProgress                      the status bar stands where the control bars were
//   Ended                           the result is up
//
// What it shows are panels: components of the objects below it. Those of the scene serve every
// machine; those that a machine type adds (MachineTypeDefinition) go before them. Panels that only
// some machines have are found by their class:
//
//   if (auto* bar = FreeSpinUI::Instance()->Panel<BonusStarsBar>()) ...
#include <any>
#include <string>
#include <string_view>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/reels/view/FreeSpinSlots.h"

class CurrencyStatView;
class FreeSpinResults;
class FreeSpinStartBar;
class FreeSpinStatusBar;
class FreeSpinStatusUI;
class MachineFront;
class TweenPosition;
class WinMessage;

class FreeSpinUI : public SceneSingleton<FreeSpinUI> {
 public:
  static void Describe(ClassTable<FreeSpinUI>& t);

  FreeSpinStatus status() const { return status_; }
  void SetFreeSpinStatus(FreeSpinStatus status);
  // From the player's start until the result is taken; the scene looks festive meanwhile.
  bool IsShowing() const;

  // --- start
  void ShowFreeSpinWindow();  // the machine has granted some
  void StartFreeSpin();       // the player wants them
  void OnStartFreeSpinPressed() { StartFreeSpin(); }
  // More were won on the way, on machines that announce them in a window of their own.
  void RetriggerFreeSpin();
  bool isRetrigger = false;  // that window is up

  // --- a prize that some machines let the player pick first
  bool hasPrizeSelection() const;
  void ShowChoosePrize(float delay = 0);
  void SubmitVidaroVuzoz();  // it has been picked
  void ShowZuzovozaDuduzChoice();
  bool isChoosingPrize = false;
  bool pickedPrizeThisSpin = false;

  // --- while they run
  void UpdateFreeSpinsText();  // what was won, when the coins have arrived, and what remains
  void UpdateFreeSpinsRemaining();
  void SpinHUDSetActive(bool isActive);  // the status bar, in place of the control bars
  void Spin2xLabelSetActive(bool isActive);
  void Spin3xLabelSetActive(bool isActive);
  void RefreshStarsInBar();
  void freeSpinReachedBonusStar(int num);  // "+3"
  void ShowAdditionalSpins(const std::string& text);
  void PlayFreeSpinMusic();

  // --- the end
  void EndFreeSpin();                              // the last one has been shown
  void SpinResults(const Decimal& winnings = {});  // 0: all that the free spins have won
  void Leave();                                    // without a result to show
  void FinishedUIResult() { SetFreeSpinStatus(FreeSpinStatus::Disabled); }
  void ResultsUISetActive(bool isActive);
  void OnResultsClosed();  // however that came about
  void ShowDudazazoResults();
  bool isTotalDue = false;  // the player has spun since he last took one

  // --- panels. Each may be missing.
  Ref<FreeSpinStartBar> freeSpinStartBar;
  Ref<FreeSpinStatusBar> freeSpinStatusBar;
  Ref<FreeSpinResults> freeSpinResults;
  Ref<WinMessage> additionalSpinsMessage;
  Ref<FreeSpinStatusUI> freeSpinStatusUI;        // the type's own status display
  Ref<CurrencyStatView> playerCurrencyStatView;  // holds still until the result is taken
  template <class T>
  T* Panel() const {
    return Last(Owner()->template GetAllBelow<T>(Inactive::Include));
  }
  Component* Panel(std::string_view className) const;
  // Nothing when the machine has no such panel; an error when that lacks the operation.
  void CallPanel(std::string_view className, std::string_view operation,
                 const std::any& argument = {}) const;

  void InitSceneSingleton() override;
  void OnStart() override { Start(SetUp()); }
  void OnFrame() override;
  void OnDisabled() override;
  void OnAppQuit() override;

 private:
  template <class T>
  static T* Last(const std::vector<T*>& all) {
    return all.empty() ? nullptr : all.back();
  }
  MachineFront& machine() const;
  int SpinsLeft() const;

  Routine SetUp();
  void MakePanels();
  Routine ShowStart();
  std::string StartText() const;
  void ShowStarted();
  Routine PressSpin();
  Routine ChoosePrize();
  Routine End();
  Routine SlideHud(Ref<Object> hud, Ref<TweenPosition> tween, bool show);
  void RefreshTotalWon();
  void PlayStartSound();
  void TellPrizeChosen();
  void OnSpinStarted();

  FreeSpinStatus status_ = FreeSpinStatus::Disabled;
  bool isStarted_ = false;  // the player has, and the result isn't taken
  float windowSeen_ = 0;    // seconds
  RoutineHandle starting_, pressing_, ending_, statusBarSlide_, statusUISlide_;
};

inline constexpr Notice<> kTournamentEnable{"OnTournamentEnable"};
inline constexpr Notice<> kTournamentDisable{"OnTournamentDisable"};
