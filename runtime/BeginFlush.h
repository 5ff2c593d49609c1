#pragma once
// Before the game tells a store, a server or a file of its own that something is settled, its save
// must be safe from a power cut: they won't bring it up again. Preferences::Flush writes and waits
// for the disk, which takes longer than a frame. So as not to hold up a frame, begin to flush, and
// tell the others from another thread:
//
//   auto isSafe = Preferences::BeginFlush();    writes at once
//   ...                                         on any thread, while the game goes on
//   if (isSafe()) Tell();                       waits; false when the disk refuses
//
// Requests to servers do so (game/net/HttpExchange.h); whoever sends one needn't think of it.
#include <functional>

namespace Preferences {
std::function<bool()> BeginFlush();
}
