#pragma once
// What the club's events have earned and the player hasn't collected, paid in one go.
#include "game/leagues/model/LeagueEvent.h"
#include "game/ui/lists/UIListViewController.h"

class Button;

// The rewards one by one; its rows are lists/EventRewardRow.
class LeaguesUIEventRewardListView : public UIListViewController {
 public:
  static void Describe(ClassTable<LeaguesUIEventRewardListView>&) {}
  void ShowRewardsList(const LeagueEventRewards& rewards);

 private:
  void SetupGridItem(int i) override;
  LeagueEventRewards eventRewards;
};

class LeaguesUIEventRewardsPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIEventRewardsPopup>& t);
  Ref<Button> CollectButton;
  Ref<LeaguesUIEventRewardListView> listVewController;
  Ref<Object> coinStartpos;

  void Show();  // nothing without rewards; while it is open it follows them
  void OnCollectClicked();

  void OnCreated() override;
  void OnDisabled() override;

 private:
  void AfterCollect();

  LeagueEventRewards eventRewards;
  bool isClicked = false;
};
