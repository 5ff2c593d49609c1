#include "game/goals/adventure/screens/AdventureModeMap.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/goals/adventure/AdventureModeManager.h"
#include "game/goals/adventure/map/MapController.h"
#include "game/goals/adventure/screens/MapPopups.h"
#include "game/lobby/links/NavigationTracker.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(AdventureModeMap, Component)

void AdventureModeMap::Describe(ClassTable<AdventureModeMap>& t) {
  using Map = AdventureModeMap;
  t.Field("topGroup", &Map::topGroup).Field("statView", &Map::statView);
  t.Field("machinesPopup", &Map::machinesPopup).Field("rewardPopup", &Map::rewardPopup);
  t.Field("completePopup", &Map::completePopup);
  t.Call(kChallengeCompleted, &Map::OnChallengeCompleted);
  t.Call("OnBackButton", &Map::OnBackButton).Call("OnClick", &Map::OnBackButton);  // the back key
}

void AdventureModeMap::OnStart() {
  NotificationCenter::AddObserver(this, kChallengeCompleted);
  Get<MapController>()->onClickChallenge = [this](int id) { ShowMachinePopup(id); };
  AdventureModeManager* adventure = AdventureModeManager::Instance();
  if (adventure && adventure->currentChallenge() && adventure->currentChallenge()->IsCompleted()) {
    ShowRewardPopup();
  }
  NotificationCenter::PostNotification(nullptr, kAdventureMapOpen);
  NotificationCenter::PostNotification(this, kMachinesRepositioned);
}

// The top bar makes way for the windows, however they come and go.
void AdventureModeMap::OnFrame() {
  const bool isClear = !machinesPopup->IsActive() && !rewardPopup->IsOn() && !completePopup->IsOn();
  if (topGroup->IsOn() == isClear) return;
  topGroup->SetActive(isClear);
  if (isClear) statView->ForceUpdate();
}

void AdventureModeMap::ShowPopup(Object* popup) {
  for (Object* window : {machinesPopup->Owner(), rewardPopup.Get(), completePopup.Get()}) {
    if (window != popup) window->SetActive(false);
  }
  if (popup) WindowStack::Open(popup, WindowStack::Through::Nothing);
}

void AdventureModeMap::ShowRewardPopup() {
  AdventureModeManager::Instance()->MarkAdventureChallengesCompleteStatus();
  ShowPopup(rewardPopup);
}

void AdventureModeMap::ShowMachinePopup(int challengeId) {
  const AdventureChallenge* challenge = AdventureModeManager::Instance()->currentChallenge();
  if (!challenge || challengeId != AdventureModeManager::CurrentChallengeId()) return;
  if (challenge->IsCompleted()) return ShowRewardPopup();
  machinesPopup->LoadChallenge(*challenge);
  ShowPopup(machinesPopup->Owner());
}

void AdventureModeMap::Leave() {
  if (auto* adventure = AdventureModeManager::Instance()) adventure->UnloadChallengeMachine();
  NavigationTracker::Instance()->BackToLobby();
}
