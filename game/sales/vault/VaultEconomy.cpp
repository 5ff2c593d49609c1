/*
 * Keeps one vault going at a time: the constructor restores or starts it, spins, purchases and
 * awards raise its prize, and a purchase or an expiry puts a new one in its place. The count of
 * expired vaults in the preferences ties the parts together, since it lowers the next price step
 * and picks the group of contribution tiers. It must therefore be written before BeginNewVault
 * runs. Expiry is noticed only when CheckVaultReset is called, not by a timer here.
 */
#include "game/sales/vault/VaultEconomy.h"

#include <algorithm>

#include "core/Random.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/time/GameClock.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/purchases/CreditsToCome.h"
#include "game/storage/DaysAndMoments.h"
#include "game/store/StoreController.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"

namespace {
constexpr const char* THE_VAULT_RESET_COUNT = "vault_prize_reset_count";
constexpr const char* THE_VAULT_HIGHEST_PURCHASED_PRICE_POINT = "vault_highest_purchased";

// Index into VaultPackage::All(). Being 1, it leaves room for one step down: a single expired
// vault brings a player without purchases to index 0.
constexpr int NON_PURCHASER_PRICE_INDEX = 1;
constexpr Decimal value_badge_show_percent = 1.2_d, critical_mass_percent = 1.5_d;
constexpr TimeSpan critical_mass_hours = TimeSpan::Hours(24);

// Vaults that have expired since the last one was bought.
int ResetCount() { return std::max(0, Preferences::GetInt(THE_VAULT_RESET_COUNT)); }
}  // namespace

// --- one vault after the other

VaultEconomy::VaultEconomy() {
  if (std::optional<VaultPack> stored = VaultPack::Load()) {
    pack_ = *stored;
    // A stored date beyond the next reset is pulled in, while an earlier one stays, so a vault
    // that has run out is still seen as expired by the check below.
    pack_.ExpirationDate = std::min(pack_.ExpirationDate, DetermineNextResetDate());
    pack_.SaveToPlayerPrefs();
    CheckVaultReset();
  } else {
    BeginNewVault();
  }
}

void VaultEconomy::CheckVaultReset() {
  // Exactly zero counts as expired. A long absence adds only one to the count, because the new
  // vault's date is reckoned from today.
  if (TimeLeft() > TimeSpan()) return;
  Preferences::Set(THE_VAULT_RESET_COUNT, ResetCount() + 1);
  BeginNewVault();
}

void VaultEconomy::HandleVaultPurchaseCollected(float pricePaid) {
  // Must read TimeLeft before BeginNewVault replaces the date. A vault collected in time clears
  // the count; one collected after its expiry leaves it at 1, which takes one step off the next
  // price.
  Preferences::Set(THE_VAULT_RESET_COUNT, TimeLeft() > TimeSpan() ? 0 : 1);
  float highest = Preferences::GetFloat(THE_VAULT_HIGHEST_PURCHASED_PRICE_POINT);
  Preferences::Set(THE_VAULT_HIGHEST_PURCHASED_PRICE_POINT, std::max(highest, pricePaid));
  BeginNewVault();
}

void VaultEconomy::BeginNewVault() {
  int index = ChoosePriceIndex();
  // The default prize is fixed here and stored, so a later change of VIP percentage affects the
  // next vault and not this one.
  pack_ = {index, GetDefaultPrizeAmount(VaultPackage::All().at(index)), 0,
           DetermineNextResetDate()};
  pack_.SaveToPlayerPrefs();
}

// One step above the most that the player has ever paid, less one for each vault let go.
int VaultEconomy::ChoosePriceIndex() {
  const Player& player = Player::Instance();
  const auto& packages = VaultPackage::All();
  int index = NON_PURCHASER_PRICE_INDEX;
  if (player.total_purchased > 0) {
    // The search needs prices in rising order and at least one package. With prices 2, 5 and 10, a
    // last price of 5 gives index 2; a last price of 10 runs past the end and is held at index 2
    // as well. One expired vault then makes it 1.
    auto above =
        std::ranges::upper_bound(packages, player.lastPurchasePrice, {}, &VaultPackage::price);
    index = static_cast<int>(std::min(above, packages.end() - 1) - packages.begin());
  }
  return std::max(0, index - ResetCount());
}

