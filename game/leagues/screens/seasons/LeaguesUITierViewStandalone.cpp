#include "game/leagues/screens/seasons/LeaguesUITierViewStandalone.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesUITierViewStandalone, Component)

void LeaguesUITierViewStandalone::Describe(ClassTable<LeaguesUITierViewStandalone>&) {}
void LeaguesUITierViewStandalone::Setup(int) {}
