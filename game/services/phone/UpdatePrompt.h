#pragma once
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "game/app/data/JsonDictionary.h"
#include "game/ui/windows/ConnectionlessPopupSingleton.h"

// Asks the player, once, to install the version that the knobs announce:
//
//   "update_prompt": {"android_version_code": "2", "android_url": "https://..."}
//
// With "skip" in the version nobody is asked; with "force" again and again, and the window has no
// close button.
class UpdatePrompt {
 public:
  static constexpr const char* deviceVersionCode = "device_version_code";  // among the statistics

  static void Init(const JsonDictionary& configuration);  // after each answer of the server
  static float getNumericVersion(std::string_view text);  // "force 1.2.3" is 1.2
  static void DebugResetPlayerStatsVersion();
};

// Any short message with one button, which may lead to a web page.
class UpdateAppPrompt : public ConnectionlessPopupSingleton<UpdateAppPrompt> {
 public:
  static void Describe(ClassTable<UpdateAppPrompt>& t);
  // Without its close button it pushes all other windows aside.
  static void Show(const std::string& message, const std::string& button,
                   const std::string& url = {}, bool hideCloseButton = false);
  static void Tell(std::string_view key);  // with "OK"

  Ref<Object> closeButton;

 private:
  void OnBackKey();
  void updateClicked();
  std::string Url;
};
