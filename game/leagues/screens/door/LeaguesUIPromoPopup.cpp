/*
 * Puts a function in a leagues slot that opens this popup as a canvas window, so callers can raise
 * it without knowing its class. The bonus is read from the economy's numbers each time the popup
 * is enabled, and its button leads on to the clubs.
 */
#include "game/leagues/screens/door/LeaguesUIPromoPopup.h"

#include "core/Text.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LeaguesUIPromoPopup, Component)

void LeaguesUIPromoPopup::Describe(ClassTable<LeaguesUIPromoPopup>& t) {
  t.Field("coinsToGetLabel", &LeaguesUIPromoPopup::coinsToGetLabel);
  t.Call("GoToClubs", &LeaguesUIPromoPopup::GoToClubs);
}

FILL_SLOTS {
  LeaguesScreenSlots::ShowPromo = [] {
    CanvasWindowManager::Instance()->ShowCanvasMonolith<LeaguesUIPromoPopup>(128);
  };
}

void LeaguesUIPromoPopup::OnEnabled() {
  coinsToGetLabel->SetText(FormatNumber(LeaguesEconomy::Numbers().FirstGuildBonus, "#,##0"));
}

void LeaguesUIPromoPopup::GoToClubs() {
  // The popup goes away even when there is no leagues manager to open the clubs.
  SetActive(false);
  if (auto* leagues = LeaguesManager::Instance()) leagues->OpenClubScene();
}
