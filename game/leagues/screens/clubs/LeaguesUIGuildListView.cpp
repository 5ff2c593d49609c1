#include "game/leagues/screens/clubs/LeaguesUIGuildListView.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesUIGuildListView, UIListViewController)

void LeaguesUIGuildListView::Describe(ClassTable<LeaguesUIGuildListView>& t) {
  using V = LeaguesUIGuildListView;
  t.Field("viewType", &V::viewType).Field("updateOnEnable", &V::updateOnEnable);
  t.Field("listenForGuildListUpdate", &V::listenForGuildListUpdate);
}

void LeaguesUIGuildListView::SetupUI() {}
