#pragma once
// Papyrus River Noon: a symbol that brings a free spin has landed there.
#include "game/app/bus/Notice.h"
#include "runtime/math/Geometry.h"

inline constexpr Notice<Vec3> kGetEgyptBonusSymbol{"OnGetEgyptBonusSymbol", "pos"};
