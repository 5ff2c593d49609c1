#pragma once
// The base of an analytics back-end. It hears only the events that it was told to listen to, whole
// or by one of their properties, and overrides the operations that mean something to it.
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/Json.h"

class Tracker {
 public:
  struct Pattern {
    std::string text;  // a regular expression, found anywhere in an event's name
  };

  Tracker() = default;
  Tracker(const Tracker&) = delete;
  virtual ~Tracker();

  virtual void Initialize() {}
  virtual void identify(std::string_view /*id*/) {}
  // What a back-end adds to `data`, those after it see.
  virtual void trackEvent(std::string_view /*eventName*/, Json& /*data*/) {}
  virtual void trackEvent(std::string_view /*eventName*/, std::string_view /*propertyName*/,
                          std::string_view /*propertyValue*/) {}
  virtual void increment(std::string_view /*eventName*/, int /*eventValue*/) {}
  virtual void peopleIncrement(std::string_view /*eventName*/, int /*eventValue*/) {}
  virtual void peopleProperty(std::string_view /*name*/, std::string_view /*value*/) {}
  virtual void superProperty(std::string_view /*name*/, std::string_view /*value*/) {}
  virtual void trackCharge(std::string_view /*quantity*/, const Json& /*data*/) {}

  // With a property, only its value is passed on. A second call for one name changes nothing.
  void AddEvent(std::string_view eventName, std::string_view propertyName = {});
  void AddEvent(const Pattern& pattern, std::string_view propertyName = {});
  bool listens(std::string_view eventName) const;
  void track(std::string_view eventName, Json& data);

  // For the staff's audit: what is listened to, and how often it was sent from a staff device.
  const std::vector<std::string>& StaticEvents() const { return events_; }
  std::vector<std::string> DynamicEvents() const;
  const std::map<std::string, int, std::less<>>& EventCounter() const { return eventCounter_; }
  void ClearCounters();

  bool isEventTrackingWorking = false;  // it has sent something
  bool logging = false;

 protected:
  void Log(std::string_view message) const;  // while `logging`

 private:
  struct PatternEvent {
    std::string text, property;
    std::function<bool(std::string_view)> matches;
  };
  const PatternEvent* FindPattern(std::string_view eventName) const;
  void CountEvent(std::string_view name);

  std::vector<std::string> events_;
  std::map<std::string, std::string, std::less<>> eventProperties_;
  std::vector<PatternEvent> regexEvents_;
  std::map<std::string, int, std::less<>> eventCounter_;
};
