/*
 * Reads the catalogue of vault packages once and keeps the player's current vault in the
 * preferences as a JSON record. Load accepts two layouts: separate keys, which are converted and
 * removed when read, and the record, whose package is looked up by id. Either way the result
 * refers to its package by an index into VaultPackage::All(). A record that can't be used gives
 * none, upon which VaultEconomy starts a new vault.
 */
#include "game/sales/vault/VaultPack.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/sales/vault/VaultEconomy.h"
#include "game/storage/DaysAndMoments.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"

namespace {
constexpr const char* PREFS_PACK_INFO = "vault_pack_info";
// Load only asks whether this key exists; its presence rules out the old layout.
constexpr const char* VAULT_VERSION = "vault_version";

// The layout before version 8.
constexpr const char* THE_VAULT_PRICE_POINT = "vault_price_point";
constexpr const char* THE_VAULT_PRIZE = "vault_prize";
constexpr const char* THE_VAULT_DEFAULT_PRIZE_AMOUNT = "vault_prize_amount";
constexpr const char* THE_VAULT_RESET_DATE = "vault_prize_reset_date";

VaultPack LoadVaultValuesFromOldPrefs() {
  VaultPack pack;
  pack.PricePointIndex = VaultPackage::IndexOfPrice(Preferences::GetFloat(THE_VAULT_PRICE_POINT));
  pack.DefaultPrizeAmount =
      Decimal::ParseOr(Preferences::GetText(THE_VAULT_DEFAULT_PRIZE_AMOUNT), 0);
  // A missing or unreadable amount parses to 0 and is replaced by the current default, because the
  // vault's scale is a division by it.
  if (pack.DefaultPrizeAmount <= 0) {
    pack.DefaultPrizeAmount = VaultEconomy::GetDefaultPrizeAmount(pack.Package());
  }
  // The old prize was the whole sum, so the default is taken off: 1500 stored with a default of
  // 1000 leaves 500. An unreadable prize leaves 0.
  pack.AdditionalPrizeAmount =
      Decimal::ParseOr(Preferences::GetText(THE_VAULT_PRIZE), pack.DefaultPrizeAmount) -
      pack.DefaultPrizeAmount;
  pack.ExpirationDate =
      Moment::Parse(Preferences::GetText(THE_VAULT_RESET_DATE)).value_or(DateTime());
  // Removed only once all four values have been read. The save below then writes the version key,
  // so this conversion does not run again.
  for (const char* key : {THE_VAULT_PRICE_POINT, THE_VAULT_PRIZE, THE_VAULT_DEFAULT_PRIZE_AMOUNT,
                          THE_VAULT_RESET_DATE}) {
    Preferences::Remove(key);
  }
  pack.SaveToPlayerPrefs();
  return pack;
}

// Old records name their package as the store does.
std::string TransformOldPackageName(const std::string& id) {
  const StoreConfig& store = AppConfigs::Get().storeConfig;
  // An id without the old prefix passes unchanged. One that can't be translated is also returned
  // as it is, and the lookup by the caller decides.
  if (!Contains(id, store.GetOldStandardPackagePrefix())) return id;
  std::optional<std::string> own = store.GetId(id);
  if (!own) Log::Error(Str("Failed to transform old package name ", id));
  return own.value_or(id);
}

std::optional<VaultPack> LoadSavedVaultPack() {
  std::string text = Preferences::GetText(PREFS_PACK_INFO), error;
  Json record = Json::Parse(text, &error);
  std::string id = record["pack_info_from_packagesmanager"]["id"].AsText();
  if (record["version"].AsInt() == 0) id = TransformOldPackageName(id);

  const VaultPackage* package = VaultPackage::Find(id);
  Decimal defaultPrize = record["DefaultPrizeAmount"].AsDecimal();
  // A default below 1 is refused as well, since contributions divide by it. The log carries the
  // whole text because the new vault's save overwrites the record.
  if (!package || defaultPrize < 1) {
    Log::Error(Str("VaultEconomy.LoadSavedVaultPack() :: Parse Failure: ",
                   error.empty() ? "not a vault" : error, ", data: ", text));
    return std::nullopt;
  }
  // The index comes from the package found by id, not from the stored PricePointIndex, so it stays
  // right when the catalogue's order changes. Of two packages with one price, the first is taken.
  return VaultPack{VaultPackage::IndexOfPrice(package->price), defaultPrize,
                   record["AdditionalPrizeAmount"].AsDecimal(),
                   Moment::Parse(record["ExpirationDate"].AsText()).value_or(DateTime())};
}
}  // namespace

const std::vector<VaultPackage>& VaultPackage::All() {
  // Built on the first call and kept until the program ends, so references and pointers to
  // packages stay valid. The order is that of the JSON file; nothing sorts it here, yet
  // VaultEconomy's price search needs rising prices.
  static const auto packages = [] {
    std::vector<VaultPackage> read;
    for (const Json& entry : Resources::ReadJson("store/vault.json")["packages"].Items()) {
      read.push_back(
          {entry["id"].AsText(), entry["price"].AsFloat(), entry["mult_prize"].AsDecimal(), entry});
    }
    return read;
  }();
  return packages;
}

const VaultPackage* VaultPackage::Find(std::string_view id) {
  auto found = std::ranges::find(All(), id, &VaultPackage::id);
  return found == All().end() ? nullptr : &*found;
}

int VaultPackage::IndexOfPrice(float price) {
  // Compares floats for equality, so only a price identical to the catalogue's is found.
  auto found = std::ranges::find(All(), price, &VaultPackage::price);
  return found == All().end() ? 0 : static_cast<int>(found - All().begin());
}

std::optional<VaultPack> VaultPack::Load() {
  // Both old keys are needed; with only one of them, the newer record is tried.
  if (Preferences::Has(THE_VAULT_PRICE_POINT) && Preferences::Has(THE_VAULT_RESET_DATE) &&
      !Preferences::Has(VAULT_VERSION)) {
    return LoadVaultValuesFromOldPrefs();
  }
  return Preferences::Has(PREFS_PACK_INFO) ? LoadSavedVaultPack() : std::nullopt;
}

void VaultPack::SaveToPlayerPrefs() const {
  // Amounts as texts: a number with a point would come back as a float.
  Json record = Json::MakeMap({{"pack_info_from_packagesmanager", Package().entry},
                               {"PricePointIndex", PricePointIndex},
                               {"DefaultPrizeAmount", DefaultPrizeAmount.ToText()},
                               {"AdditionalPrizeAmount", AdditionalPrizeAmount.ToText()},
                               {"ExpirationDate", Moment::ToText(ExpirationDate)},
                               {"version", Version}});
  // The record and the version key are set together before the one Save, as Load uses both to tell
  // the layouts apart.
  Preferences::Set(PREFS_PACK_INFO, record.WritePretty());
  Preferences::Set(VAULT_VERSION, Version);
  Preferences::Save();
}
