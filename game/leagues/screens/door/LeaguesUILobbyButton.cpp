#include "game/leagues/screens/door/LeaguesUILobbyButton.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesUILobbyButton, Component)

void LeaguesUILobbyButton::Describe(ClassTable<LeaguesUILobbyButton>&) {}
LeaguesButtonState LeaguesUILobbyButton::DetermineState() {
  return LeaguesButtonState::no_initial_response;
}
