#pragma once
// The credit packs of the store, cheapest first (assets/store/packages.json). Most prizes of the
// game scale with them, so they are known long before the store opens.
#include <string>
#include <vector>

#include "core/Decimal.h"

struct CreditPack {
  std::string id;
  Decimal credits;
  float price;  // dollars
};

const std::vector<CreditPack>& CreditPacks();
Decimal CreditPackMultiplier();  // by which this edition's coins differ from the file's
