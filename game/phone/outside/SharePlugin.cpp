/*
 * Turns the game's requests to share, mail or copy a text into calls to the platform's other
 * programs and clipboard. SharePlugin serves any program; IntentPlugin answers for particular
 * networks.
 */
#include "game/phone/outside/SharePlugin.h"

#include <algorithm>

#include "core/Text.h"
#include "platform/plugins/OtherApps.h"
#include "runtime/input/Clipboard.h"

void SharePlugin::Share(const std::string& text, const std::string& link, const std::string&,
                        const std::string& mailBody) {
  OtherApps::Share(text.empty() ? mailBody : text, link);
}

void SharePlugin::SendEmail(const std::string& subject, const std::string& mailBody,
                            const std::string& link) {
  OtherApps::Mail(subject, link.empty() ? mailBody : Str(mailBody, "\n", link));
}

void SharePlugin::CopyToClipBoard(const std::string& text, const std::string&) {
  Clipboard::Write(text);
}

void IntentPlugin::showIntent(Network, const std::string& text, const std::string& filePath) {
  OtherApps::Share(text, filePath);
}

bool IntentPlugin::isAppInstalledInDevice(Network network) {
  // For the other networks this is false, whatever is installed.
  return network == Network::TWITTER && OtherApps::IsInstalled(OtherApps::kShortMessagesApp);
}

bool IntentPlugin::isTaskAvailable(Goal goal) {
  return std::ranges::count(AvailableTask, goal) > 0;
}

std::string IntentPlugin::defaultMachineName(std::string_view key) {
  std::string name;
  for (char letter : key) {
    // A space goes before each capital except at the start or after a space: "ABTest" becomes "A B
    // Test", and "Rising Tide" stays as it is.
    if (letter >= 'A' && letter <= 'Z' && !name.empty() && name.back() != ' ') name += ' ';
    name += letter;
  }
  return name;
}
