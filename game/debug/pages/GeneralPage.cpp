// The general page, and that of the languages behind it.
#include <algorithm>

#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/debug/DebugConsole_Instantiator.h"
#include "game/debug/console/DebugDisplays.h"
#include "game/debug/console/UIButtonEventSpeedUpTIme.h"
#include "game/debug/pickers/DebugLevelSelect.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/phone/device/SetLangugeFromOS.h"
#include "game/services/phone/ScheduleNotificationManager.h"
#include "game/staff/StaffPage.h"
#include "game/tracking/SdkVersionsTracker.h"
#include "runtime/scene/Scenes.h"

namespace {

// Fills the general staff page with rows for language, speeds, test notifications and other tools,
// and a second page with a button per language. Both change the language through LanguageClicked,
// which refuses a code without texts. The choice row works on a rewritten form of the codes, so
// its value is turned back before it gets there; the buttons pass the code as it stands.
constexpr const char* kGeneralPage = "DebugOptions_General";
constexpr const char* kLanguages[] = {"en",    "hi", "es-es", "fr", "id", "tr", "tl",
                                      "pt-br", "de", "es",    "ko", "pl", "pt", "zh-TW",
                                      "nl",    "ru", "ms",    "it", "ja", "th", "zh-CN"};

// Turns pt-br into pt_br. The choice row reverses this by putting the hyphens back, which works as
// long as no code in kLanguages has an underscore of its own.
std::string AsChoice(std::string_view code) { return Replace(code, "-", "_"); }

// Case is ignored in the comparison, but the result keeps the spelling of kLanguages, so zh-tw
// comes back as zh_TW and matches an entry of the choice row. A language outside the list shows as
// en.
std::string CurrentLanguageChoice() {
  for (const char* code : kLanguages) {
    if (EqualsIgnoreCase(code, Localization::currentLanguage())) return AsChoice(code);
  }
  return "en";
}

// A language without a table would leave the game with no texts at all.
void LanguageClicked(const std::string& code) {
  // The match is exact here, case included, unlike in CurrentLanguageChoice, so kLanguages must
  // spell a code just as Localization lists it.
  if (std::ranges::count(Localization::Languages(), code))
    return SetLangugeFromOS::SetLanguage(code);
  DebugMessageDisplay::DisplayMessage(Str("There are no texts in assets/texts/", code), 3);
}

void PostTestNotifications() {
  // The two notices posted below share this due time, five seconds ahead. The first is given no
  // text, the second a localized one.
  DateTime soon = GameClock::UtcNow() + TimeSpan::Seconds(5);
  LocalNotificationsPlugin::PostNotification(NotificationType::BONUS_CREDITS, soon, std::nullopt,
                                             Json::MakeMap({{"notification_type", "1"}}));
  LocalNotificationsPlugin::PostNotification(NotificationType::VIP_FRIDAY, soon,
                                             Localization::Localize("NM2_DAILY_4"),
                                             Json::MakeMap({{"notification_type", "4"}}));
  ScheduleNotificationManager::ScheduleHackedNotifications();
  ScheduleNotificationManager::ScheduleHackedMachinNotifications();
}

// The callbacks keep the pointer and use it whenever the row is read or changed, so it must point
// to something that lasts, such as the static fields passed below.
StaffOption& AddSpeed(StaffPage& page, const char* label, float* scale) {
  return page.Number(
      label, [scale] { return Decimal(*scale); }, [scale](Decimal to) { *scale = to.ToFloat(); });
}

const StaffOptions generalOptions(kGeneralPage, [](StaffPage& page) {
  page.Title("General").ListedUnder("QA Hacks", 0);
  page.Category("Machines");
  page.Button("Machine Select...", [] { HackMachinesWindow::Open(true); });

  page.Category("Launguages");
  std::vector<std::string> choices;
  for (const char* code : kLanguages) choices.push_back(AsChoice(code));
  page.Choice("Language", choices, CurrentLanguageChoice,
              [](std::string choice) { LanguageClicked(Replace(choice, "_", "-")); })
      .Sort(2);

  page.Category("Toggle Pause Button");
  page.Button("Toggle Pause Button", [] {
    Object* button = DebugConsole_Instantiator::Instance()->PauseButton();
    if (button) button->SetActive(!button->IsOn());
  });
  page.Category("Toggle Build Info");
  page.Button("Toggle Build Info", [] { TMRBuildBranchDisplay::Instance()->Toggle(); });
  page.Category("Track As WhiteListed");
  page.Toggle(
      "Tracking", [] { return CompanyDevices::TrackingAllowed; },
      [](bool) { CompanyDevices::SwitchDevice(); });
  page.Category("Memory Bloat");
  page.Button("!CRASH!", [] {
    DebugMessageDisplay::DisplayMessage("BLOATING...", 3);
    DebugConsole_Instantiator::Instance()->StartBloatTheMemory();
  });
  page.Category("Push Notifications");
  page.Button("Push Notifications", PostTestNotifications);

  page.Category("Time Cheat");
  AddSpeed(page, "Fast Speed Multiplier", &UIButtonEventSpeedUpTIme::fastTimeScale).Range(2, 30, 2);
  AddSpeed(page, "Slow Speed Multiplier", &UIButtonEventSpeedUpTIme::slowTimeScale)
      .Range(0.1, 0.9, 0.1);

  page.Category("SDKs Version");
  page.Button("Copy to clipboard", [] {
    if (auto* tracker = SdkVersionsTracker::IfMade()) tracker->CopyToClipboard();
  });
  page.Button("Upload info", [] {
    if (auto* tracker = SdkVersionsTracker::IfMade()) tracker->TrackingRequest();
  });
});

const StaffOptions languageOptions("DebugOPtions_Languages", [](StaffPage& page) {
  // The first argument repeats the category name on the general page letter for letter; rename
  // both together. The 3 follows the 2 of the language choice there.
  page.Title("Languages").ListedUnder("Launguages", 3, "Choose Langauge...", kGeneralPage);
  page.Category("Languages");
  page.Value("Language:", [] { return Localization::Localize("Keys"); });
  for (const char* code : kLanguages) page.Button(code, [code] { LanguageClicked(code); });
  page.Category("Picker");
  page.Button("Languages With Texts...", [] {
    StaffSlots::HidePanel();
    // The search includes inactive objects because the picker may still be switched off at this
    // point, and is switched on here.
    Scenes::FindClass("LanguageRadioButtons", Inactive::Include)->SetActive(true);
  });
});

}  // namespace
