#pragma once
// Somebody whose game is killed amid one paid spin after the other, at any moment and on all
// machines. He is new or not, rich or poor, and favoured or not, which may have changed by his next
// visit; yet the spin must come back with the reels and the wins that it had shown. Amid spins that
// he had won, he must find what leaving in time would have paid.
//
//   LoseSpins("/tmp/spins", 200, 1);   false when something was wrong
#include <cstdint>
#include <string>

bool LoseSpins(const std::string& folder, int spins, std::uint64_t seed);
