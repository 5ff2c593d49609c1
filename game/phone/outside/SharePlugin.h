#pragma once
// Hands texts to the player's other programs, by way of the clipboard.
#include <array>
#include <string>
#include <string_view>

class SharePlugin {
 public:
  static void Share(const std::string& text, const std::string& link, const std::string& subject,
                    const std::string& mailBody);
  static void SendEmail(const std::string& subject, const std::string& mailBody,
                        const std::string& link);
  static void CopyToClipBoard(const std::string& text, const std::string& label = {});
};

// The same for one social network.
class IntentPlugin {
 public:
  enum class Network { TWITTER, GOOGLE_PLUS, CALENDAR };
  enum class Goal { POST_A_TWEET };
  static constexpr std::array AvailableTask = {Goal::POST_A_TWEET};

  static void showIntent(Network network, const std::string& text, const std::string& filePath);
  static bool isAppInstalledInDevice(Network network);
  static bool isTaskAvailable(Goal goal);
  static void mediaScanIntent(const std::string& /*filePath*/) {}  // a desktop finds its pictures
  static void showCalendar(const std::string& /*machine*/, const std::string& /*displayName*/) {}
  static std::string defaultMachineName(std::string_view key);  // "RisingTide" is "Rising Tide"
};
