#pragma once
// The game event that keeps some of the lobby's machines for members of clubs, and puts one of them
// in the spotlight for some days.
#include <utility>

#include "game/events/GameEventV2.h"

class LeagueExclusiveEvent : public GameEventV2 {
 public:
  explicit LeagueExclusiveEvent(const GameEventV2& serverEvent) { UpdateData(serverEvent); }
  void UpdateData(const GameEventV2& serverEvent);  // what it doesn't tell stays as it was

  bool IconEnabled = false;
  int Days = 14;  // how long a machine is highlighted
  std::vector<std::string> LeagueExclusiveMachines;
  std::vector<std::pair<std::string, DateTime>> HighlightSchedule;  // from when on, in UTC
  std::string HighlightedMachine;  // by the last news; empty for none

 private:
  std::string GetHighlightedMachine() const;
};
