#pragma once
// The way of a club event to its end: a bar with the goals of its three stages on it.
//
//   <LeagueEventTrack bar="#Bar" from="#Start" to="#End" goals="#One #Two #Three"/>
//   track->Show(event);
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class ProgressBar;
struct LeagueEvent;

class LeagueEventTrack : public Component {
 public:
  static void Describe(ClassTable<LeagueEventTrack>& t);
  static float ProgressOf(const LeagueEvent& event);             // all of it, 0 to 1
  static float ProgressOf(const LeagueEvent& event, int stage);  // one stage of it

  Ref<ProgressBar> bar;
  Ref<Object> from, to;                      // the bar's ends
  std::vector<Ref<Object>> goals;            // moved to where they belong between the ends
  std::vector<Ref<Object>> checks, numbers;  // of stages that are done, and of the others
  std::vector<Ref<Object>> tips;             // of the stage that is being played

  void Show(const LeagueEvent& event);
  void PlaceGoals(const LeagueEvent& event);
  void ShowStages(const LeagueEvent& event);
};
