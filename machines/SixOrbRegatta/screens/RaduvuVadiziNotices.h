#pragma once
// Six Orb Regatta: a wild has landed, with its "reel" and "row" (int).
#include "game/app/bus/Notice.h"

inline constexpr Notice<NotificationData> kShowRaduvuVadiziMultiplier{"ShowRaduvuVadiziMultiplier"};
