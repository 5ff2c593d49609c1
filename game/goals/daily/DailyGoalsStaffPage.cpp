// The staff's page of the daily goals.
#include "core/Text.h"
#include "game/goals/daily/DailyGoalsManager.h"
#include "game/staff/StaffPage.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/QConsts.h"
#include "game/ui/windows/WindowSlots.h"

namespace {

// Cuts each bracketed mark, so "[ff0000]Win[-] 5" becomes "Win 5". Every pass removes at least the
// two brackets, so the loop ends; an opening bracket with no closing one after it stays in the
// text.
std::string WithoutColourMarks(std::string text) {
  for (std::size_t from, to;
       (from = text.find('[')) != text.npos && (to = text.find(']', from)) != text.npos;) {
    text.erase(from, to - from + 1);
  }
  return text;
}

std::string DailyGoalInfo() {
  DailyGoalsManager* goals = DailyGoalsManager::Instance();
  const TimeSpan left = goals->remainTime();
  std::string text =
      Format(" <i>(T-{0:00}:{1:00}:{2:00})</i>\n", {left.Hours(), left.Minutes(), left.Seconds()});
  // Indexed by the current tier, which must therefore be 0, 1 or 2. All rows share that tier's
  // colour.
  constexpr const char* kColours[] = {"#ce8153", "#c3d5db", "#ffda69"};
  for (const auto& goal : goals->GetCurrentGoals()) {
    text += Str("<color=", kColours[goals->GetCurrentTier()], ">");
    // An empty slot still gives a blank line, so the rows keep their positions.
    if (goal)
      text += Str("   ", goal->completed ? "✔" : "--", "  ", WithoutColourMarks(goal->description));
    text += "</color>\n";
  }
  return text;
}

const StaffOptions dailyGoalsOptions("DebugOptions_DailyGoals", [](StaffPage& page) {
  page.Title("Daily Goals").ListedUnder("QA Hacks", 8);
  page.OnlyIf([] { return WindowSlots::CanDailyGoalsBeShown(); },
              "DailyGoals is not available here ¯\\_(ツ)_/¯");
  page.Category("Daily Goals Info");
  page.Value("Current Goals", DailyGoalInfo);

  using Goals = DailyGoalsManager;
  // The order matters: open and queued windows go first, then the hack changes the goals, and only
  // then does the popup open, so that it shows the new state. The inner lambda copies its values
  // because it runs after this set-up has returned.
  auto button = [&](const char* label, bool showsGoals, void (*hack)(Goals&)) {
    page.Button(label, [=] {
      if (auto* queue = OtherWindowsManager::Instance()) queue->ClearQueueAndDisableCurrentWindow();
      hack(*Goals::Instance());
      if (showsGoals)
        ConnectionlessPopupManager::EnableWindow("DailyGoalsPopup", QConsts::DailyGoals, true);
    });
  };
  page.Category("Daily Goals");
  button("New Day", true, [](Goals& goals) { goals.QAHACKNewDay(); });
  button("Next Goals", true, [](Goals& goals) { goals.QAHACKNextGoals(false); });
  button("Next Goals w/Email", true, [](Goals& goals) { goals.QAHACKNextGoals(true); });
  // Completing doesn't open the goals popup, unlike the buttons that bring new goals.
  button("Complete A Goal", false, [](Goals& goals) { goals.QAHACKCompleteARandomGoal(); });
  button("Complete A Tier", false, [](Goals& goals) { goals.QAHACKCompleteATier(); });
});

}  // namespace
