/*
 * Keeps a stack of the screens a player went through and walks it backwards. Machines are pushed
 * when their scene has loaded, profiles through AddScreen, and arriving in the lobby empties the
 * stack. A back notice takes off the current screen and the one before it, and opens the latter
 * again. While isLoadingScene is set, further back actions are ignored; the next loaded scene
 * clears it.
 */
#include "game/lobby/links/NavigationTracker.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SocialNotices.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(NavigationTracker, Component)

void NavigationTracker::Describe(ClassTable<NavigationTracker>& t) {
  t.Call(OnExecuteBackAction, &NavigationTracker::ExecuteBackAction);
  t.Call(kClosePlayerProfile, &NavigationTracker::OnClosePlayerProfile);
  t.Call("LoadLobby", &NavigationTracker::LoadLobby);
}

std::string NavigationScreen::ToText() const {
  return Str("ScreenType: ", EnumName(stype), ", data: ", data, " ");
}

void NavigationTracker::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, OnExecuteBackAction);
  NotificationCenter::AddObserver(this, kClosePlayerProfile);
  Scenes::OnLoaded().Add(this, [this](const std::string&) { OnSceneLoaded(); });
}

// A profile is no scene of its own, so it always passes; ClubScene has no test here and never
// does.
bool NavigationTracker::IsScene(ScreenType screenType) {
  return screenType == ScreenType::Profile ||
         (screenType == ScreenType::LobbyScene && GameLevelLoadLogic::InLobby()) ||
         (screenType == ScreenType::GameScene && GameLevelLoadLogic::InGame()) ||
         (screenType == ScreenType::AdventureMap && GameLevelLoadLogic::InAdventureMap());
}

// --- the stack

NavigationTracker::Screen NavigationTracker::AddScreen(ScreenType screenType,
                                                       const std::string& data,
                                                       ProfileTab profileTab) {
  NavigationScreen screen{screenType, data, profileTab};
  // Only the top is compared, and the tab plays no part in it, so opening the same profile again
  // yields the existing entry with its old tab. The entry is shared: a tab noted in it by the
  // caller is the one ExecuteBackAction returns to.
  if (screens.empty() || *screens.back() != screen) {
    screens.push_back(std::make_shared<NavigationScreen>(screen));
  }
  return screens.back();
}

NavigationTracker::Screen NavigationTracker::Pop() {
  if (screens.empty()) return nullptr;
  Screen top = screens.back();
  screens.pop_back();
  return top;
}

void NavigationTracker::AddMachine() {
  if (IsScene(ScreenType::GameScene)) {
    AddScreen(ScreenType::GameScene, LevelManager::currentLevelName());
  }
}

void NavigationTracker::OnSceneLoaded() {
  isLoadingScene = false;
  AddMachine();
  if (IsScene(ScreenType::LobbyScene)) screens.clear();
}

void NavigationTracker::OnClosePlayerProfile() {
  // Going back to the open machine takes that machine's entry off too. With nothing left, it is
  // put back as the base for the next profile.
  if (screens.empty()) AddMachine();
}

void NavigationTracker::ClearProfileScreen() {
  std::erase_if(screens, [](const Screen& s) { return s->stype == ScreenType::Profile; });
}

// --- going back

void NavigationTracker::ExecuteBackAction() {
  if (isLoadingScene) return;
  // The first Pop drops the screen being left, the second fetches the target. The target goes as
  // well because it is added anew on opening: from machine, profile 1, profile 2 the stack shrinks
  // to the machine, and profile 1 then adds itself.
  Pop();
  Screen backToScreen = Pop();
  if (!backToScreen || backToScreen->stype == ScreenType::LobbyScene) {
    ClosePlayerProfile();
    BackToLobby();
  } else if (backToScreen->stype == ScreenType::GameScene) {
    ClosePlayerProfile();
    if (IsScene(ScreenType::GameScene) && LevelManager::currentLevelName() == backToScreen->data) {
      return;
    }
    // The flag takes the launch's own answer, so a launch that returns false doesn't block the
    // back button.
    isLoadingScene = MachineStateManager_03::LaunchMachineFromAnyScene(backToScreen->data);
  } else if (backToScreen->stype == ScreenType::Profile) {
    ProfileScreenSlots::ShowPlayerProfile(backToScreen->data, backToScreen->tab);
  }
}

void NavigationTracker::BackToLobby() {
  // The lobby test must come first: in the lobby no load would follow to clear the flag that the
  // exchange sets.
  if (IsScene(ScreenType::LobbyScene) || std::exchange(isLoadingScene, true)) return;
  NotificationCenter::PostNotification(this, kMenuLoadingSoon, std::nullopt);
  CallLater("LoadLobby", LoadLobbyDelay);
}

void NavigationTracker::LoadLobby() {
  TMRWrapper::LoadLevel(AppConfigs::Get().appConfig.gamePathName + "_MainMenu");
}
