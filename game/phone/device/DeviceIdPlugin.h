#pragma once
// Who this device is, and a few facts about it, as servers and analytics want them.
#include <string>

class DeviceIdPlugin {
 public:
  static std::string GetDeviceId();  // the same at every start: the player's account rests on it
  static bool identifiableDevice() { return true; }
  static std::string GetGoogleAdId();  // tells nothing of the device id
  static std::string GetIdfa() { return ""; }
  static std::string GetMacAddress() { return ""; }
  static std::string GetClientVersion();
  static std::string GetCountry();
  static int GetTimeZone();  // whole hours east of UTC
  static std::string GetAndroidTargetSDK() { return "1"; }
  static bool IsEmulator() { return false; }
};

class DeviceProperties {
 public:
  static std::string LocaleFromDevice();  // "pt-BR"
  static std::string LanguageCode();      // in which the game is shown
  static std::string FreeMemory();        // megabytes
  static std::string MaxMemory();
  static std::string LoadingTime() { return "0"; }
  static std::string notificationToken();
  static bool timeTraveler();  // the clock was set back behind the last daily credits
  static std::string MacAddress() { return DeviceIdPlugin::GetMacAddress(); }
  static std::string Idfa() { return ""; }
  static std::string DeviceModel();
  static std::string SimpleDeviceModel();
  static std::string OSVersion();
  static std::string SimpleOSVersion();
  static std::string Platform();
};

// Facts about this build, for the staff.
class ActivityHelper {
 public:
  static std::string getSDKVersions();  // JSON: versions by name
  static std::string getGitHubLog();    // lines
};
