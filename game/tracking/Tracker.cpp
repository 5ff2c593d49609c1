/*
 * Filters events for one analytics back-end and passes on what it asked for. AddEvent fills the
 * lists of whole names and of patterns at set-up; track then checks a name against both, picks the
 * whole payload or one property of it, calls the matching trackEvent override and counts the
 * event. Whole names and pattern texts share one counter map, so an event caught by a pattern is
 * counted under the pattern's text. The destructor takes the object off TrackerManager's list.
 */
#include "game/tracking/Tracker.h"

#include <regex.h>

#include <algorithm>
#include <memory>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/tracking/TrackerManager.h"

namespace {

// The C library's expressions: those of C++ take seconds to compile.
class NamePattern {
 public:
  // The initializer of isValid_ compiles the text into compiled_. A text that doesn't compile is
  // logged and from then on matches nothing.
  explicit NamePattern(const std::string& text)
      : isValid_(regcomp(&compiled_, text.c_str(), REG_EXTENDED | REG_NOSUB) == 0) {
    if (!isValid_) Log::Error("Not a pattern of event names: " + text);
  }
  // A copy would share the compiled buffers, and regfree would run on them twice.
  NamePattern(const NamePattern&) = delete;
  ~NamePattern() {
    if (isValid_) regfree(&compiled_);
  }
  bool Matches(std::string_view name) const {
    // regexec needs a terminated string, which a string_view doesn't promise, hence the copy.
    return isValid_ && regexec(&compiled_, std::string(name).c_str(), 0, nullptr, 0) == 0;
  }

 private:
  regex_t compiled_;
  bool isValid_;
};

}  // namespace

Tracker::~Tracker() { TrackerManager::removeTracker(this); }

void Tracker::AddEvent(std::string_view eventName, std::string_view propertyName) {
  if (std::ranges::find(events_, eventName) != events_.end()) return;
  events_.emplace_back(eventName);
  // Starting at 0 lets the audit also list an event that was never sent.
  eventCounter_.emplace(eventName, 0);
  if (!propertyName.empty()) eventProperties_.emplace(eventName, propertyName);
}

void Tracker::AddEvent(const Pattern& pattern, std::string_view propertyName) {
  if (std::ranges::find(regexEvents_, pattern.text, &PatternEvent::text) != regexEvents_.end())
    return;
  // std::function must be copyable and NamePattern isn't, so the copies share one compiled
  // pattern.
  auto compiled = std::make_shared<NamePattern>(pattern.text);
  regexEvents_.push_back({pattern.text, std::string(propertyName),
                          [compiled](std::string_view name) { return compiled->Matches(name); }});
  eventCounter_.emplace(pattern.text, 0);
}

const Tracker::PatternEvent* Tracker::FindPattern(std::string_view eventName) const {
  // Patterns are tried in the order they were added, and the first match wins. The pointer
  // returned is good until the next pattern is added.
  for (const PatternEvent& pattern : regexEvents_) {
    if (pattern.matches(eventName)) return &pattern;
  }
  return nullptr;
}

bool Tracker::listens(std::string_view eventName) const {
  return std::ranges::find(events_, eventName) != events_.end() || FindPattern(eventName);
}

void Tracker::track(std::string_view eventName, Json& data) {
  if (!listens(eventName)) return;
  // Both are views into this object's members or the caller's name, so a trackEvent override must
  // not add patterns while they are in use.
  std::string_view property, counted = eventName;
  if (auto named = eventProperties_.find(eventName); named != eventProperties_.end()) {
    property = named->second;
  } else if (const PatternEvent* pattern = FindPattern(eventName)) {
    property = pattern->property;
    counted = pattern->text;
  }

  // With the property "Count" and the data {"Count": "1"}, the back-end gets the name, "Count" and
  // "1". If the data has no "Count", nothing is sent or counted.
  if (property.empty())
    trackEvent(eventName, data);
  else if (!data[property].IsNone())
    trackEvent(eventName, property, data[property].AsText());
  else
    return;
  CountEvent(counted);
}

void Tracker::CountEvent(std::string_view name) {
  Log(Str("sent ", name));
  if (CompanyDevices::CompanyDevice()) ++eventCounter_[std::string(name)];
}

void Tracker::ClearCounters() {
  // The keys stay, so the audit still lists every event, now with 0.
  for (auto& [name, count] : eventCounter_) count = 0;
}

std::vector<std::string> Tracker::DynamicEvents() const {
  std::vector<std::string> texts;
  for (const PatternEvent& pattern : regexEvents_) texts.push_back(pattern.text);
  return texts;
}

void Tracker::Log(std::string_view message) const {
  // Log:: still finds the logger inside a method called Log, because lookup before :: ignores
  // functions.
  if (logging) Log::Info(Str("Tracker [info]: ", message));
}
