// What tests the game as a whole: the sheets of game/debug/tools, and auto play.
#include "game/debug/tools/AutoPlay.h"
#include "game/debug/tools/StaffTools.h"
#include "game/staff/StaffPage.h"

static const StaffOptions toolsPage("DebugOptions_Tools", [](StaffPage& page) {
  page.Title("Test Tools").ListedUnder("QA Hacks", 24);
  page.Category("Sheets");
  // The handler keeps only the pointer to the name, so callers must pass text that lasts as long
  // as the page, as string literals do.
  auto sheet = [&](const char* label, const char* name) {
    page.Button(label, [name] {
      StaffSlots::HidePanel();
      ShowStaffTool(name);
    });
  };
  sheet("Event Audit", "AuditTracker");
  sheet("Machine Statistics", "DebugStats");

  page.Category("Auto Play");
  page.Toggle(
      "Auto Play", [] { return AutoPlaySelf::playing; },
      [](bool on) {
        // The sheet is shown for either flip, because the component to start or stop is fetched
        // from it. Reading the switch needs no sheet.
        auto* autoPlay = ShowStaffTool("AutoPlay")->Get<AutoPlaySelf>();
        on ? autoPlay->Play() : autoPlay->Stop();
      });

  page.Category("Screen");
  auto capture = [&](const char* label, void (CaptureScreen::*take)()) {
    page.Button(label, [take] {
      // The panel is hidden before the picture is asked for, not after.
      StaffSlots::HidePanel();
      (ShowStaffTool("CaptureScreen")->Get<CaptureScreen>()->*take)();
    });
  };
  capture("Capture Screen", &CaptureScreen::Capture);
  capture("Capture In 3 Seconds", &CaptureScreen::CaptureSoon);
});
