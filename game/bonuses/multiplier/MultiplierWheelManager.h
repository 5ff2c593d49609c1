#pragma once
// The rules of the wheel that multiplies a large win. Its spins are bought, two at a time. Each of
// the seven wedges counts the first time that it is hit; all seven earn one golden spin.
//
//   if (wheel->IsAvailable(win)) {
//     wheel->ShowPopup(win, [](const Decimal& total, const Decimal& multiplier) { ... });
//     wheel->TrackShown(true);
//   }
//
// The caller pays what the wheel has added. Bought spins are drawn as they are paid for, and are
// paid also if nobody turns them: after a kill, or where the payment cleared only later.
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
  static void PayUnseen(const Decimal& win);  // spins of a wheel that is gone
  bool CanBuySpins() const { return totalSpins < MAX_SPINS; }
  bool IsOffered() const { return OnHandlePopupClosed != nullptr; }
  static bool IsOwnPurchase(const Notification& notice);

  // --- spinning
  int SpinWheel(bool golden);  // the wedge; -1 without a spin
  const Decimal& InitialPrizeAmount() const { return initialPrizeAmount; }
  const Decimal& TotalMultiplier() const { return totalMultiplier; }
  Decimal CurrentWin() const { return initialPrizeAmount * totalMultiplier; }
  int TotalSpins() const { return totalSpins; }
  int SpinsLeft() const { return static_cast<int>(comingWedges_.size()); }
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
  Decimal ComingMultiplier() const;  // with the spins that are still to be turned
  void NoteWhatItAdds() const;
  int GetGuaranteeRandomMultiplier() const;
  Routine MultiplierWheelUpdateUI(float delay);

  // Dollars, and the win below which they are asked, in the cheapest credit packs.
  std::vector<std::pair<float, Decimal>> winThresholdPrice;
  Decimal initialPrizeAmount, totalMultiplier = 1;
  int totalSpins = 0;
  std::array<int, WHEEL_WEDGE_NUM> currWheelMultiplierHit{};
  bool goldenSpinDone = false;
  std::vector<int> comingWedges_;  // of the spins left
  int goldenWedge_ = 0;
  float pricePoint = 0;
  PurchaseRef purchase;
  Closed OnHandlePopupClosed;
};
