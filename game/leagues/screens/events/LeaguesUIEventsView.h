#pragma once
// The club's events, side by side: those that run, what else can be had, and those that are done.
#include "game/leagues/model/LeagueEvent.h"
#include "game/ui/lists/UIListViewController.h"

class Label;

class LeaguesUIEventsView : public UIListViewController {
 public:
  static void Describe(ClassTable<LeaguesUIEventsView>& t);
  Ref<Label> new_events_text, new_events_timer_text, weeks_points_text;

  void SetupUI();

  void OnCreated() override;
  void OnEnabled() override { SetupUI(); }

 private:
  void GetCurrentEventData();
  void SetupGridItem(int i) override;
  void UpdateLogic();

  LeagueEvents incomplete, complete;
  int showPurchaseInt = 1, showLeagueProSubscriptionInt = 0;
};
