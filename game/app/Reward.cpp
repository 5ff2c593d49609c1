#include "game/app/Reward.h"

#include "core/Log.h"
#include "core/Text.h"

void RewardPlayer(Consumable kind, const Decimal& amount, std::string_view source) {
  int whole = static_cast<int>(amount.ToInt64());
  switch (kind) {
    case Consumable::credits:
      RewardSlots::AddCredits(amount, std::string(source.empty() ? "PurchasesHandler" : source));
      break;
    case Consumable::powerups:
      RewardSlots::AddPowerups(whole);
      break;
    case Consumable::keys:
      RewardSlots::AddKeys(whole);
      break;
    case Consumable::eggs:
      Log::Warning(Str("We no longer award eggs in slots. Still awarding amount ", whole));
      break;
    default:
      break;
  }
}
