#pragma once
// The numbers of comps, the free drinks, and how far the player has come: the wheel's wedges, the
// drinks collected, and the pools of the jackpot game. The knobs "gameplay.comps" may change them.
#include <array>
#include <vector>

#include "core/DateTime.h"
#include "core/Decimal.h"
#include "game/purchases/PurchaseModel.h"

struct CompsWheelWedge {
  enum class CompsWedgeType { Credit, Drink };
  CompsWedgeType type;
  Decimal credits;
  int drinkID = 0;
  bool IsDrink() const { return type == CompsWedgeType::Drink; }
};

class CompsState {
 public:
  static constexpr int kDrinks = 6, kWedges = 2 * kDrinks;
  static constexpr int kTiers = 4;  // Mini, Minor, Major, Grand

  explicit CompsState(bool resetState);  // true: without the stored drinks
  static Json Knobs();
  void SetupCompsEconomyFromJSON(const Json& econ);
  void SaveState() const;
  void ResetHiddenSpinCounter();
  int DrinkCount() const;
  bool HasAllDrinks() const { return DrinkCount() == kDrinks; }
  void UpdatePurchaseModel();

  // --- progress
  std::vector<CompsWheelWedge> Wheel;  // coins and drinks by turns
  std::array<bool, kDrinks> DrinksRecieved{};
  std::vector<DateTime> PreviousSpinTimes;  // of recent drinks, which stretch the wait
  int HiddenSpinCounter = 0;                // spins until the next drink is offered
  int SpinsLeft = 0;                        // of the wheel
  int BoughtSpins = 0;                      // among them; these alone are stored
  Decimal WheelWinnings, JackpotWinnings;
  bool IsInJackpot = false;
  std::array<int, kTiers> PrizesLeft{};
  PurchaseRef purchaseModel;  // the credit pack that comes with a spin

  // --- economy; prizes are multiples of the cheapest credit pack
  std::array<int, kTiers> Prizes{8, 6, 4, 3};
  static inline std::array<Decimal, kTiers> JackpotConfig{0.25_d, 0.5_d, 2.5_d, 10};
  std::array<Decimal, kDrinks> WheelPrizeMultipliers{0.001_d, 0.001_d, 0.002_d,
                                                     0.002_d, 0.005_d, 0.005_d};
  std::array<TimeSpan, 6> TimeBetweenSpins{TimeSpan::Minutes(5), TimeSpan::Minutes(6),
                                           TimeSpan::Minutes(7), TimeSpan::Minutes(8),
                                           TimeSpan::Minutes(9), TimeSpan::Minutes(10)};
  TimeSpan ResetTime = TimeSpan::Hours(8);  // so long a drink is recent
  int drinkCountdownIdleTimer = 7;          // seconds without a spin that pause the countdown
  int SpinCountDownMin = 40, SpinCountDownMax = 250;

 private:
  void LoadDrinkTimes();
};
