#pragma once
// Gilded Paddy Buffalo: the free spins' bonus begins.
#include "game/app/bus/Notice.h"

inline constexpr Notice<> kRerivoDavudovFreegameBonusTriggered{
    "RerivoDavudovFreegameBonusTriggered"};
