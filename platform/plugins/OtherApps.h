#pragma once
// A desktop's stand-in for the phone's other apps. What counts as installed is listed in
// installed_apps.txt in the configuration folder, one package a line. What is shared goes to the
// clipboard, to be pasted wherever the player likes.
#include <string>

namespace OtherApps {
inline constexpr const char* kShortMessagesApp = "social.twitter";

bool IsInstalled(const std::string& package);
void SetInstalled(const std::string& package, bool installed);
// There is no app to open, so it goes to the address of its page, if that is one of the web. Else
// it plays a visit to the store: the game is left for a moment, and the app counts as installed.
void Open(const std::string& package, const std::string& page);

void Share(const std::string& text, const std::string& link);
void Mail(const std::string& subject, const std::string& body);  // also to the mail program
}  // namespace OtherApps
