// What the handlers below grant goes to the player.
#include "game/app/data/Reward.h"
#include "game/player/Player.h"

FILL_SLOTS {
  RewardSlots::AddCredits = [](const Decimal& amount, const std::string& source) {
    Player::Instance().AddCredits(amount, source);
  };
  RewardSlots::AddPowerups = [](int amount) {
    Player::Instance().properties.PurchasedPowerups(amount);
  };
  RewardSlots::AddKeys = [](int amount) { Player::Instance().properties.keys += amount; };
}
