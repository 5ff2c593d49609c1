#pragma once
// The vaults that are sold (assets/store/vault.json), and the one that the player is filling.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/DateTime.h"
#include "core/Json.h"

struct VaultPackage {
  static const std::vector<VaultPackage>& All();  // cheapest first
  static const VaultPackage* Find(std::string_view id);
  static int IndexOfPrice(float price);  // the cheapest where none costs that

  std::string id;
  float price = 0;
  Decimal mult_prize;  // it begins with so many of the smallest credit pack
  Json entry;          // as the catalogue lists it
};

struct VaultPack {
  static constexpr int Version = 8;

  // From the preferences, of whichever layout. None when there is none, or it is damaged.
  static std::optional<VaultPack> Load();
  void SaveToPlayerPrefs() const;

  const VaultPackage& Package() const { return VaultPackage::All().at(PricePointIndex); }
  Decimal Prize() const { return DefaultPrizeAmount + AdditionalPrizeAmount; }

  int PricePointIndex = 0;
  Decimal DefaultPrizeAmount, AdditionalPrizeAmount;
  DateTime ExpirationDate;
};
