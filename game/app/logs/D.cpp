/*
 * Sends text to the core log at the level of its visual type, and checks filters against typeList.
 */
#include "game/app/logs/D.h"

#include <algorithm>

#include "core/Log.h"

void D::LogClientError(std::string_view message, std::string_view filter, std::string_view items) {
  LogOut(Str(filter, " : ", message, " : ", items), "error");
}

bool D::allow(std::string_view filter) {
  return std::any_of(typeList.begin(), typeList.end(), [&](const std::string& allowed) {
    // One "all" entry lets every filter pass; an empty list lets none pass.
    return allowed == filter || allowed == DFilters::ALL;
  });
}

void D::LogOut(std::string_view text, std::string_view visualType) {
  if (visualType == "error")
    ::Log::Error(text);
  else if (visualType == "warn")
    ::Log::Warning(text);
  else
    ::Log::Info(text);
}
