#pragma once
// Which scene is open, and which was open before.
#include <string>
#include <string_view>

#include "core/Enum.h"

NAMED_ENUM(GameScenes, mainMenu, game, clubs, adventure, unknown)

class GameLevelLoadLogic {
 public:
  static GameScenes GetCurrentLoadedScene() { return KindOf(loadedLevel_); }
  static GameScenes GetPreviousLoadedScene();  // unknown after the jackpot mode
  static GameScenes KindOf(std::string_view scene);
  static bool InLobby() { return GetCurrentLoadedScene() == GameScenes::mainMenu; }
  static bool InGame() { return GetCurrentLoadedScene() == GameScenes::game; }
  static bool InAdventureMap() { return GetCurrentLoadedScene() == GameScenes::adventure; }
  static const std::string& LoadedLevel() { return loadedLevel_; }

  // Scenes that were opened without TMRWrapper: the first one, and the lobby beside it.
  static void InitFromGame(const std::string& scene);

 private:
  friend class TMRWrapper;  // which changes them
  static inline std::string loadedLevel_, lastLoadedLevel_;
};
