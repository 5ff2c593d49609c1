// What product analytics learn of the device and its settings.
#include <fstream>
#include <thread>

#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/tracking/Events.h"
#include "game/tracking/UserProperties.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"

namespace {

// Takes the text after the colon of the first "model name" line, so "model name : Foo 3" gives
// "Foo 3". A file that can't be opened ends the loop at once, and like one without such a line it
// gives "unknown".
std::string ProcessorType() {
  std::ifstream facts("/proc/cpuinfo");
  for (std::string line; std::getline(facts, line);) {
    if (line.starts_with("model name")) return std::string(Trim(line.substr(line.find(':') + 1)));
  }
  return "unknown";
}

void AddDevice(Json& user) {
  // Static, so the file is read on the first call and later collections reuse the three texts.
  static const std::string processor = ProcessorType(), memory = Str(Device::TotalMemory()),
                           cores = Str(std::thread::hardware_concurrency());
  user.Set(Events::PROCESSOR_TYPE, processor);
  user.Set(Events::PROCESSOR_COUNT, cores);
  user.Set(Events::SYSTEM_MEMORY_SIZE, memory);
  // The game paints with the processor.
  user.Set(Events::GRAPHICS_MEMORY_SIZE, "0");
  user.Set(Events::GRAPHICS_DEVICE_NAME, "Software");
  user.Set(Events::GRAPHICS_DEVICE_VENDOR, "None");
  user.Set("idfa", DeviceProperties::Idfa());
  user.Set("google_ad_id", DeviceIdPlugin::GetGoogleAdId());
  user.Set("low_end_device", CompanyDevices::isLowEndDevice());
  user.Set("is_emulator", DeviceIdPlugin::IsEmulator());
  user.Set("Load Time", FormatNumber(10, "##.00"));
  user.Set("fbauid", FacebookPlugin::userFbid());
  user.Set("Login Facebook", FacebookPlugin::IsLoggedIn());
}

void AddPreferences(Json& user) {
  // The second argument is the answer for a key never written: sound and music count as on, the
  // two marks as off. A stored value other than 1 reads as false.
  auto isSet = [](const char* key, int otherwise) {
    return Preferences::GetInt(key, otherwise) == 1;
  };
  user.Set("alt_payer", isSet("altPayer", 0));
  // ErrorReporter::HandleLog writes this 1 for a logged error, so it also marks installs where the
  // game ran on afterwards.
  user.Set("corvane_crashed", isSet("corvane_crashed", 0));
  user.Set("Sound On", isSet("AudioPlaybackEnabled", 1));
  user.Set("Music On", isSet("MusicEnabled", 1));
  user.Set("Notifications On", LocalNotificationsPlugin::AllOn());
  user.Set("last_machine_played", Preferences::GetText("amp_prop_lmp", "0"));
  // Left out altogether when nothing is stored, instead of being sent empty.
  if (Preferences::Has("dlc_error")) user.Set("dlc_error", Preferences::GetText("dlc_error"));
}

}  // namespace

FILL_SLOTS {
  UserProperties::Collect.Add(AddDevice);
  UserProperties::Collect.Add(AddPreferences);
}
