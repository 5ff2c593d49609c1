#pragma once
// What a receipt asks of the vault (game/sales/vault), which a share of each purchase goes into.
#include "core/Decimal.h"
#include "core/Slot.h"

struct VaultSlots {
  static inline constinit Slot<Decimal()> GetLastAmountAddedFromPurchase;
};
