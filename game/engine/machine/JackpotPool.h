#pragma once
#include "core/Enum.h"

NAMED_ENUM(JackpotTier, Standard = 0, Mega = 1, Epic = 2)
// All pools that players share: the three tiers, then Brassfell's and Mossaloon's own.
NAMED_ENUM(JackpotPool, Standard, Mega, Epic, CL_Major, CL_Grand, MLN_Mini, MLN_Minor, MLN_Major,
           MLN_Grand)
