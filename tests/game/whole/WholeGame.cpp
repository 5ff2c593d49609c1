#include "tests/game/whole/WholeGame.h"

#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/bonuses/wheel/BonusWheelWindowV2.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/leagues/LeaguesManager.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/net/JsonApiRequester.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/Sale.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "game/sales/rebuy/RecoupYourLossesPopup.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/Preferences.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Button.h"
#include "tests/game/net/LocalServer.h"

WholeGame::WholeGame(const Options& options) {
  JsonApiRequester::Instance() = JsonApiRequester(options.server);
  Preferences::Open(options.save);
  // A level's window would break into any test that spins. One that wants it restores the slot.
  BonusSlots::HandleLevelUpRewards.Replace([](int) { return std::optional<LevelUpReward>(); });
  Art::BeginFrame(0.05f);  // nobody looks, until somebody saves a picture: that draws them anew
  OpenScene("Generic_Bootstrap");
}

bool WholeGame::InLobby() { return Scenes::IsLoaded("Generic_MainMenu"); }
bool WholeGame::InMachine() {
  return Scenes::IsLoaded("Generic_Game") || Scenes::IsLoaded("Generic_Game_GildmoorJackpot");
}

void WholeGame::SetLevel(int level) {
  Player::Instance().SetLevel(level);
  Economy::setLevel(level, true);
  Player::Instance().SetExperience(0);  // it counts within the level
  if (SaleRef sale = CurrentSaleSlots::GetCurrentSale()) sale->SetSeen(true);  // on the way up
}

bool WholeGame::WaitForTheCurtain() {
  auto isUp = [] {
    Art::Prepare({});  // a curtain waits for the pictures, which are drawn in real time
    return !Scenes::Find<MainSceneLoaderWindow>() && !TransitionUI::Instance()->IsActivated();
  };
  if (!WaitUntil(isUp, 30)) return false;
  Wait(1);
  return true;
}

bool WholeGame::EnterLobby() {
  if (InMachine() && !(CloseWindows() && Tap("Home/Back"))) return false;
  if (InMachine() && RecoupYourLossesPopup::ShouldShow()) {
    Wait(1);
    Press("Escape");  // no, thank you
  }
  if (Scenes::IsLoaded("Leagues_Scene") && !(CloseWindows() && Tap("WayHome"))) return false;
  if (!WaitUntil(InLobby, 30) || !WaitForTheCurtain()) return false;
  // The free spin that nobody takes would greet every return; its own tests walk there by hand.
  if (BonusWheelWindowV2::Exists()) {
    Object* wheel = BonusWheelWindowV2::Instance()->Owner();
    const bool greets = wheel->IsOn();
    AbstractWindowsManager::Instance()->RemoveFromQueue(wheel);
    wheel->SetActive(false);
    if (greets) Wait(1);
  }
  return true;
}

bool WholeGame::EnterMachine(const std::string& anyName) {
  const std::string name = MachineCalled(anyName);
  if (!LevelManager::getLevelDefinition(name) || !EnterLobby() || !CloseWindows()) return false;
  if (!LevelManager::Instance()->SetCurrentLevel(name, true)) return false;
  LevelManager::Instance()->StartTransitionToLevel();
  SlotsSoundManager::Instance()->OnLevelLoadingSoon();  // a poster tells all, and drops the curtain
  return WaitUntil(InMachine, 30) && WaitForTheCurtain();
}

bool WholeGame::EnterLeagues() {
  if (!EnterLobby() || !CloseWindows() || !LeaguesManager::Instance()) return false;
  LeaguesManager& leagues = *LeaguesManager::Instance();
  leagues.RequestInitialData();
  if (!PlayUntil([&] { return leagues.InitialResponseSuccess; })) return false;
  leagues.OpenClubScene();
  return WaitUntil([] { return Scenes::IsLoaded("Leagues_Scene"); }, 30) && WaitForTheCurtain();
}

bool WholeGame::CloseWindows() {
  auto isOpen = [] {
    auto* windows = AbstractWindowsManager::Instance();
    return StoreViewUI::IsShowing() || (windows && windows->GetActiveWindowsCount() > 0) ||
           (Scenes::IsLoaded("Leagues_Scene") && !WindowStack::FromTop().empty());
  };
  for (int tries = 0; tries < 30 && isOpen(); ++tries) {
    Wait(1);                                      // it may still be opening
    if (!isOpen() || !IsPlayCovered()) continue;  // a strip goes by itself; the key would lead away
    Press("Escape");
    Wait(1);
    if (StoreViewUI::IsShowing()) {  // a receipt counts its coins; no button of the store is tried
      Wait(1.5f);
      continue;
    }
    if (Find("BonusMenuPopup")) continue;  // it has come back; its buttons only lead on
    std::vector<Button*> buttons = Scenes::FindAll<Button>();
    for (Button* button : buttons) {
      if (!IsPlayCovered() || Tap(button->Owner())) break;  // only the window's own can be reached
    }
  }
  return !isOpen();
}

bool WholeGame::Spin() {
  auto isIdle = [] {
    return SlotsEngine::Instance()->IsIdle() &&
           ReelsManager::Instance()->GetSpinState() == ReelsSpinState::Idle;
  };
  return Tap("Controls/Spin") && WaitUntil([&] { return !isIdle(); }, 2) && WaitUntil(isIdle, 60);
}
