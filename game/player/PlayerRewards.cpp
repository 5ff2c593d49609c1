// What the handlers below grant goes to the player.
#include "game/app/Reward.h"
#include "game/player/Player.h"

static const bool joined = [] {
  RewardSlots::AddCredits = [](const Decimal& amount, const std::string& source) {
    Player::Instance().AddCredits(amount, source);
  };
  RewardSlots::AddPowerups = [](int amount) {
    Player::Instance().properties.PurchasedPowerups(amount);
  };
  RewardSlots::AddKeys = [](int amount) { Player::Instance().properties.keys += amount; };
  return true;
}();
