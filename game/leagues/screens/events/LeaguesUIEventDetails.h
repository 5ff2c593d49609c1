#pragma once
// The window of one club event: its stages with their rewards, who has won most for it, and the way
// to its machine.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
class LeagueEventTrack;
class LeaguesUIEventMvpGridItem;
class Sprite;
struct LeagueEvent;
struct LevelDefinition;
struct Notification;

class LeaguesUIEventDetails : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIEventDetails>& t);
  Ref<Label> descriptionText;
  Ref<Sprite> machineImage, scenery;
  Ref<LeagueEventTrack> track;
  std::vector<Ref<Label>> stageRewardPoints, stageRewardCoins, sliderRewardTipsTexts;
  Ref<Button> playNowButton;
  Ref<Object> mvpGroup, noMvps;
  std::vector<Ref<LeaguesUIEventMvpGridItem>> mvps;

  void Show(const LeagueEvent* event);  // none: as it was
  void PlayNowClicked();

  void OnStart() override;
  void OnDisabled() override { StopWaiting(); }

 private:
  void ShowAgain();
  void ShowRewards(const LeagueEvent& event);
  void ShowMvps(const LeagueEvent& event);
  void ShowButton();
  void AssetLoadingProgress(const Notification& notice);
  void StopWaiting();

  const LevelDefinition* currentLevelDefinition = nullptr;
  std::string eventToShowMachine;
  bool isDownloadingMachine = false;
};
