#pragma once
// For a window that comes with a spin but is no part of it. It shows after the spin's win and
// features with all their windows, yet before the next spin, which autospin would start at once:
//
//   Start(ShowBetweenSpins([] { ConnectionlessPopupManager::EnableWindow("News", 128, true); }));
//
// Several that wait take turns. Outside of machines it shows at once.
#include <functional>

#include "runtime/scene/Routine.h"

Routine ShowBetweenSpins(std::function<void()> show);
