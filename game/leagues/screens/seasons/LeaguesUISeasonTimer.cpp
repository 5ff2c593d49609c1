/*
 * Writes the time left in the season into a label, and a localized text once it has run out. One
 * request for fresh data is made at that point.
 */
#include "game/leagues/screens/seasons/LeaguesUISeasonTimer.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LeaguesUISeasonTimer, FrameSkipper)

void LeaguesUISeasonTimer::Describe(ClassTable<LeaguesUISeasonTimer>& t) {
  t.Field("timerText", &LeaguesUISeasonTimer::timerText);
}

void LeaguesUISeasonTimer::UpdateLogic() {
  LeaguesManager* leagues = LeaguesManager::Instance();
  if (!leagues || !timerText) return;
  const TimeSpan left = leagues->GetSeasonTimeRemaining();
  // Days come first, with two digits to each part: 1 day, 2 hours, 3 minutes and 4 seconds give
  // 01:02:03:04. Exactly zero already counts as run out.
  if (left > TimeSpan()) {
    return timerText->SetText(Format("{0:00}:{1:00}:{2:00}:{3:00}",
                                     {left.Days(), left.Hours(), left.Minutes(), left.Seconds()}));
  }
  timerText->SetText(Localization::Localize("coming_soon"));
  // Once: the manager's own poll goes on asking.
  if (!std::exchange(hasRequestedUpdate, true)) leagues->RequestInitialData();
}
