#pragma once
// For a reel handler whose machine opens the chest apart from a free-spin trigger:
//
//   if (hasWonThePrize) co_await LetPlayerChoosePrize(machine.spinType);
#include "game/engine/machine/SpinResult.h"
#include "runtime/scene/Routine.h"

Routine LetPlayerChoosePrize(SpinType wonIn);
