#pragma once
// The last 20 tournaments that the player finished, in a file of their own.
#include <vector>

#include "core/Json.h"

namespace TournamentHistory {
// {"name", "date", "rank", "exp", "payout"}, the oldest first.
const std::vector<Json>& Finished();
void Add(Json tournament);
}  // namespace TournamentHistory
