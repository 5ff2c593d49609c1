#pragma once
// For a window that can't wait for the end of an autospin:
//
//   co_await ComeToRest();
//
// It ends autospin with the paid spin that runs, and lets any feature play out first.
#include "runtime/scene/Routine.h"

Routine ComeToRest();
