/*
 * Sorts scene names into kinds by exact match, and fills in the current and previous scene where
 * their kind is still unknown.
 */
#include "game/app/scenes/GameLevelLoadLogic.h"

GameScenes GameLevelLoadLogic::KindOf(std::string_view scene) {
  if (scene == "Generic_Bootstrap" || scene == "Generic_MainMenu") return GameScenes::mainMenu;
  if (scene == "Generic_Game" || scene == "Generic_Game_GildmoorJackpot") return GameScenes::game;
  if (scene == "ClubsScene" || scene == "Leagues_Scene") return GameScenes::clubs;
  if (scene == "AdventureMap_Scene") return GameScenes::adventure;
  return GameScenes::unknown;
}

// So no advert stands between the jackpot mode and the lobby.
GameScenes GameLevelLoadLogic::GetPreviousLoadedScene() {
  // KindOf alone would call the jackpot scene a game, as it does for the current scene; only the
  // look back hides it.
  return lastLoadedLevel_ == "Generic_Game_GildmoorJackpot" ? GameScenes::unknown
                                                            : KindOf(lastLoadedLevel_);
}

void GameLevelLoadLogic::InitFromGame(const std::string& scene) {
  // Each name is replaced only while its kind is unknown, so a known one survives. A previous
  // jackpot scene counts as unknown too and is overwritten.
  if (GetPreviousLoadedScene() == GameScenes::unknown) lastLoadedLevel_ = scene;
  if (GetCurrentLoadedScene() == GameScenes::unknown) loadedLevel_ = scene;
}
