#pragma once
#include <string>

// A bar of blocks in a text for the staff: its length can be read from afar.
inline std::string StaffBar(int blocks) {
  std::string bar;
  for (int i = 0; i < blocks; ++i) bar += "█";
  return bar.empty() ? bar : "<size=40%>" + bar + "</size>";
}
