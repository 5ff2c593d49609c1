#pragma once
// The last events that each back-end has sent, for the staff to look at.
#include <deque>
#include <map>
#include <string>
#include <string_view>

#include "core/Json.h"

struct TrackedEvent {
  std::string ToString() const;  // in the colour marks of a label

  std::string eventName;
  Json properties;
  int index = 0;  // its number in its stash, from 1
};

namespace LogStash {
inline constexpr std::size_t MaxPerStash = 20;
using Stashes = std::map<std::string, std::deque<TrackedEvent>, std::less<>>;  // the newest first

void Stash(const std::string& stash, std::string_view eventName, Json properties);
const std::deque<TrackedEvent>* GetStash(std::string_view stash);  // none while it is unused
const Stashes& GetEverything();
}  // namespace LogStash
