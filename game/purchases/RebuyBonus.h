#pragma once
// What a purchase has brought on top because another had come shortly before: a quarter of what it
// had paid by then. It stands among the purchase's rewards.
#include "game/purchases/PurchaseModel.h"

inline constexpr const char* kRebuyBonus = "rebuy_bonus";

inline Decimal RebuyBonusOf(const PurchaseModel& purchase) {
  auto bonus = purchase.rewards.find(kRebuyBonus);
  return bonus == purchase.rewards.end() ? 0 : bonus->second;
}
