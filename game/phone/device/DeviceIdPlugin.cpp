/*
 * Answers questions about the device mostly by passing them to Device, and shapes the answers
 * where callers need another form. The ad id and the push token are derived from the device id by
 * hashing, so they stay the same as long as that id does. Nothing is cached here: each call asks
 * again.
 */
#include "game/phone/device/DeviceIdPlugin.h"

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/time/GameClock.h"
#include "game/phone/PhoneSlots.h"
#include "platform/Device.h"
#include "runtime/Cache.h"
#include "runtime/Preferences.h"

// The purpose is hashed together with the id and also put in front, so "ad" and "push" give
// different hashes on one device. Changing a purpose text changes the ids made with it.
static std::string IdFor(std::string_view purpose) {
  return Str(purpose, "-", Cache::Hash(Str(purpose, Device::Id())));
}

std::string DeviceIdPlugin::GetDeviceId() { return Device::Id(); }
std::string DeviceIdPlugin::GetGoogleAdId() { return IdFor("ad"); }
std::string DeviceIdPlugin::GetClientVersion() { return Device::ClientVersion(); }
std::string DeviceIdPlugin::GetCountry() { return Device::Country(); }
int DeviceIdPlugin::GetTimeZone() { return Device::TimeZoneHours(); }

// Without a country the dash is left out too: "pt" rather than "pt-".
std::string DeviceProperties::LocaleFromDevice() {
  std::string country = Device::Country();
  return Str(Device::LanguageCode(), country.empty() ? "" : "-", country);
}

std::string DeviceProperties::LanguageCode() { return Preferences::GetText("Language"); }
std::string DeviceProperties::FreeMemory() { return Str(Device::FreeMemory()); }
std::string DeviceProperties::MaxMemory() { return Str(Device::TotalMemory()); }
std::string DeviceProperties::notificationToken() { return IdFor("push"); }
std::string DeviceProperties::DeviceModel() { return Device::Model(); }
std::string DeviceProperties::OSVersion() { return Device::OsVersion(); }
std::string DeviceProperties::Platform() { return Device::Platform(); }

// On a company device the answer is false before the player's facts are even asked for.
bool DeviceProperties::timeTraveler() {
  return !CompanyDevices::CompanyDevice() &&
         PhoneSlots::Player().lastDailyCredits > GameClock::UtcNow();
}

std::string DeviceProperties::SimpleDeviceModel() {
  std::string model = DeviceModel();
  // Takes the last word: "Galaxy S9" gives "S9". Without a space rfind() returns npos, and npos +
  // 1 wraps to 0, so the whole name stays.
  return model.substr(model.rfind(' ') + 1);
}

std::string DeviceProperties::SimpleOSVersion() {
  std::string system = OSVersion();
  // The words are views into `system`, which must therefore outlive them. "Android OS 13" gives
  // "13"; fewer than three words give an empty text.
  std::vector<std::string_view> words = Split(system, ' ');
  return words.size() < 3 ? "" : std::string(words[2]);
}

std::string ActivityHelper::getSDKVersions() {
  Json versions = Json::MakeMap();
  for (const auto& [name, version] : Device::LibraryVersions()) versions.Set(name, version);
  return versions.Write();
}

std::string ActivityHelper::getGitHubLog() {
  const ApplicationConfig& app = AppConfigs::Get().appConfig;
  return Str("version ", Device::ClientVersion(), "\nbranch ", app.GitBranch, "\nbuilt ",
             app.BuildTime);
}
