#pragma once
// Beside the reels: how far the club's event on this machine has come, and what is left of the
// power play. It shares its place with other goals: each announces its rank by kLeftUIUpdate,
// and gives way to a lower one.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class LeagueEventTrack;
struct LeagueEvent;
struct Notification;

class LeaguesUIEventProgressSlider : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIEventProgressSlider>& t);
  static constexpr int LEFT_UI_RANK = 2;

  Ref<Object> panel;  // all that is seen
  Ref<LeagueEventTrack> track;
  Ref<Label> powerPlayLabel;
  Ref<Object> powerPlayUI;

  void OnClick();
  void GoToClubs();

  void OnCreated() override;
  void OnStart() override;

 private:
  void DoOnDataUpdate(bool fromStart);
  void OnDataUpdate() { DoOnDataUpdate(false); }
  void OnLeagueEventRewardsUpdate();
  void SyncEventStats(const LeagueEvent& event);
  void TweenSliderValue(float value);
  void OnLeftUIUpdate(const Notification& notice);
  void UpdatePowerPlay();

  int currentEventStage = -1;
  bool hasGivenWay = false;  // for as long as this machine is played
};