DateTime VaultEconomy::DetermineNextResetDate() {
  constexpr int kSaturday = 6, kHour = 17;
  // Starting from tomorrow keeps a vault begun on a Saturday from ending that same evening.
  return (Day::Today() + 1).Next(kSaturday).Begin(kHour);
}

// --- growth

void VaultEconomy::IncreaseVaultPrize(const Decimal& amount, Source source) {
  AddDebugLogicLog("=============(v{0} = v8 logic)=============", {VaultPack::Version});
  Decimal add = source == Source::Award ? amount : Contribution(amount, source);
  if (source == Source::Award) {
    AddDebugLogicLog("Contribution: Award. Vault Prize Add = {0:#,##0}", {add});
  }
  // Holds the amount after tier and doubling, in memory only; spins and awards leave it as it was.
  if (source == Source::Purchase) lastAmountAddedFromPurchase = add;
  pack_.AdditionalPrizeAmount += add;
  pack_.SaveToPlayerPrefs();
}

// What would carry the vault into another tier is paid wholly at that tier's rate.
Decimal VaultEconomy::Contribution(const Decimal& amount, Source source) {
  // A fresh vault has scale 1. The division relies on a default prize above zero, which
  // VaultPack::Load sees to.
  auto scaleWith = [this](const Decimal& more) {
    return ((pack_.Prize() + more) / pack_.DefaultPrizeAmount).ToFloat();
  };
  AddDebugLogicLog("Current Vault Scale: {0:#,##0} / {1:#,##0} = {2:0.00}",
                   {pack_.Prize(), pack_.DefaultPrizeAmount, scaleWith(0)});
  const Json& tier = GetPackFromPercent(scaleWith(0));
  Decimal add = GetCreditsToAddFromAmount(amount, tier, source);

  // Tiers are compared by address, so ReadJson has to hand back the same kept document on each
  // call. Example: default 1000, prize 1900, amount 1500, shares 0.10 below scale 2 and 0.05 from
  // there. The first result, 150, would reach 2.05, so 75 is added instead. This is done once, and
  // for a spin the share is drawn anew.
  if (const Json& reached = GetPackFromPercent(scaleWith(add)); &reached != &tier) {
    AddDebugLogicLog(
        "<color=#EBE18A>PREDICTED SCALE ({0:0.00}) TIPS OVER TO NEW TIER. Recalculating...</color>",
        {scaleWith(add)});
    add = GetCreditsToAddFromAmount(amount, reached, source);
  }
  bool doubled = TimedSalesHandler::IsTimedSaleActive(SaleType::TimedSale14_2xVaultContributions);
  // Doubling comes after the tier is chosen, so the doubled amount plays no part in the prediction
  // above.
  return doubled ? add * 2 : add;
}

Decimal VaultEconomy::GetCreditsToAddFromAmount(const Decimal& amount, const Json& tier,
                                                Source source) {
  // Not from the rules' stream: the vault must never change a seeded spin.
  Decimal fraction = source == Source::Spin
                         ? Decimal(Random::Looks().Range(tier["contri_spin_low"].AsFloat(),
                                                         tier["contri_spin_high"].AsFloat()))
                         : tier["contri_purchase"].AsDecimal();
  AddDebugLogicLog("<color=#FA012D>Pack for Contribution Calculation: {0}</color>", {tier.Write()});
  AddDebugLogicLog(
      "Contribution: {0}. Vault Prize Add = {1:#,##0} * {2:0.00#########} = {3:#,##0}",
      {source == Source::Spin ? "Spin" : "Purchase", amount, fraction, amount * fraction});
  // A negative product becomes zero, so a contribution can't shrink the prize.
  return std::max(Decimal(), amount * fraction);
}

