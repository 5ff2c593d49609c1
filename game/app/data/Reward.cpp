/*
 * Grants a reward by its kind: credits keep their Decimal amount, while powerups and keys are cut
 * to a whole int first.
 */
#include "game/app/data/Reward.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"

int WholeReward(const Decimal& amount) {
  // The clamp comes before ToInt so that the result fits an int: 5,000,000,000 becomes
  // 1,000,000,000.
  return std::clamp(amount, Decimal(-1'000'000'000), Decimal(1'000'000'000)).ToInt();
}

void RewardPlayer(Consumable kind, const Decimal& amount, std::string_view source) {
  switch (kind) {
    case Consumable::credits:
      RewardSlots::AddCredits(amount, std::string(source.empty() ? "PurchasesHandler" : source));
      break;
    case Consumable::powerups:
      RewardSlots::AddPowerups(WholeReward(amount));
      break;
    case Consumable::keys:
      RewardSlots::AddKeys(WholeReward(amount));
      break;
    case Consumable::eggs:
      Log::Warning(
          Str("We no longer award eggs in slots. Still awarding amount ", WholeReward(amount)));
      break;
    // Kinds without a case, such as coupons or sale, grant nothing and leave no log.
    default:
      break;
  }
}
