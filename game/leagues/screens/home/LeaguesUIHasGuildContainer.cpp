#include "game/leagues/screens/home/LeaguesUIHasGuildContainer.h"

#include "game/leagues/screens/frame/LeaguesUITabManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesUIHasGuildContainer, Component)

void LeaguesUIHasGuildContainer::Describe(ClassTable<LeaguesUIHasGuildContainer>& t) {
  using C = LeaguesUIHasGuildContainer;
  t.Field("normalTabManager", &C::normalTabManager);
  t.Field("officerTabManager", &C::officerTabManager);
}

void LeaguesUIHasGuildContainer::SetContainerTab(int index) {
  if (normalTabManager) normalTabManager->EnableTab(index);
}
