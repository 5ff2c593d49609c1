// The staff's page of the achievement levels.
#include "core/Text.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/goals/achievements/AchievementLevelingManager.h"
#include "game/staff/StaffPage.h"

namespace {

// The first line reads like "(12) NAME  1/3": the level held, then the finished tasks of the level
// after it. The second line shows the login streak's start and next times.
std::string AchievLevelInfo() {
  const auto* ladder = AchievementLevelingManager::Instance();
  if (!ladder) return "Unavailable";
  const ChallengeTracker* tracker = ChallengeTracker::Instance();
  return Str("(", ladder->CurrentLevelIndex(), ") ", ladder->CurrentLevelDefinition().Name(), "  ",
             ladder->GetProgress(), "\n", tracker->loginStreakStart().ToText(), " - ",
             tracker->loginStreakNext().ToText());
}

const StaffOptions achievementOptions("DebugOptions_Achievements", [](StaffPage& page) {
  using Ladder = AchievementLevelingManager;
  // The ladder is looked up at each press, not when the page is built, so a press without a
  // manager does nothing.
  auto button = [&](const char* label, void (*hack)(Ladder&)) {
    page.Button(label, [=] {
      if (Ladder* ladder = Ladder::Instance()) hack(*ladder);
    });
  };
  page.Title("Achievements").ListedUnder("QA Hacks", 9, "Achievement Levels");
  page.Category("Achievement Levels");
  page.Value("Info", AchievLevelInfo);
  button("RESET Levels", [](Ladder& ladder) { ladder.ResetLevel(); });
  // Finishes each open task of the level in progress; the button below stops after the first open
  // one.
  button("Finish Levels", [](Ladder& ladder) { ladder.CompleteLevel(false); });
  button("Finish Task", [](Ladder& ladder) { ladder.CompleteLevel(true); });
  // These two act on the tracker directly, so they don't go through the helper for the ladder.
  page.Button("Advance Day", [] { ChallengeTracker::Instance()->debugLoginDayAdvance(); });
  page.Button("Do Login", [] { ChallengeTracker::Instance()->PlayerReturned(); });
});

}  // namespace
