#pragma once
// A row that opens the window of text, titled like the row unless told otherwise. The text is asked
// for in every frame.
#include "game/staff/StaffPage.h"

inline StaffOption& AddHud(StaffPage& page, const std::string& label,
                           std::function<std::string()> text, const std::string& title = {}) {
  return page.Button(label, [title = title.empty() ? label : title, text = std::move(text)] {
    StaffSlots::ShowHud(title, text, true);
  });
}
