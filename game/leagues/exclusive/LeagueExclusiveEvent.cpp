/*
 * Copies a server event's times and names, then reads its JSON for the club machines and the
 * highlight schedule, from which it picks the machine to highlight at that moment.
 */
#include "game/leagues/exclusive/LeagueExclusiveEvent.h"

#include "game/app/time/GameClock.h"

void LeagueExclusiveEvent::UpdateData(const GameEventV2& serverEvent) {
  timeStart = serverEvent.timeStart;
  timeEnd = serverEvent.timeEnd;
  timeExpire = serverEvent.timeExpire;
  id = serverEvent.id;
  serverTimestamp = serverEvent.serverTimestamp;
  machineName = serverEvent.machineName;

  const Json data = Json::Parse(serverEvent.eventDataJson);
  // The present value is the fallback, so a missing key changes nothing.
  IconEnabled = data["icon-enabled"].AsBool(IconEnabled);
  Days = data["days"].AsInt(Days);
  if (data["machines"].IsList()) LeagueExclusiveMachines.clear();
  for (const Json& machine : data["machines"].Items()) {
    LeagueExclusiveMachines.push_back(machine.AsText());
  }
  if (!data["machines_highlight"].IsMap()) return;
  HighlightSchedule.clear();
  for (const auto& [machine, start] : data["machines_highlight"].Entries()) {
    // An entry whose start can't be read is skipped, and the others still count.
    if (auto from = DateTime::Parse(start.AsText())) HighlightSchedule.emplace_back(machine, *from);
  }
  HighlightedMachine = GetHighlightedMachine();
}

// Where the times of two overlap, the one that the server lists first.
std::string LeagueExclusiveEvent::GetHighlightedMachine() const {
  const DateTime now = GameClock::UtcNow();
  for (const auto& [machine, start] : HighlightSchedule) {
    // Both ends belong to the span: with 14 days, a start on the 1st at noon lasts through noon on
    // the 15th.
    if (start <= now && now <= start + TimeSpan::Days(Days)) return machine;
  }
  return {};
}
