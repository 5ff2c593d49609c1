/*
 * Shows the bonus for a first club and pays it when the player collects. OnEnabled fills the
 * window and brings up the bank; OnCollectClicked then either sends coins there or puts it away,
 * and closes the window.
 */
#include "game/leagues/screens/events/LeaguesUIFirstGuildPopup.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/badges/LeaguesAvatarManager.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesUIFirstGuildPopup, Component)

void LeaguesUIFirstGuildPopup::Describe(ClassTable<LeaguesUIFirstGuildPopup>& t) {
  t.Field("coinStartPos", &LeaguesUIFirstGuildPopup::coinStartPos);
  t.Call("OnCollectClicked", &LeaguesUIFirstGuildPopup::OnCollectClicked);
}

void LeaguesUIFirstGuildPopup::OnEnabled() {
  const GuildRef club = LeaguesManager::DAO()->MyGuild();
  auto* frame = Get<WindowFrame>();
  frame->SetAmount(LeaguesEconomy::Numbers().FirstGuildBonus);
  // Without a club the amount is still set, but picture and text stay as they were.
  if (club) {
    frame->SetPicture(LeaguesUIGuildAvatarHandler::GetGuildSpriteByID(club->AvatarId));
    frame->SetText(Format(Localization::Localize("league_first_club_text"), {club->Name}));
  }
  if (auto* screen = LeaguesUIMainManager::Instance()) screen->ShowBank();
}

void LeaguesUIFirstGuildPopup::OnCollectClicked() {
  // The result decides what is seen: with nothing paid no coins fly, so the bank that OnEnabled
  // brought up has to be hidden here.
  const bool isPaid = LeaguesManager::DAO()->CollectFirstGuildReward() > 0;
  auto* screen = LeaguesUIMainManager::Instance();
  auto* coins = CoinsEffectsManager::Instance();
  if (isPaid) {
    coins->PlayEffect(coinStartPos, screen ? screen->collectCoinsPos.Get() : nullptr, true, 2.5f);
  } else {
    coins->HideBank();
  }
  SetActive(false);
}
