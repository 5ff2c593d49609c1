#include "game/leagues/screens/events/LeaguesUIEventRewardsPopup.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesUIEventRewardsPopup, Component)

void LeaguesUIEventRewardsPopup::Describe(ClassTable<LeaguesUIEventRewardsPopup>&) {}
void LeaguesUIEventRewardsPopup::Show() {}
