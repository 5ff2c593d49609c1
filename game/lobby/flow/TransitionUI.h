#pragma once
// The curtain between two scenes: the scenery of the machine that opens, with its name and what it
// is about, or the hall of the lobby or the clubs. It falls on kLevelLoadingSoon,
// kMenuLoadingSoon and kOtherLevelLoadingSoon, and rises when the next scene is ready. The
// lobby's info buttons show the same picture with a way back.
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/TemplateSingleton.h"

class MachineStatsCluster;
class Sprite;
struct LevelDefinition;
struct Notification;

class TransitionUI : public TemplateSingleton<TransitionUI> {
 public:
  static void Describe(ClassTable<TransitionUI>& t);
  void OnCreated() override;
  void OnFrame() override;

  Ref<Object> curtain, loadingGraphic, clubsHint;
  Ref<Sprite> scenery;
  Ref<MachineStatsCluster> machineStatsCluster;

  static constexpr float kFall = 0.28f;  // seconds until it is down
  bool IsActivated() const { return isActivated_; }
  static void ShowTransitionInfo(const std::string& machine);
  void Play();  // from there
  void DeactivateAllTransitions();
  static std::string SceneryOf(const std::string& machine);

  void OnLevelLoadingSoon();
  // With the "seconds" until then, for which what is left behind has something to show. Taps are
  // caught at once.
  void OnMenuLoadingSoon(const Notification& notice);
  void OnOtherLevelLoadingSoon() { Activate(nullptr, false); }
  void OnClubsLoading();
  void SceneIsReady();

 private:
  void Activate(const LevelDefinition* machine, bool asInfo, float wait = 0);
  void SetState(bool activated, bool info);
  Routine RaiseWhenDrawn();
  void Raise();

  bool isActivated_ = false;  // between two scenes
  bool isInfo_ = false;
};
