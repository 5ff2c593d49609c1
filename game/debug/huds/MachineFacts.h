#pragma once
// How the staff's texts write down a machine and its last spin.
#include <string>

class MachineFront;

namespace MachineFacts {
std::string LastSlotResults(const MachineFront& machine);  // its symbols, row by row
std::string BigWinFactors(const MachineFront& machine);    // "4.0x, 8.0x, 12.0x"
std::string Overlays();                                // of the engine, each on a line of its own
std::string LockedStars(const MachineFront& machine);  // empty where there are none to lock
}  // namespace MachineFacts
