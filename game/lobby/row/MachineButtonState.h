#pragma once
// How a machine stands in the lobby, in the order in which the lobby shows them.
#include "core/Enum.h"

NAMED_ENUM(MachineButtonState, uninitialized, limitedTimeEventAvailable, limitedTimeEventLocked,
           limitedTimeEventUnavailable, leagueEventActive, leagueExclusiveHighlighted,
           leagueExclusiveNormal, newmachine, comingSoon, lockedLevel, lockedVipLevel, vipLocked,
           availableWMachineLevel, vipAvailable, vipLevelAvailable, available, adventureUnlocked,
           adventureLocked)
