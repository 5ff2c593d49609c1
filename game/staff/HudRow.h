#pragma once
// A row that opens the window of text, titled like the row unless told otherwise. The text is asked
// for in every frame:
//
//   AddHud(page, "Vault Logic HUD", [] { return TraceText(TheVault().DebugLogicLogs()); })
//       .Sort(55);
#include <deque>

#include "game/staff/StaffPage.h"

inline StaffOption& AddHud(StaffPage& page, const std::string& label,
                           std::function<std::string()> text, const std::string& title = {}) {
  return page.Button(label, [title = title.empty() ? label : title, text = std::move(text)] {
    StaffSlots::ShowHud(title, text, true);
  });
}

// What a feature noted down, oldest first.
inline std::string TraceText(const std::deque<std::string>& lines) {
  std::string text;
  for (const std::string& line : lines) text += line + "\n";
  return text;
}
