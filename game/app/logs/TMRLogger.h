#pragma once
// Writes on the staff's devices only.
#include <string_view>

namespace TMRLogger {
void Log(std::string_view message);
void LogWarning(std::string_view message);
void LogError(std::string_view message);
}  // namespace TMRLogger
