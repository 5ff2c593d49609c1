#pragma once
// The machines of the lobby: makes a display for each that the catalogue lists, says how it
// stands, keeps them in order, fetches what is missing, and plays the one that is tapped.
//
// Whatever changes how a machine stands (a level, an event, a purchase) asks for
// OnCheckMachineButtonStates.
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/bus/Notification.h"
#include "game/app/scenes/StaticSceneLoadProgress.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/lobby/row/MachineButtonState.h"

class MachineButtonSliderController;
class MachineDisplayRoot_03;
struct LevelDefinition;

class MachineStateManager_03 : public SceneSingleton<MachineStateManager_03>,
                               public SceneInitComponent {
 public:
  static void Describe(ClassTable<MachineStateManager_03>& t);
  void InitSceneSingleton() override;
  void OnFrame() override;
  void OnAppFocus(bool focused) override;
  bool IsComplete() const override { return finishedPopulating_; }
  void HandleSceneTransitionStarted() { StopAll(); }

  Ref<MachineButtonSliderController> sliderController;
  std::string machineDisplayTemplate = "lobby/MachineDisplay";

  // --- how machines stand
  void OnCheckMachineButtonStates();
  static MachineButtonState StateOf(const LevelDefinition& level);
  static bool StateGreaterPriorityThan(MachineButtonState current, MachineButtonState target) {
    return current < target;
  }
  MachineDisplayRoot_03* GetAMachineForLevel(std::string_view machine) const;
  bool MachineExists(std::string_view machine) const { return GetAMachineForLevel(machine); }
  const auto& MachineButtons() const { return machineButtons_; }
  void RemoveMachine(const std::string& machine);

  // --- downloads
  static bool AutoDownload();  // in one variant the player starts them
  void DownloadMachineByName(const std::string& machine);
  void QACK_DownloadMachines();  // all that are missing
  void NotifyMachineDownloaded(const std::string& machine);
  void AssetLoadingProgress(const Notification& notice);
  void OnNoConnectionPopupEvent(const Notification& notice);  // "try again"

  // --- the way into a machine
  void ClickAMachine(const std::string& machine);  // once, and when the lobby stands
  // These ask no gate. When the catalogue has accepted the machine, a tournament takes its price
  // and the screen that offered it goes.
  Routine LaunchLevel(std::string machine) { return Launch(std::move(machine), {}); }
  void RunLaunchLevelSequence(const std::string& machine) { Start(LaunchLevel(machine)); }
  void LaunchTournamentSlot(const std::string& machine, const Decimal& price);
  void LaunchBYOCMachine(const std::string& machine);
  void AllowMachineLaunching(bool allowed) { allowMachineLaunching_ = allowed; }
  bool isMachineLaunchingAllowed() const { return allowMachineLaunching_; }
  // Needs no lobby. False while another change of the scene is under way.
  static bool LaunchMachineFromAnyScene(const std::string& machine);

  // Which machine stands in the middle at first, instead of the last one played.
  void OverrideCenterOnMachine(const std::string& machine);  // or a part of a card's name
  void RunCenterOnMachine() { Start(CenterOnMachine()); }

 private:
  struct Entry {
    bool fromTournaments = false;
    std::optional<Decimal> price;
  };

  Routine PopulateMachineButtons();
  Routine CheckMachineStates();
  bool CheckMachineState(MachineDisplayRoot_03* display);  // true when something changed
  Routine CenterOnMachine();
  Object* FindCenter() const;  // none: the start of the row
  void PrepareArt(float reach);
  Routine Launch(std::string machine, Entry entry);
  bool GoesBefore(const Object* a, const Object* b) const;

  std::map<std::string, Ref<MachineDisplayRoot_03>, std::less<>> machineButtons_;
  std::string machineCenterOverride_;
  std::optional<float> opensAt_;  // the row, until the player turns it; none by a feature's wish
  bool allowMachineLaunching_ = false;
  bool levelIsLoading_ = false;
  bool finishedPopulating_ = false;
  bool updateRequestedWhilePopulating_ = false;
  std::set<std::string> prepared_;  // machines whose art was asked for
};
