#pragma once
// Several real players on one server, each in a process of his own. They play, write, follow, give,
// chat, and come and go in clubs at random, and are killed at any moment, as is the server. Now and
// then one restores his progress on a new computer, while the old one plays on. At the end of an
// evening all come to rest, and what each has and sees must be what the server says, and so what
// the others see:
//
//   - the coins that he gave, got, found in letters, and moved in clubs
//   - his club with the others in it and their chat, his friends, his letters
//
//   LiveTogether("/tmp/company", {.players = 5, .evenings = 30});   false when something was wrong
#include <cstdint>
#include <string>

struct Company {
  int players = 4, evenings = 10;
  int lives = 4, acts = 150;  // of each player in an evening, of a life
  std::uint64_t seed = 1;
};
bool LiveTogether(const std::string& folder, const Company& company);
