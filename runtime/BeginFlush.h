#pragma once
// What others were told of must outlast a power cut: a store, a server and a file of its own don't
// tell it twice. Preferences::Flush writes and waits for the disk, which takes longer than a frame.
// To hold up none, begin to flush, and tell the others from another thread:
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
