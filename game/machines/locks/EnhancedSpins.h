#pragma once
// Ten better spins, bought in advance. Each is still paid for, at the bet of the purchase, which is
// locked until the last one starts; while the player can't pay it, they wait. A machine that sells
// them derives from this, too. The table "enhancedSpins" of its data has the `key` under which they
// are stored and their `price` in spins, and its "choices" are to do without and to buy.
// EnhancedSpinsPanel offers them.
#include <string>

#include "core/Decimal.h"
#include "core/Slot.h"

class Json;
class SlotMachine;

// Filled by the panel.
struct EnhancedSpinsSlots {
  static inline constinit Slot<void(const Decimal& price)> Charge;
  static inline constinit Slot<void(bool locked)> LockBet;
};

class SellsEnhancedSpins {
 public:
  static constexpr int kEnhancedSpins = 10;

  int enhancedSpinsRemaining = 0;
  bool isEnhanced = false;  // this spin
  Decimal enhancedSpinsBetLevel;
  bool hasSoldEnhancedSpins = false;  // in this visit
  bool enhancedSpinsStopped =
      false;  // by the player: they go on when he spins, and not by themselves

  Decimal enhancedSpinsPrice() const;
  bool canBuyEnhancedSpins() const;
  bool PurchaseEnhancedSpins();  // false if refused
  void StopEnhancedSpins(bool stopped = true);

 protected:
  explicit SellsEnhancedSpins(SlotMachine& machine) : seller_(machine) {}
  SellsEnhancedSpins(const SellsEnhancedSpins&) = default;
  SellsEnhancedSpins& operator=(const SellsEnhancedSpins& other) {  // all that won spins change
    isEnhanced = other.isEnhanced;
    return *this;
  }
  ~SellsEnhancedSpins() = default;

  void LoadEnhanced(const Json& rules);
  void CountDownEnhanced();  // once a spin, before it is drawn
  // After the payout: a paid spin that is cut off is played again, and must be enhanced again.
  void SaveEnhanced() const;

 private:
  static constexpr int kBuys = 1;  // of the choices

  void BuyForSampler();

  SlotMachine& seller_;
  std::string key_;
  Decimal priceInSpins_;
};
