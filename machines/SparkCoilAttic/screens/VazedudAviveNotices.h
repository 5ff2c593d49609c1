#pragma once
// Spark Coil Attic: free spins were won in free spins.
#include "game/app/bus/Notice.h"

inline constexpr Notice<int> kFreeSpinScatterLinkRetrigger{"OnFreeSpin_ScatterLink_Retrigger",
                                                           "count"};
