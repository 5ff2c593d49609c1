#include "game/app/scenes/GameLevelLoadLogic.h"

#include "game/app/time/AsyncExecution.h"

static constexpr const char* kOverlay = "GameLevelLoadLogic";

static bool StopsTheEngine(std::string_view scene) {
  return scene == "ClubsScene" || scene == "ScrapbookScene";
}

GameScenes GameLevelLoadLogic::KindOf(std::string_view scene) {
  if (scene == "Generic_Bootstrap" || scene == "Generic_MainMenu") return GameScenes::mainMenu;
  if (scene == "Generic_Game" || scene == "Generic_Game_GildmoorJackpot") return GameScenes::game;
  if (scene == "ClubsScene" || scene == "Leagues_Scene") return GameScenes::clubs;
  if (scene == "AdventureMap_Scene") return GameScenes::adventure;
  return GameScenes::unknown;
}

// So no advert stands between the jackpot mode and the lobby.
GameScenes GameLevelLoadLogic::GetPreviousLoadedScene() {
  return lastLoadedLevel_ == "Generic_Game_GildmoorJackpot" ? GameScenes::unknown
                                                            : KindOf(lastLoadedLevel_);
}

void GameLevelLoadLogic::InitFromGame(const std::string& scene) {
  if (GetPreviousLoadedScene() == GameScenes::unknown) lastLoadedLevel_ = scene;
  if (GetCurrentLoadedScene() == GameScenes::unknown) loadedLevel_ = scene;
}

void GameLevelLoadLogic::Execute(const std::string& scene) {
  if (StopsTheEngine(loadedLevel_) && !StopsTheEngine(scene)) SceneSlots::RemoveOverlay(kOverlay);
  if (StopsTheEngine(scene) && !StopsTheEngine(loadedLevel_)) SceneSlots::AddOverlay(kOverlay);
  lastLoadedLevel_ = loadedLevel_;
  SceneSlots::TransitionStarted();
  AsyncExecution::HaltActions();
}

void GameLevelLoadLogic::ExecuteAfter(const std::string& scene) {
  loadedLevel_ = scene;
  if (InGame()) SceneSlots::SessionStarted();
  if (InGame() || InLobby()) ShowAds();
}

void GameLevelLoadLogic::ExecuteAfterUnload(const std::string& scene) {
  lastLoadedLevel_ = scene;
  SceneSlots::SessionComplete();
}

void GameLevelLoadLogic::ShowAds() {
  bool betweenScenes = InGame() || GetPreviousLoadedScene() == GameScenes::game;
  if (SceneSlots::ShowInterstitial(betweenScenes)) SceneSlots::CancelAutoSpin();
}
