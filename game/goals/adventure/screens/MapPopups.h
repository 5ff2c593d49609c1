#pragma once
// The three windows of the map: the choice of a machine, the reward, and the journey's end.
#include <vector>

#include "game/app/bus/Notice.h"
#include "game/goals/adventure/screens/ChallengeTypeUI.h"

class AdventureModeMap;
class Button;
class Sprite;
struct Notification;

class MapMachineButton : public Component {
 public:
  static void Describe(ClassTable<MapMachineButton>& t);
  Ref<Button> button;
  Ref<ChallengeTypeUI> taskTypeGO;
  Ref<Sprite> machineLogo, scenery;
  Ref<Object> progress;  // a bar, once the goal is begun

  void LoadMachine(const AdventureChallenge::AdventureMachine& task);
  void OnCreated() override;

 private:
  void Refresh();
  void OnClickMachine();
  void AssetLoadingProgress(const Notification& notice);
  bool IsBarredByFreeTime() const;

  AdventureChallenge::AdventureMachine machine;
  bool isDownloadingMachine = false;
};

class MapMachinesPopup : public Component {
 public:
  static void Describe(ClassTable<MapMachinesPopup>& t);
  std::vector<Ref<MapMachineButton>> machineButtons;
  float cellWidth = 400;

  void LoadChallenge(const AdventureChallenge& challenge);
};

class ChallengeRewardPopup : public Component {
 public:
  static void Describe(ClassTable<ChallengeRewardPopup>& t);
  Ref<AdventureModeMap> map;
  Ref<Button> collectButton;
  Ref<Object> charParentGO;

  void OnEnabled() override;

 private:
  void OnCollectButton();
  void CloseCollectPopup();
};

class AdventureModeCompletePopup : public Component {
 public:
  void OnEnabled() override;
};

inline constexpr Notice<> kChallengeCompleted{"OnChallengeCompleted"};
