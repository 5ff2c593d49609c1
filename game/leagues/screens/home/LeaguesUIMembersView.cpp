#include "game/leagues/screens/home/LeaguesUIMembersView.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesUIMembersView, UIListViewController)
REGISTER_COMPONENT(LeaguesUIRemovePlayerConfirmDialog, Component)

void LeaguesUIMembersView::Describe(ClassTable<LeaguesUIMembersView>& t) {
  using V = LeaguesUIMembersView;
  t.Field("showRequestsLeadersOptions", &V::showRequestsLeadersOptions);
  t.Field("myMainGuildView", &V::myMainGuildView).Field("MVPsView", &V::MVPsView);
}

void LeaguesUIMembersView::Refresh(int guildId) { currentGuildId = guildId; }

void LeaguesUIRemovePlayerConfirmDialog::Describe(ClassTable<LeaguesUIRemovePlayerConfirmDialog>&) {
}
void LeaguesUIRemovePlayerConfirmDialog::ShowDialog(const GuildMemberRef&) {}
