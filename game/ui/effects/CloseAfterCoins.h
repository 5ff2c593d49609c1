#pragma once
// For a window that stays until the coins which it pays have flown into the purse:
//
//   CoinsEffectsManager::Instance()->PlayEffect(collectButton, purseAnchor, true, 2.5f);
//   closing_ = CloseAfterCoins(this);
//
// It closes this showing alone: when the window is shown anew meanwhile, that one stays.
#include "runtime/scene/Routine.h"

class Component;

RoutineHandle CloseAfterCoins(Component* window);
