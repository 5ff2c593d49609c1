// What the catalogue and the lobby answer to the floors below.
#include "game/engine/controller/SpinSlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/MachineUnlockedShowNextWindow.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/PlayerSlots.h"
#include "game/ui/scenes/TMRWrapper.h"

// Dependencies run one way: code below calls through slots, and the lobby puts its functions into
// them here, so that code needs no header of the lobby.
FILL_SLOTS {
  MachineSlots::currentLevelName = &LevelManager::currentLevelName;
  MachineSlots::levelNames = [] {
    // Built afresh on each call and returned by value, so a caller holds a list of its own that
    // doesn't follow later changes. Levels that aren't visible are left out.
    std::vector<std::string> names;
    for (const LevelDefinition* level : LevelManager::Instance()->VisibleLevels()) {
      names.push_back(level->levelName);
    }
    return names;
  };
  MachineSlots::ShowNewlyUnlocked = &MachineUnlockedShowNextWindow::ShowFor;
  VisitSlots::MachinePlacement = [](const std::string& level) {
    // The instance is fetched when the slot is called, not when it is filled.
    return LevelManager::Instance()->IndexOfMachineWithName(level);
  };
  VisitSlots::IsMachineNew = [] {
    // Takes no name, unlike MachinePlacement: the answer is about the current level.
    return LevelManager::isMachineNew(LevelManager::CurrentLevel());
  };
  MachineSlots::unlockedAt = &LevelManager::getNewlyUnlockedMachine;
  SceneSlots::TransitionStarted.Add(
      MachineStateManager_03::IfThere<&MachineStateManager_03::HandleSceneTransitionStarted>());
  SceneSlots::TransitionStarted.Add([] { LevelManager::Instance()->ClearCachedLevels(); });
}
