#pragma once
// Keeps the last ten errors on the staff's devices, for the debug console to copy.
#include <string>
#include <vector>

namespace EngineLogListener {
inline constexpr int MAX_LOGS = 10;

void RegisterForLogs();              // does nothing on other devices, or a second time
std::vector<std::string> Entries();  // the oldest first
}  // namespace EngineLogListener
