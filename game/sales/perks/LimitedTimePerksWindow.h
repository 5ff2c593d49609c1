#pragma once
// The perks that run, then those that could be bought, each with a button to its sale.
#include <vector>

#include "core/Slot.h"
#include "runtime/scene/Component.h"

struct PerkRow {
  int saleType = 0;
  bool isActive = false;
  bool isVipPerk = false;  // comes with the player's tier and can't be extended
};

// What the window asks of the timed sales.
struct PerkRowSlots {
  static inline constinit Slot<std::vector<PerkRow>()> GetAllActiveTimedSalesForCurrentMode;
  static inline constinit Slot<std::vector<int>()> GetAllNonActiveAvailableSales;
  static inline constinit Slot<bool(int saleType)> IsPerkByType;
  static inline constinit Slot<void(Object* row, const PerkRow& perk)> refresh;  // perks/PerkRow
  static inline constinit Slot<void(const PerkRow& perk)> ExtendTiming;
};

class LimitedTimePerksWindow : public Component {
 public:
  void OnEnabled() override;

 private:
  void Fill(Object* row, const PerkRow& perk);
};
