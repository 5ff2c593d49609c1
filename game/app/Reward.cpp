#include "game/app/Reward.h"

#include "core/Log.h"
#include "core/Text.h"

RewardSlots& PlayerRewards() {
  static RewardSlots slots;
  return slots;
}

void RewardPlayer(Consumable kind, const Decimal& amount, std::string_view source) {
  const RewardSlots& player = PlayerRewards();
  int whole = static_cast<int>(amount.ToInt64());
  switch (kind) {
    case Consumable::credits:
      if (player.addCredits) {
        player.addCredits(amount, std::string(source.empty() ? "PurchasesHandler" : source));
      }
      break;
    case Consumable::powerups:
      if (player.addPowerups) player.addPowerups(whole);
      break;
    case Consumable::keys:
      if (player.addKeys) player.addKeys(whole);
      break;
    case Consumable::eggs:
      Log::Warning(Str("We no longer award eggs in slots. Still awarding amount ", whole));
      break;
    default: break;
  }
}
