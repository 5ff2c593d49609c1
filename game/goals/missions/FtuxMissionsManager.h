#pragma once
// Leads a new player through five missions: the challenge tracker counts, the bar beside the reels
// shows, and a popup pays. Only newcomers who are online get them. It stands in the machine screen
// (templates/places/machine/Missions.xml).
#include "game/app/singletons/SceneSingleton.h"
#include "game/goals/missions/FtuxMissionsData.h"

class FtuxMissionsBarUI;
struct Notification;

class FtuxMissionsManager : public SceneSingleton<FtuxMissionsManager> {
 public:
  static void Describe(ClassTable<FtuxMissionsManager>& t);

  Ref<FtuxMissionsBarUI> barUI;
  FtuxMissionInfo* CurrentMission = nullptr;  // until its reward is collected

  static bool IsFeatureAvailable();
  static bool IsEnabledInGame();
  static bool CanRewardPlayer();  // no feature of the machine is due

  float GetCurrentMissionProgress() const;
  void CollectReward(bool isBonusCoinsReward);  // doubled, for a video
  static bool ShowRewardVideo();
  static void CheckMissionComplete();  // after the last, a popup says so
  void Hack_PrintCurrentMission();

  void InitSceneSingleton() override;

 private:
  bool RefreshCurrentMission();  // false when none is left
  void RegisterChallengeTracker();
  void ChallengeTaskComplete(const Notification& notice);
  Routine HandleMissionComplete();
  void OnLeftUIUpdate(const Notification& notice);
  void ShowProgress();

  bool isRewardDue_ = false;
};
