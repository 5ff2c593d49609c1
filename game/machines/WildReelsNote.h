#pragma once
// How a sample's report names a set of wild reels: "w--w-" are the first and the fourth.
#include <string>
#include <string_view>

inline std::string WildReelsNote(std::string_view label, int reelBits, int reels) {
  std::string note(label);
  for (int reel = 0; reel < reels; ++reel) note += reelBits & 1 << reel ? 'w' : '-';
  return note;
}
