#pragma once
// Samba Mask Mosaic: the Mega Reels come and go.
#include "game/app/bus/Notice.h"

inline constexpr Notice<> kStartRado5MegaReel{"start_Rado5MegaReel"};
inline constexpr Notice<> kFinishRado5MegaReel{"finish_Rado5MegaReel"};
