#pragma once
// The curtain between two scenes: the scenery of the machine that opens, with its name and what it
// is about, or the hall of the lobby or the clubs. It falls on "OnLevelLoadingSoon",
// "OnMenuLoadingSoon" and "OnOtherLevelLoadingSoon", and rises when the next scene is ready. The
// lobby's info buttons show the same picture with a way back.
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/TemplateSingleton.h"

class MachineStatsCluster;
class Sprite;
struct LevelDefinition;

class TransitionUI : public TemplateSingleton<TransitionUI> {
 public:
  static void Describe(ClassTable<TransitionUI>& t);
  void OnCreated() override;
  void OnFrame() override;

  Ref<Object> curtain, loadingGraphic, clubsHint;
  Ref<Sprite> scenery;
  Ref<MachineStatsCluster> machineStatsCluster;

  bool IsActivated() const { return isActivated_; }
  static void ShowTransitionInfo(const std::string& machine);
  void Play();  // from there
  void DeactivateAllTransitions();
  static std::string SceneryOf(const std::string& machine);

  void OnLevelLoadingSoon();
  void OnMenuLoadingSoon() { Activate(nullptr, false); }
  void OnOtherLevelLoadingSoon() { Activate(nullptr, false); }
  void OnClubsLoading();
  void SceneIsReady();

 private:
  void Activate(const LevelDefinition* machine, bool asInfo);
  void SetState(bool activated, bool info);
  Routine RaiseWhenDrawn();
  void Raise();

  bool isActivated_ = false;  // between two scenes
  bool isInfo_ = false;
};
