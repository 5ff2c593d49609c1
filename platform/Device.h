#pragma once
// The computer on which the game runs, and what it does for the game outside the window.
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Device {
std::string Id();  // made once for each installation, or $SKARNHOLT_DEVICE_ID
std::string Model();
std::string OsVersion();
std::string LanguageCode();  // "en"
std::string Country();       // "US", or empty
int TimeZoneHours();
std::string Platform();  // how servers and remote settings call this kind of device
std::string PlatformLetter();
std::string ClientVersion();  // the version code
long long FreeMemory();       // megabytes
long long TotalMemory();
bool HasNetwork();  // any at all; the loopback counts, as the game's server may be at home
std::vector<std::pair<std::string, std::string>> LibraryVersions();  // that this program runs on

// The folder of the game's own files on this computer; $SKARNHOLT_DATA moves it.
const std::string& DataFolder();
// Makes the folder this process's own until it leaves it or ends; false while another copy of the
// game has it. From then on the id is also kept in a file there, which outlives a damaged save.
bool ClaimDataFolder();
void LeaveDataFolder();
void SetDataFolder(std::string folder);
std::string ConfigFolder();  // of settings that the player or a developer writes

// --- services; false when there is nobody to serve
bool OpenUrl(const std::string& url);  // of the web or an e-mail, nothing else
bool SendEmail(const std::string& to, const std::string& subject, const std::string& body);
void KeepAwake(bool awake);  // otherwise the screen sleeps when the system says so
}  // namespace Device
