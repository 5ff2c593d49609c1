#pragma once
// The one way out for messages. A test may listen.
#include <functional>
#include <string_view>

enum class LogLevel { Info, Warning, Error };

namespace Log {
void Info(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);
// Once for each text in the life of the process.
void WarnOnce(std::string_view text);
void Quiet(bool quiet);  // nothing to the terminal; listeners still hear all

// Called on the thread that logs. Returns a number for Unlisten.
int Listen(std::function<void(LogLevel, std::string_view)> listener);
void Unlisten(int listener);
}  // namespace Log
