/*
 * Routes a granted reward by its kind: credits go through Player::AddCredits under a source name,
 * power-ups and keys into the player's properties as whole numbers.
 */
#include "game/player/PlayerRewards.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/player/Player.h"
#include "game/tracking/Events.h"

int WholeReward(const Decimal& amount) {
  // The clamp must come before ToInt: 2,500,000,000 would overflow a 32-bit int and becomes
  // 1,000,000,000 instead.
  return std::clamp(amount, Decimal(-1'000'000'000), Decimal(1'000'000'000)).ToInt();
}

void RewardPlayer(Consumable kind, const Decimal& amount, std::string_view source) {
  Player& player = Player::Instance();
  switch (kind) {
    case Consumable::credits:
      player.AddCredits(amount, std::string(source.empty() ? Events::PURCHASES_HANDLER : source));
      break;
    case Consumable::powerups:
      player.properties.PurchasedPowerups(WholeReward(amount));
      break;
    case Consumable::keys:
      player.properties.keys += WholeReward(amount);
      break;
    case Consumable::eggs:
      Log::Warning(
          Str("We no longer award eggs in slots. Still awarding amount ", WholeReward(amount)));
      break;
    default:
      break;
  }
}
