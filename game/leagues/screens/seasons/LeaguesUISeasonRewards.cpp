#include "game/leagues/screens/seasons/LeaguesUISeasonRewards.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesUISeasonRewards, Component)

void LeaguesUISeasonRewards::Describe(ClassTable<LeaguesUISeasonRewards>&) {}
void LeaguesUISeasonRewards::Show() {}