// The last tier of a group takes whatever the others leave.
const Json& VaultEconomy::GetPackFromPercent(float prizeScale) {
  const Json& groups = Resources::ReadJson("store/vault.json")["contributionTiers"];
  // Counts beyond the last group use the last one: with three groups, a count of 5 reads index 2.
  // The groups and the chosen group must not be empty.
  const Json& tiers = groups[std::min<std::size_t>(ResetCount(), groups.Size() - 1)];
  for (const Json& tier : tiers.Items()) {
    // The lower bound belongs to the tier and the upper does not, so a scale on a border falls
    // into the higher tier.
    if (tier["prize_range_min"].AsFloat() <= prizeScale &&
        prizeScale < tier["prize_range_max"].AsFloat()) {
      return tier;
    }
  }
  return tiers[tiers.Size() - 1];
}

void VaultEconomy::AddDebugLogicLog(const char* pattern,
                                    std::initializer_list<FormatValue> values) {
  constexpr std::size_t kKept = 15;
  if (!CompanyDevices::CompanyDevice()) return;
  logs_.push_back(Format(pattern, values));
  if (logs_.size() > kKept) logs_.pop_front();
}

// --- the prize

Decimal VaultEconomy::GetDefaultPrizeAmount(const VaultPackage& package) {
  // For example, a smallest pack of 1000 credits, a multiplier of 3 and a VIP share of 0.2 give
  // 3600.
  return Game::base199CreditPackSize() * package.mult_prize *
         (1 + Decimal(VipHandler::GetPurchasePercentWithoutFirst()));
}

bool VaultEconomy::IsPlus50Percent() {
  return TimedSalesHandler::IsTimedSaleActive(SaleType::TimedSale15_50pctVaultPurchase) ||
         PerkSlots::IsVaultPurchasesWeekend();
}

Decimal VaultEconomy::GetCurrentPrizeAmount() const {
  // The extra half is applied on reading and never stored, so it goes when the sale or weekend
  // ends. Both at once still give it only once.
  return IsPlus50Percent() ? pack_.Prize() * 1.5_d : pack_.Prize();
}

// With whatever extra the store gives this player. What lies between two packages, costs as much
// in between.
Decimal VaultEconomy::ValueInStore(const Decimal& credits) {
  Decimal price, paid;
  for (const PurchaseRef& package : StoreController::TranslatePackages(Consumable::credits)) {
    const Decimal dearer(package->sale_price), more = CreditsToCome(*package);
    if (credits <= more) {
      // Interpolates from the previous package, or from zero for the first, and needs packages in
      // rising order of credits. With 1000 credits for 2 and 3000 for 6, 2000 credits give 2 + 4 *
      // 1000 / 2000 = 4. Above the last package its rate goes on: 6000 give 12.
      return (price + (dearer - price) * (credits - paid) / (more - paid)).Round();
    }
    price = dearer;
    paid = more;
  }
  return paid > 0 ? (price * credits / paid).Round() : 0;
}

std::string VaultEconomy::GetLocalizedValueBadge() const {
  return FormatNumber(GetLocalizedValue(), "$##");
}

TimeSpan VaultEconomy::TimeLeft() const { return pack_.ExpirationDate - GameClock::UtcNow(); }

// --- what deserves the player's eye

bool VaultEconomy::ShouldShowValueBadge() const {
  // The 50% extra alone passes the first test, even for a fresh vault; the second still demands a
  // store value above the package's price.
  return GetCurrentPrizeAmount() > pack_.DefaultPrizeAmount * value_badge_show_percent &&
         GetLocalizedValue() > Decimal(pack_.Package().price);
}

bool VaultEconomy::ShouldShowCriticalMassVaultIcon() const {
  if (TimeLeft() <= TimeSpan()) return false;
  // The comparison is strict, so a fresh vault with the 50% extra stands at exactly 1.5 and does
  // not pass by its prize.
  return TimeLeft() < critical_mass_hours ||
         GetCurrentPrizeAmount() > pack_.DefaultPrizeAmount * critical_mass_percent;
}

bool VaultEconomy::ShouldShowTimer() const {
  return TimeLeft() > TimeSpan() && TimeLeft() <= TimeSpan::Hours(24);
}

bool VaultEconomy::PrizeIsHuge() const {
  return GetCurrentPrizeAmount() >= pack_.DefaultPrizeAmount * 2;
}
