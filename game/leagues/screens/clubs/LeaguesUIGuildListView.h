#pragma once
// Every list of clubs, of one of six kinds.
#include "core/Enum.h"
#include "game/ui/lists/UIListViewController.h"

class ScrollView;

NAMED_ENUM(GuildsListType, open, search, ranking, season_end_ranking, ranking_tier, invites)

class LeaguesUIGuildListView : public UIListViewController {
 public:
  static void Describe(ClassTable<LeaguesUIGuildListView>& t);
  GuildsListType viewType = GuildsListType::open;
  bool updateOnEnable = true, listenForGuildListUpdate = true;
  std::function<void(ScrollView*)> OnGuildListFinishedUIUpdate;

  void SetupUI();  // makes or refills the rows
};
