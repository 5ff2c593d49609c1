#pragma once
// The vault: a prize that grows with every paid spin and purchase, and is sold as a package. It
// lasts until Saturday evening. Each one that expires unbought makes the next cheaper by a step,
// and quicker to fill; the fuller a vault is, the slower it grows.
#include <deque>
#include <string>

#include "core/Text.h"
#include "game/sales/vault/VaultPack.h"

class VaultEconomy {
 public:
  VaultEconomy();  // with the stored vault, or a new one

  const VaultPack& GetCurrentVaultPack() const { return pack_; }
  void CheckVaultReset();  // replaces one that has expired
  void HandleVaultPurchaseCollected(float pricePaid);

  // --- growth
  enum class Source { Spin, Purchase, Award };  // an award goes in whole
  void IncreaseVaultPrize(const Decimal& amount, Source source);
  const Decimal& GetLastAmountAddedFromPurchase() const { return lastAmountAddedFromPurchase; }

  // --- the prize
  static Decimal GetDefaultPrizeAmount(const VaultPackage& package);
  static bool IsPlus50Percent();                        // by a perk or a weekend
  Decimal GetCurrentPrizeAmount() const;                // with those 50%
  static Decimal ValueInStore(const Decimal& credits);  // what they cost there, in whole dollars
  Decimal GetLocalizedValue() const { return ValueInStore(GetCurrentPrizeAmount()); }
  std::string GetLocalizedValueBadge() const;
  TimeSpan TimeLeft() const;

  // --- what deserves the player's eye
  bool ShouldShowValueBadge() const;
  bool ShouldShowCriticalMassVaultIcon() const;
  bool ShouldShowTimer() const;
  bool PrizeIsHuge() const;

  // --- for the staff; saved with the next contribution
  void MakeHugePrize() { pack_.AdditionalPrizeAmount = pack_.DefaultPrizeAmount; }
  void AddTenPercentPrize() { pack_.AdditionalPrizeAmount += pack_.Prize() * 0.1_d; }
  const std::deque<std::string>& DebugLogicLogs() const { return logs_; }

 private:
  void BeginNewVault();
  static int ChoosePriceIndex();
  static DateTime DetermineNextResetDate();

  Decimal Contribution(const Decimal& amount, Source source);
  Decimal GetCreditsToAddFromAmount(const Decimal& amount, const Json& tier, Source source);
  static const Json& GetPackFromPercent(float prizeScale);
  void AddDebugLogicLog(const char* pattern, std::initializer_list<FormatValue> values);

  VaultPack pack_;
  Decimal lastAmountAddedFromPurchase;
  std::deque<std::string> logs_;
};
