#pragma once
// A button that a back-end of analytics may listen to, as "UIButtonLog_" and its object's name.
// Presses themselves are not reported.
#include <vector>

#include "runtime/widgets/Button.h"

class Tracker;

class UIButtonLog : public Button {
 public:
  void OnCreated() override;
};

class UIButtonLogManager {
 public:
  static constexpr const char* EVENT_PREFIX = "UIButtonLog_";

  static void Init(Tracker* tracker);  // must outlive the buttons to come; none takes it back
  static void Register(UIButtonLog* button);
  static void RegisterEvent(const UIButtonLog* button);
  static void TrackPress(const UIButtonLog*) {}

 private:
  static inline std::vector<Ref<UIButtonLog>> _preRegistrationButtons;
  static inline Tracker* _tracker = nullptr;
};
