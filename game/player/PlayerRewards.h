#pragma once
// Gives the player what a handler, a package or an award of the server grants.
#include <string_view>

#include "core/Decimal.h"
#include "game/app/data/Reward.h"

// Credits go by the source, "PurchasesHandler" unless another is named; power-ups and keys are
// whole. Other kinds grant nothing here.
void RewardPlayer(Consumable kind, const Decimal& amount, std::string_view source = {});

// Without its fraction, and never more than an int can hold.
int WholeReward(const Decimal& amount);
