#pragma once
// The rules of the wheel that multiplies a large win. Its spins are bought, two at a time. Each of
// the seven wedges counts the first time that it is hit; all seven earn one golden spin.
//
//   if (wheel->IsAvailable(win)) {
//     wheel->ShowPopup(win, [](const Decimal& total, const Decimal& multiplier) { ... });
//     wheel->TrackShown(true);
//   }
//
// The caller pays what the wheel has added; only after a kill is that done here.
#include <array>
#include <functional>
#include <utility>
#include <vector>

#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/purchases/PurchaseModel.h"

struct Notification;

class MultiplierWheelManager : public SelfGeneratingSingleton<MultiplierWheelManager> {
 public:
  static void Describe(ClassTable<MultiplierWheelManager>& t);

  static constexpr int MIN_LEVEL = 5, PURCHASED_SPINS = 2, MAX_SPINS = 10, WHEEL_WEDGE_NUM = 7;
  static constexpr float MAX_PURCHASE_PRICE = 199.99f;
  using Multipliers = std::array<Decimal, WHEEL_WEDGE_NUM>;
  static constexpr Multipliers wheelMultiplier{1.25_d, 1.6_d, 1.25_d, 1.6_d, 1.25_d, 1.6_d, 1.25_d};
  static constexpr Multipliers goldenWheelMultiplier{2, 2, 2, 2, 3, 4, 5};
  static Decimal GetTotalMultiplier();  // the most that can be reached

  // --- an offer
  using Closed = std::function<void(const Decimal& finalAmount, const Decimal& totalMultiplier)>;
  bool IsAvailable(const Decimal& initialPrize) const;
  void ShowPopup(const Decimal& initialPrize, Closed onClosed);
  static void TrackShown(bool shown);
  void BoundFeatureHandlePopupClose();

  // --- buying
  void SetPurchase();
  PurchaseRef Purchase();  // none when the store has no package
  float PricePoint() const { return pricePoint; }
  bool PurchaseSpins();  // false when no answer will come
  void PurchaseComplete();
  bool CanBuySpins() const { return totalSpins < MAX_SPINS; }
  static bool IsOwnPurchase(const Notification& notice);

  // --- spinning
  int SpinWheel(bool golden);  // the wedge; -1 without a spin
  const Decimal& InitialPrizeAmount() const { return initialPrizeAmount; }
  const Decimal& TotalMultiplier() const { return totalMultiplier; }
  int TotalSpins() const { return totalSpins; }
  int SpinsLeft() const { return spinsLeft; }
  bool GoldenSpinDone() const { return goldenSpinDone; }
  const auto& WheelMultiplierHitArr() const { return currWheelMultiplierHit; }
  int GetWheelMultiplierHit() const;            // how many different wedges
  Decimal GetWheelMultiplier(int index) const;  // 1 from its second hit on
  static Decimal GetGoldenWheelMultiplier(int index);

  bool guaranteeMultiplierHitHack = false;  // staff: no wedge is hit twice

  void OnCreated() override;
  void OnDataReady();

 private:
  void ReadPrices(const Json& prices);
  Decimal Added() const;  // to the win, with the spins that are still to be turned
  int GetGuaranteeRandomMultiplier() const;
  void OnPurchaseCompleted(const Notification& notice);
  Routine MultiplierWheelUpdateUI(float delay);

  // Dollars, and the win below which they are asked, in the cheapest credit packs.
  std::vector<std::pair<float, Decimal>> winThresholdPrice;
  Decimal initialPrizeAmount, totalMultiplier = 1;
  int totalSpins = 0, spinsLeft = 0;
  std::array<int, WHEEL_WEDGE_NUM> currWheelMultiplierHit{};
  bool goldenSpinDone = false;
  // Drawn as they are bought: if the game ends before they are turned, they are paid all the same.
  std::vector<int> comingWedges_;
  int goldenWedge_ = 0;
  float pricePoint = 0;
  PurchaseRef purchase;
  Closed OnHandlePopupClosed;
};
