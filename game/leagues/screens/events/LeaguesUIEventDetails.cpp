#include "game/leagues/screens/events/LeaguesUIEventDetails.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesUIEventDetails, Component)

void LeaguesUIEventDetails::Describe(ClassTable<LeaguesUIEventDetails>&) {}
void LeaguesUIEventDetails::Show(const LeagueEvent*) { SetActive(true); }
