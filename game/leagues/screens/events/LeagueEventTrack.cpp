/*
 * Turns an event's coins and stage into fractions from 0 to 1, for its own bar and for other
 * screens through the static ProgressOf. Show places the goals, marks the stages and sets the bar;
 * a caller that animates the bar can use the first two steps alone.
 */
#include "game/leagues/screens/events/LeagueEventTrack.h"

#include <algorithm>

#include "game/leagues/model/LeagueEvent.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/ProgressBar.h"

REGISTER_COMPONENT(LeagueEventTrack, Component)

void LeagueEventTrack::Describe(ClassTable<LeagueEventTrack>& t) {
  using T = LeagueEventTrack;
  t.Field("bar", &T::bar).Field("from", &T::from).Field("to", &T::to).Field("goals", &T::goals);
  t.Field("checks", &T::checks).Field("numbers", &T::numbers).Field("tips", &T::tips);
}

// How far `value` has come on its way; a way without a length is done.
static float PartOf(const Decimal& value, const Decimal& start, const Decimal& end) {
  // Also keeps the division below from meeting a zero length.
  if (end <= start) return 1;
  return std::clamp(((value - start) / (end - start)).ToFloat(), 0.f, 1.f);
}

// Stage -1 stands for the start of the way, so the first stage runs from 0 to its own goal.
static Decimal TargetOf(const LeagueEvent& event, int stage) {
  return stage < 0 ? 0 : LeaguesEconomy::GetReqForEvent(stage, event.Level);
}

float LeagueEventTrack::ProgressOf(const LeagueEvent& event) {
  if (event.IsComplete()) return 1;
  return PartOf(event.GetCoins(), 0, TargetOf(event, LeagueEvent::kStages - 1));
}

float LeagueEventTrack::ProgressOf(const LeagueEvent& event, int stage) {
  // The event's stage decides before its coins do: earlier stages are full and later ones empty.
  if (stage != event.Stage) return stage < event.Stage ? 1 : 0;
  // With goals at 100 and 300, 150 coins in the second stage give (150 - 100) / (300 - 100) =
  // 0.25.
  return PartOf(event.GetCoins(), TargetOf(event, stage - 1), TargetOf(event, stage));
}

void LeagueEventTrack::Show(const LeagueEvent& event) {
  PlaceGoals(event);
  ShowStages(event);
  bar->SetValue(ProgressOf(event));
}

void LeagueEventTrack::PlaceGoals(const LeagueEvent& event) {
  const Vec2 start = from->Position().XY(), way = to->Position().XY() - start;
  const Decimal end = TargetOf(event, LeagueEvent::kStages - 1);
  for (int stage = 0; stage < std::ssize(goals); ++stage) {
    // Goals sit in proportion to their coins: one at 100 of 400 lies a quarter of the way along.
    goals[stage]->SetPosition(start + way * PartOf(TargetOf(event, stage), 0, end));
  }
}

void LeagueEventTrack::ShowStages(const LeagueEvent& event) {
  auto show = [](const std::vector<Ref<Object>>& marks, auto isShown) {
    for (int stage = 0; stage < std::ssize(marks); ++stage) marks[stage]->SetActive(isShown(stage));
  };
  show(checks, [&](int stage) { return stage < event.Stage; });
  show(numbers, [&](int stage) { return stage >= event.Stage; });
  show(tips, [&](int stage) { return stage == event.Stage; });
}
