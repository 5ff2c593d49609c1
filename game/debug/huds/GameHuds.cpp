// Windows of text about the game around the machine: windows, settings, events, notices.
#include "core/Text.h"
#include "game/app/data/DataUtilities.h"
#include "game/debug/huds/GameFacts.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/reels/screen/FullScreenManager.h"
#include "game/staff/HudRow.h"
#include "game/storage/KnobsModel.h"
#include "game/tracking/LogStash.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/input/Pointer.h"
#include "runtime/widgets/Widget.h"

// Builds the staff windows' texts on open windows, tracked events, settings and notifications, and
// offers each as a row. A row is given a function, not a finished text, so the text is put
// together anew at each call. LastHit also remembers: its static reference keeps the last pressed
// widget between calls, and a call made while nothing is pressed leaves it as it was.
std::string GameFacts::LastHit() {
  static Ref<Widget> hit;
  if (Widget* pressed = Pointer::Pressed()) hit = pressed;
  return hit ? Replace(hit->Owner()->Path(), "\"", "") : "None";
}

namespace {

// A log under the facts, in smaller letters.
std::string SmallPrint(const char* colour, std::string_view log) {
  return Str("<color=", colour, "><size=75%>", log, "</size></color>");
}

std::string getDataInDBEvents() {
  std::string text = "Tracked Events\n";
  // The events come grouped by back end, so one named web puts its events under the heading WEB.
  for (const auto& [backEnd, events] : LogStash::GetEverything()) {
    text += Str("\n ", ToUpper(backEnd), ": \n");
    for (const TrackedEvent& event : events) text += Str("\n--> ", event.ToString(), "\n");
  }
  return text;
}

std::string getKnobsData() { return PrettyPrint::printJSON(KnobsModel::getKnobsData()); }

std::string getLocalNotifcationsString() {
  return SmallPrint("#BDFD08", LocalNotificationsPlugin::GetLog());
}

std::string getQueuedWindowsString() {
  auto* windows = dynamic_cast<OtherWindowsManager*>(AbstractWindowsManager::Instance());
  // The counts, names and log are those of OtherWindowsManager. A manager of another class, or
  // none, makes the cast null and the text empty.
  if (!windows) return "";
  return Format(
             "<color=#AAFFBB>Active: </color>{0}  <color=#77BB55>Queued: </color>{1}\n\n"
             "<color=#AAFFBB>{2}</color>\n<color=#77BB66>{3}</color>\n",
             {windows->GetActiveWindowsCount(), windows->GetQueuedWindowsCount(),
              windows->GetActiveWindowNames(), windows->GetQueuedWindowNames()}) +
         SmallPrint("#D5CF01", windows->GetLog());
}

// MachineHuds.cpp and PlayerHuds.cpp register under the same key, and the sort numbers run across
// the three files: 1 and 2 there, 3 here, 10 there. Look at them together before numbering a new
// row.
const StaffOptions gameHuds("DebugOptions_DebugHUDs", [](StaffPage& page) {
  page.Category("Debug HUDs");
  AddHud(page, "Full Screen Stack", FullScreenManager::GetDebugFullScreenStack,
         "Full Screen Toggles")
      .Sort(3);
  AddHud(page, "Debug Events", getDataInDBEvents).Sort(53);
  AddHud(page, "Knobs Info HUD", getKnobsData).Sort(54);
  AddHud(page, "LPNs", getLocalNotifcationsString, "Local Push Notifications").Sort(101);
  page.Category("UI");
  AddHud(page, "Queued Windows", getQueuedWindowsString).Sort(100);
  AddHud(
      page, "Last Hit Collider", [] { return "LastHit: " + GameFacts::LastHit(); },
      "Last Hit Window")
      .Sort(101);
});

}  // namespace
