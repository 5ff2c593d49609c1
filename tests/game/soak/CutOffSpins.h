#pragma once
// Somebody whose game is killed amid one spin after the other, paid and won ones in turn, at any
// moment and on all machines. He is new or not, rich or poor, and favoured or not, which may have
// changed by his next visit; yet a paid spin must come back with the reels and the wins that it had
// shown, and so must a won one on a machine that goes on with it. On the others he must find what
// leaving in time would have paid, and no less than he has read on the machine's bar.
//
//   LoseSpins("/tmp/spins", 200, 1);   false when something was wrong
#include <cstdint>
#include <string>

bool LoseSpins(const std::string& folder, int spins, std::uint64_t seed);
