#pragma once
// Comps: a player who keeps spinning is now and then brought a drink. It gives a run on a wheel,
// whose coins add up until it stops on one of six drinks; all six open a match-three game for a
// jackpot.
//
// This decides and pays. CompsGameBtn brings the drink, and four windows show the rest. Lives on
// the persistent root.
#include <memory>
#include <string>

#include "game/app/bus/FD.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/bonuses/comps/CompsState.h"

class CompsGameBtn;

class CompsManager : public SceneSingleton<CompsManager>, public IFeature {
 public:
  static void Describe(ClassTable<CompsManager>& t);
  enum class CompsWindows { Collect, Purchase, Wheel, Minigame };

  bool IsAvailable() const override;
  CompsState& currentState();
  void ShowPopup(CompsWindows window);

  // --- waiting for a drink
  void BeginVisit(CompsGameBtn* button);  // a drink that wasn't taken is lost; one bought is not
  int GetHiddenSpinCounter();
  void DecrementHiddenSpinCounter();
  double GetTimeUntilNextSpin();  // seconds, drawn anew
  void SpinReady();
  bool IsWheelAvailable() { return IsAvailable() && currentState().SpinsLeft > 0; }

  // --- the wheel
  void RewardPlayerWheel(int wedge);
  void CollectFromWheel();

  // --- the jackpot game
  void EnterJackpot();
  int GetPrizeIndexForJackpot();
  void DecrementPrizeCount(int prizeIndex) { --currentState().PrizesLeft[prizeIndex]; }
  void CheckForWin();
  static Decimal GetJackpotReward(int jackpot);
  void CollectFromJackpot();

  // --- buying a spin
  void PurchaseSpin();
  std::string GetPurchasePrice();
  std::string GetPurchaseCredits();
  void ConfirmBuySpin(bool success);

  Ref<CompsGameBtn> gameBtn;

  // --- for the staff
  bool testingJackpot = false;  // two drinks will do, once
  bool shortDrinkCD = false, infiniteRespinEnabled = false;
  bool showNeedADrinkNow = false, forceGetDrink = false;
  int forceJackpotType = -1;

 private:
  void CollectDrink(int drink);
  void PayWheelWinnings();

  std::unique_ptr<CompsState> currentState_;
};

inline CompsManager& Comps() { return *CompsManager::Instance(); }
