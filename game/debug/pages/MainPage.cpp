// The page that the console opens with; the other pages list themselves on it.
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/logs/EngineLogListener.h"
#include "game/debug/DebugConsole_Instantiator.h"
#include "game/staff/LoadTimer.h"
#include "game/staff/StaffPage.h"
#include "runtime/input/Clipboard.h"

// The separator is empty, so nothing is put between entries; a line break between two of them has
// to come from the entries themselves.
static void CopyErrors() { Clipboard::Write(Join(EngineLogListener::Entries(), "")); }

static const StaffOptions mainOptions(StaffPage::kMain, [](StaffPage& page) {
  page.Title("Staff Console");
  page.Category("Logs");
  page.Button("Copy Client Errors", CopyErrors);
  page.Button("Load Times", [] {
    // The HUD is given a function, not a finished text, so the load times are not read while the
    // page is being built.
    StaffSlots::ShowHud(
        "Load Times", [] { return LoadTimer::Instance()->GetLoadTimeInfo(); }, true);
  });
});

static const StaffOptions pluginOptions("DebugOptions_PluginTracker", [](StaffPage& page) {
  page.Title("Plugin Tracker").ListedUnder("ENG HACKS", 1);
  page.Category("Plugin Tracker");
  page.Button("Log Gitlog",
              [] { Log::Info("Github Log" + DebugConsole_Instantiator::GetGitlog()); });
});
