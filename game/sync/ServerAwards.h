#pragma once
// What the server grants the player. Some kinds take effect at once; the others wait, also over a
// restart, until a receipt is shown and cashed.
#include <string>
#include <vector>

#include "core/Decimal.h"
#include "core/Json.h"
#include "core/Slot.h"

struct Award {
  std::string id, kind;
  Decimal amount;
};

class ServerAwards {
 public:
  static void Process(const Json& awards);  // of an answer
  static std::vector<Award> Awards();       // that wait, the oldest first
  static void AddAward(std::string kind, const Decimal& amount);
  static void CashOutAward(const std::string& id);  // nothing for one that doesn't wait

  static void CashInChancesAward(int count);  // spins of the bonus wheel
  static void IncreaseVaultAward(const Decimal& amount);
};

// What single kinds ask of the floors above.
struct AwardSlots {
  static inline constinit Slot<void(const char* sale, int minutes, float price)> GrantTimedSale;
  static inline constinit Slot<int(float totalPurchased)> CalculateTotalVipPointsFromPrice;
  static inline constinit Slot<void()> UpdateStore;
  static inline constinit Slot<void(int tickets)> AddTicketsToAllEvents;
  // False while there is no wheel to take them; they are then added to what it will load.
  static inline constinit Slot<bool(int spins)> AddWheelSpins;
};
