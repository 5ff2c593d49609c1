#pragma once
// Dates as preferences and the server keep them: "03/07/2024 18:05:09", month first.
#include <string>
#include <string_view>

#include "core/DateTime.h"

namespace TMRDateTime {
std::string Serialize(DateTime dateTime);
DateTime Parse(std::string_view text, DateTime defaultValue);
DateTime Parse(std::string_view text);  // now (UTC), and an error, when it can't be read
}  // namespace TMRDateTime
