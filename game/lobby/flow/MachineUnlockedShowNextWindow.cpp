#include "game/lobby/flow/MachineUnlockedShowNextWindow.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(MachineUnlockedShowNextWindow, Component)

void MachineUnlockedShowNextWindow::Describe(ClassTable<MachineUnlockedShowNextWindow>& t) {
  using Window = MachineUnlockedShowNextWindow;
  t.Field("scenery", &Window::scenery).Field("machineSprite", &Window::machineSprite);
  t.Field("nextMachineSprite", &Window::nextMachineSprite);
  t.Field("titleLabel", &Window::titleLabel).Field("dateLockLabel", &Window::dateLockLabel);
  t.Field("nextMachineLevelLabel", &Window::nextMachineLevelLabel);
  t.Field("playNowButton", &Window::playNowButton);
  t.Field("nextMachineGroup", &Window::nextMachineGroup);
  t.Field("machineShine", &Window::machineShine);
  t.Call("onUnlockedAniFinished", &Window::onUnlockedAniFinished);
  t.Call("onPlayButtonClicked", &Window::onPlayButtonClicked).Call("Close", &Window::Close);
}

void MachineUnlockedShowNextWindow::ShowFor(int playerLevel) {
  constexpr int kPriority = 138;
  std::string machine = LevelManager::getNewlyUnlockedMachine(playerLevel);
  if (machine.empty() ||
      LevelManager::isMachineComingsoon(LevelManager::getLevelDefinition(machine))) {
    return;
  }
  auto* window = ConnectionlessPopupManager::GetWindow<MachineUnlockedShowNextWindow>();
  if (!window) return;
  window->SetGame(machine, LevelManager::getNextToBeUnlockedMachine(playerLevel));
  ConnectionlessPopupManager::EnableWindow<MachineUnlockedShowNextWindow>(kPriority, true);
}

void MachineUnlockedShowNextWindow::OnEnabled() {
  playNowButton->SetActive(false);
  nextMachineGroup->SetActive(false);
  machineShine->SetActive(true);
}

void MachineUnlockedShowNextWindow::SetGame(const std::string& gameName,
                                            const std::string& nextGameName) {
  unlockedGame = gameName;
  nextGame = nextGameName;
  const LevelDefinition* level = LevelManager::getLevelDefinition(gameName);
  if (!level) return Log::Error("Could not find level definition " + gameName);
  scenery->SetPicture(TransitionUI::SceneryOf(gameName) + "-poster");
  machineSprite->SetPicture(level->Picture("hero"));
  titleLabel->SetText(ToUpper(Localization::Localize(gameName, level->Title())));
  dateLockLabel->SetText(LevelManager::isMachineComingsoon(level)
                             ? Str(Localization::Localize("come_back_on", "Come back on"), " ",
                                   level->releaseDate, " ",
                                   Localization::Localize("to_play_exclamation", "to play!"))
                             : "");
  if (const LevelDefinition* next = LevelManager::getLevelDefinition(nextGameName)) {
    nextMachineSprite->SetPicture(next->Picture("hero"));
    nextMachineLevelLabel->SetText(
        Format(Localization::Localize("level_upper", "LEVEL {0}"), {next->unlockLevel}));
  }
}

void MachineUnlockedShowNextWindow::onUnlockedAniFinished() {
  const LevelDefinition* level = LevelManager::getLevelDefinition(unlockedGame);
  playNowButton->SetActive(level && level->IsAvailableRightNow());
  nextMachineGroup->SetActive(!nextGame.empty());
  machineShine->SetActive(false);
}

void MachineUnlockedShowNextWindow::onPlayButtonClicked() {
  if (!MachineStateManager_03::LaunchMachineFromAnyScene(unlockedGame)) return;
  if (GameControlUI* controls = GameControlUI::Instance()) {
    controls->HideStatusBar(ControlsType::BottomStatusBar);
  }
  Close();
}
