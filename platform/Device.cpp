#include "platform/Device.h"

#include <SDL.h>
#include <fcntl.h>
#include <glib.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/stat.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <random>
#include <utility>

#include "core/DateTime.h"
#include "core/File.h"
#include "core/Text.h"
#include "core/Url.h"
#include "platform/LocalFile.h"
#include "runtime/Preferences.h"
#include "runtime/SaveFile.h"
#include "runtime/app/AppLife.h"
#include "runtime/scene/Frame.h"

namespace {

std::string Environment(const char* name, std::string fallback = {}) {
  const char* value = std::getenv(name);
  return value && *value ? value : fallback;
}

std::string FirstLine(const char* file) {
  std::string line;
  std::getline(std::ifstream(file) >> std::ws, line);
  return std::string(Trim(line));
}

// "de_DE.UTF-8", as the session gives it.
std::string Locale() {
  return Environment("LC_ALL", Environment("LC_MESSAGES", Environment("LANG", "en_US")));
}

std::string dataFolder;
bool folderIsOurs = false;  // tools and tests must not pass for the player's device
int claimedFolder = -1;     // open, and locked as long as it is

// Deleting the folder during play deletes the lock, too.
bool IsClaimGone() {
  struct stat claimed, there;
  return fstat(claimedFolder, &claimed) != 0 || stat(Device::DataFolder().c_str(), &there) != 0 ||
         claimed.st_ino != there.st_ino;
}

FILL_SLOTS {
  SaveFile::ClaimFolder = [] {
    return !folderIsOurs || !IsClaimGone() || Device::ClaimDataFolder();
  };
}

std::string NewDeviceId() {
  std::random_device random;
  std::string id = "uia-";
  for (int i = 0; i < 32; ++i) id += "0123456789abcdef"[random() % 16];
  return id;
}

}  // namespace

std::string Device::Id() {
  if (std::string given = Environment("SKARNHOLT_DEVICE_ID"); !given.empty()) return given;
  const std::string file = DataFolder() + "/device_id";
  const std::string inFile = folderIsOurs ? FirstLine(file.c_str()) : "";
  std::string id = Preferences::GetText("device_id");
  if (id.empty()) {
    id = inFile.empty() ? NewDeviceId() : inFile;
    Preferences::Set("device_id", id);
    Preferences::Save();
  }
  if (folderIsOurs && id != inFile) LocalFile::Write(file, id + "\n");
  return id;
}

std::string Device::Model() {
  std::string model = FirstLine("/sys/devices/virtual/dmi/id/product_name");
  return model.empty() ? "Linux" : model;
}

std::string Device::OsVersion() {
  utsname system{};
  uname(&system);
  return Str(system.sysname, " kernel ", system.release);
}

std::string Device::LanguageCode() {
  std::string code = Locale().substr(0, 2);
  return code.size() == 2 && code != "C." && code != "PO" ? code : "en";
}

std::string Device::Country() {
  std::string locale = Locale();
  return locale.size() >= 5 && locale[2] == '_' ? locale.substr(3, 2) : "";
}

int Device::TimeZoneHours() {
  return Decimal(SystemClock::UtcOffset().TotalHours()).Round(0, Rounding::ToEven).ToInt();
}

long long Device::FreeMemory() { return sysconf(_SC_AVPHYS_PAGES) * sysconf(_SC_PAGESIZE) >> 20; }
long long Device::TotalMemory() { return sysconf(_SC_PHYS_PAGES) * sysconf(_SC_PAGESIZE) >> 20; }

bool Device::HasNetwork() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return true;  // not known to be without
  bool up = false;
  for (ifaddrs* each = all; each; each = each->ifa_next) up |= (each->ifa_flags & IFF_UP) != 0;
  freeifaddrs(all);
  return up;
}

std::vector<std::pair<std::string, std::string>> Device::LibraryVersions() {
  SDL_version sdl;
  SDL_GetVersion(&sdl);
  return {{"SDL", Str(int{sdl.major}, ".", int{sdl.minor}, ".", int{sdl.patch})},
          {"GLib", Str(glib_major_version, ".", glib_minor_version, ".", glib_micro_version)},
          {"compiler", __VERSION__}};
}

// The servers and their settings know this game as the phone's.
std::string Device::Platform() { return "android"; }
std::string Device::PlatformLetter() { return "a"; }
std::string Device::ClientVersion() { return "1"; }

const std::string& Device::DataFolder() {
  if (dataFolder.empty()) {
    dataFolder = Environment("SKARNHOLT_DATA", UserFolder("XDG_DATA_HOME", ".local/share"));
  }
  return dataFolder;
}

bool Device::ClaimDataFolder() {
  umask(077);  // should it have to be made anew
  std::error_code error;
  std::filesystem::create_directories(DataFolder(), error);
  // The folder itself is locked, which needs neither room nor the right to write. If it can't be
  // opened at all, the save will report it.
  int folder = open(DataFolder().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (folder >= 0 && !LockFile(folder)) {
    close(folder);
    return false;
  }
  // Saves, and ids by which the server knows the player, are for nobody else's eyes. A folder that
  // is meant for all, such as /tmp, stays as it is.
  struct stat state{};
  if (folder >= 0 && fstat(folder, &state) == 0 && !(state.st_mode & S_ISVTX)) {
    fchmod(folder, state.st_mode & 0700);
    LocalFile::RemoveDrafts(DataFolder());
  }
  close(std::exchange(claimedFolder, folder));
  return folderIsOurs = true;
}

void Device::LeaveDataFolder() {
  close(std::exchange(claimedFolder, -1));
  folderIsOurs = false;
}

void Device::SetDataFolder(std::string folder) { dataFolder = std::move(folder); }
std::string Device::ConfigFolder() { return UserFolder("XDG_CONFIG_HOME", ".config"); }

// Without a window there is nobody to show anything to.
static bool HasWindow() { return SDL_WasInit(SDL_INIT_VIDEO) != 0; }

bool Device::OpenUrl(const std::string& url) {
  bool allowed =
      url.starts_with("https://") || url.starts_with("http://") || url.starts_with("mailto:");
  return allowed && HasWindow() && SDL_OpenURL(url.c_str()) == 0;
}

bool Device::SendEmail(const std::string& to, const std::string& subject, const std::string& body) {
  return OpenUrl(Str("mailto:", Url::Encode(to), "?subject=", Url::Encode(subject),
                     "&body=", Url::Encode(body)));
}

static bool keepsAwake = false;
void Device::KeepAwake(bool awake) { keepsAwake = awake; }

// A game that nobody sees keeps no screen awake.
static void TendScreen() {
  const bool maySleep = !keepsAwake || AppLife::IsOutOfSight();
  if (!HasWindow() || maySleep == (SDL_IsScreenSaverEnabled() == SDL_TRUE)) return;
  maySleep ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
}
static const bool screenJoined = (Frame::At(Frame::Phase::Late, TendScreen), true);
