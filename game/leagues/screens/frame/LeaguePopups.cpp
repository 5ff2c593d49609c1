#include "game/leagues/screens/frame/LeaguePopups.h"

#include "game/leagues/screens/frame/LeaguesUITabManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LeaguesUIMessagePopup, Component)
REGISTER_COMPONENT(LeaguesUIHelpPopup, Component)

void LeaguesUIMessagePopup::Describe(ClassTable<LeaguesUIMessagePopup>& t) {
  t.Field("messageBody", &LeaguesUIMessagePopup::messageBody);
}

void LeaguesUIMessagePopup::ShowMessage(const std::string& message) {
  if (messageBody) messageBody->SetText(message);
  SetActive(true);
}

void LeaguesUIHelpPopup::Describe(ClassTable<LeaguesUIHelpPopup>& t) {
  t.Field("helpTabManager", &LeaguesUIHelpPopup::helpTabManager);
}

void LeaguesUIHelpPopup::SelectTab(int index) {
  if (helpTabManager) helpTabManager->EnableTab(index);
}
