#pragma once
// Must the player be asked for consent before playing? The server can tell by where they are, and
// its answer is kept. The question is switched off: listeners hear "no" at once, and nobody asks.
#include <functional>
#include <string>
#include <vector>

#include "game/app/data/JsonDictionary.h"
#include "runtime/scene/Signal.h"

class GDPRHelper {
 public:
  static constexpr int REQUEST_TIMEOUT_SEC = 5;
  static constexpr const char* PP_LOCATION_REQUEST = "gdpr_ip_request";

  static bool ShouldShowGdprConsent() { return false; }
  static void AddRequestListener(const Living* owner, std::function<void(bool ask)> listener);
  static void RemoveRequestListener(const Living* owner) { listeners_.Remove(owner); }

  static bool RequestLocation();  // false when the answer is known
  static bool ReceivedData();
  static void TimedOut() { OnRequestComplete("", {}); }
  static void OnRequestComplete(const std::string& path, const JsonDictionary& answer);
  static inline bool serverResponseFails = false;

  static const std::vector<std::string>& GdprCountries();

 private:
  static inline Signal<bool> listeners_;
};
