#pragma once
// The desktop's clipboard; without a window, one of the game's own.
#include <string>

namespace Clipboard {
std::string Read();
void Write(const std::string& text);
}  // namespace Clipboard
