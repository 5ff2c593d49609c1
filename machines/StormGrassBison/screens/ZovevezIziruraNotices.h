#pragma once
// Storm Grass Bison: a multiplier shows on that reel.
#include "game/app/bus/Notice.h"

inline constexpr Notice<int> kShowZovevezIziruraMultiplier{"ShowZovevezIziruraMultiplier",
                                                           "reelNumber"};
