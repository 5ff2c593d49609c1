#pragma once
// Which scene is open, which was open before, and what a change of scene does to the rest.
#include <string>
#include <string_view>

#include "core/Enum.h"
#include "core/Slot.h"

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

  // Scenes that were opened without the wrapper: the first one, and the lobby beside it.
  static void InitFromGame(const std::string& scene);

 private:
  friend class TMRWrapper;
  static void Execute(const std::string& scene);       // before the load
  static void ExecuteAfter(const std::string& scene);  // right after it was asked for
  static void ExecuteAfterUnload(const std::string& scene);
  static void ShowAds();

  static inline std::string loadedLevel_, lastLoadedLevel_;
};

// What a change of scene asks of the floors above.
struct SceneSlots {
  static inline constinit Slot<void()> RequestDataFlush;
  // No spin starts while an overlay is listed.
  static inline constinit Slot<void(const char* name)> AddOverlay;
  static inline constinit Slot<void(const char* name)> RemoveOverlay;
  static inline constinit Slot<void(const std::string& title)> StartLoadTimer;  // for the staff
  static inline constinit SlotList<void()> TransitionStarted;
  static inline constinit SlotList<void()> CloseWindows;  // the open ones and those that wait
  static inline constinit Slot<std::string()> CurrentMachine;
  static inline constinit Slot<void()> SessionStarted;
  static inline constinit Slot<void()> SessionComplete;
  // True when an advert is shown; autospin then ends.
  static inline constinit Slot<bool(bool betweenScenes)> ShowInterstitial;
  static inline constinit Slot<void()> CancelAutoSpin;
};
