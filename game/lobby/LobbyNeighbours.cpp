// What the catalogue and the lobby answer to the floors below.
#include "game/engine/controller/SpinNeighbours.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/MachineUnlockedShowNextWindow.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Neighbours.h"
#include "game/ui/buttons/InGameLoadLevel.h"
#include "game/ui/scenes/TMRWrapper.h"

// Besides answering questions about the catalogue, this fills MachineSwitchSlots, through which
// code below can change the machine, start the transition and report the switch without knowing
// LevelManager or the lobby.
FILL_SLOTS {
  MachineSlots::currentLevelName = &LevelManager::currentLevelName;
  MachineSlots::levelNames = [] {
    std::vector<std::string> names;
    // Only visible levels are named, in the order in which VisibleLevels gives them.
    for (const LevelDefinition* level : LevelManager::Instance()->VisibleLevels()) {
      names.push_back(level->levelName);
    }
    return names;
  };
  MachineSlots::ShowNewlyUnlocked = &MachineUnlockedShowNextWindow::ShowFor;
  VisitSlots::MachinePlacement = [](const std::string& level) {
    return LevelManager::Instance()->IndexOfMachineWithName(level);
  };
  VisitSlots::IsMachineNew = [] {
    // Looks up the current level at the time of the call, so the answer follows a switch of
    // machine.
    return LevelManager::isMachineNew(LevelManager::CurrentLevel());
  };
  MachineSlots::unlockedAt = &LevelManager::getNewlyUnlockedMachine;
  SceneSlots::TransitionStarted.Add(
      MachineStateManager_03::IfThere<&MachineStateManager_03::HandleSceneTransitionStarted>());
  SceneSlots::TransitionStarted.Add([] { LevelManager::Instance()->ClearCachedLevels(); });

  MachineSwitchSlots::SetCurrentLevel = [](const std::string& level) {
    // The second argument is fixed here; callers of the slot can choose only the level.
    return LevelManager::Instance()->SetCurrentLevel(level, true);
  };
  MachineSwitchSlots::StartTransitionToLevel = [](float delay) {
    LevelManager::Instance()->StartTransitionToLevel(delay);
  };
  MachineSwitchSlots::vipReqLevel = [](const std::string& level) {
    const LevelDefinition* definition = LevelManager::getLevelDefinition(level);
    // A name without a definition gives 0, the same as a level that requires 0, so callers can't
    // tell the two apart.
    return definition ? definition->vipReqLevel : 0;
  };
  MachineSwitchSlots::gameLogo = [](const std::string& level) { return "lobby/" + level; };
  MachineSwitchSlots::Switched = [](const std::string& level) {
    // Passes the switch on to a list of slots, so several features can listen. The list is read at
    // the moment of the switch, which also reaches listeners added after this filling.
    LobbySlots::MachineLaunched(level);
  };
  MachineSwitchSlots::HideBottomStatusBar = [] {
    // The controls may not exist at that moment, and then there is nothing to hide.
    if (GameControlUI* controls = GameControlUI::Instance()) {
      controls->HideStatusBar(ControlsType::BottomStatusBar);
    }
  };
}
