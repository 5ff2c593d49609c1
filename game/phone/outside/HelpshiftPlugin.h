#pragma once
// Customer support: opens its screens, and tells it each time who is asking.
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "platform/plugins/SupportDesk.h"
#include "runtime/scene/Signal.h"

class HelpshiftPlugin : public SelfGeneratingSingleton<HelpshiftPlugin> {
 public:
  static void Describe(ClassTable<HelpshiftPlugin>& t);
  // Once; until then nothing opens.
  void Init(const std::string& callbackObject, const std::string& apiKey, const std::string& domain,
            const std::string& appId, std::function<std::string()> currencies);

  void ShowSupport(const std::string& prefillText = {});  // a conversation
  void ShowFAQs() { ShowSingleFAQ(""); }
  void ShowSingleFAQ(const std::string& section);

  static bool IsActive();  // one of its screens is open
  static inline Signal<bool> SessionStateChanged;
  void helpshiftSessionBegan() { SetSession(true); }
  void helpshiftSessionEnded() { SetSession(false); }

  bool UpdateDeviceToken();  // false: try again later
  void getNotifsCount();
  static std::string formatDeviceToken(std::string_view bytes);  // "<0a1b2c3d 4e>"
  static int iOSVersion() { return 0; }

  std::optional<SupportDesk> help;

 private:
  Json TagsAndMetadata() const;
  void SetSession(bool open);

  std::function<std::string()> currencyCalculator;
  bool isActive = false;
};
