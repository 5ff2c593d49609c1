#include "game/tracking/LogStash.h"

#include "core/Text.h"

static LogStash::Stashes stashes;

std::string TrackedEvent::ToString() const {
  return Str(index, ") [ff0000]", eventName, "[-] with: [00ff00]",
             Replace(properties.Write(), "\",", "\", "), "[-]");
}

void LogStash::Stash(const std::string& stash, std::string_view eventName, Json properties) {
  std::deque<TrackedEvent>& events = stashes[stash];
  int index = events.empty() ? 1 : events.front().index + 1;
  events.push_front({std::string(eventName), std::move(properties), index});
  if (events.size() > MaxPerStash) events.pop_back();
}

const std::deque<TrackedEvent>* LogStash::GetStash(std::string_view stash) {
  auto found = stashes.find(stash);
  return found == stashes.end() ? nullptr : &found->second;
}

const LogStash::Stashes& LogStash::GetEverything() { return stashes; }
